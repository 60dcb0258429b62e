#pragma once
#include "engine/base/Callback.h"

namespace engine {

class SceneObject;

// An object that stays active while it closes, as a panel does during its exit tweens. The next SetActive, whatever it
// asks for, first calls `closeNow`, which is to deactivate the object. So what is opened again meanwhile really opens.
namespace Closing {

// Takes the place of an earlier one's.
void Begin(SceneObject& object, Callback<> closeNow);
void End(const SceneObject& object);

}  // namespace Closing
}  // namespace engine
