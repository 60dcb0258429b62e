/*
 * These tasks each do their whole work in Begin: they read bound variables or the scene, compute
 * one value and write it into a result variable. Where an input that a task checks for is missing,
 * it fails and leaves its result as it was. ClearList and the setting of GetTargetPos's point are
 * inline in the header; only the choice of place is made here.
 */
#include "battle/ai/attacks/TargetPoints.h"

#include "battle/actors/PlayerActor.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/weapons/ShooterSystem.h"
#include "engine/base/types/Describe.h"
#include "framework/game/extensions/Containers.h"
#include "framework/game/values/Geometry.h"

using namespace engine;

void CalculateCenterPosition::Begin() {
  std::vector<Ref<Transform>> points;
  for (const Ref<SceneObject>& object : *objects) {
    if (object) points.push_back(object->GetTransform());
  }
  // With no live object left, center keeps its old value and the task does not fail.
  if (!points.empty()) center.Set(GameHelper::CalculateCenterByPoints(points, *ignoresY && points.size() > 1));
}

void ListObjSelectOne::Begin() {
  if (list->empty()) return Fail();
  // The empty list must be ruled out first, since the upper bound would then be -1, below the
  // lower one. The clamped value is written back: with three entries, 5 becomes 2.
  if (!isRandom) idx.Set(std::clamp(*idx, 0, static_cast<int>(list->size()) - 1));
  resultOne.Set(isRandom ? ExtensionMethods::SelectOne(*list) : (*list)[*idx]);
  // The index moves on after the pick and does not wrap, so once past the end the next run is
  // clamped to the last entry again.
  if (isAutoAdd) ++idx.Edit();
}

Vector3 GetTargetPos::Find() const {
  switch (which) {
    case 目标点指定::玩家位置:
      return PlayerPosition();
    case 目标点指定::地图中心:
      return GameHelper::GetMapCenterPoint(0);
    case 目标点指定::出生点:
      return SpawnPosition();
    case 目标点指定::当前位置:
      break;
  }
  return Position();
}

void GetParabolaElevation::Begin() {
  const Ref<ShooterSystem> emitter = *firePos ? (*firePos)->GetComponent<ShooterSystem>() : nullptr;
  if (!emitter || !GameHelper::Player()) return Fail();
  resultAngle.Set(emitter->currentShootElevation());
}

void GetElevationAnimationFrame::Begin() {
  if (!angle.IsBound()) return Fail();
  // The outer tests also keep equal ends of angleRange from dividing by zero. With the default
  // ranges, 22.5 degrees gives a share of 0.25 and 2.5 frames, which rounds to the even 2.
  const float share = *angle <= angleRange.x   ? 0
                      : *angle >= angleRange.y ? 1
                                               : (*angle - angleRange.x) / (angleRange.y - angleRange.x);
  resultFrame.Set(RoundHalfEven(frameRange.x + (frameRange.y - frameRange.x) * share));
}

DESCRIBE(CalculateCenterPosition) {
  using T = CalculateCenterPosition;
  type.Inherits<MonsterTask>()
      .Field<&T::objects>("用于计算的点集合")
      .Field<&T::ignoresY>("忽略Y轴")
      .Field<&T::center>("计算结果储存为");
}

DESCRIBE(ListObjSelectOne) {
  using T = ListObjSelectOne;
  type.Inherits<MonsterTask>().Fields<&T::list, &T::idx, &T::isRandom, &T::isAutoAdd, &T::resultOne>();
}

DESCRIBE(GetTargetPos) {
  type.Inherits<MonsterTask>().Field<&GetTargetPos::point>("需要赋值的变量").Field<&GetTargetPos::which>("目标点");
}

DESCRIBE(GetParabolaElevation) {
  type.Inherits<MonsterTask>().Fields<&GetParabolaElevation::firePos, &GetParabolaElevation::resultAngle>();
}

DESCRIBE(GetElevationAnimationFrame) {
  using T = GetElevationAnimationFrame;
  type.Inherits<MonsterTask>().Fields<&T::angle, &T::angleRange, &T::frameRange, &T::resultFrame>();
}

DESCRIBE(ClearList) { type.Inherits<MonsterTask>().Fields<&ClearList::PointList>(); }
