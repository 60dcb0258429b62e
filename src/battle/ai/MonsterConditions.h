#pragma once
// What a monster's tree branches on.
#include "battle/ai/ActorTask.h"
#include "battle/core/BattleEnums.h"

struct BulletHitEnemyEvent;

// Any element, or all of them.
DESCRIBED_ENUM(Exist, 任意元素, 所有元素);

// Whether the objects of a list are still there.
class IsExist : public ActorCondition {
 public:
  engine::SharedObjectList Objects;  // "对于"
  Exist Wanted = Exist::任意元素;    // "存在"

 protected:
  engine::TaskStatus OnTick() override;

  DESCRIBED(IsExist)
};

// Whether the monster is held in its dying action. If so, it stops walking, firing and colliding.
class IsAIOnDeadAction : public ActorCondition {
 public:
  engine::SharedObjectList Colliders;  // "碰撞对象们"

 protected:
  engine::TaskStatus OnTick() override;

  DESCRIBED(IsAIOnDeadAction)
};

// Holds from a bullet's hit until HitRecover clears the flag.
class IsEnemyOnHit : public ActorCondition {
 public:
  engine::SharedBool bOnHit;

 protected:
  void OnInit() override;
  engine::TaskStatus OnTick() override { return SucceedIf(*bOnHit); }

 private:
  void OnBulletHit(const BulletHitEnemyEvent& event);

  DESCRIBED(IsEnemyOnHit)
};

// Once it has held it holds for good, unless isKillRunning.
class IsHpLessCondition : public ActorCondition {
 public:
  engine::SharedFloat hpPercent = 30.0f;
  engine::SharedBool isKillRunning = false;
  engine::SharedBool hadInto = false;

 protected:
  engine::TaskStatus OnTick() override;

  DESCRIBED(IsHpLessCondition)
};

// Whether the player is that near, measured along the floor. With the first rifle's range, none can be shot at by a
// monster that it cannot reach.
class IsPlayerWithin : public ActorCondition {
 public:
  engine::SharedFloat Distance = 12.0f;

 protected:
  engine::TaskStatus OnTick() override;

  DESCRIBED(IsPlayerWithin)
};

DESCRIBED_ENUM(SeeMode, Forward, TargetLine);

// Whether `other` is the first thing of the listed kinds that three parallel rays meet. Without kinds it never is.
class CanTarget2See : public ActorCondition {
 public:
  engine::SharedObject self;
  engine::SharedObject other;
  bool useTag = false;
  engine::SharedString otherTag;
  SeeMode seeMode = SeeMode::TargetLine;
  std::vector<ObjectType> targetObjectTypes;
  engine::SharedFloat height = 1.0f;
  engine::SharedFloat width = 0.5f;

 protected:
  engine::TaskStatus OnTick() override;

 private:
  engine::Vector3 Gaze() const;

  DESCRIBED(CanTarget2See)
};

// Holds when the monster is about to run into a wall or an obstacle, and throws it back.
class ColliderMoveBack : public ActorCondition {
 public:
  engine::SharedFloat rayHeight = 0.5f;
  engine::SharedFloat movebackDistance = 2.0f;
  engine::SharedFloat moveBackTime = 0.5f;

 protected:
  void OnStart() override;
  engine::TaskStatus OnTick() override;

 private:
  void BounceOffWall(float reach);

  std::optional<float> radius_;
  bool hasBounced_ = false;

  DESCRIBED(ColliderMoveBack)
};
