// What a bullet's hit sets off: effect, explosion, child emitter and trap.
#include "battle/actors/PlayerActor.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/objects/DestructibleObj.h"
#include "battle/objects/traps/Trap.h"
#include "battle/objects/traps/TrapSystem.h"
#include "battle/weapons/WeaponSound.h"
#include "battle/weapons/bullets/BulletHit.h"
#include "battle/weapons/bullets/CurvedBullets.h"
#include "battle/weapons/special/DanmakuBase.h"
#include "data/helpers/ConfiguredEffects.h"
#include "engine/physics/colliders/CapsuleCollider.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Scenes.h"
#include "engine/tween/TransformTweens.h"
#include "engine/tween/Tweens.h"
#include "framework/core/EventManager.h"
#include "framework/core/events/battle/DamageEvents.h"
#include "framework/game/effects/EffectCtrl.h"
#include "framework/game/effects/EffectOperations.h"
#include "framework/game/effects/EffectSystem.h"
#include "framework/game/looks/ModelLooks.h"
#include "framework/game/pool/ObjectPool.h"

using namespace engine;

namespace {

constexpr float ShakeDistance = 0.1f, ShakeSeconds = 0.1f;
constexpr float FuseHeight = 0.2f, HiddenScale = 0.001f;
constexpr float TrapHeight = 0.1f, TrapSeconds = 5;

}  // namespace

void BulletHit::PlayHitEffect(Vector3 hitPos) {
  if (!HitEffect) return;
  const Ref<SceneObject> effect = ObjectPool::Instance().GetObj(HitEffect);
  Transform& place = effect->GetTransform();
  place.SetPosition(hitPos);
  place.SetLocalScale(Vector3::One * (DamageRange > 0 ? DamageRange : 1) * size);
  const bool isUpright = BulletType == ::BulletType::Fall || GetBullet().As<ParabolaBullet>();
  place.SetRotation(isUpright ? Quaternion::Identity : Quaternion::LookRotation(-GetTransform().Forward()));
  if (!HitAudio.empty()) {
    Guard([&] { PlayWeaponSound(ParseSENode(HitAudio), AudioType::Ambience, GetTransform().Position()); });
  }
  ExtensionMethods::StartAllEffect(effect);
  const Ref<EffectCtrl> life = effect->GetOrAddComponent<EffectCtrl>();
  life->StartRoutine(life->AutoRecycle());
}

void BulletHit::Shake(SceneObject& obstacle) const {
  if (!obstacle.GetComponent<DestructibleObj>() || Tweens::IsTweening(obstacle.GetTransform())) return;
  Tweens::LocalMoveBy(obstacle.GetTransform(), GetTransform().Forward() * ShakeDistance, ShakeSeconds)
      .SetLoops(2, LoopType::Yoyo)
      .SetEase(Ease::OutQuart);
}

void BulletHit::Explode(Vector3 point, Ref<Actor> struck) {
  DamageType = DamageRange > 0 ? ::DamageType::Range : ::DamageType::Normal;
  if (DamageRange <= 0) return;
  const Vector3 center = point.WithY(0);
  if (!Ignores(ObjectType::Enemy)) {
    bool touchedAny = false;
    for (const Ref<Actor>& enemy : GameHelper::ActiveEnemies()) {
      if (enemy && (enemy == struck || Blast(enemy, center))) touchedAny = true;
    }
    if (!touchedAny) EventManager::QueueEvent(RangeAttackMissAIEvent(center, this));
  }
  if (!Ignores(ObjectType::Player) && GameHelper::Player()) Blast(GameHelper::Player(), center);
  for (const Ref<DestructibleObj>& object : Scenes::FindAll<DestructibleObj>()) {
    if (!object || Distance(object->GetTransform().Position().WithY(0), center) > DamageRange) continue;
    GameHelper::ShowSolidColor(object->Owner());
    object->OnHit(Owner(), damageTags);
  }
}

