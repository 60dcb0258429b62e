#pragma once
#include "engine/base/Callback.h"

namespace engine {

class SceneObject;

// Raised when an object has been put on another layer: for services that sort what they hold by layer.
Signal<SceneObject&>& LayerChanged();

}  // namespace engine
