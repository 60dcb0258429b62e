#pragma once
#include "engine/scene/Component.h"
#include "framework/core/Holder.h"

namespace engine {
class SpriteRenderer;
}

struct NormalAttackInvalidEvent;
struct OnPowerAttack;

DESCRIBED_ENUM(UIXuliIconState, stand, normal, power);

// The hint that only a power attack hurts this monster. It shows while normal attacks bounce off.
class UIXuliIcon : public Holder<> {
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

 private:
  engine::Ref<engine::SpriteRenderer> picture_;

  DESCRIBED(UIXuliIcon)
};
