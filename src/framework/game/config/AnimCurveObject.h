#pragma once
#include <string>

#include "engine/assets/Asset.h"

namespace engine {
class Tween;
}

// A named curve that movements follow.
class AnimCurveObject : public engine::Asset {
 public:
  std::string curveName;
  engine::Curve animationCurve;

  DESCRIBED(AnimCurveObject)
};

// Without a curve the tween keeps its ease.
engine::Tween Eased(engine::Tween tween, engine::Ref<AnimCurveObject> curve);
