#pragma once
#include <exception>
#include <functional>
#include <string>
#include <string_view>

#include "engine/base/text/Format.h"

namespace engine {

enum class LogLevel { Info, Warning, Error, Assertion, Exception };

struct LogEntry {
  LogLevel Level;
  std::string Text;
  std::string Trace;  // where it arose, when that is known
};

// Implemented by exceptions that know where they come from, such as a script's errors.
class Traced {
 public:
  virtual std::string Trace() const = 0;

 protected:
  ~Traced() = default;
};

// The log takes lines from any thread. With arguments, the text is a pattern for Format. Control characters other than
// line breaks and tabs become "?".
namespace Log {

void Write(LogLevel level, std::string text, std::string trace = {});

template <class... Values>
void Info(std::string_view text, const Values&... values) {
  Write(LogLevel::Info, sizeof...(values) ? Format(text, values...) : std::string(text));
}
template <class... Values>
void Warning(std::string_view text, const Values&... values) {
  Write(LogLevel::Warning, sizeof...(values) ? Format(text, values...) : std::string(text));
}
template <class... Values>
void Error(std::string_view text, const Values&... values) {
  Write(LogLevel::Error, sizeof...(values) ? Format(text, values...) : std::string(text));
}
void Exception(std::exception_ptr error, std::string_view where = {});

// Receivers are called one at a time, on the thread that logs. What a receiver logs goes to the console only.
int AddReceiver(std::function<void(const LogEntry&)> receiver);
void RemoveReceiver(int id);

// Whether lines are printed too. Gives the former setting.
bool SetConsole(bool on);

}  // namespace Log

std::string MessageOf(std::exception_ptr error);

// A boundary: an exception in `call` is logged and ends only that call. False when there was one.
template <class F>
bool Guard(F&& call, std::string_view where = {}) {
  try {
    call();
    return true;
  } catch (...) {
    Log::Exception(std::current_exception(), where);
    return false;
  }
}

}  // namespace engine
