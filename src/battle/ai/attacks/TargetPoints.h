#pragma once
// Tasks that only work out a value for later ones.
#include "battle/ai/MonsterTask.h"

// A single object's place keeps its height in any case.
class CalculateCenterPosition : public MonsterTask {
 public:
  engine::SharedObjectList objects;
  engine::SharedBool ignoresY = true;
  engine::SharedVector3 center;

 protected:
  void Begin() override;

  DESCRIBED(CalculateCenterPosition)
};

class ListObjSelectOne : public MonsterTask {
 public:
  engine::SharedObjectList list;
  engine::SharedInt idx = 0;  // clamped to the list
  bool isRandom = false;
  bool isAutoAdd = false;
  engine::SharedObject resultOne;

 protected:
  void Begin() override;

  DESCRIBED(ListObjSelectOne)
};

class GetTargetPos : public MonsterTask {
 public:
  DESCRIBED_ENUM(目标点指定, 玩家位置, 地图中心, 出生点, 当前位置);

  engine::SharedVector3 point;
  目标点指定 which = 目标点指定::玩家位置;

 protected:
  void Begin() override { point.Set(Find()); }

 private:
  engine::Vector3 Find() const;

  DESCRIBED(GetTargetPos)
};

// The angle at which that object's emitter would lob its shot.
class GetParabolaElevation : public MonsterTask {
 public:
  engine::SharedObject firePos;
  engine::SharedFloat resultAngle;

 protected:
  void Begin() override;

  DESCRIBED(GetParabolaElevation)
};

// The frame of a clip that raises a barrel to that angle.
class GetElevationAnimationFrame : public MonsterTask {
 public:
  engine::SharedFloat angle;
  engine::Vector2 angleRange{0, 90}, frameRange{0, 10};
  engine::SharedInt resultFrame;

 protected:
  void Begin() override;

  DESCRIBED(GetElevationAnimationFrame)
};

class ClearList : public MonsterTask {
 public:
  engine::SharedVector2List PointList;

 protected:
  void Begin() override { PointList.Edit().clear(); }

  DESCRIBED(ClearList)
};
