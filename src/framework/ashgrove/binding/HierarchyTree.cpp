/*
 * Builds the mirror of a scene object's children eagerly and depth first: construction ends in
 * SetChild, which records each child with a new tree, whose own constructor does the same one
 * level down. Look-ups by component, by name and by each step of a path come down to the one by
 * instance id, which rebuilds its level on a miss and drops a subtree whose object has left.
 * Binding walks the path of each mark from this tree and puts the component it finds there into
 * the marked member.
 */
#include "framework/ashgrove/binding/HierarchyTree.h"

#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"
#include "framework/ashgrove/utility/ReflectUtilities.h"

using namespace engine;

namespace Ashgrove::Common {

using Attribute::HierarchyObjectAttribute;

HierarchyTree::HierarchyTree(Ref<SceneObject> object) : HierarchyTree(object, TypeOf<Transform>()) {}

HierarchyTree::HierarchyTree(Ref<SceneObject> object, const TypeInfo& type) : HierarchyTree(object, type.FullName) {}

// The initialisers rely on the order in which the header declares the members: GetComponent reads
// gameObject and is given Type, since typeName has been moved from by then.
HierarchyTree::HierarchyTree(Ref<SceneObject> object, std::string typeName)
    : gameObject(object), Type(std::move(typeName)), Target(GetComponent(Type)) {
  SetChild();
}

void HierarchyTree::SetChild() {
  children_.clear();
  for (const Ref<Transform>& child : GetTransform().Children()) Record(*child);
}

void HierarchyTree::Record(Transform& child) {
  children_.push_back({child.InstanceId(), child.Owner().Name(), std::make_shared<HierarchyTree>(child.Owner())});
}

// An entry without a subtree counts as not recorded. The pointer leads into children_ and is good
// only until that vector changes.
HierarchyTree::Child* HierarchyTree::FindRecorded(int instanceId) {
  const auto found = std::ranges::find(children_, instanceId, &Child::Id);
  return found != children_.end() && found->Subtree ? &*found : nullptr;
}

HierarchyTree::Tree HierarchyTree::GetChildTree(int instanceId) {
  // A miss rebuilds the whole level, and the entry has to be searched again because SetChild
  // clears the vector.
  if (!FindRecorded(instanceId)) SetChild();
  Child* child = FindRecorded(instanceId);
  if (!child) return nullptr;
  const Ref<SceneObject> object = child->Subtree->gameObject;
  // The entry itself stays when its subtree is dropped, so the next look-up of this id misses and
  // rebuilds the level.
  if (!object || !object->GetTransform().IsChildOf(GetTransform())) child->Subtree = nullptr;
  return child->Subtree;
}

HierarchyTree::Tree HierarchyTree::GetChildTree(Ref<Component> component) {
  return GetChildTree(component->GetTransform().InstanceId());
}

HierarchyTree::Tree HierarchyTree::GetChildTree(const std::string& name) {
  const auto found = std::ranges::find(children_, name, &Child::Name);
  // An unknown name goes on as id 0. When no child has that id, the look-up rebuilds the level,
  // and a second call can then find the name.
  return GetChildTree(found != children_.end() ? found->Id : 0);
}

HierarchyTree::Tree HierarchyTree::GetChildTree(const NamePath& path) {
  HierarchyTree* tree = Walk(path);
  // For a tree that no Shared holds this throws std::bad_weak_ptr. Subtrees come from make_shared,
  // so only an empty path on a root can meet it.
  return tree ? tree->shared_from_this() : nullptr;
}

// Goes down one name at a time: {"Header", "Title"} gives the tree of Header, then that of Title
// below it. The bare pointer outlives the Shared that GetChildTree returned because the parent's
// entry holds the subtree too; it is good until that entry is dropped or rebuilt.
HierarchyTree* HierarchyTree::Walk(const NamePath& path) {
  HierarchyTree* tree = this;
  for (const std::string& name : path) {
    tree = tree->GetChildTree(name).get();
    if (!tree) break;
  }
  return tree;
}

std::vector<HierarchyTree::Tree> HierarchyTree::GetChildTrees(std::string_view name) const {
  std::vector<Tree> trees;
  for (const Child& child : children_) {
    if (child.Subtree && child.Name == name) trees.push_back(child.Subtree);
  }
  return trees;
}

std::vector<Ref<Transform>> HierarchyTree::GetChildList() const {
  std::vector<Ref<Transform>> transforms;
  for (const Child& child : children_) {
    if (child.Subtree && child.Subtree->gameObject) transforms.emplace_back(child.Subtree->GetTransform());
  }
  return transforms;
}

Ref<Transform> HierarchyTree::GetChild(const std::string& name) { return GetChild<Transform>(name); }

Ref<Component> HierarchyTree::GetComponent(std::string_view typeName) const {
  return gameObject->GetComponentNamed(typeName);
}

void HierarchyTree::Add(Ref<Transform> child, std::optional<Vector3> position, std::optional<Quaternion> rotation,
                        std::optional<Vector3> scale) {
  // For a child that is recorded already nothing is done, so a given pose is not applied either.
  if (FindRecorded(child->InstanceId())) return;
  // The parent comes before the pose, because the given values are relative to the new parent.
  child->SetParent(GetTransform());
  if (position) child->SetLocalPosition(*position);
  if (rotation) child->SetLocalRotation(*rotation);
  if (scale) child->SetLocalScale(*scale);
  // An entry that lost its subtree may still stand under this id; it goes first so that the id is
  // not listed twice.
  std::erase_if(children_, [&](const Child& stale) { return stale.Id == child.InstanceId(); });
  Record(*child);
}

// Since the object stays where it is in the scene, the next rebuild records it again as long as it
// is still a child.
void HierarchyTree::Delete(Ref<Transform> child) {
  const Child* recorded = FindRecorded(child.InstanceId());
  if (!recorded)
    throw std::runtime_error("Cannot remove item " + child->Owner().Name() + ". Not the child of this tree.");
  children_.erase(children_.begin() + (recorded - children_.data()));
}

Value HierarchyTree::ComponentAt(const NamePath& path, const TypeInfo& memberType) {
  if (memberType.Kind != Kind::Ref) throw std::logic_error("only a Ref to a component can be bound to a hierarchy");
  // Only a path that breaks off is warned about; when the object is there, the result of
  // GetComponent is passed on as it is.
  if (const HierarchyTree* tree = Walk(path)) return tree->GetComponent(memberType.Element->FullName);
  Log::Warning("\"{0}\" has no \"{1}\" to bind", gameObject->Path(), Text::Join(path, "/"));
  return {};
}

void HierarchyTree::BindInstance(Instance obj) {
  using namespace Utility::ReflectUtilities;
  // The type that the getter returns decides which component is looked for. A marked property
  // without a setter is passed over.
  FindAttributeInProperties<HierarchyObjectAttribute>(*obj.Type, [&](const PropertyInfo& property, const auto& mark) {
    if (property.Setter) Call(*property.Setter, obj.Address, Args{ComponentAt(mark.Path, *property.Getter.Result)});
  });
  FindAttributeInFields<HierarchyObjectAttribute>(*obj.Type, [&](const FieldInfo& field, const auto& mark) {
    ComponentAt(mark.Path, *field.Type).AssignTo(*field.Type, field.At(obj.Address));
  });
}

// Stands in for the template Bind in the description below, where a single function is needed.
void HierarchyTree::BindValue(const Value& obj) {
  if (!obj.Target()) throw AbsentValue();
  BindInstance(obj.Target());
}

DESCRIBE(HierarchyTree) {
  using T = HierarchyTree;
  type.Constructor<Ref<SceneObject>>()
      .Constructor<Ref<SceneObject>, std::string>()
      .State<&T::gameObject, &T::Type, &T::Target>()
      .Property<&T::GetTransform>("transform");
  for (const char* name : {"GetChildTree", "Indexer"}) {
    type.Method<Overload<Tree(int)>(&T::GetChildTree)>(name)
        .Method<Overload<Tree(Ref<Component>)>(&T::GetChildTree)>(name)
        .Method<Overload<Tree(const std::string&)>(&T::GetChildTree)>(name)
        .Method<Overload<Tree(const NamePath&)>(&T::GetChildTree)>(name);
  }
  type.Method<static_cast<Ref<Transform> (T::*)(const std::string&)>(&T::GetChild)>("GetChild")
      .Method<static_cast<Ref<Component> (T::*)(std::string_view) const>(&T::GetComponent)>("GetComponent")
      .Method<&T::BindValue>("Bind")
      .Methods<&T::GetChildTrees, &T::GetChildList, &T::Delete, &T::RefreshChild, &T::Add>()
      .Defaults({nullptr, nullptr, nullptr});
}

}  // namespace Ashgrove::Common
