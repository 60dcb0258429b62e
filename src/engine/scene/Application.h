#pragma once
#include <filesystem>
#include <string>

#include "engine/base/Callback.h"

namespace engine {

struct ApplicationSettings {
  std::string ProductName;
  std::string ProductVersion;
  std::string Platform = "Linux";  // whose entries the game's configuration is read for
  bool IsMobile = false;           // touches in place of mouse and keys
  bool Headless = true;            // no window and no sound device
  int ScreenWidth = 720;           // pixels; follows the window
  int ScreenHeight = 1280;
  int TargetFrameRate = -1;  // -1: the platform's choice

  std::filesystem::path DataPath;             // the content that the program ships with
  std::filesystem::path StreamingAssetsPath;  // files that the build makes for it
  std::filesystem::path PersistentDataPath;   // the user's own files
};

// When a function marked with AT_STAGE runs.
enum class Stage {
  Engine,            // the engine's services set themselves up
  CodeLoaded,        // the game's configuration
  BeforeFirstScene,  // the game's registries and its answers to the lower layers' interfaces
  Shutdown,          // the game lets go of what outlives scenes, whose objects are gone by now
  EngineShutdown,
};

struct FrameStatistics {
  int Frames = 0;
  double MeanMilliseconds = 0;  // of work, without the wait for the next frame
  double WorstMilliseconds = 0;
};

namespace Application {

ApplicationSettings& Settings();
// The folder that holds the running program.
std::filesystem::path ProgramFolder();

// Runs the start-up stages up to `last`. An exception in one of their functions is logged and ends only that one.
void Start(ApplicationSettings settings, Stage last = Stage::BeforeFirstScene);
// Runs frames by the real clock until Quit is called or the time is over.
FrameStatistics Run(double seconds);
// Raises the quit notices, destroys all objects and runs the shutdown stages. Start may be called again afterwards.
void Shutdown();

// Ends Run after this frame. Safe in a signal handler.
void Quit();
bool IsQuitting();
Signal<>& Quitting();
// Tells all components that the program went to the background, or came back.
void SetPaused(bool paused);

}  // namespace Application

namespace detail {
struct StageHook {
  StageHook(void (*run)(), Stage stage, int order = 0);

  void (*Run)();
  Stage When;
  int Order;
  const StageHook* Next;
};
}  // namespace detail

}  // namespace engine

// AT_STAGE(LoadConfiguration, Stage::CodeLoaded) { ... }; a third argument orders a stage's functions, lower first.
#define AT_STAGE(Name, ...)                                                       \
  static void Name();                                                             \
  static const ::engine::detail::StageHook stageHookOf##Name(&Name, __VA_ARGS__); \
  static void Name()
