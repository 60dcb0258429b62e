#pragma once
#include "engine/base/Ref.h"

namespace engine {
class SceneObject;
}

class Actor;

// Bullets like `model`, a template or one that has flown, leave the target in random directions along the floor. They
// do not hit it, and neither home nor ricochet.
void ScatterBullets(engine::Ref<engine::SceneObject> model, Actor& target, int count, float height);
