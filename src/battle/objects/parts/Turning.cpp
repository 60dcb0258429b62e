/*
 * Turns objects in three ways: a steady spin, a timed turn back to the root's direction with a
 * callback at its end, and a copy of the main camera's direction taken late in each frame.
 */
#include "battle/objects/parts/Turning.h"

#include "engine/base/types/Describe.h"
#include "engine/render/cameras/Camera.h"

using namespace engine;

void RotateBySelf::OnFrame() { GetTransform().Rotate(Vector3::Up, rotateSpeed * Time::Delta()); }

// Works out the turn in advance, about the vertical axis only. At 0.5 turns a second the speed is
// 180 degrees a second, so an angle of -90 gives a time of 0.5 seconds and a rotateSpeed of -180.
void ResetToUpParent::Init(float turnsPerSecond, Callback<> whenEnded) {
  const float speed = 360 * turnsPerSecond;
  onEnd = std::move(whenEnded);
  target = GetTransform().Root();
  angle = SignedAngle(GetTransform().Forward().WithY(0), target->Forward().WithY(0), Vector3::Up);
  timer = 0;
  // A speed of zero or less gives no time, which avoids the division and ends the turn on the next
  // frame.
  time = speed > 0 ? std::abs(angle) / speed : 0;
  rotateSpeed = angle < 0 ? -speed : speed;
}

// onEnd is emptied before the call, so a callback that starts a new turn through Init keeps the
// callback it has just set.
void ResetToUpParent::_Reset() { std::exchange(onEnd, nullptr)(); }

void ResetToUpParent::OnFrame() {
  if (!onEnd) return;
  timer += Time::Delta();
  if (time <= timer) _Reset();
  GetTransform().Rotate(Vector3::Up, rotateSpeed * Time::Delta());
}

void SimpleBillboard::OnLateFrame() {
  if (const Ref<Camera> camera = Camera::Main()) GetTransform().SetForward(camera->GetTransform().Forward());
}

DESCRIBE(RotateBySelf) {
  type.Inherits<Component>().Fields<&RotateBySelf::rotateSpeed>().Methods<&RotateBySelf::Init>();
}

DESCRIBE(ResetToUpParent) {
  using T = ResetToUpParent;
  type.Inherits<Component>()
      .State<&T::rotateSpeed, &T::onEnd, &T::target, &T::angle, &T::time, &T::timer>()
      .Methods<&T::Init, &T::_Reset>();
}

DESCRIBE(SimpleBillboard) { type.Inherits<Component>(); }
