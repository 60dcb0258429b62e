#pragma once
#include "engine/base/types/Described.h"

namespace engine {

// Content stores these numbers. Unset is the default, OutQuad. The flashes go there, back and there again.
DESCRIBED_ENUM(Ease, Unset, Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic,
               InOutCubic, InQuart, OutQuart, InOutQuart, InQuint, OutQuint, InOutQuint, InExpo, OutExpo, InOutExpo,
               InCirc, OutCirc, InOutCirc, InElastic, OutElastic, InOutElastic, InBack, OutBack, InOutBack, InBounce,
               OutBounce, InOutBounce, Flash, InFlash, OutFlash, InOutFlash);

// How far a motion has come when `progress` of its time has passed: exactly 0 at 0 and before, exactly 1 from 1 on.
float Eased(Ease ease, float progress);

}  // namespace engine
