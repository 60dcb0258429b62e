/*
 * Drives the trap by a single tween. Waking or starting arranges one call of Move, by the event or
 * after startDelay, which puts the trap at its start pose and tweens it to and fro. OnClose ends
 * that tween first, so with 不做动作 the trap stays where it was stopped.
 */
#include "battle/objects/traps/SpriteMove.h"

#include "engine/base/types/Describe.h"
#include "engine/tween/TransformTweens.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "framework/game/time/TimedCallbacks.h"

using namespace engine;

void SpriteMove::OnWake() {
  if (isEventTrigger) held_.Listen<MonsterGroupDeadTriggerEvent>({this, [this](const auto&) { Move(); }});
}

void SpriteMove::OnStart() {
  if (!isEventTrigger) held_.Keep(GameHelper::Wait(startDelay, On<&SpriteMove::Move>(this)));
}

void SpriteMove::Move() {
  if (moveSpeed <= 0) return;
  Transform& transform = GetTransform();
  // The speed is turned into a time for one way: 10 units at moveSpeed 2 take 5 seconds.
  const float duration = Distance(startPos, endPos) / moveSpeed;
  // A tween left over from an earlier Move would go on pulling the transform away from startPos.
  Tween.Kill();
  if (isLocal) {
    transform.SetLocalPosition(startPos);
    transform.SetLocalRotation(startQuat);
    Tween = Tweens::LocalMove(transform, endPos, duration);
  } else {
    transform.SetPosition(startPos);
    transform.SetRotation(startQuat);
    Tween = Tweens::Move(transform, endPos, duration);
  }
  Tween.SetLoops(loops, LoopType::Yoyo).SetEase(Ease);
}

void SpriteMove::OnClose() {
  Trap::OnClose();
  Tween.Kill();
  if (Home == home::不做动作 || moveSpeed <= 0) return;
  const Vector3 rest = Home == home::开始位置 ? startPos : endPos;
  Tween = Tweens::LocalMove(GetTransform(), rest, Distance(GetTransform().Position(), rest) / moveSpeed);
}

DESCRIBE(SpriteMove) {
  using T = SpriteMove;
  type.Inherits<Trap>()
      .Fields<&T::isEventTrigger, &T::isLocal, &T::startPos, &T::endPos, &T::startQuat, &T::moveSpeed, &T::startDelay,
              &T::Ease, &T::loops, &T::Home>()
      .State<&T::Tween>()
      .Methods<&T::Move>();
}
