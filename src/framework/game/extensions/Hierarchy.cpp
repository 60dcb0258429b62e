#include "framework/game/extensions/Hierarchy.h"

#include "engine/base/types/Describe.h"

using namespace engine;

namespace ExtensionMethods {
namespace {

// A search's results begin with the object itself.
SceneObjects ObjectsOf(const std::vector<Ref<Transform>>& found, bool includeSelf) {
  SceneObjects objects;
  for (size_t i = includeSelf ? 0 : 1; i < found.size(); ++i) objects.emplace_back(found[i]->Owner());
  return objects;
}

}  // namespace

Ref<Transform> GetUpParent(Ref<Transform> transform) { return transform->Root(); }

int GetParentIdx(Ref<Component> component) {
  const Transform& transform = component->GetTransform();
  return transform.Parent() ? transform.SiblingIndex() : -1;
}

void DestroyChildren(Ref<Component> parent, int startIdx) {
  const Transform& transform = parent->GetTransform();
  for (int i = startIdx; i < transform.ChildCount(); ++i) transform.GetChild(i).Owner().Destroy();
}

void CloneChild0(Ref<Component> parent, Callback<Ref<SceneObject>> cloneAction) {
  const Ref<SceneObject> cell = parent->GetTransform().GetChild(0).Owner();
  DestroyChildren(parent, 1);
  cell->SetActive(true);
  cloneAction(cell);
  cell->SetActive(false);
}

void SetActiveAllChildren(Ref<SceneObject> target, bool value) {
  for (const Ref<Transform>& child : target->GetTransform().Children()) {
    if (child) child->Owner().SetActive(value);
  }
}

SceneObjects ShowChildrenCount(Ref<SceneObject> target, int count) {
  const std::vector<Ref<Transform>> children = target->GetTransform().Children();
  if (std::ssize(children) < count) return {};
  SetActiveAllChildren(target, false);
  SceneObjects shown;
  for (int i = 0; i < count; ++i) shown.emplace_back(children[i]->Owner())->SetActive(true);
  return shown;
}

void SetChildrenActive(Ref<SceneObject> obj, bool active) {
  for (const Ref<SceneObject>& object : GetAllChildren(obj, true, true)) {
    if (object) object->SetActive(active);
  }
}

SceneObjects GetAllChildren(Ref<SceneObject> obj, bool includeSelf, bool includeHide) {
  return ObjectsOf(obj->GetComponentsInChildren<Transform>(includeHide ? Inactive::Include : Inactive::Skip),
                   includeSelf);
}

SceneObjects GetAllParents(Ref<SceneObject> obj, bool includeSelf) {
  return ObjectsOf(obj->GetComponentsInParent<Transform>(), includeSelf);
}

SceneObjects GetAllParentsAndChildren(Ref<SceneObject> obj, bool includeSelf) {
  SceneObjects all = GetAllParents(obj, false);
  std::ranges::copy(GetAllChildren(obj, includeSelf, false), std::back_inserter(all));
  return all;
}

DESCRIBE_NAMESPACE(ExtensionMethods) {
  type.Methods<&IsNull>()
      .Extensions<&GetUpParent, &GetParentIdx, &CloneChild0, &SetActiveAllChildren, &ShowChildrenCount,
                  &SetChildrenActive, &GetAllChildren, &GetAllParents, &GetAllParentsAndChildren, &DestroyChildren>()
      .Defaults({0});
}

}  // namespace ExtensionMethods
