#include "battle/weapons/bullets/Bullet.h"

#include "battle/actors/PlayerActor.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/queries/BattleDamage.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/flow/rooms/PTRoomCtrl.h"
#include "battle/weapons/ShooterSystem.h"
#include "battle/weapons/bullets/BulletHit.h"
#include "battle/weapons/bullets/BulletHitManager.h"
#include "data/config/GameBaseData.h"
#include "data/config/StaticDataUtils.h"
#include "engine/base/types/Describe.h"
#include "engine/physics/RigidBody.h"
#include "framework/game/effects/EffectOperations.h"
#include "framework/game/pool/ObjectPool.h"

using namespace engine;

namespace {

constexpr float LowestHeight = -1;

}  // namespace

void Bullet::Init(float) {
  hasSplit_ = false;
  isLaunched_ = true;
  timer = 0;
  roomMargin_ = StaticDataUtils::Instance()->GameBaseData->BattleConfig.bulletRecycleRange;
  ExtensionMethods::StartAllEffect(Owner());
}

void Bullet::AutoRecycle(Vector3 size) {
  resetSize = size;
  life_ = StartRoutine(Live());
}

Routine Bullet::Live() {
  co_await Seconds(LifeTime);
  Expire();
}

void Bullet::Expire() {
  if (std::exchange(isLaunched_, false)) Recycle();
}

void Bullet::Recycle() {
  if (!Owner().ActiveSelf()) return;
  const Ref<BulletHit> hit = GetComponent<BulletHit>();
  if (!hit) return ObjectPool::Instance().RecycleObj(Owner());
  if (hit->isLifeOverAutoPlayHitEffect) hit->PlayHitEffect(GetTransform().Position());
  hit->Recycle();
}

void Bullet::OnFrame() {
  if (Fly() && IsBeyondRoom()) LeaveRoom();
}

bool Bullet::Fly() {
  const float dt = Time::Delta();
  timer += dt;
  const bool isOutOfRange = bulletRange < 0 && bulletRange != -1;
  if ((LifeTime > 0 && timer >= LifeTime) || isOutOfRange) {
    Recycle();
    return false;
  }
  if (Palstance > 0) Home(dt);
  Accelerate(dt);
  Transform& place = GetTransform();
  place.SetPosition(place.Position() + place.Forward() * Velocity * dt);
  if (bulletRange > 0) UseRange(dt * Velocity);
  if (SizeDegradation != 0) Shrink(dt);
  CheckSplitShooterShouldTrigger();
  return IsActiveAndEnabled();
}

void Bullet::Home(float dt) {
  if (Target) return TurnTowards((TargetPos() - GetTransform().Position().WithY(0)).Normalized(), Palstance, dt);
  if (const Ref<Actor> enemy = CheckSectorEnemy()) Target = enemy->Owner();
}

void Bullet::TurnTowards(Vector3 way, float degreesASecond, float dt) {
  const Vector3 forward = GetTransform().Forward();
  const float angle = Angle(forward, way);
  if (angle > 0) GetTransform().SetForward(Lerp(forward, way, dt / (angle / degreesASecond)).Normalized());
}

void Bullet::Accelerate(float dt) {
  if (MinVelocity < Velocity && Velocity < MaxVelocity) {
    Velocity += dt * Acceleration;
    Palstance += dt * APalstance;
  }
  if (Velocity < MinVelocity) Velocity = MinVelocity;
  if (MaxVelocity > 0 && Velocity > MaxVelocity) Velocity = MaxVelocity;
  if (!SpeedEvent.IsEmpty()) SpeedEvent(Velocity);
}

// A range that is used up must not come to rest on 0 or -1, where nothing would end the flight.
void Bullet::UseRange(float way) {
  bulletRange -= way;
  if (bulletRange == 0 || bulletRange == -1) bulletRange -= 1e-4f;
}

void Bullet::Shrink(float dt) {
  const float scale = GetTransform().LocalScale().x;
  if (scale > 0) GetTransform().SetLocalScale(Vector3::One * std::max(scale - dt * SizeDegradation, 0.0f));
}

