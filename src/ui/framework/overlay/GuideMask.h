#pragma once
// The tutorial's mask: `obj` has an image whose material leaves a hole. `clickObj` is the path of a UI element under
// the UI root's canvas, and the marker `posObj` is moved onto it. `delayTime` spells the seconds until that happens.
#include <string>

#include "engine/scene/Component.h"

namespace GameHelper {

// A round hole of radius `size`, shifted by `pos`.
void SetMaskSizePosition(engine::Ref<engine::SceneObject> obj, engine::Ref<engine::SceneObject> posObj,
                         const std::string& clickObj, float size, engine::Vector2 pos, const std::string& delayTime);
// A hole of the element's rect. Here `size` shifts it, and `pos` enlarges it to each side.
void SetMaskSizePosition(engine::Ref<engine::SceneObject> obj, engine::Ref<engine::SceneObject> posObj,
                         const std::string& clickObj, engine::Vector2 size, engine::Vector2 pos,
                         const std::string& delayTime);
// Only moves the marker.
void SetGuideMaskPos(engine::Ref<engine::SceneObject> posObj, const std::string& clickObj, float time);
// Closes the hole.
void ClearGuideMask(engine::Ref<engine::SceneObject> obj);

}  // namespace GameHelper
