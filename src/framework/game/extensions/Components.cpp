#include "framework/game/extensions/Components.h"

#include "engine/base/types/Describe.h"
#include "engine/physics/Physics.h"
#include "engine/physics/colliders/CapsuleCollider.h"
#include "engine/render/materials/Material.h"
#include "engine/render/renderers/Renderer.h"

using namespace engine;

namespace ExtensionMethods {

Vector3 GetHitPoint(Ref<Transform> transform, float rayDistance) {
  const std::optional<RaycastHit> hit = Physics::Raycast({transform->Position(), transform->Forward()}, rayDistance);
  return hit ? hit->Point : -Vector3::One;
}

void AddTrigger(Ref<SceneObject> obj, float radius, AutoTrigger::Action onTriggerEnter,
                AutoTrigger::Action onTriggerExit, AutoTrigger::Action onTriggerStay) {
  const Ref<CapsuleCollider> capsule = obj->GetOrAddComponent<CapsuleCollider>();
  capsule->SetTrigger(true);
  capsule->SetRadius(radius);
  capsule->SetHeight(256);
  const Ref<AutoTrigger> trigger = obj->GetOrAddComponent<AutoTrigger>();
  trigger->onTriggerEnter = std::move(onTriggerEnter);
  trigger->onTriggerExit = std::move(onTriggerExit);
  trigger->onTriggerStay = std::move(onTriggerStay);
}

Ref<Material> AddMaterial(Ref<Renderer> renderer, Ref<Material> material) {
  if (!renderer) return nullptr;
  std::vector<Ref<Material>>& materials = renderer->SharedMaterials;
  // An empty slot keeps the default material in the first place.
  if (materials.empty()) materials.emplace_back();
  if (!renderer->Uses(material)) materials.push_back(material);
  return renderer->OwnMaterials().back();
}

DESCRIBE_NAMESPACE(ExtensionMethods) {
  type.Extensions<&GetHitPoint, &AddMaterial, &AddTrigger>().Defaults({nullptr, nullptr});
}

}  // namespace ExtensionMethods
