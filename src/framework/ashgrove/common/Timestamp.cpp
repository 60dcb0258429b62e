/*
 * Converts between DateTime, Timestamp and plain numbers, all counted from StartTime. Numbers
 * arrive through overloads whose parameter type picks the unit, so changing the type of an
 * argument silently changes the result.
 */
#include "framework/ashgrove/common/Timestamp.h"

#include "engine/base/text/Parse.h"
#include "engine/base/types/Describe.h"

using namespace engine;
using Ashgrove::Common::Timestamp;
using std::chrono::milliseconds;

namespace Ashgrove::Utility::DateTimeUtilities {

DateTime StartTime() { return DateTime(1970, 1, 1); }

DateTime GetDateTime(int32_t seconds) { return StartTime() + std::chrono::seconds(seconds); }
// The count is in TimeSpan's own unit here, whereas AsTimestamp takes an int64_t as milliseconds.
DateTime GetDateTime(int64_t ticks) { return StartTime() + TimeSpan(ticks); }
DateTime GetDateTime(std::string_view ticks) { return GetDateTime(Parse<int64_t>(ticks)); }

// Widened before the multiplication, since an int32_t product would overflow above 2,147,483
// seconds.
Timestamp AsTimestamp(int32_t seconds) { return int64_t{seconds} * 1000; }
Timestamp AsTimestamp(int64_t count) { return count; }
Timestamp AsTimestamp(std::string_view count) { return Parse<int64_t>(count); }

DESCRIBE_NAMESPACE(Ashgrove::Utility::DateTimeUtilities) {
  type.Properties<&StartTime>()
      .Methods<Overload<DateTime(int32_t)>(&GetDateTime), Overload<DateTime(int64_t)>(&GetDateTime),
               Overload<DateTime(std::string_view)>(&GetDateTime), Overload<Timestamp(int32_t)>(&AsTimestamp),
               Overload<Timestamp(int64_t)>(&AsTimestamp), Overload<Timestamp(std::string_view)>(&AsTimestamp)>();
}

}  // namespace Ashgrove::Utility::DateTimeUtilities

namespace Ashgrove::Common {

using Utility::DateTimeUtilities::StartTime;

// 1.9 ms after the start gives 1, and 1.9 ms before it gives -1, not -2.
Timestamp::Timestamp(DateTime time) : stamp(std::chrono::duration_cast<milliseconds>(time - StartTime()).count()) {}

Timestamp Timestamp::Now() { return DateTime::Now(); }

DateTime Timestamp::ToDateTime() const {
  // A stamp can hold more milliseconds than a TimeSpan can span, so it is limited to that range
  // before it is converted. Such an extreme stamp does not survive the way to DateTime and back.
  constexpr int64_t most = std::chrono::duration_cast<milliseconds>(TimeSpan::max()).count();
  return StartTime() + milliseconds(std::clamp(stamp, -most, most));
}

DESCRIBE(Timestamp) {
  using T = Timestamp;
  type.Fields<&T::stamp>()
      .Constructor<int64_t>()
      .Constructor<DateTime>()
      .Methods<&T::Now, &T::ToDateTime>()
      .Method<Overload<T(TimeSpan) const>(&T::operator+)>("operator+")
      .Method<Overload<T(T) const>(&T::operator+)>("operator+")
      .Method<Overload<TimeSpan(T) const>(&T::operator-)>("operator-")
      .Method<Overload<T(int64_t) const>(&T::operator-)>("operator-");
}

}  // namespace Ashgrove::Common
