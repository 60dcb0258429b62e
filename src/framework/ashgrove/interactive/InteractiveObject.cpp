/*
 * Turns trigger contacts into two things: public events for whatever comes or goes, and entries in
 * the receiver found at or below the other collider. Every contact raises the event, but only one
 * with a receiver changes what can be interacted with.
 */
#include "framework/ashgrove/interactive/InteractiveObject.h"

#include "engine/base/types/Describe.h"
#include "engine/physics/Collider.h"
#include "framework/ashgrove/interactive/InteractiveReceiver.h"

using namespace engine;

namespace Ashgrove::Interactive {

void InteractiveObject::OnWake() {
  // The emptiness test is needed because all_of is true for an empty list. Disabling comes before
  // the throw, since nothing after it runs.
  const std::vector<Ref<Collider>> colliders = GetComponents<Collider>();
  if (!colliders.empty() && std::ranges::all_of(colliders, &Collider::IsTrigger)) return;
  SetEnabled(false);
  throw std::runtime_error("Interactive object must contain at least one trigger.");
}

void InteractiveObject::OnTriggerEnter(Collider& other) {
  // Listeners hear of the contact before the receiver adds this object.
  onEnterInteractiveArea(Owner());
  if (const auto receiver = other.GetComponentInChildren<InteractiveReceiver>()) receiver->AddInteractiveObject(this);
}

void InteractiveObject::OnTriggerExit(Collider& other) {
  onLeaveInteractiveArea(Owner());
  if (const auto receiver = other.GetComponentInChildren<InteractiveReceiver>())
    receiver->RemoveInteractiveObject(this);
}

DESCRIBE(IInteractiveHandler) {
  using H = IInteractiveHandler;
  type.Methods<&H::GetSceneObject, &H::GetTransform, &H::GetPosition, &H::OnInteract>();
}

DESCRIBE(InteractiveObject) {
  using O = InteractiveObject;
  type.Inherits<Component>()
      .Implements<IInteractiveHandler>()
      .Fields<&O::onEnterInteractiveArea, &O::onLeaveInteractiveArea, &O::onInteract>();
}

}  // namespace Ashgrove::Interactive
