#pragma once
#include "engine/base/types/Described.h"

// The occasion on which a screen's tween plays.
DESCRIBED_ENUM(UIDotweenType, Enter = 1, Exit, Click);
