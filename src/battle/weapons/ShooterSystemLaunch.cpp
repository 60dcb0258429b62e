// How the emitter makes one bullet.
#include "battle/flow/queries/BattleQueries.h"
#include "battle/objects/parts/Mark.h"
#include "battle/weapons/ShooterSystem.h"
#include "battle/weapons/bullets/BulletHit.h"
#include "battle/weapons/bullets/CurvedBullets.h"
#include "battle/weapons/special/DanmakuBase.h"
#include "battle/weapons/special/EmissionRayCtrl.h"
#include "data/config/StaticDataUtils.h"
#include "engine/base/system/Random.h"
#include "engine/effects/ParticleSystem.h"
#include "framework/game/effects/EffectConfig.h"
#include "framework/game/effects/EffectSystem.h"
#include "framework/game/effects/ProductSystem.h"
#include "framework/game/extensions/Hierarchy.h"
#include "framework/game/extensions/Numbers.h"
#include "framework/game/extensions/Transforms.h"
#include "framework/game/motion/NavOperations.h"
#include "framework/game/pool/ObjectPool.h"

using namespace engine;
using ExtensionMethods::GetV3FromV2;

namespace {

constexpr float WarningHeight = 0.2f;
constexpr float StraightDown = 90;

// The old one goes at once, or a hit in this frame would read its damage.
template <class Flight>
Ref<Bullet> Replace(Ref<Bullet> old, SceneObject& object) {
  if (old) old->DestroyNow();
  return object.AddComponent<Flight>();
}

Vector3 LandingPoint(const Transform& bullet, Vector3 aim) {
  const Vector3 below = bullet.Position().WithY(0), ahead = bullet.Forward().WithY(0);
  const bool fallsStraight = ahead.SqrMagnitude() < 1e-6f;
  return fallsStraight ? below : below + ahead.Normalized() * Distance(below, aim);
}

void SetParticleLife(SceneObject& effect, float seconds) {
  for (const Ref<ParticleSystem>& system : effect.GetComponentsInChildren<ParticleSystem>()) {
    system->StartLifetime = seconds;
  }
}

}  // namespace

void ShooterSystem::Launch(const Order& order, int placeInFan) {
  const Ref<SceneObject> target = Target();
  const Vector3 aim = AimAt(target);
  if (ParabolaPointRandom > 0) ParabolaPosOffset = Scatter(aim, ParabolaPointRandom);
  // First, so that a target out of reach leaves no bullet behind.
  const bool isLobbed = TrajectoryType == ::TrajectoryType::Parabola;
  const float upwardSpeed = isLobbed ? FitArc(FlightTime(aim + GetV3FromV2(ParabolaPosOffset))) : 0;

  Transform& parent = order.Host->GetTransform();
  const Ref<SceneObject> object = TakeBullet(parent, aim);
  const Ref<Bullet> bullet = FitFlight(*object);
  if (!bullet) return;
  Load(*bullet, order, target, aim);
  Turn(object->GetTransform(), aim, placeInFan);
  object->GetTransform().SetParent(nullptr);
  bullet->Init(upwardSpeed);
  bullet->AutoRecycle(Vector3::One);

  if (const Ref<BulletHit> hit = object->GetComponent<BulletHit>()) {
    Arm(*hit, order.CreatorID);
    Warn(*hit, order.CreatorID, aim);
  }
  if (HasChild()) GiveChild(*bullet, order);
}

Ref<SceneObject> ShooterSystem::TakeBullet(Transform& parent, Vector3 aim) {
  const Ref<SceneObject> object = lastBullet = ObjectPool::Instance().GetObj(BulletPrefab, parent);
  Transform& place = object->GetTransform();
  ExtensionMethods::ResetLocal(place, true);
  if (TrajectoryType == ::TrajectoryType::Fall) {
    place.SetPosition(aim + GetV3FromV2(Scatter(aim, Count >= 2 ? fallRange : 0)).WithY(heightFall));
    Direction.x = StraightDown;
  }
  if (BulletSize > 0) place.SetLocalScale(Vector3::One * BulletSize);
  if (bSkillOrBuffShooter) object->GetOrAddComponent<Mark>()->type = MarkType::SkillBullet;
  return object;
}

Ref<Bullet> ShooterSystem::FitFlight(SceneObject& object) const {
  Ref<Bullet> bullet = object.GetComponent<Bullet>();
  const bool isLobbed = !!bullet.As<ParabolaBullet>(), isBoomerang = !!bullet.As<BoomerangBullet>();
  switch (TrajectoryType) {
    case ::TrajectoryType::Parabola:
      if (!isLobbed) bullet = Replace<ParabolaBullet>(bullet, object);
      bullet.As<ParabolaBullet>()->Gy = Gy;
      return bullet;
    case ::TrajectoryType::Boomerang:
      return isBoomerang ? bullet : Replace<BoomerangBullet>(bullet, object);
    default:
      return isLobbed || isBoomerang ? Replace<Bullet>(bullet, object) : bullet;
  }
}

