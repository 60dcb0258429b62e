#include <pwd.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>

#include "app/Launcher.h"
#include "engine/base/LogSwitch.h"
#include "engine/base/system/FreedMemory.h"
#include "engine/base/system/Random.h"
#include "engine/preferences/Preferences.h"
#include "engine/render/Graphics.h"
#include "engine/scene/Application.h"
#include "engine/scene/loop/FastClock.h"
#include "framework/game/state/GameState.h"

using namespace engine;

namespace {

constexpr const char* NeedsADesktop =
    "The game needs a desktop, and a graphics driver with OpenGL 3.3 or newer.\n"
    "Without them, a pilot can still play a chapter, and keep pictures of it in build/pilot. It takes a minute:\n"
    "  ./run --headless --fast --account pilot --scene pilot --pictures build/pilot\n";

// Empty where the variable names none. A relative path would lead elsewhere from each folder.
std::filesystem::path FolderIn(const char* variable) {
  const char* value = std::getenv(variable);
  const std::filesystem::path path = value ? value : "";
  if (path.empty() || path.is_absolute()) return path;
  Log::Warning("{0} is ignored, as it is no absolute path", variable);
  return {};
}

std::filesystem::path HomeFolder() {
  const std::filesystem::path home = FolderIn("HOME");
  const passwd* user = home.empty() ? getpwuid(getuid()) : nullptr;
  return user ? user->pw_dir : home;
}

std::filesystem::path UserDataFolder() {
  const std::filesystem::path data = FolderIn("XDG_DATA_HOME");
  return (data.empty() ? HomeFolder() / ".local/share" : data) / "morrowgate";
}

ApplicationSettings SettingsFor(const Options& options) {
  // Where the desktop has room for it, a window to play in is as large as the layouts, and a picture as one off screen.
  const bool isToPlayIn = !options.Headless && options.Screenshot.empty();
  return {.ProductName = "Morrowgate",
          .ProductVersion = "1.0.0",
          .Platform = options.Platform,
          .Headless = options.Headless,
          .ScreenWidth = isToPlayIn ? GameHelper::StanderScreenWidth : 720,
          .ScreenHeight = isToPlayIn ? GameHelper::StanderScreenHeight : 1280,
          .DataPath = Application::ProgramFolder() / "content",
          .StreamingAssetsPath = Application::ProgramFolder() / "streaming",
          .PersistentDataPath = UserDataFolder()};
}

Task<> OpenFirstScene(Options options) {
  Launcher::Instance()->Options = options;
  try {
    co_await Launcher::Instance()->Open(options.Scene);
  } catch (const std::exception& error) {
    Log::Error(error.what());
    Launcher::Instance()->HasFailed = true;
    Application::Quit();
  }
}

void ActOnSignals(void (*act)(int)) {
  for (const int signal : {SIGINT, SIGTERM}) std::signal(signal, act);
}

void EndGently(int) { Application::Quit(); }

bool CanDraw(const Options& options) {
  if (!options.Screenshot.empty()) return Graphics::DrawOffScreen();
  return options.Headless || Graphics::Device();
}

}  // namespace

int main(int count, char** words) {
  Options options;
  try {
    options = Options::Parse({words + 1, words + count});
  } catch (const std::invalid_argument& error) {
    std::fprintf(stderr, "%s\n%s\n", error.what(), Options::Usage);
    return 2;
  }
  if (options.Help) return std::puts(Options::Usage) < 0;

  if (!options.Headless) KeepFreedMemory();
  if (options.Seed) Random::Seed(*options.Seed);
  if (options.Fast) FastClock::Start();
  Application::Start(SettingsFor(options));
  ActOnSignals(&EndGently);
  if (std::signal(SIGHUP, &EndGently) == SIG_IGN) std::signal(SIGHUP, SIG_IGN);  // by nohup
  if (!CanDraw(options)) {
    std::fputs(NeedsADesktop, stderr);
    Application::Shutdown();
    return 1;
  }
  OpenFirstScene(options).Detach();
  const FrameStatistics frames = Application::Run(options.Seconds);
  bool failed = Launcher::Instance()->HasFailed;
  if (!options.Screenshot.empty() && !Guard([&] { Graphics::SaveScreenshot(options.Screenshot); })) failed = true;
  Preferences::Save();
  ActOnSignals(SIG_DFL);  // so that a second one ends a game that waits for something at its end
  Application::Shutdown();

  Log::SetQuiet(false);
  Log::Info("{0} frames, mean {1:F3} ms, worst {2:F3} ms", frames.Frames, frames.MeanMilliseconds,
            frames.WorstMilliseconds);
  return failed;
}
