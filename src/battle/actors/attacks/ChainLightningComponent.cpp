#include "battle/actors/attacks/ChainLightningComponent.h"

#include "engine/base/types/Describe.h"
#include "engine/scene/loop/Waits.h"
#include "framework/game/pool/ObjectPool.h"

using namespace engine;

void ChainLightningComponent::Init(Ref<SceneObject> start, Ref<SceneObject> end, float lifeTime) {
  StartObj = start;
  EndObj = end;
  LifeTime = lifeTime;
  OnFrame();
  StopRoutines();
  StartRoutine(Live());
}

Routine ChainLightningComponent::Live() {
  co_await Seconds(LifeTime);
  ObjectPool::Instance().RecycleObj(Owner());
}

void ChainLightningComponent::OnFrame() {
  if (!StartObj || !EndObj || LifeTime <= 0) return;
  const Vector3 start = StartObj->GetTransform().Position().WithY(1), end = EndObj->GetTransform().Position().WithY(1);
  Transform& flash = GetTransform();
  flash.SetPosition(start);
  flash.SetForward(end - start);
  flash.SetLocalScale(flash.LocalScale().WithZ(Distance(start, end)));
}

void ChainLightningComponent::OnDisable() {
  StartObj = EndObj = nullptr;
  LifeTime = 0;
}

DESCRIBE(ChainLightningComponent) {
  using T = ChainLightningComponent;
  type.Inherits<Component>().State<&T::StartObj, &T::EndObj, &T::LifeTime>().Methods<&T::Init>();
}
