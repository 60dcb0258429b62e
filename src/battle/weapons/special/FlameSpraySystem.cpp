/*
 * Runs a flamethrower whose visible flame and whose hits are separate. CreateFlame makes a
 * detector and a pooled fan from the same CurConfig, so both cover the same area. While IsFire is
 * set, OnFrame queues a TriggerDetectEvent at each damage interval, and OnDetected strikes the
 * objects that a finished detection reports for this weapon. FireShut and ResetFire both clear the
 * old pair through ShutFlames, and ResetFire then builds a new one.
 */
#include "battle/weapons/special/FlameSpraySystem.h"

#include "battle/actors/AIActor.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/weapons/special/DamageInterval.h"
#include "battle/weapons/special/FlameParticleManager.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/loop/Rhythm.h"
#include "framework/core/events/battle/WeaponEvents.h"
#include "framework/game/effects/EffectSystem.h"
#include "framework/game/extensions/Transforms.h"
#include "framework/game/pool/ObjectPool.h"

using namespace engine;

void FlameSpraySystem::Prepare() {
  // FireBegin calls this at each start, and a second listener would make every detection hit
  // twice.
  if (!std::exchange(isInited, true)) held_.Listen(On<&FlameSpraySystem::OnDetected>(this));
}

void FlameSpraySystem::FireBegin(int creatorID, AttackType attackType) {
  CreatorId = creatorID;
  mAttackType = attackType;
  Prepare();
  if (State == FireState::Off && CDTimer <= 0) {
    // With the timer at zero, the first detection is asked for in the next frame instead of a full
    // interval later.
    DamageCDTimer = 0;
    PlayMuzzleEffect();
    CreateFlame();
    State = FireState::On;
    // It runs down only while the weapon is off, so the pause counts from the shut.
    CDTimer = CD;
  }
  IsFire = true;
}

void FlameSpraySystem::FireShut() {
  // Cleared before the check, so that detections stop even when the cooldown kept the flame from
  // starting.
  IsFire = false;
  if (State != FireState::On) return;
  ShutFlames();
  EffectSystem::Instance().RecycleInstance(std::exchange(muzzleEffect_, nullptr));
  State = FireState::Off;
  if (BattleUtils::LogHits) Log::Info("[FlameDebug]  FireBase fireshut {0}state {1}", Owner().Name(), State);
}

// While it is off, nothing would ever shut the new flame.
void FlameSpraySystem::ResetFire() {
  if (State != FireState::On) return;
  ShutFlames();
  CreateFlame();
}

void FlameSpraySystem::OnFrame() {
  if (State == FireState::Off) CDTimer -= Time::Delta();
  if (!IsFire) return;
  DamageCDTimer -= Time::Delta();
  if (DamageCDTimer > 0) return;
  EventManager::QueueEvent(TriggerDetectEvent());
  // The timer is at or below zero here. By how much it ran over goes to Overrun, and the result is
  // taken off the next wait.
  DamageCDTimer = DamageCD() - Rhythm::Overrun(-DamageCDTimer, 0);
}

// The detectors do not hang below it.
void FlameSpraySystem::OnDestroy() {
  Holder::OnDestroy();
  for (const auto& [key, detector] : MapDetectTriggers) {
    if (detector) detector->Owner().Destroy();
  }
  // There may be no system at this point, and then nothing has to forget this weapon.
  if (TriggerDetectSystem* system = TriggerDetectSystem::Existing()) system->Forget(this);
}

void FlameSpraySystem::PlayMuzzleEffect() {
  if (!ShooterPrefab || !FireEffectPos) return;
  muzzleEffect_ = EffectSystem::Instance().PlayFromPrefab(ShooterPrefab, FireEffectPos, 0);
  muzzleEffect_->GetTransform().SetLocalPosition(Vector3::Zero);
  muzzleEffect_->GetTransform().SetUp(-FirePos->Forward());
}

