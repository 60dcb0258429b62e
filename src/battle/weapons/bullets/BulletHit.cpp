// A bullet's contacts, and the end of its flight.
#include "battle/weapons/bullets/BulletHit.h"

#include "battle/actors/Actor.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleActorMgr.h"
#include "battle/flow/queries/Probes.h"
#include "battle/objects/parts/Mark.h"
#include "battle/objects/traps/Trap.h"
#include "battle/weapons/FireBase.h"
#include "battle/weapons/bullets/Bullet.h"
#include "battle/weapons/bullets/BulletHitManager.h"
#include "battle/weapons/bullets/HitDelayDestory.h"
#include "battle/weapons/bullets/Movers.h"
#include "battle/weapons/special/DanmakuBase.h"
#include "data/config/GameBaseData.h"
#include "data/config/StaticDataUtils.h"
#include "engine/base/system/Random.h"
#include "engine/base/types/Describe.h"
#include "engine/physics/colliders/BoxCollider.h"
#include "engine/scene/Application.h"
#include "framework/core/EventManager.h"
#include "framework/core/events/battle/DamageEvents.h"
#include "framework/game/effects/EffectOperations.h"
#include "framework/game/effects/EffectSystem.h"
#include "framework/game/effects/ProductSystem.h"
#include "framework/game/extensions/Tags.h"
#include "framework/game/looks/ModelLooks.h"
#include "framework/game/pool/ObjectPool.h"
#include "framework/game/time/TimedCallbacks.h"

using namespace engine;
using ExtensionMethods::GetTagType;

namespace {

constexpr std::string_view BulletsLayer = "Bullets";
constexpr float ProbeLead = 0.6f;
constexpr float MissileTrailSeconds = 2;
constexpr int MostRayHits = 10;

bool IsWall(ObjectType kind) { return kind == ObjectType::Collider || kind == ObjectType::GroundBox; }

Ref<BoxCollider> BoxOf(const BulletHit& hit) { return hit.GetComponent<BoxCollider>(); }
Ref<DanmakuBase> PatternOf(const BulletHit& hit) { return hit.GetComponentInChildren<DanmakuBase>(); }

// The shot that goes on from a ricochet.
void PassOn(Bullet& spent, Bullet& next) {
  next.Velocity = spent.Velocity;
  next.Acceleration = spent.Acceleration;
  next.MinVelocity = spent.MinVelocity;
  next.MaxVelocity = spent.MaxVelocity;
  next.Palstance = spent.Palstance;
  next.LifeTime = spent.LifeTime;
  next.Target = nullptr;
  next.bulletRange = -1;

  next.SetBaseDamage(spent.BaseDamage());
  next.CritRate = spent.CritRate;
  next.AttackType = spent.AttackType;
  next.DmgName = spent.DmgName;
  next.Label = Random::NewGuid();
  next.EjectIndex = spent.EjectIndex + 1;
  next.DampingIndex = spent.DampingIndex + 1;
  // Before the damping, which asks whose it is.
  ProductSystem::Instance().AddActorProduct(spent.creatorID, next);
  next.Init(0);
  next.ResetDamage();
}

}  // namespace

// Thousands of shots are not tested against each other.
AT_STAGE(KeepBulletsApart, Stage::BeforeFirstScene) {
  const int layer = Layers::IndexOf(BulletsLayer);
  Physics::IgnoreLayerCollision(layer, layer);
}

void BulletHit::OnWake() {
  const auto ignore = [this](ObjectType kind) {
    if (!Ignores(kind)) IgnoreTypes.push_back(kind);
  };
  for (const ObjectType kind : {ObjectType::Trap, ObjectType::ItemObj, ObjectType::Melee}) ignore(kind);
  if (Ignores(ObjectType::Enemy)) ignore(ObjectType::ShieldCollider);
  if (const Ref<Collider> collider = GetComponent<Collider>()) bounds = collider->WorldBounds();
  Owner().SetLayer(Layers::IndexOf(BulletsLayer));
}

