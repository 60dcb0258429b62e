#pragma once
// How a source of damage reaches its receiver without either knowing the other's class. A hitter calls the first IHit
// at or above the collider that it touched; the receiver reads the damage from the hitter's IDamage.
#include <string>
#include <vector>

#include "battle/core/IDamage.h"
#include "engine/base/Callback.h"

namespace engine {
class SceneObject;
}

// The names by which the player's damage tags apply to a hit. A receiver that adds to them works on a copy.
using DamageTagList = std::vector<std::string>;

class IHit {
 public:
  virtual ~IHit() = default;
  // `other` is the bullet, beam, flame, ring or body that hit.
  virtual void OnHit(engine::Ref<engine::SceneObject> other, const DamageTagList& damageTags) = 0;

  DESCRIBED(IHit)
};

// Damage without a hitting object.
class IDirectDamage {
 public:
  virtual ~IDirectDamage() = default;
  virtual void DirectDamage(float damage, const DamageTagList& damageTags, int sourceId, AttackType attackType,
                            const std::string& dmgName) = 0;

  DESCRIBED(IDirectDamage)
};

// A hitter that may rewrite its damage for each target, before the target's own formula.
class IDamageAction {
 public:
  using Rewrite = engine::Function<float(float inputDamage, engine::Ref<engine::SceneObject> damageObject,
                                         engine::Ref<engine::SceneObject> target)>;

  virtual ~IDamageAction() = default;
  Rewrite DamageFunc;

  DESCRIBED(IDamageAction)
};

// A source that knocks back what it hits.
class IRepelForce {
 public:
  virtual ~IRepelForce() = default;
  virtual float GetRepelForce() const = 0;
  virtual void SetRepelForce(float force) = 0;

  DESCRIBED(IRepelForce)
};

class IDelayLive {
 public:
  virtual ~IDelayLive() = default;
  // Inert for `delay` seconds; then `action` runs.
  virtual void DelayLive(float delay, engine::Callback<> action) = 0;

  DESCRIBED(IDelayLive)
};

// A component below an actor that acts when the actor dies.
class IDead {
 public:
  virtual ~IDead() = default;
  virtual void OnDead() = 0;

  DESCRIBED(IDead)
};
