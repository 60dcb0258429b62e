/*
 * Keeps the one object that has the focus, and tells the handlers of the old one before those of
 * the new one.
 */
#include "engine/ui/pointer/Focus.h"

#include "engine/base/types/Describe.h"

namespace engine::Focus {
namespace {

Ref<SceneObject> current;

void Tell(Ref<SceneObject> object, bool focused) {
  if (!object) return;
  for (const Ref<IFocusHandler>& handler : object->GetComponents<IFocusHandler>()) {
    if (handler) Guard([&] { handler->OnFocusChanged(focused); });
  }
}

}  // namespace

Ref<SceneObject> Current() { return current; }

void Set(Ref<SceneObject> object) {
  if (object == current) return;
  // The focus is already empty while the old object hears of it, so a handler can call Set and its
  // choice stands.
  Tell(std::exchange(current, nullptr), false);
  // Whoever lost it may have passed it on.
  if (current) return;
  // Stored first, so that handlers already find the new object as the current one.
  current = object;
  Tell(object, true);
}

DESCRIBE_NAMESPACE(engine::Focus) { type.Methods<&Current, &Set>(); }

}  // namespace engine::Focus
