/*
 * Keeps the handlers in range in a dictionary keyed by scene object, filled and emptied by the
 * objects' trigger callbacks. Interact passes the action to the handler in `nearest`, or else to
 * the closest one, measured anew on each call.
 */
#include "framework/ashgrove/interactive/InteractiveReceiver.h"

#include "engine/base/types/Describe.h"

using namespace engine;

namespace Ashgrove::Interactive {

void InteractiveReceiver::OnWake() {
  if (!Current) SetToCurrent();
}

void InteractiveReceiver::AddInteractiveObject(Handler handler) {
  // What is destroyed in range never leaves its trigger.
  for (const Ref<SceneObject>& object : handlers_.Keys()) {
    if (!handlers_.At(object)) handlers_.Remove(object);
  }
  // The signal goes out only for a new key, so a second contact with the same object stays silent.
  if (handlers_.TryAdd(handler->GetSceneObject(), handler)) onInteractiveObjectDetect(handler);
}

void InteractiveReceiver::RemoveInteractiveObject(Handler handler) {
  if (handlers_.Remove(handler->GetSceneObject())) onInteractiveObjectLeave(handler);
}

InteractiveReceiver::Handler InteractiveReceiver::GetNearest() const {
  Handler found;
  // With the strict comparison the first of equals wins: of distances 3, 2 and 2, the second entry
  // is returned.
  float least = INFINITY;
  for (const auto& [object, handler] : handlers_) {
    if (!handler) continue;
    const float distance = Distance(handler->GetTransform().Position(), GetTransform().Position());
    if (distance < least) std::tie(found, least) = std::pair(handler, distance);
  }
  return found;
}

void InteractiveReceiver::Interact() {
  if (const Handler handler = nearest ? nearest : GetNearest()) handler->OnInteract();
}

DESCRIBE(InteractiveReceiver) {
  using R = InteractiveReceiver;
  type.Inherits<Component>()
      .State<&R::Current, &R::onInteractiveObjectDetect, &R::onInteractiveObjectLeave, &R::nearest>()
      .Methods<&R::AddInteractiveObject, &R::RemoveInteractiveObject, &R::GetNearest, &R::Interact, &R::SetToCurrent>();
}

}  // namespace Ashgrove::Interactive
