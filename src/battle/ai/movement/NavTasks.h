#pragma once
// Walks over the navigation mesh. They go on when their task ends.
#include "battle/ai/MonsterTask.h"

// Walks to a random point, or a given one. It succeeds on arrival at a random one, without a way there, and after 3 s.
class NavRandomMove : public MonsterTask {
 public:
  engine::SharedFloat angleSpeed = 1;  // without effect
  engine::SharedFloat minDistance = 3, maxDistance = 3.2f;
  bool toTargetPos = false;
  engine::SharedVector3 targetPos;

 protected:
  void Begin() override;
  engine::TaskStatus Step() override;

 private:
  void GoToGivenPoint();
  void GoToRandomPoint();

  engine::Vector3 point_;

  DESCRIBED(NavRandomMove)
};

// Sets off, and succeeds at once while there is a player.
class NavSeek : public MonsterTask {
 public:
  DESCRIBED_ENUM(PointType, 出生位置, 玩家位置, 地图中心);

  PointType goal = PointType::玩家位置;
  engine::SharedFloat Palstance = 1000, Speed = 5;  // without effect
  engine::SharedFloat ArriveDistance = 1.5f;

 protected:
  void Begin() override;

  DESCRIBED(NavSeek)
};

// Lets its agent walk to any point of the mesh.
class NavPointPatrol : public MonsterTask {
 public:
  engine::SharedFloat Palstance = 1000;
  engine::SharedFloat Speed = 5;  // for one without a speed of its own, and a factor of the clip's
  engine::SharedFloat ArriveDistance = 1;
  engine::SharedObject AnimationTar;
  engine::SharedString AnimationName;

 protected:
  void Begin() override;
  engine::TaskStatus Step() override { return RunUntil(FlatDistanceTo(end_) < *ArriveDistance); }

 private:
  engine::Vector3 end_;

  DESCRIBED(NavPointPatrol)
};

// Waits for the move under way, at most 3 s.
class NavWithinDistance : public MonsterTask {
 public:
  engine::SharedFloat ArriveDistance = 0;

 protected:
  void Begin() override;
  engine::TaskStatus Step() override;

  DESCRIBED(NavWithinDistance)
};

class NavJudge : public MonsterTask {
 protected:
  engine::TaskStatus Step() override { return engine::TaskStatus::Inactive; }

  DESCRIBED(NavJudge)
};

class NavStop : public MonsterTask {
 protected:
  void Begin() override;

  DESCRIBED(NavStop)
};
