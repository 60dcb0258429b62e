/*
 * Keeps the server's time as an offset from the device's clock, and converts, formats and checks
 * times on top of it. UpdateSvrDateTime sets the offset; until then it is 0 and the server's time
 * equals the device's. The weekday check also reads the daily reset from the time table, so it
 * needs the tables to be loaded.
 */
#include "data/helpers/TimeHelper.h"

#include "data/design/DataManager.h"
#include "data/design/settings/SettingTables.h"
#include "engine/base/system/Clock.h"
#include "engine/base/text/Parse.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Application.h"
#include "framework/core/Singleton.h"
#include "framework/game/time/TickTimer.h"

using namespace engine;
using namespace std::chrono;

namespace {

// "5:00" or "05:00:00".
TimeSpan ParseTimeOfDay(std::string_view text) {
  if (Text::IsBlank(text)) return {};
  std::vector<std::string> parts = Text::Split(text, ":");
  // Missing parts become 0 and parts after the third are dropped, so "5:00" is read as 5, 0 and 0.
  parts.resize(3, "0");
  return hours(Parse<int>(parts[0])) + minutes(Parse<int>(parts[1])) + seconds(Parse<int>(parts[2]));
}

TimeSpan DailyReset() {
  const auto row = Vantrel::Data::LocalData().TimeConfig->GetByType(Internet::Data::TIME_TYPE::RAID_TIME_POINT);
  return ParseTimeOfDay(row->TimeValue);
}

// Also as spreadsheets write it: "2026/3/1 5:00".
std::optional<DateTime> TryParseMoment(std::string_view cell) {
  const std::string text = Text::Replace(Text::Trim(cell), "/", "-");
  if (const auto moment = DateTime::TryParse(text)) return moment;
  // Without a blank, find gives npos, which substr would reject as a start. Cut to the text's
  // size, it leaves an empty rest, and that counts as midnight.
  const size_t blank = std::min(text.find(' '), text.size());
  const std::vector<std::string> date = Text::Split(text.substr(0, blank), "-");
  try {
    return DateTime(Parse<int>(date.at(0)), Parse<int>(date.at(1)), Parse<int>(date.at(2))) +
           ParseTimeOfDay(text.substr(blank));
  } catch (const std::exception&) {
    // A missing date part or one that is not a number ends here, so a bad cell gives no moment
    // instead of an exception.
    return std::nullopt;
  }
}

}  // namespace

TimeHelper GameHelper::TimeHelper;

AT_STAGE(ForgetServerClock, Stage::EngineShutdown) { GameHelper::TimeHelper = {}; }

int64_t TimeHelper::GetCurrentTimeSpan() const { return Clock::UnixSeconds(); }

void TimeHelper::UpdateSvrDateTime(DateTime svrDateTime) {
  const bool isLocal = svrDateTime.Kind() == DateTimeKind::Local;
  // A time not marked local is marked universal with its ticks unchanged, so that DateTimeToStamp
  // does not shift it by the time zone. With the device at 1000 and the server at 940 the offset
  // is 60, and at device time 1100 the server's is 1040.
  timerLerp =
      GetCurrentTimeSpan() - DateTimeToStamp(isLocal ? svrDateTime : DateTime(svrDateTime.Ticks(), DateTimeKind::Utc));
}

DateTime TimeHelper::StampToDateTime(int64_t timeStamp) const {
  return DateTime::FromUnixSeconds(timeStamp).ToLocalTime();
}

DateTime TimeHelper::StampToDateTime(std::string_view timeStamp) const {
  return StampToDateTime(Parse<int64_t>(timeStamp));
}

int64_t TimeHelper::DateTimeToStamp(DateTime time) const {
  // Fractions of a second are cut off.
  return duration_cast<seconds>(time.ToUniversalTime() - DateTime::UnixEpoch()).count();
}

TimeSpan TimeHelper::GetTimeSpan(int day, int hour, int minute, int second) const {
  return days(day) + hours(hour) + minutes(minute) + seconds(second);
}

std::string TimeHelper::GetFormatTimeSpanStr(TimeSpan span, std::string_view format) const {
  // The hours are the whole span's, not the rest of a day: 1 day and 2 hours give 26. The format
  // with days works out its own hours modulo 24.
  const int64_t h = floor<hours>(span).count(), m = span / 1min % 60, s = span / 1s % 60;
  if (format == "h:m:s") return Format("{0:D2}:{1:D2}:{2:D2}", h, m, s);
  if (format == "d@h@m") return Format("{0}天:{1:D2} : {2:D2} : {3:D2}", span / 24h, span / 1h % 24, m, s);
  return Format("{0:D2} : {1:D2} : {2:D2}", h, m, s);
}

bool TimeHelper::GetIsInLimit(std::string_view limit, TimeAnalysisType type) const {
  if (type == TimeAnalysisType::once) {
    const std::vector<std::string> ends = Text::Split(limit, "~");
    if (ends.size() < 2) return false;
    const std::optional<DateTime> start = TryParseMoment(ends[0]), end = TryParseMoment(ends[1]);
    const DateTime now = DateTime::Now();
    // Both ends count as inside. An end that cannot be read makes the limit fail.
    return start && end && *start <= now && now <= *end;
  }
  if (type == TimeAnalysisType::days_of_week) {
    // Taking off the reset time moves the start of the day: with a reset at 5:00, Monday 3:00
    // becomes Sunday 22:00 and counts as 0. The server's moment is first put in the device's zone,
    // so the reset is applied in that zone as well.
    const int weekday = (StampToDateTime(GetCurrentSvrTimeSpan()) - DailyReset()).DayOfWeek();
    return std::ranges::any_of(Text::Split(limit, "|"),
                               [&](const std::string& day) { return Parse<int>(day) == weekday; });
  }
  return true;
}

Morrowgate::Lua::LuaFrameWork::Wrap::TimerUtilities& TimeHelper::TimerUtility() {
  static std::optional<Morrowgate::Lua::LuaFrameWork::Wrap::TimerUtilities> timers;
  if (!timers) {
    timers.emplace().Init();
    // Registered along with each creation, so the timers are gone after shutdown and a later call
    // would build and register new ones.
    Singletons::AtShutdown([] { timers.reset(); });
  }
  return *timers;
}

// StampToDateTime has two overloads, so each is picked by its signature. The default format
// repeats the one in the header, and the two have to change together.
DESCRIBE(TimeHelper) {
  type.State<&TimeHelper::timerLerp>()
      .Properties<&TimeHelper::TimerUtility>()
      .Methods<&TimeHelper::GetCurrentTimeSpan, &TimeHelper::GetCurrentSvrTimeSpan, &TimeHelper::UpdateSvrDateTime,
               Overload<DateTime(int64_t) const>(&TimeHelper::StampToDateTime),
               Overload<DateTime(std::string_view) const>(&TimeHelper::StampToDateTime), &TimeHelper::DateTimeToStamp,
               &TimeHelper::GetTimeSpan, &TimeHelper::GetIsInLimit, &TimeHelper::GetFormatTimeSpanStr>()
      .Defaults({"h@m@s"});
}

DESCRIBE_NAMESPACE(GameHelper) { type.State<&GameHelper::TimeHelper>(); }
