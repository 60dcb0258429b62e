#pragma once
#include "engine/base/types/Described.h"

namespace Ashgrove {

// Along an axis or against it.
DESCRIBED_ENUM(Direction, ZPositive, XPositive, YPositive, ZReverse, XReverse, YReverse);

}  // namespace Ashgrove
