#pragma once
// The first tasks of the player's and the monsters' trees. Each fails when what it needs is missing.
#include "battle/ai/ActorTask.h"
#include "engine/scene/Scenes.h"

class ShooterSystem;

namespace engine {
class ClipPlayer;
}

namespace Prototype {

using engine::SharedFloat, engine::SharedObject, engine::SharedString, engine::TaskStatus;

DESCRIBED_ENUM(EnemyType, Close, Remote, Boss);

class Enemy : public engine::Component {
 public:
  EnemyType enemyType = EnemyType::Close;
  float hp = 100;

  void Hit(float damage) { hp -= damage; }
  void Dead() { Owner().Destroy(); }

  DESCRIBED(Enemy)
};

class Player : public engine::Component {
 public:
  float exprience = 0;
  float hp = 200;

  void AddExp(float exp) { exprience += exp; }

  DESCRIBED(Player)
};

// A task whose target is an object, or the first that has a tag.
template <class Base>
class Targeted : public Base {
 public:
  SharedObject Target;
  bool bUseTag = false;
  SharedString Tag;

 protected:
  engine::Ref<engine::SceneObject> FindTarget() const { return bUseTag ? engine::Scenes::FindWithTag(*Tag) : *Target; }
};

// Fires at an Enemy, and hits it every 10 / attackSpeed seconds until it is dead.
class MyAttack : public ActorTask {
 public:
  SharedObject target;
  SharedFloat damage = 10, attackSpeed = 10;

 protected:
  void Begin() override;
  TaskStatus Step() override;
  void End() override;

 private:
  engine::Ref<Enemy> enemy;
  engine::Ref<ShooterSystem> shootSystem;
  float timer = 0;

  DESCRIBED(MyAttack)
};

// The nearest monster; for a player in debug mode, the first object with the tag.
class MyCanFindLatestTarget : public ActorCondition {
 public:
  SharedString Tag;
  SharedObject Result;
  SharedString ResultName;

 protected:
  TaskStatus OnTick() override;

  DESCRIBED(MyCanFindLatestTarget)
};

class MyCanSeeObject : public ActorCondition {
 public:
  engine::SharedTransformList targets, results;
  SharedFloat radius = 5;
  SharedFloat angel = 120;  // of the whole view

 protected:
  TaskStatus OnTick() override;

 private:
  bool Sees(const engine::Transform& other) const;

  DESCRIBED(MyCanSeeObject)
};

// Walks to a random point nearby, and fails when it hardly gets on.
class MyDistancePatrol : public ActorTask {
 public:
  SharedFloat MaxMoveDistance = 10;  // these three are written
  engine::SharedVector2 MinXZ, MaxXZ;
  SharedFloat Speed = 5;  // the monster's own counts

  engine::Vector3 CheckRange(engine::Vector3 point) const;
  // That point, or another random one to which no obstacle is in the way; the task's own place when it finds none.
  engine::Vector3 CheckCollider(engine::Vector3 end) const;

 protected:
  void Begin() override;
  TaskStatus Step() override;

 private:
  engine::Vector3 RandomPoint() const;

  engine::Vector3 EndPos, PosAtLastTimer;
  float Timer = 0;

  DESCRIBED(MyDistancePatrol)
};

// A leap at the target between two frames of an attack clip, which are played in TranTime.
class MyEnemyPound : public Targeted<ActorTask> {
 public:
  engine::SharedTransform TargetPos;
  SharedFloat OffsetDistance = 0.5f;
  SharedObject AnimationTar, downEffect;
  SharedString AnimationAttack, AnimationIdle;
  engine::SharedVector2 StartEndFrame;
  float TranTime = 0.3f;
  SharedFloat 抖动值;

 protected:
  void Begin() override;
  TaskStatus Step() override;
  void End() override;

 private:
  void Land();
  void Leap(const engine::Transform& target);

  engine::Ref<engine::ClipPlayer> Animation;
  engine::Vector3 LastOffse, LastTargetPos, TargetRight;
  float AnimationSpeed = 2, ReadyTime = 0, EndTime = 0, speed = 0, clipTime_ = 0;
  bool isDownEffectPlayed = false;

  DESCRIBED(MyEnemyPound)
};

class MyInputMove : public ActorTask {
 public:
  SharedFloat speed = 5;

 protected:
  TaskStatus Step() override;

  DESCRIBED(MyInputMove)
};

class MyIsInput : public ActorCondition {
 protected:
  TaskStatus OnTick() override;

  DESCRIBED(MyIsInput)
};

class MyLog : public ActorTask {
 public:
  std::string staticLog;
  SharedString shareLog;

 protected:
  void Begin() override { engine::Log::Info("{0}{1}", staticLog, *shareLog); }

  DESCRIBED(MyLog)
};

class MySeek : public Targeted<ActorTask> {
 public:
  SharedFloat Speed = 5, ArriveDistance = 2, Palstance = 5;

 protected:
  void Begin() override { Target.Set(FindTarget()); }
  TaskStatus Step() override;

  DESCRIBED(MySeek)
};

// Measured from the rim of the monster's capsule.
class MyWithinDistance : public Targeted<ActorCondition> {
 public:
  SharedFloat Distance = 2, RangeError = 0.2f;

 protected:
  void OnStart() override { Target.Set(FindTarget()); }
  TaskStatus OnTick() override;

  DESCRIBED(MyWithinDistance)
};

class EnemyAim : public Targeted<ActorTask> {
 public:
  engine::SharedVector3 TargetPos;

 protected:
  void Begin() override;

  DESCRIBED(EnemyAim)
};

}  // namespace Prototype
