#include "engine/base/system/DateTime.h"

#include <algorithm>

#include "engine/base/system/Clock.h"
#include "engine/base/text/Format.h"
#include "engine/base/types/Describe.h"

namespace engine {
namespace {

namespace chrono = std::chrono;

constexpr TimeSpan UnixEpochTime = chrono::days(719'162);
constexpr int64_t EndTicks = TimeSpan(chrono::days(3'652'059)).count();

std::optional<int64_t> TicksOf(int year, int month, int day, int hour, int minute, int second) {
  if (year < 1 || year > 9999 || month < 1 || month > 12 || day < 1 || day > 31) return std::nullopt;
  const chrono::year_month_day date = chrono::year(year) / month / day;
  if (!date.ok() || hour < 0 || hour > 23 || minute < 0 || minute > 59 || second < 0 || second > 59)
    return std::nullopt;
  return (UnixEpochTime + chrono::sys_days(date).time_since_epoch() +
          chrono::seconds(hour * 3600 + minute * 60 + second))
      .count();
}

// A change of zone at the very ends of the calendar stays inside it.
DateTime Clamped(int64_t ticks, DateTimeKind kind) {
  return DateTime(std::clamp<int64_t>(ticks, 0, EndTicks - 1), kind);
}

// Reads a date from left to right; after the first misfit `Ok` is false.
struct Scanner {
  std::string_view Rest;
  bool Ok = true;

  bool AtDigit() const { return !Rest.empty() && Rest[0] >= '0' && Rest[0] <= '9'; }
  bool Take(std::string_view anyOf) {
    if (Rest.empty() || anyOf.find(Rest[0]) == std::string_view::npos) return false;
    Rest.remove_prefix(1);
    return true;
  }
  int Number(int mostDigits, std::string_view after = {}) {
    Ok = Ok && (after.empty() || Take(after)) && AtDigit();
    int number = 0;
    for (; mostDigits > 0 && AtDigit(); --mostDigits, Rest.remove_prefix(1)) number = number * 10 + (Rest[0] - '0');
    return number;
  }
};

// A span as scripts read it: the whole of it in one unit, or the part that a clock would show.
template <class Unit>
double Total(TimeSpan span) {
  return chrono::duration<double, typename Unit::period>(span).count();
}
template <class Unit, class Above>
int PartOf(TimeSpan span) {
  return static_cast<int>(span % Above(1) / Unit(1));
}
int Days(TimeSpan span) { return static_cast<int>(span / chrono::days(1)); }
TimeSpan FromSeconds(double seconds) {
  return chrono::round<TimeSpan>(chrono::duration<double>(std::clamp(seconds, -9e11, 9e11)));
}

}  // namespace

DateTime::DateTime(int64_t ticks, DateTimeKind kind) : ticks_(ticks), kind_(kind) {
  if (ticks < 0 || ticks >= EndTicks) throw std::out_of_range("not a date of the years 1 to 9999");
}

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second, DateTimeKind kind)
    : DateTime(TicksOf(year, month, day, hour, minute, second).value_or(-1), kind) {}

DateTime DateTime::Now() { return UtcNow().ToLocalTime(); }
DateTime DateTime::UtcNow() { return UnixEpoch() + Clock::SinceUnixEpoch(); }
DateTime DateTime::UnixEpoch() { return DateTime(UnixEpochTime.count(), DateTimeKind::Utc); }

DateTime DateTime::FromUnixSeconds(int64_t seconds) {
  constexpr int64_t Beyond = EndTicks / TimeSpan::period::den;
  return UnixEpoch() + chrono::seconds(std::clamp(seconds, -Beyond, Beyond));
}

std::optional<DateTime> DateTime::TryParse(std::string_view text) {
  Scanner scan{text};
  const int year = scan.Number(4);
  const int month = scan.Number(2, "-/");
  const int day = scan.Number(2, "-/");
  int hour = 0, minute = 0, second = 0;
  int64_t fraction = 0;
  if (scan.Take("T ")) {
    hour = scan.Number(2);
    minute = scan.Number(2, ":");
    if (scan.Take(":")) second = scan.Number(2);
    if (scan.Take(".")) {
      for (int64_t step = 1'000'000; scan.AtDigit(); step /= 10) fraction += scan.Number(1) * step;
    }
  }
  const bool isUtc = scan.Take("Z");
  const int sign = isUtc ? 0 : scan.Take("+") ? 1 : scan.Take("-") ? -1 : 0;
  chrono::minutes offset{};
  if (sign != 0) {
    offset = chrono::hours(scan.Number(2));
    if (scan.Take(":") || scan.AtDigit()) offset += chrono::minutes(scan.Number(2));
  }

  const std::optional<int64_t> ticks = TicksOf(year, month, day, hour, minute, second);
  if (!scan.Ok || !scan.Rest.empty() || !ticks) return std::nullopt;
  if (sign == 0) return DateTime(*ticks + fraction, isUtc ? DateTimeKind::Utc : DateTimeKind::Unspecified);
  return Clamped(*ticks + fraction - sign * TimeSpan(offset).count(), DateTimeKind::Utc).ToLocalTime();
}

chrono::year_month_day DateTime::Calendar() const {
  return chrono::sys_days(chrono::floor<chrono::days>(TimeSpan(ticks_) - UnixEpochTime));
}

int DateTime::Year() const { return static_cast<int>(Calendar().year()); }
int DateTime::Month() const { return static_cast<int>(static_cast<unsigned>(Calendar().month())); }
int DateTime::Day() const { return static_cast<int>(static_cast<unsigned>(Calendar().day())); }
int DateTime::Hour() const { return static_cast<int>(TimeOfDay() / chrono::hours(1)); }
int DateTime::Minute() const { return static_cast<int>(TimeOfDay() / chrono::minutes(1) % 60); }
int DateTime::Second() const { return static_cast<int>(TimeOfDay() / chrono::seconds(1) % 60); }
int DateTime::Millisecond() const { return static_cast<int>(TimeOfDay() / chrono::milliseconds(1) % 1000); }
int DateTime::DayOfWeek() const { return static_cast<int>(chrono::weekday(Calendar()).c_encoding()); }
TimeSpan DateTime::TimeOfDay() const { return TimeSpan(ticks_) % chrono::days(1); }

DateTime DateTime::ToLocalTime() const {
  if (kind_ == DateTimeKind::Local) return *this;
  return Clamped(ticks_ + Clock::UtcOffset(*this - UnixEpoch()).count(), DateTimeKind::Local);
}

DateTime DateTime::ToUniversalTime() const {
  if (kind_ == DateTimeKind::Utc) return *this;
  // The offset belongs to the moment that we are looking for; a first guess comes close enough to find it.
  const TimeSpan shown = *this - UnixEpoch();
  return Clamped(ticks_ - Clock::UtcOffset(shown - Clock::UtcOffset(shown)).count(), DateTimeKind::Utc);
}

int64_t DateTime::ToUnixSeconds() const {
  return chrono::floor<chrono::seconds>(ToUniversalTime() - UnixEpoch()).count();
}

DateTime DateTime::operator+(TimeSpan span) const {
  return DateTime(ticks_ + std::clamp(span.count(), -EndTicks, EndTicks), kind_);
}

std::string DateTime::ToString(std::string_view pattern) const {
  std::string text;
  while (!pattern.empty()) {
    const size_t run = std::min(pattern.find_first_not_of(pattern[0]), pattern.size());
    const auto append = [&](int number) { text += engine::ToString(number, std::string(run, '0')); };
    switch (pattern[0]) {
      case 'y':
        append(run <= 2 ? Year() % 100 : Year());
        break;
      case 'M':
        append(Month());
        break;
      case 'd':
        append(Day());
        break;
      case 'H':
        append(Hour());
        break;
      case 'h':
        append((Hour() + 11) % 12 + 1);
        break;
      case 'm':
        append(Minute());
        break;
      case 's':
        append(Second());
        break;
      case 'f':
        text += engine::ToString(ticks_ % TimeSpan::period::den, "D7").substr(0, run);
        break;
      default:
        text += pattern.substr(0, run);
    }
    pattern.remove_prefix(run);
  }
  return text;
}

std::string DateTime::ToIso() const {
  std::string text = ToString("yyyy-MM-ddTHH:mm:ss.fffffff");
  text.resize(text.find_last_not_of('0') + 1);
  if (text.ends_with('.')) text.pop_back();
  if (kind_ != DateTimeKind::Local) return kind_ == DateTimeKind::Utc ? text + 'Z' : text;
  const int64_t minutes = Clock::UtcOffset(ToUniversalTime() - UnixEpoch()) / chrono::minutes(1);
  return Format("{0}{1}{2:D2}:{3:D2}", text, minutes < 0 ? '-' : '+', std::abs(minutes) / 60, std::abs(minutes) % 60);
}

DESCRIBE(DateTime) {
  type.Text<&DateTime::TryParse, &DateTime::ToIso>()
      .Constructor<int, int, int, int, int, int>()
      .Defaults({0, 0, 0})
      .Properties<&DateTime::Now, &DateTime::UtcNow, &DateTime::Ticks, &DateTime::Kind, &DateTime::Year,
                  &DateTime::Month, &DateTime::Day, &DateTime::Hour, &DateTime::Minute, &DateTime::Second,
                  &DateTime::Millisecond, &DateTime::DayOfWeek, &DateTime::Date>()
      .Methods<&DateTime::FromUnixSeconds, &DateTime::ToLocalTime, &DateTime::ToUniversalTime, &DateTime::ToUnixSeconds,
               &DateTime::ToString>()
      .Defaults({"yyyy-MM-dd HH:mm:ss"});
}

DESCRIBE_NAMESPACE(engine::TimeSpan) {
  type.Methods<&FromSeconds>()
      .Extensions<&Days>()
      .Extension<&PartOf<chrono::hours, chrono::days>>("Hours")
      .Extension<&PartOf<chrono::minutes, chrono::hours>>("Minutes")
      .Extension<&PartOf<chrono::seconds, chrono::minutes>>("Seconds")
      .Extension<&Total<chrono::hours>>("TotalHours")
      .Extension<&Total<chrono::minutes>>("TotalMinutes")
      .Extension<&Total<chrono::seconds>>("TotalSeconds");
}

}  // namespace engine
