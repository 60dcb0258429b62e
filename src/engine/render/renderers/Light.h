#pragma once
#include "engine/base/math/Color.h"
#include "engine/scene/Component.h"

namespace engine {

struct Lighting;

// Directional shines along its object's forward axis. Ambient comes from everywhere, more of it from above.
DESCRIBED_ENUM(LightKind, Directional, Point, Ambient);

// Lights the lit materials. A scene without a directional or without an ambient light gets a plain one of that kind.
class Light : public Component {
 public:
  LightKind Kind = LightKind::Directional;
  engine::Color Color = engine::Color::White;
  float Intensity = 1;
  float Range = 10;  // of a point light

  // The enabled lights as a shader takes them; when there are too many, those nearest to `eye`.
  static Lighting Gather(Vector3 eye);

 protected:
  void OnEnable() override;
  void OnDisable() override;

  DESCRIBED(Light)
};

}  // namespace engine
