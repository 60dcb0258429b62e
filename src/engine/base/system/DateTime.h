#pragma once
#include <chrono>
#include <compare>
#include <optional>
#include <string>

#include "engine/base/types/Described.h"

namespace engine {

// A span of time in steps of 100 ns. Any coarser std::chrono duration converts to it.
using TimeSpan = std::chrono::duration<int64_t, std::ratio<1, 10'000'000>>;

DESCRIBED_ENUM(DateTimeKind, Unspecified, Utc, Local);

// What a clock and a calendar show, in the years 1 to 9999, and whose clock that is. Comparing ignores the kind.
// Making one outside that range, or from parts that are no date, throws std::out_of_range.
class DateTime {
 public:
  DateTime() = default;
  explicit DateTime(int64_t ticks, DateTimeKind kind = DateTimeKind::Unspecified);
  DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0,
           DateTimeKind kind = DateTimeKind::Unspecified);

  static DateTime Now();
  static DateTime UtcNow();
  static DateTime UnixEpoch();
  static DateTime FromUnixSeconds(int64_t seconds);  // in UTC
  // "2026-03-01", optionally with "T" or a blank, a time, a fraction, and "Z" or an offset, which gives a local time.
  static std::optional<DateTime> TryParse(std::string_view text);

  int64_t Ticks() const { return ticks_; }  // since the year 1 began
  DateTimeKind Kind() const { return kind_; }
  int Year() const;
  int Month() const;
  int Day() const;
  int Hour() const;
  int Minute() const;
  int Second() const;
  int Millisecond() const;
  int DayOfWeek() const;  // 0 is Sunday
  TimeSpan TimeOfDay() const;
  DateTime Date() const { return *this - TimeOfDay(); }

  // A time of unspecified kind is taken to be in the zone that it is converted from.
  DateTime ToLocalTime() const;
  DateTime ToUniversalTime() const;
  int64_t ToUnixSeconds() const;

  // The pattern knows yyyy, yy, MM, M, dd, d, HH, H, hh, h, mm, m, ss, s and f up to fffffff; the rest stands as it is.
  std::string ToString(std::string_view pattern = "yyyy-MM-dd HH:mm:ss") const;
  std::string ToIso() const;

  DateTime operator+(TimeSpan span) const;
  DateTime operator-(TimeSpan span) const { return *this + -span; }
  TimeSpan operator-(const DateTime& other) const { return TimeSpan(ticks_ - other.ticks_); }
  bool operator==(const DateTime& other) const { return ticks_ == other.ticks_; }
  std::strong_ordering operator<=>(const DateTime& other) const { return ticks_ <=> other.ticks_; }

 private:
  std::chrono::year_month_day Calendar() const;

  int64_t ticks_ = 0;
  DateTimeKind kind_ = DateTimeKind::Unspecified;

  DESCRIBED(DateTime)
};

}  // namespace engine
