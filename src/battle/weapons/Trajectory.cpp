#include "battle/weapons/Trajectory.h"

#include "engine/base/types/Describe.h"

namespace {

ShooterProp OfLines(int count, float dur, float interval, int lines) { return {count, dur, interval, lines}; }
ShooterProp OfOneLine(int count, float dur, float interval) { return {count, dur, interval}; }

}  // namespace

DESCRIBE(ShooterProp) {
  using T = ShooterProp;
  type.Fields<&T::consecutiveCount, &T::consecutiveDur, &T::fireInterval, &T::fireLineCount>()
      .Makers<&OfLines, &OfOneLine>();
}