void BulletHit::OnEnable() {
  if (const Ref<BulletHitManager> manager = BulletHitManager::Instance()) manager->AddBulletHitToList(this);
  SetBulletProtect(StaticDataUtils::Instance()->GameBaseData->BattleConfig.bulletProtect);
}

void BulletHit::OnDisable() {
  if (const Ref<BulletHitManager> manager = BulletHitManager::Existing()) manager->RemoveBulletHitFromList(this);
  // Sweeps, scripts and splits park it without asking.
  if (!Owner().IsDoomed() && ObjectPool::Instance().Holds(Owner())) ForgetFlight();
}

// The emitter may have changed the bullet's class.
Ref<Bullet> BulletHit::GetBullet() { return bullet_ ? bullet_ : bullet_ = GetComponent<Bullet>(); }

bool BulletHit::Ignores(ObjectType kind) const { return std::ranges::count(IgnoreTypes, kind) > 0; }
float BulletHit::bulletProtect() const { return std::max(protectedUntil_ - Time::Now(), 0.0f); }
void BulletHit::SetBulletProtect(float seconds) { protectedUntil_ = Time::Now() + seconds; }
float BulletHit::ReflexRadius() { return GetBullet()->Velocity * Time::Delta() + ProbeLead; }

void BulletHit::OnTriggerEnter(Collider& other) {
  ColliderEvent(other.Owner());
  const ObjectType kind = GetTagType(other.Owner());
  if (TurnsBackAt(kind) || Passes(other, kind) || IsTooHigh()) return;

  RecycleWarning();
  if (kind == ObjectType::Collider) Shake(other.Owner());
  GameHelper::ShowSolidColor(other.Owner());
  if (DelayExplodeTime > 0) {
    StartRoutine(ExplodeLater(other, kind));
    return;
  }
  const Vector3 impact = GetTransform().Position();
  const Ref<Collider> touched = other;
  Strike(other, kind);
  Consume(touched, kind);
  AddTrap(impact);
}

bool BulletHit::TurnsBackAt(ObjectType kind) {
  if (BulletType != ::BulletType::Back || !IsWall(kind) || GetComponent<GoBackComponent>()) return false;
  const Ref<FireBase> shooter = GetBullet()->Shooter;
  Owner().AddComponent<GoBackComponent>()->Init(shooter ? &shooter->GetTransform() : nullptr);
  return true;
}

bool BulletHit::Passes(Collider& other, ObjectType kind) const {
  if (bOnlyGroundDamage || Ignores(kind) || kind == ObjectType::Flame) return true;
  if (kind == ObjectType::GroundBox && bulletProtect() > 0 && other.WorldBounds().Center.y > 0) return true;
  return other.Owner().HasTag("_normalTrigger") || std::ranges::count(IgnoreObjs, Ref<SceneObject>(other.Owner())) > 0;
}

bool BulletHit::IsTooHigh() const {
  if (BulletType != ::BulletType::Fall) return false;
  const Ref<BoxCollider> box = GetComponent<BoxCollider>();
  return box && GetTransform().Position().y >= box->Size().y / 2;
}

void BulletHit::Strike(Collider& other, ObjectType kind) {
  const Vector3 impact = GetTransform().Position(), forward = GetTransform().Forward();
  const Vector3 direction = BulletType == ::BulletType::Fall ? forward : forward.WithY(0).Normalized();
  const bool isActor = kind == ObjectType::Player || kind == ObjectType::Enemy;
  const Ref<Actor> actor = isActor ? other.GetComponentInParent<Actor>() : nullptr;

  PlayHitEffect(impact);
  EventManager::QueueEvent(AttackHitEvent(SourceId, impact, DamageRange));
  if (const Ref<IHit> receiver = other.GetComponentInParent<IHit>()) receiver->OnHit(Owner(), damageTags);
  if (actor) {
    actor->OnHitReAction(direction, RepelForce);
    NegativeAction(actor);
  }
  Explode(impact, actor);
  if (!isActor) FireChild(impact, direction);
}

