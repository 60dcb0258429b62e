/*
 * Sets pieces of a room in motion once, after a delay. The base class schedules the virtual Move
 * at the start, and each block's Move only builds tweens, which then do the moving without any
 * code per frame.
 */
#include "battle/objects/traps/MovingBlocks.h"

#include "engine/base/types/Describe.h"
#include "engine/tween/TransformTweens.h"
#include "framework/game/extensions/Transforms.h"
#include "framework/game/time/TimedCallbacks.h"

using namespace engine;

// The delay is read here, so a later change to startDelay has no effect.
void MovingBlock::OnStart() { GameHelper::Wait(startDelay, On<&MovingBlock::Move>(this)); }

void BlockClock::Move() {
  // This mode allows a full turn, whose end direction equals its start. By default the block turns
  // by 360 * -1 = -360 degrees in 10 seconds, and the linear ease keeps the joins between loops
  // even.
  Tweens::LocalRotate(GetTransform(), {0, angle * direction, 0}, moveTime, RotateMode::Beyond360)
      .SetEase(Ease::Linear)
      .SetLoops(num);
}

void BlockUpAndDown::Move() {
  ExtensionMethods::SetPositionY(GetTransform(), startYPos);
  // moveTime covers one way only: 1.6 seconds down and 1.6 back, without end.
  Tweens::LocalMoveY(GetTransform(), endYPos, moveTime).SetEase(engine::Ease::Linear).SetLoops(-1, LoopType::Yoyo);
}

void DownSink::Move() {
  ExtensionMethods::SetPositionY(GetTransform(), startYPos);
  // Both tweens share their time and ease, so the turn and the sinking stay in step: halfway
  // through the time, each has done a quarter, here 45 of 180 degrees.
  Tweens::LocalRotate(GetTransform(), {0, 180, 0}, moveTime, RotateMode::Beyond360).SetEase(Ease::InQuad);
  Tweens::LocalMoveY(GetTransform(), endYPos, moveTime).SetEase(Ease::InQuad);
}

DESCRIBE(MovingBlock) { type.Inherits<Component>().Fields<&MovingBlock::moveTime, &MovingBlock::startDelay>(); }

DESCRIBE(BlockClock) {
  type.Inherits<MovingBlock>().Fields<&BlockClock::num, &BlockClock::angle, &BlockClock::direction>();
}

DESCRIBE(BlockUpAndDown) {
  type.Inherits<MovingBlock>().Fields<&BlockUpAndDown::startYPos, &BlockUpAndDown::endYPos, &BlockUpAndDown::Ease>();
}

DESCRIBE(DownSink) { type.Inherits<MovingBlock>().Fields<&DownSink::startYPos, &DownSink::endYPos>(); }
