/*
 * Sends monsters over the navigation mesh and decides when a walk counts as done. Most orders go
 * through the mover with SeekMove; NavPointPatrol instead sets up the NavAgent and lets it walk.
 * NavWithinDistance gives no order but watches the one already under way, so it belongs after a
 * task that starts a walk. Points that cannot be reached mostly end a task with success, which
 * lets the behaviour carry on.
 */
#include "battle/ai/movement/NavTasks.h"

#include "battle/actors/AIActor.h"
#include "battle/actors/MoveComponent.h"
#include "battle/actors/PlayerActor.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/flow/rooms/PTRoomCtrl.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/base/system/Random.h"
#include "engine/base/types/Describe.h"
#include "engine/navigation/NavAgent.h"
#include "engine/navigation/NavMesh.h"
#include "framework/game/motion/ClipOperations.h"
#include "framework/game/motion/NavOperations.h"

using namespace engine;

namespace {

// Keeps a blocked walk from holding up its task; NavRandomMove and NavWithinDistance share it.
constexpr float LongestWalk = 3;  // seconds

}  // namespace

void NavRandomMove::Begin() {
  if (!Monster()) return Fail();
  KeepRunning();
  // A flag without a bound variable falls back to a random point.
  toTargetPos&& targetPos.IsBound() ? GoToGivenPoint() : GoToRandomPoint();
}

void NavRandomMove::GoToGivenPoint() {
  // The point is first fitted to the room and put on the ground, and only then tested against the
  // mesh. This walk gets no callback, so Step alone ends the task.
  const Vector3 point = Room().GetLegalWithMap(*targetPos, 1).WithY(0);
  if (!ExtensionMethods::IsPointOnNavMesh(point))
    return Log::Info("{0}配置的移动目标点{1}不在NavMesh上", Owner().Name(), *targetPos);
  Mover().Move(point_ = point, MoveType::SeekMove);
}

void NavRandomMove::GoToRandomPoint() {
  const float length = Random::Range(*minDistance, *maxDistance);
  if (!ExtensionMethods::RandomPointOnXZCircle(Position().WithY(0), length, point_, Monster()->Radius())) {
    Log::Info("随机位移失败！");
    // Finding no point counts as success, and no move is begun.
    return Succeed();
  }
  if (BattleUtils::LogHits) Log::Info("随机距离【{0}】 随机目标点 【{1}】", length, point_);
  Mover().Move(point_, MoveType::SeekMove, SucceedWhenCalled());
}

TaskStatus NavRandomMove::Step() {
  // The way is tested at every step, so one that closes during the walk also ends the task.
  return RunUntil(Result() == TaskStatus::Success || !Mover().IsCanSeekMove(point_) || Elapsed() > LongestWalk);
}

void NavSeek::Begin() {
  if (!GameHelper::Player()) return Fail();
  const Vector3 point = goal == PointType::玩家位置   ? PlayerPosition()
                        : goal == PointType::地图中心 ? Room().Center()
                                                      : SpawnPosition();
  // Already near enough, so the mover gets no order and keeps its stop distance.
  if (FlatDistanceTo(point) <= *ArriveDistance) return;
  Mover().SetStopDistance(*ArriveDistance);
  // The player is followed without a check. The other goals need mesh within 1 unit, or no move is
  // given.
  if (goal == PointType::玩家位置 || NavMesh::SamplePosition(point, 1).IsFinite())
    Mover().Move(point, MoveType::SeekMove);
}

void NavPointPatrol::Begin() {
  if (!Monster()) return Fail();
  const float speed = Monster()->BattleProperty.MoveSpeed();
  const Ref<NavAgent> agent = Owner().GetOrAddComponent<NavAgent>();
  // A path-seeking move leaves the agent switched off.
  agent->SetEnabled(true);
  // The monster's own speed comes first; the Speed field only stands in for 0.
  agent->Speed = speed != 0 ? speed : *Speed;
  agent->AngularSpeed = *Palstance;
  agent->Radius = 0.1f;
  // The drawn point may lie inside an obstacle, where it would never arrive.
  if (!agent->SetDestination(ExtensionMethods::GetNavMeshRandomPos())) agent->ResetPath();
  // Step measures against the last corner of the path and not the wanted destination, so a path
  // that stops short can still be completed. Without corners the monster's own place is the end,
  // and it counts as arrived at once if ArriveDistance is above 0.
  const NavPath path = agent->CalculatePath(agent->Destination());
  end_ = path.Corners.empty() ? Position() : path.Corners.back();

  if (!*AnimationTar) return;
  // A pace of 0 is replaced by 0.3, which with the default Speed of 5 plays the clip at 1.5.
  const float pace = Monster()->ActorProperty.AnimationSpeed;
  ExtensionMethods::PlayAnimationWithSpeed((*AnimationTar)->GetComponent<ClipPlayer>(), *AnimationName,
                                           (pace != 0 ? pace : 0.3f) * *Speed, 0.3f);
}

void NavWithinDistance::Begin() {
  if (!OwnActor()) return Fail();
  // The mover stops a body's radius earlier than ArriveDistance: 1 with a radius of 0.5 gives 1.5.
  // The listener then reports that end, even though the distance test in Step is not met.
  Mover().SetStopDistance(*ArriveDistance + OwnActor()->Radius());
  Mover().AddListenerOnEnd(SucceedWhenCalled());
}

TaskStatus NavWithinDistance::Step() {
  // Read anew at each step, so a changed order is followed too.
  const Vector3 end = Mover().EndTargetPos;
  if (!Mover().IsCanSeekMove(end)) {
    Log::Info("寻路错误，无法到达目标点！");
    Succeed();
  }
  if (Distance(end, Position()) <= *ArriveDistance) {
    Mover().Stop();
    Succeed();
  }
  return Elapsed() > LongestWalk ? TaskStatus::Success : Result();
}

void NavStop::Begin() { Mover().Stop(); }

DESCRIBE(NavRandomMove) {
  using T = NavRandomMove;
  type.Inherits<MonsterTask>()
      .Fields<&T::angleSpeed, &T::minDistance, &T::maxDistance, &T::toTargetPos, &T::targetPos>();
}

DESCRIBE(NavSeek) {
  using T = NavSeek;
  type.Inherits<MonsterTask>().Field<&T::goal>("目标类型").Fields<&T::Palstance, &T::Speed, &T::ArriveDistance>();
}

DESCRIBE(NavPointPatrol) {
  using T = NavPointPatrol;
  type.Inherits<MonsterTask>()
      .Fields<&T::Palstance, &T::Speed, &T::ArriveDistance, &T::AnimationTar, &T::AnimationName>();
}

DESCRIBE(NavWithinDistance) { type.Inherits<MonsterTask>().Fields<&NavWithinDistance::ArriveDistance>(); }
DESCRIBE(NavJudge) { type.Inherits<MonsterTask>(); }
DESCRIBE(NavStop) { type.Inherits<MonsterTask>(); }
