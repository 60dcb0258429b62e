#pragma once
#include "battle/weapons/skills/Skills.h"
#include "framework/core/Holdings.h"

class EffectQueue;
class EmissionRayCtrl;
class FollowTarget;
struct AIActorDeadEvent;

// A beam weapon's strike from above. Its zone follows a monster, and after that one's death the next.
class SatelliteOrbitalGunSkill : public ActiveSkill, public ISkillWarning {
 public:
  engine::Ref<engine::SceneObject> emissionRayPrefab;  // the zone, with an EffectQueue; at scale 1 its radius is 2
  engine::Ref<engine::SceneObject> emissionRayWarningPrefab;
  float hitRange = 2;
  float followSpeed = 3;
  float damageFactor = 1;
  float hitDirFactor = 1;  // the time between two hits, in damage intervals of the beam
  float lifeTime = 8;
  float preTimeRate = 1;  // the share of the warning that the marker travels
  std::vector<ObjectType> damageTargets{ObjectType::Enemy, ObjectType::Collider};

  float timer = 100, hitDur = 0, hitTimer = 0;
  engine::Ref<EmissionRayCtrl> shooter;
  engine::Ref<engine::SceneObject> ins, target;
  engine::Ref<FollowTarget> follow;
  engine::Ref<EffectQueue> effQueue;
  bool isPassedLevel = false;
  engine::Ref<engine::Transform> targetTransform;  // of the warning

  // Runs a marker from the player to the target. Without time or target it does not call back.
  void PlayWarningEffect(float time, engine::Ref<engine::SceneObject> aim, Strike onEnd) override;
  // A zone that is still there goes first.
  void OnSkill(engine::Ref<engine::SceneObject> aim) override;

 protected:
  void OnWake() override;
  void OnFixedStep() override;
  void OnDestroy() override;

 private:
  engine::Routine RunMarker(float time, Strike onEnd);
  void OnDeathInWarning(const AIActorDeadEvent& event);
  void OnDeathInStrike(const AIActorDeadEvent& event);
  engine::Routine FollowNextMonster();
  void Follow(engine::Ref<engine::SceneObject> monster);
  void EndStrike();

  Holdings warning_, strike_;
  engine::RoutineHandle search_;

  DESCRIBED(SatelliteOrbitalGunSkill)
};
