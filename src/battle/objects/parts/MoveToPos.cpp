/*
 * Pulls its object over the ground towards a point, one step a frame, through a MoveComponent.
 * Init has to come first, since it sets the point, restarts the timer and finds or adds that
 * component.
 */
#include "battle/objects/parts/MoveToPos.h"

#include "battle/actors/MoveComponent.h"
#include "engine/base/types/Describe.h"

using namespace engine;

void MoveToPos::Init(Vector3 point, float pullSpeed, float seconds) {
  pos = point;
  speed = pullSpeed;
  time = seconds;
  timer = 0;
  Move = Owner().GetOrAddComponent<MoveComponent>();
}

void MoveToPos::OnFrame() {
  if (!pos) return;
  timer += Time::Delta();
  // The height is dropped, so the speed counts along the ground only.
  const Vector3 way = (*pos - GetTransform().Position()).WithY(0);
  dir = way.Normalized();
  // Closer than one step it stays put instead of overshooting: at speed 6 and a frame of 0.02
  // seconds, that is within 0.12.
  if (way.Magnitude() < speed * Time::Delta()) return;
  if (timer > time) pos.reset();
  Move->ParalMove(dir * speed * Time::Delta(), 1, 1);
}

DESCRIBE(MoveToPos) {
  using T = MoveToPos;
  type.Inherits<Component>()
      .Fields<&T::speed>()
      .State<&T::pos, &T::dir, &T::time, &T::timer, &T::Move>()
      .Methods<&T::Init, &T::_Reset>();
}
