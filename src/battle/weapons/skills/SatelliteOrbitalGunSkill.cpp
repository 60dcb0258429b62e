#include "battle/weapons/skills/SatelliteOrbitalGunSkill.h"

#include "battle/actors/PlayerActor.h"
#include "battle/flow/camera/Followers.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/weapons/skills/Casting.h"
#include "battle/weapons/special/EmissionRayCtrl.h"
#include "engine/base/types/Describe.h"
#include "framework/core/events/battle/ActorEvents.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "framework/game/effects/EffectQueue.h"
#include "framework/game/effects/EffectSystem.h"
#include "framework/game/pool/ObjectPool.h"

using namespace engine;
using Casting::FloorHeight;
using GameHelper::FindNextEnemy;

void SatelliteOrbitalGunSkill::OnWake() {
  shooter = Casting::WeaponSystemOf(*this).As<EmissionRayCtrl>();
  timer = lifeTime;
}

void SatelliteOrbitalGunSkill::OnDestroy() {
  warning_.Release();
  strike_.Release();
}

void SatelliteOrbitalGunSkill::PlayWarningEffect(float time, Ref<SceneObject> aim, Strike onEnd) {
  if (time <= 0 || !aim) return;
  targetTransform = aim->GetTransform();
  warning_.Release();
  warning_.Listen(On<&SatelliteOrbitalGunSkill::OnDeathInWarning>(this));
  warning_.Keep(StartRoutine(RunMarker(time, std::move(onEnd))));
}

Routine SatelliteOrbitalGunSkill::RunMarker(float time, Strike onEnd) {
  const Ref<SceneObject> marker = EffectSystem::Instance().PlayFromPrefab(emissionRayWarningPrefab, nullptr, time);
  const Vector3 from = GameHelper::Player()->GetTransform().Position().WithY(FloorHeight);
  const Vector3 to = targetTransform->Position().WithY(FloorHeight);
  const float travel = preTimeRate * time;
  for (float passed = 0; passed < travel; passed += Time::Delta()) {
    if (marker && passed < time) marker->GetTransform().SetPosition(Lerp(from, to, passed / travel));
    co_await NextFrame();
  }
  warning_.Release();
  onEnd(targetTransform ? &targetTransform->Owner() : nullptr);
}

void SatelliteOrbitalGunSkill::OnDeathInWarning(const AIActorDeadEvent& event) {
  if (!targetTransform || !Casting::IsDeathOf(event, targetTransform->Owner())) return;
  const Ref<SceneObject> dead = targetTransform->Owner();
  if (const Ref<SceneObject> next = FindNextEnemy(dead, INFINITY)) {
    targetTransform = next->GetTransform();
    return;
  }
  warning_.Release();
  if (!GameHelper::Player()) return;
  OnSkill(dead);
  OnDeathInStrike(event);
}

void SatelliteOrbitalGunSkill::OnSkill(Ref<SceneObject> aim) {
  if (!aim) return;
  hitDur = shooter->DamageCD() * hitDirFactor;
  EndStrike();
  isPassedLevel = false;
  timer = hitTimer = 0;

  ins = ObjectPool::Instance().GetObj(emissionRayPrefab, nullptr);
  ins->GetTransform().SetPosition(aim->GetTransform().Position().WithY(FloorHeight));
  ins->GetTransform().SetLocalScale(Vector3::One * (hitRange * 0.5f));
  effQueue = ins->GetComponent<EffectQueue>();
  effQueue->Init(lifeTime, [skill = Ref(this), zone = ins] {
    skill ? skill->EndStrike() : ObjectPool::Instance().RecycleObj(zone);
  });
  follow = ins->GetOrAddComponent<FollowTarget>();
  Follow(aim);

  strike_.Listen(On<&SatelliteOrbitalGunSkill::OnDeathInStrike>(this));
  strike_.Listen<RoomClearEvent>([this](const RoomClearEvent&) { isPassedLevel = true; });
}

void SatelliteOrbitalGunSkill::OnFixedStep() {
  if (timer >= lifeTime || !ins) return;
  timer += Time::FixedStep;
  hitTimer += Time::FixedStep;
  if (hitTimer <= hitDur) return;
  Casting::HitAround(*this, damageTargets, ins->GetTransform().Position(), hitRange, damageFactor);
  hitTimer = 0;
}

void SatelliteOrbitalGunSkill::OnDeathInStrike(const AIActorDeadEvent& event) {
  if (!ins || search_.IsRunning() || !IsActiveAndEnabled() || !Casting::IsDeathOf(event, target)) return;
  search_ = strike_.Keep(StartRoutine(FollowNextMonster()));
}

Routine SatelliteOrbitalGunSkill::FollowNextMonster() {
  const Vector3 place = (target ? target : ins)->GetTransform().Position();
  Ref<SceneObject> next = target ? FindNextEnemy(target, INFINITY) : nullptr;
  while (!next && !isPassedLevel) {
    co_await Seconds(1);
    next = FindNextEnemy(place, SkillType::PowerSkill, INFINITY);
  }
  if (next) co_return Follow(next);
  effQueue->ForceEnd();
  timer = lifeTime;
  strike_.Release();
}

void SatelliteOrbitalGunSkill::Follow(Ref<SceneObject> monster) {
  target = monster;
  follow->Init(monster, followSpeed, false);
}

void SatelliteOrbitalGunSkill::EndStrike() {
  strike_.Release();
  ObjectPool::Instance().RecycleObj(std::exchange(ins, nullptr));
}

DESCRIBE(SatelliteOrbitalGunSkill) {
  using S = SatelliteOrbitalGunSkill;
  type.Inherits<ActiveSkill>()
      .Implements<ISkillWarning>()
      .Fields<&S::emissionRayPrefab, &S::emissionRayWarningPrefab, &S::hitRange, &S::followSpeed, &S::damageFactor,
              &S::hitDirFactor, &S::lifeTime, &S::preTimeRate, &S::damageTargets>()
      .State<&S::timer, &S::hitDur, &S::hitTimer, &S::shooter, &S::ins, &S::target, &S::follow, &S::effQueue,
             &S::isPassedLevel, &S::targetTransform>();
}
