#pragma once
#include <string>

#include "engine/base/types/Described.h"

DESCRIBED_ENUM(ColorLogType, white, green, yellow, red);

// The developers' coloured lines. The client takes them and writes nothing.
namespace ColorLog {

// "#RRGGBB"; white for a number that is no kind.
std::string ColorOf(ColorLogType kind);

inline void Log(const std::string& /*text*/, ColorLogType /*kind*/) {}
inline void LogGreen(const std::string& text) { Log(text, ColorLogType::green); }
inline void LogYellow(const std::string& text) { Log(text, ColorLogType::yellow); }

}  // namespace ColorLog
