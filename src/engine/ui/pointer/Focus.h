#pragma once
#include "engine/scene/Component.h"

namespace engine {

struct IFocusHandler {
  virtual void OnFocusChanged(bool focused) = 0;
};

// The one object that was pressed last among those that care, and that gets what is typed.
namespace Focus {

Ref<SceneObject> Current();
// None takes it away.
void Set(Ref<SceneObject> object);

}  // namespace Focus
}  // namespace engine