void FlameSpraySystem::CreateFlame() {
  // Infinity stands for no limit: a weapon that is not the player's keeps the distance in its
  // config. A finite range is written into CurConfig before the detector and the fan are built, so
  // both get it.
  if (const float range = bPlayerWeapon ? GameHelper::GetCurrentAttackRange() : INFINITY; std::isfinite(range)) {
    CurConfig._DetectMaxDistance = range;
  }
  const int64_t key = Indexer();
  MapDetectTriggers.Add(key, CreateDetector());
  MapFireVfx.Add(key, CreateFan());
}

Ref<DynamicRangeDetector> FlameSpraySystem::CreateDetector() {
  const auto detector = Instantiate(preafb_DynamicRangeDetector)->GetOrAddComponent<DynamicRangeDetector>();
  detector->_FireBase = this;
  detector->Root_LerpPathTarget = Root_DetectPath;
  detector->TargetDamageType = TargetDamageType;
  detector->InitConfig(CurConfig);
  detector->InitDetectTrigger();
  return detector;
}

Ref<FlameParticleManager> FlameSpraySystem::CreateFan() const {
  const Ref<SceneObject> object = ObjectPool::Instance().GetObj(FirePrefab, FirePos);
  const Ref<FlameParticleManager> fan = object->GetComponent<FlameParticleManager>();
  // The fan stays off until its transform is reset and its units are laid out, so it never shows
  // at its old place.
  object->SetActive(false);
  ExtensionMethods::ResetLocal(object->GetTransform(), true);
  fan->CreatRangeFire(CurConfig._DetectAngle, CurConfig._DetectMaxDistance);
  object->SetActive(true);
  return fan;
}

void FlameSpraySystem::ShutFlames() {
  // Both maps are emptied as their loops begin, so CreateFlame can fill them afresh after a reset,
  // and OnDestroy does not meet detectors that are already closed.
  for (const auto& [key, detector] : std::exchange(MapDetectTriggers, {})) {
    if (detector) detector->CloseDetector();
    if (BattleUtils::LogHits) Log::Info("[FlameDebug]  FireBase shut " + Owner().Name());
  }
  for (const auto& [key, fan] : std::exchange(MapFireVfx, {})) {
    if (!fan) continue;
    // The units go back before their fan, so the pooled fan keeps none in its list.
    fan->CloseRangeFire();
    ObjectPool::Instance().RecycleObj(fan->Owner());
  }
}

void FlameSpraySystem::OnDetected(const TriggerDetectFinshEvent& event) {
  // A finished detection may belong to another weapon.
  if (event._FireBase != this) return;
  for (const Ref<SceneObject>& object : event._DetectedObj) {
    if (!object) continue;
    // Looked up before OnHit, so that the push does not depend on what the hit does to the object.
    // No wait is kept for each object here: the detection timer alone sets the rate.
    const Ref<AIActor> monster = object->GetComponentInParent<AIActor>();
    if (const Ref<IHit> receiver = object->GetComponentInParent<IHit>()) receiver->OnHit(Owner(), damageTags);
    if (monster) monster->OnHitReAction(GetTransform().Forward(), RepelForce);
  }
}

float FlameSpraySystem::DamageCD() { return DamageCdCalculator().Value(); }

FloatCalculator& FlameSpraySystem::DamageCdCalculator() { return DamageInterval(damageCd_, mDamageCD); }

DESCRIBE(FlameSpraySystem) {
  using F = FlameSpraySystem;
  type.Inherits<FireBase>()
      .Implements<IRepelForce, IDamage, IDamageAction>()
      .Fields<&F::preafb_DynamicRangeDetector, &F::Root_DetectPath, &F::FirePrefab, &F::ShooterPrefab, &F::HitPrefab,
              &F::mDamageCD, &F::CurConfig, &F::FirePos, &F::FireEffectPos, &F::damageTags, &F::IsDetect, &F::CD,
              &F::Damage, &F::bPlayerWeapon, &F::RepelForce, &F::DmgName, &F::TargetDamageType>()
      .State<&F::State, &F::CDTimer, &F::DamageCDTimer, &F::MapFireVfx, &F::MapDetectTriggers, &F::CreatorId,
             &F::mAttackType, &F::IsFire, &F::isInited>()
      .Properties<&F::DamageCD, &F::DamageCdCalculator, &F::Indexer>()
      .Methods<&F::ResetFire, &F::OnDestory>();
}
