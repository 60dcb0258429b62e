#pragma once
#include <filesystem>
#include <map>
#include <mutex>
#include <vector>

#include "engine/base/Log.h"
#include "engine/scene/Application.h"

// A new, empty folder that is removed again.
class TemporaryFolder {
 public:
  TemporaryFolder();
  ~TemporaryFolder();
  TemporaryFolder(const TemporaryFolder&) = delete;

  const std::filesystem::path& Path() const { return path_; }

 private:
  std::filesystem::path path_;
};

// Collects the log's lines, in place of the console, for as long as it lives.
class LogCapture {
 public:
  LogCapture();
  ~LogCapture();

  // The texts since the last time they were taken. Errors include exceptions.
  std::vector<std::string> TakeErrors();
  std::vector<std::string> TakeWarnings();
  std::vector<std::string> TakeInfos();

 private:
  std::vector<std::string> Take(engine::LogLevel least, engine::LogLevel most);

  std::mutex mutex_;
  std::vector<engine::LogEntry> entries_;
  int receiver_;
  bool hadConsole_;
};

// A running, headless application with the shipped content, a user folder of its own and a fixed random seed.
class Sandbox {
 public:
  static constexpr float FrameTime = 0.02f;  // so that each frame has one fixed step

  explicit Sandbox(engine::Stage last = engine::Stage::Engine);
  ~Sandbox();

  const std::filesystem::path& UserFolder() const { return folder_.Path(); }
  // Shuts the application down and starts it again with the same user folder.
  void Restart();
  // Content files by address, over the shipped ones.
  static void AddContent(std::map<std::string, std::string, std::less<>> files);

  static void Step(int frames = 1);
  static void Advance(float seconds);
  // For work on other threads: runs frames until `done`, for some seconds of real time at most. They take no game time
  // unless `frameTime` says so.
  [[nodiscard]] static bool StepUntil(const std::function<bool()>& done, float frameTime = 0);

 private:
  void Start() const;

  TemporaryFolder folder_;
  engine::Stage last_;
};
