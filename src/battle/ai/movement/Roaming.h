#pragma once
// Straight walks between two attacks, which bounce off walls.
#include "battle/ai/MonsterTask.h"
#include "battle/core/BattleEnums.h"
#include "engine/tween/Ease.h"

class AnimCurveObject;

class BouncingWalk : public MonsterTask {
 public:
  engine::SharedFloat minDistance = 3, maxDistance = 3.2f;
  engine::SharedFloat monsterRaudisError = 0;  // added to its radius
  engine::Ease ease = engine::Ease::InOutCubic;

 protected:
  // The clearance is lost at every bounce.
  struct Leg {
    engine::Vector3 Direction;
    float Length, Clearance;

    // What follows a wall that is `distance` ahead; none when the clearance eats the rest.
    std::optional<Leg> Beyond(float distance, engine::Vector3 normal) const;
  };

  BouncingWalk() = default;

  engine::TaskStatus Step() override { return Monster() ? Result() : engine::TaskStatus::Failure; }
  float DrawDistance() const;
  void Walk(Leg leg, engine::Callback<> onEnd);
  virtual void Face(engine::Vector3 direction) = 0;
  virtual void Go(engine::Vector3 direction, float length, engine::Callback<> onEnd) = 0;

  DESCRIBED(BouncingWalk)
};

DESCRIBED_ENUM(WanderPointType, CreatPos, PlayerPos, MapCenterPos);

// Walks in a random direction.
class NavWander : public BouncingWalk {
 public:
  bool needBound = true;  // it tries to end within the radius of the centre
  WanderPointType wanderCenter = WanderPointType::CreatPos;
  engine::SharedFloat wanderRadius = 5;
  engine::Ref<AnimCurveObject> speedCurve;  // it has no use for the ease

 protected:
  void Begin() override;
  void End() override;
  void OnPause(bool paused) override;
  void Face(engine::Vector3 direction) override;
  void Go(engine::Vector3 direction, float length, engine::Callback<> onEnd) override;

 private:
  // None when the drawn distance is too short for its size.
  std::optional<Leg> DrawLeg(engine::Vector3 direction) const;
  engine::Vector3 Center() const;
  engine::Vector3 BoundedDirection(Leg leg) const;
  engine::Vector3 EndOf(Leg leg) const;

  engine::Vector3 direction_;

  DESCRIBED(NavWander)
};

// Steps away from those who crowd it, and fails when nobody does. The step goes on when the task ends.
class NavDisperse : public BouncingWalk {
 public:
  engine::SharedFloat freeRadius = 5;
  ObjectType disperseType = ObjectType::Enemy;
  engine::SharedFloat rayHeight = 1;

 protected:
  void Begin() override;
  void Face(engine::Vector3 direction) override { GetTransform().SetForward(direction); }
  void Go(engine::Vector3 direction, float length, engine::Callback<> onEnd) override;

 private:
  std::vector<engine::Ref<engine::SceneObject>> Pushers() const;
  engine::Vector3 PushDirection() const;

  DESCRIBED(NavDisperse)
};