void BulletHit::Consume(Ref<Collider> other, ObjectType kind) {
  switch (BulletType) {
    case ::BulletType::Normal:
    case ::BulletType::Fall:
    case ::BulletType::Back:
      if (IsWall(kind)) {
        if (!isReflexed()) Recycle();
      } else if (ThroughCount > 0) {
        --ThroughCount;
        if (GetBullet()) GetBullet()->Target = nullptr;
      } else {
        CheckEject(other);
        Recycle();
      }
      break;
    case ::BulletType::Pass:
      if (kind == ObjectType::Collider) Park();
      break;
    case ::BulletType::Missile:
      Linger();
      break;
    case ::BulletType::Static:
    case ::BulletType::PassAll:
      break;
  }
}

void BulletHit::Linger() {
  const Ref<HitDelayDestory> trail = GetComponentInChildren<HitDelayDestory>();
  if (!trail) return Park();
  const Ref<Missile> body = GetComponentInChildren<Missile>();
  hiddenBody_ = body ? body->OwnerIfAny() : nullptr;
  if (hiddenBody_) hiddenBody_->SetActive(false);
  SetHalted(true);
  trail->StartRoutine(trail->AutoDestory(MissileTrailSeconds, hiddenBody_, Owner()));
}

bool BulletHit::CheckEject(Ref<Collider> other) {
  if (EjectCount <= 0 || !other || GetTagType(other->Owner()) != ObjectType::Enemy) return false;
  const Vector3 position = GetTransform().Position(), struck = other->GetTransform().Position();
  const Ref<SceneObject> enemy =
      BattleUtils::ActorMgr->FindLatestEnemyFromPoint(position, EjectRange, other->GetTransform().Root().Owner());
  if (!enemy) return false;
  --EjectCount;

  const Ref<BulletHit> next = ObjectPool::Instance().GetObj(Owner(), nullptr)->GetComponent<BulletHit>();
  next->GetTransform().SetPosition(struck.WithY(position.y));
  next->GetTransform().SetForward((enemy->GetTransform().Position() - struck).WithY(0));
  PassOn(*GetBullet(), *next->GetBullet());
  next->IgnoreObjs.emplace_back(other->Owner());
  next->EjectCount = EjectCount;
  next->EjectRange = EjectRange;
  next->EjectDamageDownFactor = EjectDamageDownFactor;
  next->SourceId = GetBullet()->creatorID;
  return true;
}

void BulletHit::CheckFixUpdate() {
  if (isReflexed() && !isHalted_) ProbeWall();
  if (!bOnlyGroundDamage || GetTransform().Position().y > 0 || !GetBullet()->Enabled()) return;
  if (DelayExplodeTime > 0) {
    StartRoutine(LandLater());
  } else {
    ParabolaRecycle();
  }
}

void BulletHit::ProbeWall() {
  BulletRay = {GetTransform().Position(), GetTransform().Forward()};
  BulletRayHits.resize(MostRayHits);  // few bullets ever turn back
  const GameHelper::OptionalHit wall = GameHelper::CheckColliderWithHits(
      BulletRayHits, BulletRay.Origin, BulletRay.Direction, 0, Ignores(ObjectType::Collider), 1, ReflexRadius());
  if (!wall) return;

  GetTransform().SetForward(Reflect(BulletRay.Direction, wall->Normal).WithY(0));
  --ReflexCount;
  if (const Ref<IHit> receiver = wall->Owner().GetComponentInChildren<IHit>()) receiver->OnHit(Owner(), damageTags);
  PlayHitEffect(wall->Point);

  Bullet& bullet = *GetBullet();
  bullet.Target = nullptr;
  ++bullet.DampingIndex;
  ++bullet.ReflexIndex;
  if (bullet.bulletRange > 0) bullet.bulletRange *= 2;
  bullet.ResetDamage();
}

