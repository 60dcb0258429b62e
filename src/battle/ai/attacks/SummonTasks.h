#pragma once
// A monster's summons. They outlive the tasks, and a kind is known by its template's name. Times are in seconds.
#include "battle/actors/attacks/DeathActions.h"
#include "battle/ai/MonsterTask.h"

namespace engine {
class Tween;
}

class AnimCurveObject;
class Summoned;

// Calls one monster of a table row.
class CallMinion : public MonsterTask {
 public:
  engine::SharedInt monsterResId = 10007;
  CallCenterType callCenter = CallCenterType::SelfPos;
  engine::SharedFloat callRadius = 5;
  engine::SharedFloat atkFactor = 0.5f, hpFactor = 0.5f;
  engine::SharedFloat height = 2, time = 1;  // with both, the minion appears a little above the floor
  engine::SharedInt maxSummonedCount = 5;
  ReachMaxSummonedCountAction maxSummonedCountAction = ReachMaxSummonedCountAction::GiveUpSummoned;

 protected:
  void Begin() override;
  engine::TaskStatus Step() override { return Result() == engine::TaskStatus::Running ? RunFor(*time) : Result(); }

 private:
  std::optional<engine::Vector3> FindPlace() const;

  DESCRIBED(CallMinion)
};

// Throws a pooled object in an arc. It is a summon once it has landed.
class ShootSummonedWithPos : public MonsterTask {
 public:
  engine::Ref<engine::SceneObject> TargetSummonedPrefab;
  engine::SharedVector3 TargetPos;
  engine::SharedFloat Height = 2, Time = 1;  // without either it stays where the monster stands
  engine::SharedInt MaxSummonedCount = 5;
  ReachMaxSummonedCountAction MaxSummonedCountAction = ReachMaxSummonedCountAction::GiveUpSummoned;

 protected:
  void Begin() override;
  engine::TaskStatus Step() override { return RunFor(*Time); }

  DESCRIBED(ShootSummonedWithPos)
};

// Raises a ring of summons that turns about the monster. There is one ring in the scene: the last one goes.
class CreatCircleSummoned : public MonsterTask {
 public:
  engine::SharedObject TargetSummonedPrefab;
  engine::SharedFloat Height = 0.6f;
  engine::SharedFloat RotateSpeed = -90;  // degrees a second
  engine::SharedFloat Radius = 1;         // beyond the monster's body
  engine::SharedFloat Time = 1;
  engine::SharedInt SummonedCount = 6;
  engine::SharedObjectList members;  // written

 protected:
  void Begin() override;
  engine::TaskStatus Step() override { return RunFor(*Time); }

 private:
  void AddMember(engine::Transform& ring, float distance, int degrees);

  DESCRIBED(CreatCircleSummoned)
};

// Makes the ring widen and speed up, and return, in every `BreathingCycle`.
class CircleSummonedBreathing : public MonsterTask {
 public:
  engine::SharedObject TargetSummonedPrefab;
  engine::SharedFloat BreathingCycle = 2;
  engine::SharedFloat rotateSpeedAddFactor = 0.5f, radiusAddFactor = 0.5f;
  engine::SharedFloat Time = 10;
  engine::Ref<AnimCurveObject> speedCurve;

 protected:
  void Begin() override;
  engine::TaskStatus Step() override { return Result() == engine::TaskStatus::Running ? RunFor(*Time) : Result(); }

 private:
  void PulseSpeed(float restingSpeed);
  void PulseRadius(Summoned& member, float restingSpeed);
  void Pulse(engine::Tween tween);

  DESCRIBED(CircleSummonedBreathing)
};

// Sets off all the monster's summons of one kind.
class TriggerSummonedAction : public MonsterTask {
 public:
  engine::SharedObject TargetSummonedPrefab;

 protected:
  void Begin() override;

  DESCRIBED(TriggerSummonedAction)
};
