#pragma once
#include "engine/base/types/Copier.h"
#include "engine/scene/Component.h"

namespace engine {

// Copies a template or a living object with its descendants. The copy has exactly the original's name and is active as
// the original is; references into the copied tree point into the copy, all others are shared. It has woken, and may
// even have destroyed itself, when the call returns. An empty original throws MissingObject.
//
// With the original's local pose, as the last child of `parent` or as a root of the active scene.
Ref<SceneObject> Instantiate(Ref<SceneObject> original, Ref<Transform> parent = nullptr);
// At a place in the world.
Ref<SceneObject> Instantiate(Ref<SceneObject> original, Vector3 position, Quaternion rotation,
                             Ref<Transform> parent = nullptr);

// The work behind Instantiate, which scenes and content files share.
class Instantiation {
 public:
  // A copy that is a template itself; under `parent`, which is one too, when there is one.
  static Ref<SceneObject> CopyAsTemplate(const SceneObject& original, Transform* parent = nullptr);
  // Copies the children of `content` as the roots of a scene, and wakes them together.
  static void FillScene(const SceneObject& content, Scene& scene);
  // Copies the component's object, brings the copy to life and gives the component's counterpart.
  static Ref<Component> Place(const Component& original, Ref<Transform> parent = nullptr);
  static Ref<Component> Place(const Component& original, Vector3 position, Quaternion rotation,
                              Ref<Transform> parent = nullptr);

 private:
  // `pose` is in the world.
  static Ref<Component> PlaceAt(const Component& original, Ref<Transform> parent,
                                const std::pair<Vector3, Quaternion>* pose);
  SceneObject& Build(const SceneObject& original);

  Copier copier_;
  std::vector<std::pair<const Component*, Component*>> components_;
};

// Copies the component's object and gives the component's counterpart.
template <std::derived_from<Component> T, class... Placement>
Ref<T> Instantiate(Ref<T> original, Placement... placement) {
  return Instantiation::Place(*original, placement...).template As<T>();
}

}  // namespace engine
