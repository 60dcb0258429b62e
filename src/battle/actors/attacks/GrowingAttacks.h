#pragma once
// A monster's attacks whose area grows. They begin when they are enabled. The player takes damage only from an object
// that is tagged "Bullets" or "Emission". Times are in seconds.
#include "battle/core/HitContract.h"
#include "battle/weapons/special/DamageRecord.h"
#include "engine/base/math/Curve.h"
#include "engine/scene/Component.h"

namespace engine {
class ParticleSystem;
class SphereCollider;
}  // namespace engine

class GrowingAttack : public engine::Component, public DamageRecord {
 public:
  int actorId = 0;      // the ResId of the monster whose attack it is
  engine::Curve curve;  // the growth, over 0..1

  int SourceId = 0;

  int GetSourceId() const override { return SourceId; }

 protected:
  GrowingAttack() = default;

  // Without such a monster the last values stay.
  void TakeOwnersAttack();
};

// A shock wave along the floor, again and again. It hits and holds a player who stands on its band.
class AnnulusAtkComponent : public GrowingAttack {
 public:
  DamageTagList DamageTags;
  engine::Ref<engine::ParticleSystem> effect;  // its look and its centre
  float lifeTime = 0;                          // of one wave
  float tempR = 25;                            // the effect's size; the ring's is a fifth of it
  float offse = 0.5f;                          // the band lies this share and a quarter beyond the ring
  float width = 0.5f;                          // to either side
  float delay = 0.5f;
  float immTime = 0;

  float realR = 0, curR = 0;  // the band's radius and the ring's
  float timer = 0, timerDelay = 0;
  bool bPlay = false;

  // Begins a wave.
  void Reset();
  // Also deactivates its object.
  void Stop();

 protected:
  void OnEnable() override { Reset(); }
  void OnFixedStep() override;

 private:
  void Rewind();

  DESCRIBED(AnnulusAtkComponent)
};

// A trigger sphere, at or below its object, that swells and stays. It hits the player on entry and then in a rhythm.
class SphereAtkComponent : public GrowingAttack {
 public:
  DamageTagList damageTags;
  float damageTime = 0.3f;
  float r = 2;
  float timeAtk = 0.5f;  // of the growth

  engine::Ref<engine::SphereCollider> collider;
  float timer = 0;  // until the next hit
  float timerCurve = 0;
  bool bAtk = false;  // it grows

  void ResetAtk();
  // Ends the growth at the full radius.
  void StopAtk();

  void OnTriggerEnter(engine::Collider& other) override;
  void OnTriggerStay(engine::Collider& other) override;

 protected:
  void OnWake() override;
  void OnEnable() override { ResetAtk(); }
  void OnFixedStep() override;

 private:
  void Hit(const engine::Collider& player);

  DESCRIBED(SphereAtkComponent)
};
