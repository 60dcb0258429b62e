// What buffs, skills and scripts change on the emitter. It reaches the next bullet, also within a volley.
#include "battle/weapons/ShooterSystem.h"
#include "battle/weapons/bullets/Bullet.h"
#include "battle/weapons/bullets/BulletHit.h"
#include "engine/scene/Scenes.h"
#include "game/progress/properties/FloatCalculator.h"

using namespace engine;

namespace {

// Gives the amount.
float AddShare(float& value, float share) {
  const float amount = value * share;
  value += amount;
  return amount;
}

}  // namespace

void ShooterSystem::SetDamage(int damage, int, int, float exCritRate) {
  SetDamage(this, FloorToInt(DamageRate * damage));
  CritRate = exCritRate;
}

void ShooterSystem::SetDamage(Ref<ShooterSystem> emitter, int damage) {
  if (!emitter) return;
  emitter->Damage = damage;
  if (!emitter->HasChild()) return;
  const Ref<SceneObject> child = emitter->ChildShooter;
  const int share = Truncate(childShooterFactor * damage);
  SetDamage(child->GetComponent<ShooterSystem>(), share);
  if (const Ref<IDamage> source = child->GetComponent<IDamage>()) source->SetHitDamage(share);
}

void ShooterSystem::SetChildShooter(Ref<SceneObject> child, bool isHitTrigger, float damageFactor) {
  ChildShooter = child;
  bChildShooter = true;
  bHitTriggerChild = isHitTrigger;
  childShooterFactor = damageFactor;
}

void ShooterSystem::CloseChildShooter() {
  ChildShooter = nullptr;
  bChildShooter = bHitTriggerChild = false;
}

// Its bullets in flight get the tag too.
void ShooterSystem::AddDanamgeTag(const std::string& tag) {
  if (std::ranges::count(DamageTags, tag) > 0) return;
  DamageTags.push_back(tag);
  for (const Ref<BulletHit>& hit : Scenes::FindAll<BulletHit>()) {
    if (hit->GetBullet() && hit->GetBullet()->Shooter == this) hit->damageTags = DamageTags;
  }
}

void ShooterSystem::ChangeAttackType(AttackType attackType) {
  bOtherAttack = true;
  OtherAttack = attackType;
}

void ShooterSystem::AddBulletCount(int count) { Count = std::max(1, Count + count); }
void ShooterSystem::AddConsecutive(int count) { ConsecutiveCount = std::max(1, ConsecutiveCount + count); }
void ShooterSystem::AddReflexCount(int count) { ReflexCount = std::max(0, ReflexCount + count); }
void ShooterSystem::AddEjectCount(int count) { EjectCount = std::max(0, EjectCount + count); }

void ShooterSystem::SetThroughCount(int count) {
  bThrough = count > 0;
  throughCount = std::max(0, count);
}

void ShooterSystem::AddRangeAngle(float du, bool isFixed) {
  bFixedAngel = isFixed;
  AngelRange = Clamp(AngelRange + du, 0.0f, 360.0f);
}

void ShooterSystem::DownRandomAngleValue(float value) { randomOffset = std::max(randomOffset - value, 0.0f); }

FloatCalculator& ShooterSystem::VelocityCalculator() {
  if (!velocity_)
    velocity_ = Share(FloatCalculator(mVelocity, -FloatCalculator::Unbounded, FloatCalculator::Unbounded));
  return *velocity_;
}

float ShooterSystem::Velocity() { return VelocityCalculator().Value(); }
int ShooterSystem::AddInitSpeedFactor(float factor) { return VelocityCalculator().AddValue(FloatType::factor, factor); }

void ShooterSystem::RemoveSpeedValue(int id) {
  if (!VelocityCalculator().RemoveValue(id)) Log::Info("子弹速度移除失败！");
}

std::optional<PropNameType> ShooterSystem::AttackProp() const {
  switch (TrajectoryType) {
    case TrajectoryType::Normal:
      return PropNameType::RifleAtt;
    case TrajectoryType::Parabola:
      return PropNameType::CannonAtt;
    default:
      return std::nullopt;
  }
}

FloatCalculator& ShooterSystem::ConsecutiveDurCalculator() {
  if (!consecutiveDur_) {
    consecutiveDur_ = Share(FloatCalculator(mConsecutiveDur, Time::FixedStep, FloatCalculator::Unbounded));
  }
  return *consecutiveDur_;
}

// A stack without modifiers does not hold its base to the bounds.
float ShooterSystem::ConsecutiveDur() { return std::max(ConsecutiveDurCalculator().Value(), Time::FixedStep); }

int ShooterSystem::DownConsecutiveDurFactor(float factor) {
  return ConsecutiveDurCalculator().AddValue(FloatType::factor, -factor);
}

int ShooterSystem::AddConsecutiveDurValue(float value) {
  return ConsecutiveDurCalculator().AddValue(FloatType::value, value);
}

void ShooterSystem::RemoveConsecutiveDur(int id) {
  if (!ConsecutiveDurCalculator().RemoveValue(id)) Log::Error("连发间隔属性移除失败！");
}

float ShooterSystem::AddAcceleration(float percent) { return AddShare(Acceleration, percent); }
float ShooterSystem::AddExplosionRangeFactor(float factor) { return AddShare(DamageRange, factor); }
void ShooterSystem::AddExplosionRangeValue(float value) { DamageRange = std::max(DamageRange + value, 0.0f); }
float ShooterSystem::AddBulletSizeFactor(float factor) { return AddShare(BulletSize, factor); }
void ShooterSystem::AddBulletSizeValue(float value) {
  BulletSize = std::max(BulletSize + value, GetBulletBaseSize().x);
}
Vector3 ShooterSystem::GetBulletBaseSize() const { return BulletPrefab->GetTransform().LocalScale(); }
