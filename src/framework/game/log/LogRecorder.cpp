/*
 * Turns serious log entries into text files. On waking, the recorder registers a receiver with the
 * engine's log, which passes each entry to Handler; what gets through the level test is appended
 * to a file in the folder set by SetLogPath. One mutex covers both the folder and the writing, so
 * entries from several threads are written one after another.
 */
#include "framework/game/log/LogRecorder.h"

#include <fstream>

#include "engine/base/system/DateTime.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Application.h"
#include "framework/ashgrove/config/Configure.h"

using namespace engine;

// Right after the configuration, so that the errors of the rest of the start-up are recorded.
AT_STAGE(StartRecordingErrors, Stage::CodeLoaded, 1) {
  LogRecorder::Instance()->SetLogPath(Ashgrove::Config::Configure::LOG_PATH());
}

void LogRecorder::OnWake() {
  MonoSingleton::OnWake();
  receiver_ = Log::AddReceiver([this](const LogEntry& entry) { Handler(entry.Text, entry.Trace, entry.Level); });
}

void LogRecorder::OnDestroy() { Log::RemoveReceiver(receiver_); }

std::string LogRecorder::LogPath() const {
  const std::lock_guard lock(mutex_);
  return logPath_;
}

void LogRecorder::SetLogPath(std::string folder) {
  const std::lock_guard lock(mutex_);
  logPath_ = std::move(folder);
}

void LogRecorder::Handler(const std::string& message, const std::string& stackTrace, LogLevel level) {
  // Relies on the order of the levels: anything below Error leaves before the lock is taken, and
  // whatever is then neither Error nor Assertion is labelled an exception.
  if (level < LogLevel::Error) return;
  const char* kind = level == LogLevel::Error ? "Error" : level == LogLevel::Assertion ? "Assert" : "Exception";
  // Taken before the lock, so a wait for another thread's entry does not shift the time.
  const DateTime now = DateTime::Now();

  // Nothing below logs, so the handler never enters itself.
  const std::lock_guard lock(mutex_);
  const std::filesystem::path folder = logPath_;
  std::error_code failure;
  std::filesystem::create_directories(folder, failure);
  if (failure) return;
  std::filesystem::permissions(folder, std::filesystem::perms::owner_all, failure);
  // Two errors within 14:03:07 share the file ending in 14_03_07.log, since append mode keeps the
  // first. Binary mode leaves each \r\n as written, where text mode on Windows would add a second
  // \r.
  std::ofstream(folder / (now.ToString("yyyy_MM_dd_HH_mm_ss") + ".log"), std::ios::app | std::ios::binary)
      << Format("[time]:{0}\r\n[type]:{1}\r\n[exception message]:{2}\r\n[stack Trace]:{3}\r\n", now.ToString(), kind,
                message, stackTrace);
}

DESCRIBE(LogRecorder) {
  type.State<&LogRecorder::IsInit>()
      .Property<&LogRecorder::LogPath, &LogRecorder::SetLogPath>()
      .Methods<&LogRecorder::Handler>();
}
