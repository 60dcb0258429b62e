#pragma once
#include "battle/core/HitContract.h"
#include "engine/base/Nullable.h"
#include "engine/scene/Component.h"

class Bullet;

// Hurts its own object again and again for a while.
class SustainedDamage : public engine::Component {
 public:
  engine::Optional<float> damage;  // none while it rests
  float time = 0, timer = 0;       // the whole duration, and how much of it has passed
  float dur = 0, durr = 0;         // the same of one interval
  int sid = 0;
  std::string dmgName;
  engine::Ref<IDirectDamage> idamage;

  // Replaces what is under way.
  void Init(float tickDamage, float duration, float interval, int sourceId, const std::string& name);
  void _Reset() { damage.reset(); }

 protected:
  void OnFrame() override;

  DESCRIBED(SustainedDamage)
};

// Makes its bullet's damage grow while it flies.
class InjuryIncrease : public engine::Component {
 public:
  float damageIncreaseRate = 1;  // what the factor gains in a second
  float maxRate = 5;
  float runtimeRate = 1;
  float initDamage = 0;
  engine::Ref<Bullet> bullet;

  void Init() { runtimeRate = 1; }

 protected:
  void OnFixedStep() override;
  void OnDisable() override;

 private:
  bool inFlight_ = false;

  DESCRIBED(InjuryIncrease)
};
