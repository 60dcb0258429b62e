#pragma once
#include "engine/base/system/DateTime.h"

namespace Ashgrove::Common {

// Milliseconds since DateTimeUtilities::StartTime, by whichever clock it was taken from: no time zone is converted.
struct Timestamp {
  int64_t stamp = 0;

  Timestamp() = default;
  Timestamp(int64_t milliseconds) : stamp(milliseconds) {}
  // Cut toward zero.
  Timestamp(engine::DateTime time);

  // By the local clock.
  static Timestamp Now();

  engine::DateTime ToDateTime() const;
  explicit operator engine::DateTime() const { return ToDateTime(); }
  explicit operator int64_t() const { return stamp; }

  Timestamp operator+(engine::TimeSpan span) const { return ToDateTime() + span; }
  Timestamp operator+(Timestamp other) const { return stamp + other.stamp; }
  engine::TimeSpan operator-(Timestamp other) const { return ToDateTime() - other.ToDateTime(); }
  Timestamp operator-(int64_t milliseconds) const { return stamp - milliseconds; }
  auto operator<=>(const Timestamp&) const = default;

  DESCRIBED(Timestamp)
};

}  // namespace Ashgrove::Common

namespace Ashgrove::Utility::DateTimeUtilities {

// 1970-01-01 00:00, in no time zone.
engine::DateTime StartTime();

// The width of the number gives its unit. Texts that are no 64-bit number throw FormatError.
engine::DateTime GetDateTime(int32_t seconds);
engine::DateTime GetDateTime(int64_t ticks);
engine::DateTime GetDateTime(std::string_view ticks);
Common::Timestamp AsTimestamp(int32_t seconds);
Common::Timestamp AsTimestamp(int64_t milliseconds);
Common::Timestamp AsTimestamp(std::string_view milliseconds);

}  // namespace Ashgrove::Utility::DateTimeUtilities
