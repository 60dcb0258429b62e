#pragma once
#include "engine/scene/Component.h"
#include "framework/core/Holdings.h"

namespace engine {
class SpriteRenderer;
}

struct NormalAttackInvalidEvent;
struct OnPowerAttack;

DESCRIBED_ENUM(UIXuliIconState, stand, normal, power);

// The hint that only a power attack hurts this monster. It shows while normal attacks bounce off.
class UIXuliIcon : public engine::Component {
 public:
  using State = UIXuliIconState;

  State state = State::stand;
  float normalTime = 0;  // seconds since the last one bounced off
  float waitTime = 1;

  void OnNormalAttackInvalid(const NormalAttackInvalidEvent& event);
  void OnPowerAttack(const ::OnPowerAttack& event);

 protected:
  void OnStart() override;
  void OnFrame() override;
  void OnDestroy() override { held_.Release(); }

 private:
  engine::Ref<engine::SpriteRenderer> picture_;
  Holdings held_;

  DESCRIBED(UIXuliIcon)
};
