#include "framework/game/config/AnimCurveObject.h"

#include "engine/base/types/Describe.h"

DESCRIBE(AnimCurveObject) {
  type.Inherits<engine::Asset>().Fields<&AnimCurveObject::curveName, &AnimCurveObject::animationCurve>();
}
