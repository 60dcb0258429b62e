#include "engine/base/system/Clock.h"

#include <atomic>
#include <ctime>

namespace engine::Clock {
namespace {

constexpr int64_t Unset = INT64_MIN;
std::atomic<int64_t> setTicks = Unset;
std::atomic<int64_t> setOffset = Unset;

}  // namespace

TimeSpan SinceUnixEpoch() {
  const int64_t ticks = setTicks;
  return ticks != Unset ? TimeSpan(ticks)
                        : std::chrono::floor<TimeSpan>(std::chrono::system_clock::now().time_since_epoch());
}

int64_t UnixSeconds() { return std::chrono::floor<std::chrono::seconds>(SinceUnixEpoch()).count(); }

TimeSpan UtcOffset(TimeSpan sinceUnixEpoch) {
  if (const int64_t offset = setOffset; offset != Unset) return TimeSpan(offset);
  const std::time_t moment = std::chrono::floor<std::chrono::seconds>(sinceUnixEpoch).count();
  std::tm local{};
  return std::chrono::seconds(localtime_r(&moment, &local) ? local.tm_gmtoff : 0);
}

void Set(std::optional<DateTime> now) {
  setTicks = now ? (now->ToUniversalTime() - DateTime::UnixEpoch()).count() : Unset;
}

void Advance(TimeSpan span) {
  if (setTicks != Unset) setTicks += span.count();
}

void SetUtcOffset(std::optional<TimeSpan> offset) { setOffset = offset ? offset->count() : Unset; }

}  // namespace engine::Clock
