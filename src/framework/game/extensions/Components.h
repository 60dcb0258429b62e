#pragma once
// Operations on colliders and renderers.
#include "battle/core/AutoTrigger.h"

namespace engine {
class Material;
class Renderer;
}  // namespace engine

namespace ExtensionMethods {

// Where a ray along the forward direction first hits, or else (-1, -1, -1).
engine::Vector3 GetHitPoint(engine::Ref<engine::Transform> transform, float rayDistance);

// Makes the object a trigger, a capsule so tall that only the distance along the ground counts.
void AddTrigger(engine::Ref<engine::SceneObject> obj, float radius, AutoTrigger::Action onTriggerEnter,
                AutoTrigger::Action onTriggerExit = nullptr, AutoTrigger::Action onTriggerStay = nullptr);

// Appends it unless the renderer has it already, and gives the renderer's own copy of its last material. None without
// a renderer.
engine::Ref<engine::Material> AddMaterial(engine::Ref<engine::Renderer> renderer,
                                          engine::Ref<engine::Material> material);

}  // namespace ExtensionMethods
