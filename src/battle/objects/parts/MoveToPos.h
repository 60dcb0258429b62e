#pragma once
#include "engine/base/Nullable.h"
#include "engine/scene/Component.h"

class MoveComponent;

// Drags its actor towards a point for a time.
class MoveToPos : public engine::Component {
 public:
  engine::Optional<engine::Vector3> pos;  // none while it rests
  float speed = 1;
  engine::Vector3 dir;
  float time = 0, timer = 0;
  engine::Ref<MoveComponent> Move;

  void Init(engine::Vector3 point, float pullSpeed, float seconds);
  void _Reset() { pos.reset(); }

 protected:
  void OnFrame() override;

  DESCRIBED(MoveToPos)
};
