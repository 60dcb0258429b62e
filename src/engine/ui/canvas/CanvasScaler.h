#pragma once
#include "engine/scene/Component.h"

namespace engine {

// Scales the outermost canvas, on whose object it sits, with the screen. Changes show in the next layout phase, or
// after Canvas::Fit. Without a scaler a unit is a pixel.
class CanvasScaler : public Component {
 public:
  Vector2 ReferenceResolution{720, 1280};
  float Match = 0;  // 0 keeps the reference's width, 1 its height

  float FactorFor(Vector2 screen) const;

 protected:
  void OnEnable() override;

  DESCRIBED(CanvasScaler)
};

}  // namespace engine
