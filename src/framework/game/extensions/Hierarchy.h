#pragma once
// Operations on an object's parents and children.
#include "engine/scene/Component.h"

namespace ExtensionMethods {

using SceneObjects = std::vector<engine::Ref<engine::SceneObject>>;

// Also true of a destroyed object.
inline bool IsNull(engine::Ref<engine::Object> object) { return !object; }

template <class T>
engine::Ref<T> GetOrAddComponent(engine::Ref<engine::SceneObject> obj) {
  return obj->GetOrAddComponent<T>();
}

// The root of its hierarchy.
engine::Ref<engine::Transform> GetUpParent(engine::Ref<engine::Transform> transform);
// The index of the component's object among its parent's children; -1 without a parent.
int GetParentIdx(engine::Ref<engine::Component> component);

// At the end of the frame.
void DestroyChildren(engine::Ref<engine::Component> parent, int startIdx = 0);
// For a list whose first child is its cells' template: destroys the other children, and has that one active only while
// `cloneAction` makes its copies.
void CloneChild0(engine::Ref<engine::Component> parent, engine::Callback<engine::Ref<engine::SceneObject>> cloneAction);

// The direct children.
void SetActiveAllChildren(engine::Ref<engine::SceneObject> target, bool value);
// Leaves only the first `count` children active, and gives them. With fewer children it does nothing and gives none.
SceneObjects ShowChildrenCount(engine::Ref<engine::SceneObject> target, int count);
// The object and all its descendants.
void SetChildrenActive(engine::Ref<engine::SceneObject> obj, bool active);

// All descendants, depth first.
SceneObjects GetAllChildren(engine::Ref<engine::SceneObject> obj, bool includeSelf, bool includeHide);
// The active ancestors, upwards.
SceneObjects GetAllParents(engine::Ref<engine::SceneObject> obj, bool includeSelf);
// The active ancestors, then the active descendants.
SceneObjects GetAllParentsAndChildren(engine::Ref<engine::SceneObject> obj, bool includeSelf);

}  // namespace ExtensionMethods
