#pragma once
#include "engine/base/system/DateTime.h"
#include "engine/base/types/Described.h"

namespace Morrowgate::Lua::LuaFrameWork::Wrap {
class TimerUtilities;
}

// How a design table's time limit is read.
DESCRIBED_ENUM(TimeAnalysisType, ever = 1, days_of_week, once, cycle_week);

// The server's clock, and times as texts. Stamps are Unix seconds; date-times are in the device's zone.
class TimeHelper {
 public:
  int64_t timerLerp = 0;  // seconds by which the device is ahead of the server

  int64_t GetCurrentTimeSpan() const;
  int64_t GetCurrentSvrTimeSpan() const { return GetCurrentTimeSpan() - timerLerp; }
  // Says what time it is on the server. A time that is not marked local is universal.
  void UpdateSvrDateTime(engine::DateTime svrDateTime);

  engine::DateTime StampToDateTime(int64_t timeStamp) const;
  // Throws FormatError unless the text is a whole number.
  engine::DateTime StampToDateTime(std::string_view timeStamp) const;
  int64_t DateTimeToStamp(engine::DateTime time) const;

  engine::TimeSpan GetTimeSpan(int day, int hour, int minute, int second) const;
  // "h:m:s" gives 26:03:04, "d@h@m" gives 1天:02 : 03 : 04, and any other format 26 : 03 : 04.
  std::string GetFormatTimeSpanStr(engine::TimeSpan span, std::string_view format = "h@m@s") const;

  // `once`: "start~end" by the device's clock. `days_of_week`: "0|6", from Sunday 0, by the server's clock and with
  // days that begin at the daily reset. Every other type has no limit.
  bool GetIsInLimit(std::string_view limit, TimeAnalysisType type) const;

  // The shared tick timers, made on first use.
  static Morrowgate::Lua::LuaFrameWork::Wrap::TimerUtilities& TimerUtility();

  DESCRIBED(TimeHelper)
};

namespace GameHelper {
extern ::TimeHelper TimeHelper;
}
