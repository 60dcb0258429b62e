#include "engine/base/Log.h"

#include <algorithm>
#include <cstdio>
#include <map>
#include <mutex>
#include <utility>

#include "engine/base/LogSwitch.h"
#include "engine/base/text/Text.h"

namespace engine {
namespace {

struct LogState {
  std::recursive_mutex Mutex;
  std::map<int, std::function<void(const LogEntry&)>> Receivers;
  int LastId = 0;
  bool Console = true;
  bool Quiet = false;
  bool Delivering = false;
};

// Never destroyed: destructors of statics may log.
LogState& State() {
  static LogState& state = *new LogState;
  return state;
}

// A server's text may hold commands for the terminal, or for the one in which the log's file is read.
std::string WithoutCommands(std::string_view text) {
  std::u32string characters = Text::Decode(text);
  const auto isCommand = [](char32_t c) { return (c < ' ' && c != '\n' && c != '\t') || (c >= 0x7F && c < 0xA0); };
  std::ranges::replace_if(characters, isCommand, U'?');
  return Text::Encode(characters);
}

void Print(const LogEntry& entry) {
  static constexpr const char* Prefixes[] = {"", "[warning] ", "[error] ", "[error] ", "[exception] "};
  std::string line = Prefixes[static_cast<int>(entry.Level)] + entry.Text + '\n';
  if (!entry.Trace.empty()) line += "  " + entry.Trace + '\n';
  FILE* stream = entry.Level == LogLevel::Info ? stdout : stderr;
  std::fwrite(line.data(), 1, line.size(), stream);
  std::fflush(stream);
}

}  // namespace

void Log::Write(LogLevel level, std::string text, std::string trace) {
  const LogEntry entry{level, WithoutCommands(text), WithoutCommands(trace)};
  LogState& state = State();
  const std::lock_guard lock(state.Mutex);
  if (state.Console && (!state.Quiet || level >= LogLevel::Error)) Print(entry);
  if (std::exchange(state.Delivering, true)) return;
  for (const auto receivers = state.Receivers; const auto& [id, receiver] : receivers) {
    Guard([&] { receiver(entry); }, "in a receiver of the log");
  }
  state.Delivering = false;
}

void Log::Exception(std::exception_ptr error, std::string_view where) {
  std::string trace;
  try {
    std::rethrow_exception(error);
  } catch (const Traced& traced) {
    trace = traced.Trace();
  } catch (...) {
  }
  if (!trace.empty() && !where.empty()) trace += '\n';
  Write(LogLevel::Exception, MessageOf(error), trace.append(where));
}

int Log::AddReceiver(std::function<void(const LogEntry&)> receiver) {
  const std::lock_guard lock(State().Mutex);
  State().Receivers.emplace(++State().LastId, std::move(receiver));
  return State().LastId;
}

void Log::RemoveReceiver(int id) {
  const std::lock_guard lock(State().Mutex);
  State().Receivers.erase(id);
}

bool Log::SetConsole(bool on) {
  const std::lock_guard lock(State().Mutex);
  return std::exchange(State().Console, on);
}

void Log::SetQuiet(bool quiet) {
  const std::lock_guard lock(State().Mutex);
  State().Quiet = quiet;
}

bool Log::IsQuiet() {
  const std::lock_guard lock(State().Mutex);
  return State().Quiet;
}

std::string MessageOf(std::exception_ptr error) {
  try {
    std::rethrow_exception(error);
  } catch (const std::exception& exception) {
    return exception.what();
  } catch (...) {
    return "an exception of an unknown kind";
  }
}

}  // namespace engine
