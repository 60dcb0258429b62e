#pragma once
#include <optional>

#include "engine/base/system/DateTime.h"

// The wall clock and the time zone, for any thread. Game time is Time.
namespace engine::Clock {

TimeSpan SinceUnixEpoch();
int64_t UnixSeconds();
// How far local time is ahead of UTC at that moment.
TimeSpan UtcOffset(TimeSpan sinceUnixEpoch);

// A clock that was set moves only with Advance, which every frame calls. None gives the machine's clock back.
void Set(std::optional<DateTime> now);
void Advance(TimeSpan span);
void SetUtcOffset(std::optional<TimeSpan> offset);

}  // namespace engine::Clock