bool Bullet::IsBeyondRoom() const {
  const Vector3 position = GetTransform().Position();
  const Ref<PTRoomCtrl> room = BattleUtils::CurrentRoom();
  return position.y < LowestHeight || (room && room->CheckIsOverBox(position.x, position.z, roomMargin_));
}

// A steep shot may pass the floor between two checks; it has landed all the same.
void Bullet::LeaveRoom() {
  const Ref<BulletHit> hit = GetTransform().Position().y < LowestHeight ? GetComponent<BulletHit>() : nullptr;
  if (hit && hit->bOnlyGroundDamage && BulletHitManager::Instance()->IsRunning) return hit->CheckFixUpdate();
  Expire();
}

void Bullet::CheckSplitShooterShouldTrigger() {
  if (hasSplit_ || !SplitShooter || SplitDistanceToTargetPos < 0) return;
  const Vector3 position = GetTransform().Position();
  if ((position - TargetPos()).SqrMagnitude() >= SplitDistanceToTargetPos * SplitDistanceToTargetPos) return;
  hasSplit_ = true;
  SplitShooter->GetTransform().SetPosition(position.WithY(std::max(position.y, SplitHight)));
  SplitShooter->FireBegin(creatorID, AttackType);
  GetTransform().SetLocalScale(resetSize);
  if (const Ref<BulletHit> hit = GetComponent<BulletHit>()) hit->PlayHitEffect(position);
  ObjectPool::Instance().RecycleObj(Owner());
}

Vector3 Bullet::TargetPos() const { return (Target ? Target->GetTransform().Position() : targetPos_).WithY(0); }

void Bullet::SetTargetPos(Vector3 position) {
  if (!Target) targetPos_ = position;
}

int Bullet::BaseDamage() {
  if (baseDamage_ <= 0) baseDamage_ = Damage;
  return baseDamage_;
}

void Bullet::ResetDamage() {
  Damage = BaseDamage();
  const Ref<PlayerActor> player = GameHelper::Player();
  if (player && player->ID == creatorID) Damage = Truncate(GameHelper::GetReflexDampingDamage(Damage, DampingIndex));
}

Ref<Actor> Bullet::CheckSectorEnemy() const {
  const Vector3 position = GetTransform().Position(), forward = GetTransform().Forward();
  for (const Ref<Actor>& enemy : GameHelper::ActiveEnemies()) {
    if (!enemy || Angle(forward, enemy->GetTransform().Position() - position) > Palstance / 2) continue;
    if (BattleUtils::LogHits) Log::Info("敌人在扇形范围内");
    return enemy;
  }
  return nullptr;
}

Ref<RigidBody> Bullet::Rigidbody() const {
  const Ref<RigidBody> body = GetComponent<RigidBody>();
  if (body) body->SetDrag(0);
  return body;
}

DESCRIBE(Bullet) {
  using T = Bullet;
  type.Inherits<Product>()
      .Implements<IDamage>()
      .Fields<&T::Target, &T::AimWay, &T::Velocity, &T::MinVelocity, &T::MaxVelocity, &T::Acceleration, &T::Palstance,
              &T::APalstance, &T::LifeTime, &T::bulletRange, &T::SizeDegradation, &T::resetSize, &T::Damage,
              &T::CritRate, &T::AttackType, &T::DmgName, &T::SpeedEvent, &T::Shooter>()
      .Field<&T::targetPos_>("mTargetPos")
      .State<&T::SplitShooter, &T::SplitDistanceToTargetPos, &T::SplitHight, &T::Label, &T::ReflexIndex, &T::EjectIndex,
             &T::DampingIndex, &T::timer>()
      .Property<&T::TargetPos, &T::SetTargetPos>()
      .Property<&T::BaseDamage, &T::SetBaseDamage>()
      .Properties<&T::Rigidbody>()
      .Methods<Overload<void(float), T>(&T::Init), Overload<void(int, ProductType), Product>(&Product::Init),
               &T::AutoRecycle, &T::Recycle, &T::ResetDamage, &T::CheckSectorEnemy,
               &T::CheckSplitShooterShouldTrigger>();
}
