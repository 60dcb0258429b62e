#include "battle/flow/drops/TimedDamage.h"

#include "battle/weapons/bullets/Bullet.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/loop/Rhythm.h"

using namespace engine;

namespace {

constexpr float Rounding = 1e-3f;  // seconds by which the sum of many frames may be off

}  // namespace

void SustainedDamage::Init(float tickDamage, float duration, float interval, int sourceId, const std::string& name) {
  damage = tickDamage;
  time = duration;
  dur = interval;
  sid = sourceId;
  dmgName = name;
  timer = durr = 0;
  idamage = GetComponent<IDirectDamage>();
}

void SustainedDamage::OnFrame() {
  if (!damage || !idamage) return;
  timer += Time::Delta();
  durr += Time::Delta();
  // The last frame also holds what was due before the end, but never a beat that falls on it.
  const float sinceEnd = std::max(timer - time, 0.0f), beat = *damage;
  const bool isDue = durr - sinceEnd > dur + Rounding;
  if (sinceEnd > 0) _Reset();
  if (!isDue) return;
  durr = Rhythm::Overrun(durr, dur);
  idamage->DirectDamage(beat, {}, sid, AttackType::Other, dmgName);
}

void InjuryIncrease::OnFixedStep() {
  // The emitter gives a pooled bullet its damage only after enabling it.
  if (!std::exchange(inFlight_, true)) {
    bullet = GetComponent<Bullet>();
    initDamage = static_cast<float>(bullet->Damage);
    Init();
  }
  runtimeRate = std::min(runtimeRate + damageIncreaseRate * Time::FixedStep, maxRate);
  bullet->Damage = FloorToInt(initDamage * runtimeRate);
}

void InjuryIncrease::OnDisable() {
  inFlight_ = false;
  Init();
}

DESCRIBE(SustainedDamage) {
  using T = SustainedDamage;
  type.Inherits<Component>()
      .State<&T::damage, &T::time, &T::timer, &T::dur, &T::durr, &T::sid, &T::dmgName, &T::idamage>()
      .Methods<&T::Init, &T::_Reset>();
}

DESCRIBE(InjuryIncrease) {
  using T = InjuryIncrease;
  type.Inherits<Component>()
      .Fields<&T::damageIncreaseRate, &T::maxRate>()
      .State<&T::runtimeRate, &T::initDamage, &T::bullet>()
      .Methods<&T::Init>();
}
