#pragma once
#include <atomic>

#include "engine/base/Log.h"
#include "engine/scene/Component.h"

namespace Quillet {

DESCRIBED_ENUM(QuilletLogLevel, None = -1, Error, Warning, Debug, Info);

// The library's log, for any thread. Its one component follows the preference "Quillet.LogLevel" from frame to frame.
// With arguments, a text is a pattern for engine::Format.
class QuilletLog : public engine::Component {
 public:
  static void Info(std::string_view text, const auto&... values) { Line(QuilletLogLevel::Info, text, values...); }
  static void Debug(std::string_view text, const auto&... values) { Line(QuilletLogLevel::Debug, text, values...); }
  static void Warn(std::string_view text, const auto&... values) { Line(QuilletLogLevel::Warning, text, values...); }
  static void Error(std::string_view text, const auto&... values) { Line(QuilletLogLevel::Error, text, values...); }
  static void Fatal(std::string_view text, const auto&... values) { Error(text, values...); }

  // The threshold of this moment.
  static QuilletLogLevel LogLevel() { return level_; }
  static void SetCurrentLevel(QuilletLogLevel level) { level_ = level; }
  // The preference.
  static QuilletLogLevel GetLogLevel();
  static void SetLogLevel(QuilletLogLevel level);

 protected:
  void OnFrame() override;

 private:
  static void Line(QuilletLogLevel level, std::string_view text, const auto&... values) {
    if (LogLevel() >= level) Write(level, sizeof...(values) ? engine::Format(text, values...) : std::string(text));
  }
  static void Write(QuilletLogLevel level, const std::string& text);

  static inline constinit std::atomic<QuilletLogLevel> level_ = QuilletLogLevel::Error;

  DESCRIBED(QuilletLog)
};

}  // namespace Quillet
