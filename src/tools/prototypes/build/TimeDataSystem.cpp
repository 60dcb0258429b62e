/*
 * Turns clock readings into text and back, and adds or subtracts them field by field. Add and Sub
 * first work on each field alone and then settle the overflow from the seconds upwards, since each
 * step can change the next larger field.
 */
#include "tools/prototypes/build/TimeDataSystem.h"

#include "engine/base/system/DateTime.h"
#include "engine/base/text/Parse.h"
#include "engine/base/text/Text.h"

using namespace engine;

namespace Prototype {
namespace {

// Days count from 1, so their greatest value equals their length, while 59 goes with 60 and 23
// with 24.
void Carry(int& field, int greatest, int length, int& above) {
  if (field <= greatest) return;
  field -= length;
  ++above;
}

void Borrow(int& field, int length, int& above) {
  if (field >= 0) return;
  field += length;
  --above;
}

}  // namespace

std::string TimeDataSystem::TimeToString(TimeData d) {
  return Format("{0}:{1}:{2}:{3}:{4}", d.Year, d.DayOfYear, d.Hour, d.Minute, d.Second);
}

TimeData TimeDataSystem::StringToTime(const std::string& text) {
  std::vector<std::string> parts = Text::Split(text, S_Time);
  // Missing fields become empty texts and surplus ones are dropped, so the five reads below stay
  // in range.
  parts.resize(5);
  // None of the fields is larger, and sums of them then stay within an int.
  const auto field = [&](size_t index) -> int { return Parse<int16_t>(parts[index]); };
  return {field(0), field(1), field(2), field(3), field(4)};
}

TimeData TimeDataSystem::GetNowTime() {
  const DateTime now = DateTime::Now();
  const auto days = std::chrono::floor<std::chrono::days>(now - DateTime(now.Year(), 1, 1));
  return {now.Year(), static_cast<int>(days.count()) + 1, now.Hour(), now.Minute(), now.Second()};
}

// Day 365 of 2023 at 23:30:00 plus 1:59:01 gives 89 minutes, which become 29 and an hour; 25 hours
// become 1 and a day; day 366 becomes day 1 of 2024.
TimeData TimeDataSystem::Add(TimeData moment, TimeData time) {
  TimeData sum{moment.Year + time.Year, moment.DayOfYear + time.DayOfYear, moment.Hour + time.Hour,
               moment.Minute + time.Minute, moment.Second + time.Second};
  Carry(sum.Second, 59, 60, sum.Minute);
  Carry(sum.Minute, 59, 60, sum.Hour);
  Carry(sum.Hour, 23, 24, sum.DayOfYear);
  Carry(sum.DayOfYear, GetYearDayCount(moment.Year), GetYearDayCount(moment.Year), sum.Year);
  return sum;
}

TimeData TimeDataSystem::Sub(TimeData afterTime, TimeData beforeTime) {
  TimeData left{afterTime.Year - beforeTime.Year, afterTime.DayOfYear - beforeTime.DayOfYear,
                afterTime.Hour - beforeTime.Hour, afterTime.Minute - beforeTime.Minute,
                afterTime.Second - beforeTime.Second};
  Borrow(left.Second, 60, left.Minute);
  Borrow(left.Minute, 60, left.Hour);
  Borrow(left.Hour, 24, left.DayOfYear);
  // From day 365 of 2023 to day 1 of 2024 the fields differ by 1 year and -364 days; the borrowed
  // 365 days leave 1 day and no year.
  Borrow(left.DayOfYear, GetYearDayCount(beforeTime.Year), left.Year);
  return left;
}

}  // namespace Prototype
