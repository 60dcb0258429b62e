#pragma once
#include "battle/core/BattleEnums.h"
#include "engine/base/Ref.h"

namespace engine {
class SceneObject;
}

namespace ExtensionMethods {

// Undefined for a tag that belongs to no kind. Bullets are tagged "Bullets".
ObjectType GetTagType(engine::Ref<engine::SceneObject> gameObject);
ObjectType GetTagType(std::string_view tag);
// The tag of the kinds up to Trap; "Undefined" for the later ones.
std::string GetTagType(ObjectType type);

}  // namespace ExtensionMethods
