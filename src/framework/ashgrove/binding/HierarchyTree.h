#pragma once
#include "engine/base/Nullable.h"
#include "engine/scene/Component.h"

namespace Ashgrove::Common {

// Names of children, one for each level.
using NamePath = std::vector<std::string>;

namespace Attribute {

// Marks a field or property that refers to a component for HierarchyTree::Bind:
//   type.State<&Panel::Title>().With(HierarchyObjectAttribute{{"Header", "Title"}});
struct HierarchyObjectAttribute {
  NamePath Path;
};

}  // namespace Attribute

inline namespace Internal {

// A mirror of an object and all its descendants. It sees changes of the scene only when it is rebuilt, which
// RefreshChild and every look-up that misses do. Trees handed out before stay usable, but are no longer part of it.
class HierarchyTree : public std::enable_shared_from_this<HierarchyTree> {
 public:
  using Tree = engine::Shared<HierarchyTree>;

  explicit HierarchyTree(engine::Ref<engine::SceneObject> object);
  HierarchyTree(engine::Ref<engine::SceneObject> object, const engine::TypeInfo& type);
  HierarchyTree(engine::Ref<engine::SceneObject> object, std::string typeName);

  engine::Ref<engine::SceneObject> gameObject;
  std::string Type;
  engine::Ref<engine::Component> Target;  // the object's component of that type; of a child tree, its transform

  engine::Transform& GetTransform() const { return gameObject->GetTransform(); }

  // A direct child by its transform's instance id, by one of its components, or the first of that name. A name that
  // was not recorded gives none even when the rebuild finds it.
  Tree GetChildTree(int instanceId);
  Tree GetChildTree(engine::Ref<engine::Component> component);
  Tree GetChildTree(const std::string& name);
  // An empty path gives this tree, which must be held in a Shared for that.
  Tree GetChildTree(const NamePath& path);
  Tree operator[](int instanceId) { return GetChildTree(instanceId); }
  Tree operator[](const std::string& name) { return GetChildTree(name); }
  Tree operator[](const NamePath& path) { return GetChildTree(path); }

  // As they were recorded, without a look at the scene.
  std::vector<Tree> GetChildTrees(std::string_view name) const;
  std::vector<engine::Ref<engine::Transform>> GetChildList() const;

  engine::Ref<engine::Transform> GetChild(const std::string& name);
  template <class T>
  engine::Ref<T> GetChild(const std::string& name) {
    const Tree child = GetChildTree(name);
    return child ? child->GetComponent<T>() : nullptr;
  }

  engine::Ref<engine::Component> GetComponent(std::string_view typeName) const;
  template <class T>
  engine::Ref<T> GetComponent() const {
    return gameObject->GetComponent<T>();
  }
  template <class T>
  engine::Ref<T> GetComponentInChildren(engine::Inactive inactive = engine::Inactive::Skip) const {
    return gameObject->GetComponentInChildren<T>(inactive);
  }
  template <class T>
  std::vector<engine::Ref<T>> GetComponentsInChildren(engine::Inactive inactive = engine::Inactive::Skip) const {
    return gameObject->GetComponentsInChildren<T>(inactive);
  }

  // Puts it under this object and records it, unless it is recorded already. What is not given of its local pose
  // follows from its place in the world.
  void Add(engine::Ref<engine::Transform> child, std::optional<engine::Vector3> position = {},
           std::optional<engine::Quaternion> rotation = {}, std::optional<engine::Vector3> scale = {});
  // Forgets a direct child and leaves its object alone. Throws when it is not recorded.
  void Delete(engine::Ref<engine::Transform> child);
  void RefreshChild() { SetChild(); }

  // Fills the members that are marked with HierarchyObjectAttribute. One whose path leads nowhere is cleared, with a
  // warning.
  template <class T>
  void Bind(T& obj) {
    BindInstance(engine::TypeOf<T>().Resolve(&obj));
  }

 private:
  struct Child {
    int Id;
    std::string Name;
    Tree Subtree;  // none once it was found to have moved away
  };

  void SetChild();
  void Record(engine::Transform& child);
  Child* FindRecorded(int instanceId);
  HierarchyTree* Walk(const NamePath& path);
  void BindInstance(engine::Instance obj);
  void BindValue(const engine::Value& obj);
  engine::Value ComponentAt(const NamePath& path, const engine::TypeInfo& memberType);

  std::vector<Child> children_;

  DESCRIBED(HierarchyTree)
};

}  // namespace Internal
}  // namespace Ashgrove::Common
