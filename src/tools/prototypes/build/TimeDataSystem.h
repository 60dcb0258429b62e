#pragma once
#include "framework/core/Singleton.h"

namespace Prototype {

// A moment of the device's clock, whose days count from 1, or a duration.
struct TimeData {
  int Year = 0, DayOfYear = 0, Hour = 0, Minute = 0, Second = 0;

  auto operator<=>(const TimeData&) const = default;
};

// Its calendar has a leap year every fourth year. A field carries or borrows once at most.
class TimeDataSystem : public Singleton<TimeDataSystem> {
 public:
  static constexpr std::string_view S_Time = ":";

  static int GetYearDayCount(int year) { return year % 4 == 0 ? 366 : 365; }
  // "2024:35:9:5:7"
  static std::string TimeToString(TimeData d);
  // Throws FormatError.
  static TimeData StringToTime(const std::string& text);
  static TimeData GetNowTime();
  // Now itself counts as reached.
  static bool CheckTimeBeforeNow(TimeData d) { return d <= GetNowTime(); }
  static TimeData Add(TimeData moment, TimeData time);
  static TimeData Sub(TimeData afterTime, TimeData beforeTime);
};

}  // namespace Prototype
