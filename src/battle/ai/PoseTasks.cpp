#include "battle/ai/PoseTasks.h"

#include "battle/objects/parts/Turning.h"
#include "engine/base/types/Describe.h"
#include "engine/tween/Tweens.h"
#include "framework/game/extensions/Numbers.h"

using namespace engine;

void FirePosSetting::Begin() {
  if (!*LeftFirePos || !*RightFirePos) return;
  (*LeftFirePos)->GetTransform().SetLocalEulerAngles({0, -Angle, 0});
  (*RightFirePos)->GetTransform().SetLocalEulerAngles({0, Angle, 0});
}

TaskStatus RotateSelf::Step() {
  Transform& part = OrOwner(selfPart).GetTransform();
  const bool isInstant = *time <= 0;
  const float degrees = isInstant ? *angle : Time::Delta() * *angle / *time;
  part.SetForward(ExtensionMethods::Rotate(part.Forward(), GetTransform().Up(), degrees));
  return isInstant ? TaskStatus::Success : RunFor(*time);
}

void ResetForwardToUpParent::Begin() {
  if (*target) (*target)->GetOrAddComponent<ResetToUpParent>()->Init(*rotateSpeed, SucceedWhenCalled());
}

void SizeChange::Begin() {
  size_ = *startSize;
  const auto resize = [this](float size) { size_ = size; };
  const Tween growth = Tweens::Between(size_, *endSize, *deltaTime, resize, Host()).SetEase(Ease);
  ThisRun.OnRelease([growth] { growth.Kill(); });
}

TaskStatus SizeChange::Step() {
  if (*Object) (*Object)->GetTransform().SetLocalScale(Vector3::One * size_);
  return RunUntil(Elapsed() >= *deltaTime);
}

DESCRIBE(FirePosSetting) {
  using T = FirePosSetting;
  type.Inherits<ActorTask>().Fields<&T::LeftFirePos, &T::RightFirePos, &T::Angle>();
}
DESCRIBE(RotateSelf) {
  type.Inherits<ActorTask>().Fields<&RotateSelf::selfPart, &RotateSelf::angle, &RotateSelf::time>();
}
DESCRIBE(ResetForwardToUpParent) {
  using T = ResetForwardToUpParent;
  type.Inherits<ActorTask>().Fields<&T::target, &T::rotateSpeed>();
}
DESCRIBE(SizeChange) {
  using T = SizeChange;
  type.Inherits<ActorTask>().Fields<&T::Object, &T::Ease, &T::startSize, &T::deltaTime, &T::endSize>();
}
