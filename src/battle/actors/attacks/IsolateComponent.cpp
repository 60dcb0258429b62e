/*
 * Moves the object from its parent to a scene object named after it, then copies the former
 * parent's position to that holder in each frame. Until Init has run, the frame step finds no
 * holder and does nothing.
 */
#include "battle/actors/attacks/IsolateComponent.h"

#include "engine/base/types/Describe.h"
#include "engine/scene/Scenes.h"
#include "framework/game/extensions/Transforms.h"

using namespace engine;

void IsolateComponent::OnStart() {
  if (bAuto) Init();
}

void IsolateComponent::Init() {
  // Read before SetParent below, after which the parent is the holder.
  Target = GetTransform().Parent()->Owner();
  const std::string holderName = "Isolate_" + Owner().Name();
  Parent = Scenes::Find(holderName);
  if (!Parent) Parent = SceneObject::Create(holderName);
  GetTransform().SetParent(Parent->GetTransform());
  if (bForceReset) ExtensionMethods::ResetLocal(GetTransform(), true);
}

void IsolateComponent::OnFrame() {
  if (!Parent || !Target) return;
  Parent->GetTransform().SetPosition(Target->GetTransform().Position());
  if (bForword) Parent->GetTransform().SetForward(Target->GetTransform().Forward());
}

DESCRIBE(IsolateComponent) {
  using T = IsolateComponent;
  type.Inherits<Component>()
      .Fields<&T::bAuto, &T::bForword, &T::bForceReset>()
      .State<&T::Target, &T::Parent>()
      .Methods<&T::Init>();
}
