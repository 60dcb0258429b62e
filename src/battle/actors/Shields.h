#pragma once
#include "battle/core/HitContract.h"
#include "engine/scene/Component.h"
#include "framework/core/GameEvent.h"

class Actor;

// Where the centre of a shield's effect is, above the floor.
inline constexpr float ShieldHeight = 0.6f;

struct ActorShieldRemoveEvent : GameEvent {
  engine::Ref<::Actor> Actor;
  bool bPlayer = false;
  ::ShieldType ShieldType{};

  ActorShieldRemoveEvent() = default;
  ActorShieldRemoveEvent(engine::Ref<::Actor> actor, ::ShieldType shieldType);

  DESCRIBED(ActorShieldRemoveEvent)
};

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

  bool bPlay = false;
  engine::Ref<Actor> ai;  // these three are SetShieldInfo's
  engine::Ref<engine::SceneObject> shieldIns, hintIns;

  engine::Ref<Actor> GetActor() const;
  void PlayShieldEffect(float time);
  void HintEffect();
  // These two do nothing while the actor has some shield left.
  void BreakShieldEffect();
  void RemoveShieldEffect();
  // For a shield object that a skill took from the pool.
  void SetShieldInfo(engine::Ref<Actor> actor, ShieldType shieldType, float time,
                     engine::Ref<engine::SceneObject> shield, bool bNeedPlayBreak);

 protected:
  void OnWake() override { ShowOnly(nullptr); }

 private:
  void ShowOnly(engine::Ref<engine::SceneObject> effect);
  void SwapForHint();

  engine::RoutineHandle hintWait_, breakWait_;

  DESCRIBED(ShieldComponent)
};

// Absorbs damage before HP, its oldest unit first.
class ActorShield : public engine::Component {
 public:
  engine::Ref<ShieldComponent> Effect;
  bool EffectEnable = true;

  engine::Ref<Actor> GetActor() const;
  const std::vector<ShieldUnit>& ShieldList() const { return units_; }
  float Value() const;
  int Count() const;
  // The longest that is left; 0 when a unit is permanent.
  float Duration() const;

  // For good when `time` is not positive. Gives the unit's id.
  int AddShield(float value, float time);
  void RemoveShield(int id, bool bBreak);
  void Remove(const ShieldUnit& unit, bool bBreak) { RemoveShield(unit.ID, bBreak); }
  void Deduct(float value);
  void Clear();

 protected:
  void OnWake() override;
  void OnFrame() override;

 private:
  void AfterLoss(bool bBreak);

  std::vector<ShieldUnit> units_;
  int lastId_ = 0;

  DESCRIBED(ActorShield)
};

// Only the sign of invincibility: it never changes the actor's flag.
class ActorInvincibleShield : public engine::Component {
 public:
  float HintTime = 1;

  engine::Ref<engine::SceneObject> InvincibleEffect, InvincibleHintEffect;

  engine::Ref<Actor> GetActor() const;
  void AddInvincible(float time);

 private:
  void ShowHint();
  void HideHint();
  void Close();

  engine::RoutineHandle hintWait_, closeWait_;

  DESCRIBED(ActorInvincibleShield)
};

// Takes the hits on a shield's collider, so that they do not reach the actor above it.
class ShieldCollider : public engine::Component, public IHit {
 public:
  void OnHit(engine::Ref<engine::SceneObject>, const DamageTagList&) override {}

  DESCRIBED(ShieldCollider)
};
