#pragma once
#include <string>

#include "engine/assets/Asset.h"

// A named curve that movements follow.
class AnimCurveObject : public engine::Asset {
 public:
  std::string curveName;
  engine::Curve animationCurve;

  DESCRIBED(AnimCurveObject)
};
