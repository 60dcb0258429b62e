#pragma once
#include "framework/core/MonoSingleton.h"

// Appends errors, assertions and exceptions to files that are named by the second in which they occur. From start-up on
// it receives the engine's log, and writes into the configured log folder.
class LogRecorder : public MonoSingleton<LogRecorder> {
 public:
  bool IsInit = false;

  std::string LogPath() const;
  void SetLogPath(std::string folder);

  // From any thread. What cannot be written is dropped.
  void Handler(const std::string& message, const std::string& stackTrace, engine::LogLevel level);

 protected:
  void OnWake() override;
  // Unlike other singletons of its kind, it can be made again afterwards.
  void OnDestroy() override;

 private:
  mutable std::mutex mutex_;
  std::string logPath_;
  int receiver_ = 0;

  DESCRIBED(LogRecorder)
};