void ShooterSystem::Load(Bullet& bullet, const Order& order, Ref<SceneObject> target, Vector3 aim) {
  // The point comes first: it is what remains when the target dies.
  bullet.Target = nullptr;
  bullet.SetTargetPos(aim);
  bullet.Target = target;
  bullet.AimWay = TargetAimWay;

  bullet.Velocity = Velocity();
  bullet.Acceleration = Acceleration;
  bullet.MinVelocity = MinVelocity;
  bullet.MaxVelocity = MaxVelocity;
  bullet.Palstance = Palstance;
  bullet.APalstance = APalstance;
  bullet.LifeTime = LifeTime;
  bullet.SizeDegradation = SizeDegradation;
  bullet.bulletRange = TrajectoryType == ::TrajectoryType::Parabola ? -1 : bulletRange;

  bullet.Damage = Damage;
  bullet.SetBaseDamage(Damage);
  bullet.CritRate = CritRate;
  bullet.DmgName = DmgName;
  bullet.AttackType = order.Type;
  bullet.Shooter = this;
  bullet.Label = Random::NewGuid();
  // Also without a creator, or it would pass for its last user's.
  ProductSystem::Instance().AddActorProduct(order.CreatorID, bullet);
}

void ShooterSystem::Arm(BulletHit& hit, int creatorID) const {
  hit.SourceId = creatorID;
  hit.damageTags = DamageTags;
  hit.RepelForce = RepelForce;
  hit.DamageRange = DamageRange;
  hit.bOnlyGroundDamage = bOnlyGroundDamage();
  hit.ThroughCount = GetThroughCount();
  hit.SpatterCount = SpatterCount;
  hit.EjectCount = EjectCount;
  hit.EjectRange = EjectRange;
  hit.EjectDamageDownFactor = EjectDamageDownFactor;
  const bool startsInWall = ReflexCount > 0 && !ExtensionMethods::IsPointOnNavMesh(hit.GetTransform().Position());
  hit.ReflexCount = startsInWall ? 0 : ReflexCount;
}

void ShooterSystem::Warn(BulletHit& hit, int creatorID, Vector3 aim) {
  const bool isTimed = WarningType == ::WarningType::ampDownPoint;
  if (TargetAimWay == ::TargetAimWay::FireForward || (WarningType != ::WarningType::DownPoint && !isTimed)) return;
  const float seconds = isTimed ? TimeToCover(heightFall) : GameHelper::IsBoss(creatorID) ? FlightTime(aim) : 0;
  const Ref<SceneObject> prefab = isTimed ? StaticDataUtils::Instance()->EffectConfigData->moveCircleEffect
                                          : GameHelper::GetPointDownEffectPrefab(creatorID, WarningEffectType);

  const Ref<SceneObject> mark = EffectSystem::Instance().PlayFromPrefab(prefab, nullptr, 0);
  if (seconds > 0) SetParticleLife(*mark, seconds);
  ExtensionMethods::SetActiveAllChildren(mark, true);
  mark->GetTransform().SetPosition(LandingPoint(hit.GetTransform(), aim).WithY(WarningHeight));
  mark->GetTransform().SetLocalScale(Vector3::One * DamageRange);
  ProductSystem::Instance().AddActorProduct(creatorID, mark->GetOrAddComponent<Effect>());
  hit.ShowWarning(mark, isTimed ? seconds : 0);
}

bool ShooterSystem::HasChild() {
  constexpr int MostGenerations = 8;
  Ref<ShooterSystem> link = this;
  for (int generation = 0; link && link->bChildShooter && link->ChildShooter; ++generation) {
    if (generation > MostGenerations) {
      Log::Error("The child emitters of \"{0}\" would fire each other without end.", Owner().Name());
      CloseChildShooter();
      return false;
    }
    link = link->ChildShooter->GetComponent<ShooterSystem>();
  }
  return bChildShooter && ChildShooter;
}

void ShooterSystem::GiveChild(Bullet& bullet, const Order& order) {
  if (const Ref<IRepelForce> repelling = ChildShooter->GetComponent<IRepelForce>()) {
    repelling->SetRepelForce(childShooterFactor * RepelForce);
  }
  bullet.SplitHight = childShooterHight;
  if (bHitTriggerChild) {
    const Ref<BulletHit> hit = bullet.GetComponent<BulletHit>();
    hit->HitShooter = ChildShooter;
    hit->SplitHight = childShooterHight;
    hit->HitShooterOffse = hitChildShooterOffse;
  } else if (bDistanceSplitChild) {
    const float way = Distance(bullet.GetTransform().Position(), bullet.TargetPos());
    bullet.SplitDistanceToTargetPos = way * (1 - SplitTriggerFactor);
    bullet.SplitShooter = ChildShooter->GetComponent<ShooterSystem>();
    bullet.SplitShooter->mTarget = bullet.Target;
  } else {
    FireChildFrom(bullet, order);
  }
}

void ShooterSystem::FireChildFrom(Bullet& bullet, const Order& order) {
  if (const Ref<ShooterSystem> emitter = ChildShooter->GetComponent<ShooterSystem>()) {
    emitter->SystemLifeTime = LifeTime;
    if (emitter->Delay < LifeTime) {
      bullet.StartRoutine(emitter->Emit({bullet, order.CreatorID, order.Type}));
    } else {
      Log::Info("子发射器延迟时间设置有误！");
    }
  }
  if (const Ref<DanmakuBase> pattern = ChildShooter->GetComponent<DanmakuBase>()) {
    pattern->FireBegin(order.CreatorID, order.Type);
  }
  if (const Ref<EmissionRayCtrl> beam = ChildShooter->GetComponent<EmissionRayCtrl>()) {
    beam->FireShut();
    beam->FireBegin(order.CreatorID, order.Type);
  }
}
