#include "framework/game/log/ColorLog.h"

#include "engine/base/types/Describe.h"

std::string ColorLog::ColorOf(ColorLogType kind) {
  constexpr std::array colors = {"#FFFFFF", "#20BA15", "#CC9B05", "#E32624"};
  const auto index = static_cast<size_t>(kind);
  return colors[index < colors.size() ? index : 0];
}

DESCRIBE_NAMESPACE(ColorLog) { type.Methods<&ColorLog::Log, &ColorLog::LogGreen, &ColorLog::LogYellow>(); }
