#pragma once
// The time until the server renews tasks and free draws. It is by the server's clock, and never below zero.
#include "engine/base/system/DateTime.h"

namespace Countdown {

engine::TimeSpan ToNextDay();
engine::TimeSpan ToNextWeek();
// "05:00:00"; whole days are left out.
std::string ClockText(engine::TimeSpan left);

}  // namespace Countdown
