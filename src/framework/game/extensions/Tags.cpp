#include "framework/game/extensions/Tags.h"

#include "engine/base/types/Describe.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace ExtensionMethods {
namespace {

// In the order of ObjectType.
constexpr std::string_view Tags[] = {"Player",        "Enemy",     "Bullets",        "Emission", "Collider",
                                     "GroundBox",     "ItemObj",   "Undefined",      "Trap",     "Flame",
                                     "EffectFillter", "HitObject", "ShieldCollider", "Melee"};

}  // namespace

ObjectType GetTagType(Ref<SceneObject> gameObject) { return GetTagType(gameObject->Tag()); }

ObjectType GetTagType(std::string_view tag) {
  const auto found = std::ranges::find(Tags, tag);
  return found == std::end(Tags) ? ObjectType::Undefined : static_cast<ObjectType>(found - Tags);
}

std::string GetTagType(ObjectType type) {
  const bool hasText = type >= ObjectType::Player && type <= ObjectType::Trap;
  return std::string(Tags[static_cast<int>(hasText ? type : ObjectType::Undefined)]);
}

DESCRIBE_NAMESPACE(ExtensionMethods) {
  type.Extensions<Overload<ObjectType(Ref<SceneObject>)>(&GetTagType)>()
      .Methods<Overload<ObjectType(std::string_view)>(&GetTagType), Overload<std::string(ObjectType)>(&GetTagType)>();
}

}  // namespace ExtensionMethods