void BulletHit::ParabolaRecycle() {
  if (!Owner().ActiveSelf()) return;
  const Vector3 position = GetTransform().Position();
  RecycleWarning();
  PlayHitEffect(position.WithY(0));
  EventManager::QueueEvent(AttackHitEvent(SourceId, position, DamageRange));
  Explode(position, nullptr);
  FireChild(position, GetTransform().Forward());
  ExtensionMethods::ShutAllEffect(Owner());
  Park();
  AddTrap(position);
}

void BulletHit::Recycle() {
  if (!Owner().ActiveSelf()) return;
  const Ref<DanmakuBase> pattern = PatternOf(*this);
  ExtensionMethods::ShutAllEffect(Owner());
  if (pattern) return pattern->Kill();
  Park();
  if (const Ref<Bullet> bullet = GetBullet()) {
    bullet->DmgName.clear();
    GetTransform().SetLocalScale(bullet->resetSize);
  }
}

void BulletHit::Park() {
  ForgetFlight();
  ObjectPool::Instance().RecycleObj(Owner());
}

// All that a next user would not set again.
void BulletHit::ForgetFlight() {
  Revive();
  RecycleWarning();
  HitShooter = nullptr;
  IgnoreObjs.clear();
  const Ref<Bullet> bullet = GetBullet();
  if (!bullet) return;
  bullet->EjectIndex = bullet->ReflexIndex = bullet->DampingIndex = 0;
  bullet->SplitShooter = nullptr;
  ProductSystem::Instance().RemoveAIProduct(bullet);
}

void BulletHit::SetHalted(bool halted) {
  isHalted_ = halted;
  if (GetBullet()) GetBullet()->SetEnabled(!halted);
  if (const Ref<BoxCollider> box = BoxOf(*this)) box->SetEnabled(!halted);
}

void BulletHit::Revive() {
  if (!isHalted_) return;
  GetTransform().SetLocalScale(Vector3::One);
  SetHalted(false);
  if (const Ref<SceneObject> body = std::exchange(hiddenBody_, nullptr)) body->SetActive(true);
}

void BulletHit::ShowWarning(Ref<SceneObject> effect, float seconds) {
  WarnEffect = effect;
  if (seconds > 0) StartRoutine(GameHelper::IEWait(seconds, On<&BulletHit::RecycleWarning>(this)));
}

void BulletHit::RecycleWarning() {
  const Ref<SceneObject> mark = std::exchange(WarnEffect, nullptr);
  if (!mark) return;
  EffectSystem::Instance().RecycleInstance(mark);
  ProductSystem::Instance().RemoveAIProduct(mark->GetComponent<Effect>());
}

DESCRIBE(BulletHit) {
  using T = BulletHit;
  type.Inherits<Component>()
      .Implements<IRepelForce>()
      .Fields<&T::BulletType, &T::IgnoreTypes, &T::HitEffect, &T::HitAudio, &T::size, &T::isLifeOverAutoPlayHitEffect,
              &T::DelayExplodeTime, &T::DelayExplodePrefab, &T::trap, &T::ColliderEvent, &T::NegativeAction>()
      .Fields<&T::SourceId, &T::damageTags, &T::DamageRange, &T::RepelForce, &T::ThroughCount, &T::ReflexCount,
              &T::EjectCount, &T::SpatterCount, &T::EjectRange, &T::EjectDamageDownFactor, &T::bOnlyGroundDamage,
              &T::HitShooter, &T::SplitHight, &T::HitShooterOffse>()
      .State<&T::WarnEffect, &T::IgnoreObjs, &T::DamageType, &T::bounds, &T::BulletRay, &T::BulletRayHits>()
      .Property<&T::GetBullet>("_bullet")
      .Property<&BoxOf>("_box")
      .Property<&PatternOf>("_danmaku")
      .Property<&T::bulletProtect, &T::SetBulletProtect>()
      .Properties<&T::isReflexed, &T::ReflexRadius>()
      .Methods<&T::CheckFixUpdate, &T::PlayHitEffect, &T::CheckEject, &T::AddTrap, &T::ParabolaRecycle, &T::Recycle>();
}
