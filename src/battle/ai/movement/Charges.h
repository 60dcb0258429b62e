#pragma once
// The moves of an attack. Most go straight, at a speed of their own in units a second, whatever the monster's is; but
// one that is slowed to a standstill does not move.
#include "battle/ai/MonsterTask.h"

namespace engine {
struct RaycastHit;
}

class AnimCurveObject;
class FireBase;

// Leaps onto a point. The leap goes on when the task ends.
class EnemySwoop : public MonsterTask {
 public:
  engine::SharedVector3 TargetPos;
  engine::SharedString animationName;
  float animSpeed = 1;
  float height = 2;
  float moveTime = 1;
  float AttackRange = 0.8f;  // it lands this much short when a wall is near
  engine::Ref<AnimCurveObject> timing;

 protected:
  void Begin() override;
  engine::TaskStatus Step() override { return RunUntil(Elapsed() >= moveTime); }

 private:
  engine::Vector3 Landing() const;
  void Animate() const;

  DESCRIBED(EnemySwoop)
};

DESCRIBED_ENUM(UniformMotionMode, FixTime, FixSpeed);

// Runs straight ahead at `speed`. The mode only decides what is written into `time` and `resultSpeed`.
class UniformMotionAction : public MonsterTask {
 public:
  UniformMotionMode mode = UniformMotionMode::FixSpeed;
  engine::SharedVector3 direction;  // without effect
  engine::SharedFloat distance = 10, time = 1, speed = 10;
  float offse = 0;  // added to the distance
  engine::SharedFloat resultSpeed;

 protected:
  void Begin() override;

  DESCRIBED(UniformMotionAction)
};

// Lunges ahead by its radius and the player's width, unless a wall is near.
class DecelerateMotionAction : public MonsterTask {
 public:
  engine::SharedFloat startSpeed = 10;
  engine::SharedVector3 direction;     // without effect
  engine::SharedFloat distance;        // kept from a wall
  engine::Ref<AnimCurveObject> curve;  // stays with its mover

 protected:
  void Begin() override;

  DESCRIBED(DecelerateMotionAction)
};

// Dashes ahead and bounces off walls, firing anew at each. The wall after the last bounce ends it.
class ReflectDash : public MonsterTask {
 public:
  float Speed = 1;
  float ReflectCount = 5;
  float distance = 2.1f;  // at which a wall counts as touched
  engine::SharedFloat maxLength = 999;
  engine::SharedObject FirePos;
  bool bPierceMove = false;  // it passes through obstacles

 protected:
  void Begin() override;
  engine::TaskStatus Step() override;

 private:
  void BounceIfTouching(const std::optional<engine::RaycastHit>& wall);
  float Reach() const { return distance + 0.1f; }

  engine::Ref<FireBase> weapon_;
  float bouncesLeft_ = 0, lengthLeft_ = 0;

  DESCRIBED(ReflectDash)
};

// Goes through everything to the player, at the speed that it has at the start.
class PierceMove : public MonsterTask {
 public:
  engine::SharedFloat FireRange;  // at which it stops

 protected:
  void Begin() override;
  engine::TaskStatus Step() override;

 private:
  float speed_ = 0;

  DESCRIBED(PierceMove)
};

// Slides its object to a point, without a mover.
class MoveWithPos : public MonsterTask {
 public:
  engine::SharedVector3 TargetPos;
  engine::SharedFloat Speed;
  float offce = 0;  // how near counts as arrived

 protected:
  void Begin() override { target_ = *TargetPos; }
  engine::TaskStatus Step() override;

 private:
  engine::Vector3 target_;

  DESCRIBED(MoveWithPos)
};

// Follows the player over the navigation mesh for `Timer` seconds.
class AIMoveToPlayer : public MonsterTask {
 public:
  float StopDIstance = 1;
  engine::SharedFloat Timer;
  engine::SharedFloat SpeedRate = 1;

 protected:
  void Begin() override;
  engine::TaskStatus Step() override;

 private:
  float rate_ = 1;

  DESCRIBED(AIMoveToPlayer)
};
