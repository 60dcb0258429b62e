#include "framework/game/config/AnimCurveObject.h"

#include "engine/base/types/Describe.h"
#include "engine/tween/Tween.h"

engine::Tween Eased(engine::Tween tween, engine::Ref<AnimCurveObject> curve) {
  return curve ? tween.SetEase(curve->animationCurve) : tween;
}

DESCRIBE(AnimCurveObject) {
  type.Inherits<engine::Asset>().Fields<&AnimCurveObject::curveName, &AnimCurveObject::animationCurve>();
}