bool BulletHit::Blast(Ref<Actor> actor, Vector3 center) {
  const Ref<CapsuleCollider> body = actor->GetComponentInChildren<CapsuleCollider>();
  if (!body) {
    Log::Error("该单位未找到胶囊碰撞体 ：{0}", actor->Owner().Name());
    return false;
  }
  const Vector3 away = actor->GetTransform().Position().WithY(0) - center;
  const float reach = body->Radius() + DamageRange;
  if (away.SqrMagnitude() > reach * reach) return false;
  actor->OnHit(Owner(), damageTags);
  actor->OnHitReAction(away.Normalized(), RepelForce);
  NegativeAction(actor);
  GameHelper::ShowSolidColor(actor->Owner());
  return true;
}

Routine BulletHit::ExplodeLater(Ref<Collider> other, ObjectType kind) {
  const Vector3 point = LightFuse();
  co_await Seconds(DelayExplodeTime);
  PlayHitEffect(point);
  Explode(point, nullptr);
  Revive();
  Consume(other, kind);
}

Routine BulletHit::LandLater() {
  LightFuse();
  co_await Seconds(DelayExplodeTime);
  Revive();
  ParabolaRecycle();
}

// Hides the bullet, and shows where it will explode.
Vector3 BulletHit::LightFuse() {
  SetHalted(true);
  if (GetBullet()) GetBullet()->StopLifeTime();
  GetTransform().SetLocalScale(Vector3::One * HiddenScale);
  const Vector3 point = GetTransform().Position().WithY(FuseHeight);
  if (DelayExplodePrefab) {
    const bool isScripted = !!DelayExplodePrefab->GetComponent<DanmakuBase>();
    const Ref<SceneObject> fuse =
        isScripted ? Instantiate(DelayExplodePrefab)
                   : EffectSystem::Instance().PlayFromPrefab(DelayExplodePrefab, nullptr, DelayExplodeTime);
    fuse->GetTransform().SetPosition(point);
    if (isScripted) {
      ExtensionMethods::StartAllEffect(fuse);
      fuse->Destroy(DelayExplodeTime);
    }
    GameHelper::BeginAllFire(fuse, SourceId, GetAttackType());
  }
  GameHelper::PlayMoveCircleEffect(point, DamageRange, DelayExplodeTime);
  return point;
}

void BulletHit::FireChild(Vector3 point, Vector3 direction) {
  if (!HitShooter) return;
  const Vector3 ahead = direction.WithY(0).Normalized();
  const Vector3 position = (point - ahead * HitShooterOffse).WithY(std::max(point.y, SplitHight));
  const auto place = [&](Transform& emitter) {
    emitter.SetForward(ahead);
    emitter.SetPosition(position);
  };
  HitShooter->GetTransform().SetParent(nullptr);
  place(HitShooter->GetTransform());
  for (Ref<IFireOption> weapon : HitShooter->GetComponentsInChildren<IFireOption>()) {
    // A pattern moves and ends its own object, so each hit gets a copy.
    if (const Ref<DanmakuBase> pattern = weapon.As<DanmakuBase>()) {
      const Ref<DanmakuBase> copy = Instantiate(pattern);
      place(copy->GetTransform());
      weapon = copy;
    }
    weapon->FireBegin(SourceId, GetAttackType());
  }
}

Ref<Trap> BulletHit::AddTrap(Vector3 hitPos) {
  if (!trap) return nullptr;
  const Ref<SceneObject> object = Instantiate(trap, hitPos.WithY(TrapHeight), trap->GetTransform().Rotation());
  object->SetTag("_normalTrigger");
  const Ref<Trap> left = object->GetComponent<Trap>();
  if (!left) return nullptr;
  left->Init(GetBullet()->Damage, DamageRange, TrapSeconds);
  TrapSystem::Instance().AddTrap(left);
  return left;
}

AttackType BulletHit::GetAttackType() { return GetBullet() ? GetBullet()->AttackType : AttackType::NormalAttack; }
