#pragma once
#include "battle/core/HitContract.h"
#include "engine/scene/Component.h"

class Actor;

struct ShieldUnit {
  int ID = 0;
  float Value = 0;
  float Duration = 0;  // seconds left
  bool bPermanent = false;

  DESCRIBED(ShieldUnit)
};

// The look of an HP shield: whole, about to end, breaking.
class ShieldComponent : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> shieldEffect, hintEffect, breakEffect;
  float hintTime = 1;
  bool bPlayBreakEffect = true;
  ShieldType type{};

  void PlayShieldEffect(float time);
  void HintEffect();
  // These two do nothing while the actor has some shield left.
  void BreakShieldEffect();
  void RemoveShieldEffect();
  // For a shield object that a skill took from the pool.
  void SetShieldInfo(engine::Ref<Actor> actor, ShieldType shieldType, float time,
                     engine::Ref<engine::SceneObject> shield, bool bNeedPlayBreak);

  DESCRIBED(ShieldComponent)
};

// Absorbs damage before HP, its oldest unit first.
class ActorShield : public engine::Component {
 public:
  engine::Ref<ShieldComponent> Effect;
  bool EffectEnable = true;

  float Value() const;
  int Count() const;
  // The longest that is left; 0 when a unit is permanent.
  float Duration() const;

  // For good when `time` is not positive. Gives the unit's id.
  int AddShield(float value, float time);
  void RemoveShield(int id, bool bBreak);
  void Deduct(float value);
  void Clear();

 private:
  std::vector<ShieldUnit> units_;

  DESCRIBED(ActorShield)
};

// Only the sign of invincibility: it never changes the actor's flag.
class ActorInvincibleShield : public engine::Component {
 public:
  float HintTime = 1;

  void AddInvincible(float time);

  DESCRIBED(ActorInvincibleShield)
};

// Takes the hits on a shield's collider, so that they do not reach the actor above it.
class ShieldCollider : public engine::Component, public IHit {
 public:
  void OnHit(engine::Ref<engine::SceneObject>, const DamageTagList&) override {}

  DESCRIBED(ShieldCollider)
};
