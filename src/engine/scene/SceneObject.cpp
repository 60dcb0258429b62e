/*
 * Runs the life of scene objects: creation, activity, components, messages and destruction. A
 * change to the hierarchy or to a switch goes through UpdateFlags, which sets the flags of a
 * subtree and gathers what follows from them, and then CarryOut, which stops routines and raises
 * the hooks. Destroy only queues an object; RunDestructions later takes the queue through
 * DestroyNow. Search keeps the names and tags and answers the look-ups.
 */
#include "engine/scene/SceneObject.h"

#include "engine/base/types/Describe.h"
#include "engine/scene/Application.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/LayerChanged.h"
#include "engine/scene/Layers.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Search.h"
#include "engine/scene/loop/Hooks.h"

namespace engine {
namespace {

using detail::Hooks;
using detail::Search;

std::vector<Ref<Object>> doomed;

// Resume calls Destroy and not DestroyNow, so an object whose time is up joins the queue, and one
// that is already doomed is not queued twice.
class DelayedDestruction : public Resumable {
 public:
  explicit DelayedDestruction(Ref<Object> object) : object_(object) {}
  void Resume() override {
    if (const auto object = object_.As<SceneObject>()) object->Destroy();
    if (const auto component = object_.As<Component>()) component->Destroy();
  }

 private:
  Ref<Object> object_;
};

// The look-ups as scripts make them: with a class's name.
const TypeInfo& ComponentType(std::string_view className) {
  const TypeInfo* type = Types::Find(className);
  // An unknown class throws here, whereas GetComponentNamed answers it with null.
  return type ? *type : throw std::invalid_argument(Format("there is no class {0}", className));
}

// Self is SceneObject or Component; a component passes the look-up on to its owner, so scripts can
// ask either.
template <class Self>
struct NamedLookups {
  static SceneObject& ObjectOf(Self& self) {
    if constexpr (std::same_as<Self, SceneObject>) {
      return self;
    } else {
      return self.Owner();
    }
  }
  template <detail::Reach Where>
  static Ref<Component> First(Self& self, std::string_view className, bool withInactive) {
    return ObjectOf(self).FindFirst(
        {Where, withInactive ? Inactive::Include : Inactive::Skip, nullptr, &ComponentType(className)});
  }
  template <detail::Reach Where>
  static std::vector<Ref<Component>> All(Self& self, std::string_view className, bool withInactive) {
    const auto all = ObjectOf(self).FindAll(
        {Where, withInactive ? Inactive::Include : Inactive::Skip, nullptr, &ComponentType(className)});
    return {all.begin(), all.end()};
  }

  // Look-ups on the object itself include inactive ones. Those among children and parents leave
  // that to the caller and skip them by default.
  static Ref<Component> GetComponent(Self& self, std::string_view name) {
    return First<detail::Reach::Self>(self, name, true);
  }
  static auto GetComponents(Self& self, std::string_view name) { return All<detail::Reach::Self>(self, name, true); }
  static Ref<Component> AddComponent(Self& self, std::string_view name) {
    return ObjectOf(self).AddComponent(ComponentType(name));
  }

  static void Describe(TypeBuilder<void>& type) {
    using detail::Reach;
    type.Extensions<&GetComponent, &GetComponents, &AddComponent>();
    type.Extension<&First<Reach::Children>>("GetComponentInChildren").Defaults({false});
    type.Extension<&All<Reach::Children>>("GetComponentsInChildren").Defaults({false});
    type.Extension<&First<Reach::Parents>>("GetComponentInParent").Defaults({false});
    type.Extension<&All<Reach::Parents>>("GetComponentsInParent").Defaults({false});
  }
};

}  // namespace

void detail::Doom(Object& object, float delay) {
  if (delay > 0) return Seconds(delay).Suspend(std::make_shared<DelayedDestruction>(object));
  doomed.emplace_back(object);
}

void detail::RunDestructions() {
  // Hooks may add to the list.
  for (size_t i = 0; i < doomed.size(); ++i) {
    // A copy, not a reference: a hook that dooms something more may make the vector move its
    // elements. What is added that way is destroyed in this same run.
    const Ref<Object> next = doomed[i];
    if (const auto object = next.As<SceneObject>()) object->DestroyNow();
    if (const auto component = next.As<Component>()) component->DestroyNow();
  }
  doomed.clear();
}

// The transform is created but not adopted yet. Whoever constructs an object must adopt it before
// any other component, because loops over components_ skip index 0 as the transform.
SceneObject::SceneObject(detail::Label& name, detail::Label& tag) {
  Search::Enter(*this, name, tag);
  transform_ = new Transform;
}

Ref<SceneObject> SceneObject::CreateTemplate(std::string_view name) {
  auto* object = new SceneObject(Search::NameLabel(name), Search::TagLabel("Untagged"));
  object->isTemplate_ = true;
  object->Adopt(*object->transform_);
  return object;
}

Ref<SceneObject> SceneObject::Create(std::string_view name, Ref<Transform> parent) {
  const Ref<SceneObject> object = CreateTemplate(name);
  // Linking comes first, since UpdateFlags reads the parent or the scene to clear the template
  // flag. Under a parent that is a template the new object remains one, and inactive.
  object->transform_->Link(parent.Get(), parent ? nullptr : &Scenes::Active());
  object->UpdateActivity();
  if (parent) parent->Owner().Notify(&Component::OnChildrenChanged);
  return object;
}

const std::string& SceneObject::Name() const { return name_->Text; }
const std::string& SceneObject::Tag() const { return tag_->Text; }

void SceneObject::SetName(std::string_view name) {
  if (IsAlive()) Search::Relabel(*this, Search::NameLabel(name), *tag_);
}

void SceneObject::SetTag(std::string_view tag) {
  if (IsAlive()) Search::Relabel(*this, *name_, Search::TagLabel(tag));
}

// A Button in a Panel below the root Menu gives "Menu/Panel/Button".
std::string SceneObject::Path() const {
  const Ref<Transform> parent = transform_ ? transform_->Parent() : nullptr;
  return parent ? parent->Owner().Path() + '/' + Name() : Name();
}

void SceneObject::SetLayer(int layer) {
  if (layer < 0 || layer >= Layers::Count) return Log::Error("\"{0}\" cannot be put on the layer {1}", Path(), layer);
  // The signal is raised only when the number really changes. Children keep their own layers.
  if (std::exchange(layer_, static_cast<uint8_t>(layer)) != layer) LayerChanged()(*this);
}

Signal<SceneObject&>& LayerChanged() {
  // Never deleted, so that it can still be used while other statics are destroyed at exit.
  static auto& signal = *new Signal<SceneObject&>;
  return signal;
}

Ref<Scene> SceneObject::GetScene() const { return transform_->Root().scene_; }

void SceneObject::KeepAcrossScenes() {
  if (transform_->parent_ || isTemplate_)
    return Log::Warning("Only a scene's root can be kept, which \"{0}\" is not", Path());
  if (dying_) return;
  // No flags need updating: the object is a root in a scene before and after, so neither its
  // activity nor its template state changes.
  transform_->Unlink();
  transform_->Link(nullptr, &Scenes::Kept());
}

void SceneObject::SetActive(bool active) {
  if (Hooks::Any(components_, &detail::ComponentClass::HeedsSetActive)) Notify(&Component::OnSetActive);
  // The hook above may have destroyed the object, hence the check that it is alive.
  if (std::exchange(activeSelf_, active) != active && IsAlive()) UpdateActivity();
}

void SceneObject::UpdateFlags(Consequences& consequences) {
  const Transform& transform = *transform_;
  const SceneObject* parent = transform.parent_ ? &transform.parent_->Owner() : nullptr;
  // A root is a template when it belongs to no scene; a child follows its parent.
  const bool isTemplate = parent ? parent->isTemplate_ : !transform.scene_;
  const bool active = activeSelf_ && !dying_ && !isTemplate && (!parent || parent->activeInHierarchy_);
  // A child's flags depend on its own switch and its parent's flags, so when nothing changes here
  // the subtree can be left alone. Switching off a parent thus stops at a child that was already
  // off.
  if (active == activeInHierarchy_ && isTemplate == isTemplate_) return;

  isTemplate_ = isTemplate;
  if (std::exchange(activeInHierarchy_, active) != active) {
    // Routines are only collected here; CarryOut stops them once the walk over the tree is done.
    for (HostedRoutine& routine : routines_) consequences.ToStop.push_back(std::move(routine.Handle));
    routines_.clear();
    for (Component* component : std::span(components_).subspan(1)) {
      if (Hooks::FollowQuietly(*component, active)) continue;
      if (consequences.ToSync.empty()) consequences.ToSync.reserve(64);
      consequences.ToSync.push_back(component);
    }
  }
  for (Transform* child : transform.children_) child->Owner().UpdateFlags(consequences);
}

// All flags are set before the first hook runs, and each hook is due or not by the state of its moment. So hooks may
// change the hierarchy as they like.
void SceneObject::UpdateActivity() {
  Consequences consequences;
  UpdateFlags(consequences);
  CarryOut(consequences);
}

void SceneObject::CarryOut(Consequences& consequences) {
  for (const RoutineHandle& routine : consequences.ToStop) routine.Stop();
  if (consequences.ToSync.empty()) return;
  // The list spans the whole subtree, so execution order holds across objects and not just within
  // one.
  Hooks::SortByExecutionOrder(consequences.ToSync);
  for (Component* component : consequences.ToSync) component->Sync();
}

void SceneObject::StopRoutines(const Component& host) {
  if (routines_.empty()) return;
  // Loops over a copy, since what a stop sets off may change routines_. The erase below also drops
  // routines of other hosts that have ended by themselves.
  for (const auto routines = routines_; const HostedRoutine& routine : routines) {
    if (routine.Host == &host) routine.Handle.Stop();
  }
  std::erase_if(routines_, [](const HostedRoutine& routine) { return !routine.Handle.IsRunning(); });
}

// Does not wake the component; the caller follows with Sync or UpdateActivity.
void SceneObject::Adopt(Component& component, const Component* sameClassAs) {
  component.owner_ = this;
  components_.push_back(&component);
  Hooks::Register(component, sameClassAs);
}

void SceneObject::Attach(Component& component) {
  if (dying_) {
    component.Retire();
    throw MissingObject("engine::SceneObject");
  }
  // Adopted before its requirements are looked up, so two classes that require each other end the
  // recursion: the second finds the first already there. Required components that are added here
  // are synced before this one.
  Adopt(component);
  for (const TypeInfo* type : component.GetType().Required) {
    if (!FindFirst({detail::Reach::Self, Inactive::Include, nullptr, type})) AddComponent(*type);
  }
}

void SceneObject::Wake(Component& component) { component.Sync(); }

Ref<Component> SceneObject::AddComponent(const TypeInfo& type) {
  if (!type.NewObject || !type.Is(TypeOf<Component>()))
    throw std::invalid_argument(type.Name + " is no component that can be added");
  const Ref<Component> component = static_cast<Component*>(type.NewObject());
  Attach(*component);
  // A hook of a required component may have destroyed this one by now.
  if (component) component->Sync();
  return component;
}

Ref<Component> SceneObject::GetComponentNamed(std::string_view className) const {
  const TypeInfo* type = Types::Find(className);
  return type ? FindFirst({detail::Reach::Self, Inactive::Include, nullptr, type}) : nullptr;
}

Component* SceneObject::FindFirst(const detail::Query& query) const { return Search::First(*this, query); }
std::vector<Component*> SceneObject::FindAll(const detail::Query& query) const { return Search::All(*this, query); }

void SceneObject::ForEachAwake(const std::function<void(Component&)>& call) {
  // Hooks may add and remove components. Memory stays until the frame's end, so a copy of the pointers is safe.
  std::array<Component*, 16> few;
  std::vector<Component*> many;
  // Up to 16 components fit on the stack; only a larger object pays for an allocation.
  std::span<Component*> snapshot(few.data(), std::min(few.size(), components_.size()));
  if (components_.size() > few.size()) {
    snapshot = many = components_;
  } else {
    std::ranges::copy(components_, few.begin());
  }
  for (Component* component : snapshot) {
    // Checked at each one's turn: a component finished by an earlier hook is skipped, and one
    // added meanwhile is not in the snapshot. The guard keeps an exception from ending the loop.
    if (component->awake_ && !component->finished_) Guard([&] { call(*component); });
  }
}

bool SceneObject::SendMessage(std::string_view method, const Value& argument) {
  bool received = false;
  ForEachAwake([&](Component& component) {
    // A receiver that throws has received it too.
    const bool before = std::exchange(received, true);
    // A plain false falls back to the earlier answer, so a component without use for the message
    // does not undo another's receipt.
    received = component.OnMessage(method, argument) || before;
  });
  return received;
}

bool SceneObject::BroadcastMessage(std::string_view method, const Value& argument) {
  std::vector<SceneObject*> tree;
  ListTree(tree);
  bool received = false;
  for (SceneObject* object : tree) {
    // SendMessage stands left of the ||, or the first receiver would keep the message from the
    // rest. The object itself gets it even when inactive, descendants only if active at their
    // turn.
    if (object == this || object->activeInHierarchy_) received = object->SendMessage(method, argument) || received;
  }
  return received;
}

void SceneObject::NotifyTree(void (Component::*hook)()) {
  std::vector<SceneObject*> tree;
  if (IsAlive()) ListTree(tree);
  for (SceneObject* object : tree) object->Notify(hook);
}

// Parents come before their children. Callers list the tree before raising hooks, which may change
// the hierarchy.
void SceneObject::ListTree(std::vector<SceneObject*>& tree) {
  tree.push_back(this);
  for (Transform* child : transform_->children_) child->Owner().ListTree(tree);
}

void SceneObject::Destroy(float delay) {
  if (doomed_ || dying_) return;
  // A delayed call leaves the mark unset, so after Destroy(2) a plain Destroy() still works at the
  // end of this frame.
  doomed_ = !(delay > 0);
  detail::Doom(*this, delay);
}

// Asks the ancestors anew each time, so a child moved out from under a doomed parent no longer
// counts as doomed.
bool SceneObject::IsDoomed() const {
  return doomed_ || dying_ || (transform_->parent_ && transform_->parent_->Owner().IsDoomed());
}

void SceneObject::DestroyNow() {
  if (dying_) return;
  std::vector<SceneObject*> tree;
  ListTree(tree);
  // A descendant that is already dying is in the hands of an outer call.
  std::erase_if(tree, [](SceneObject* object) { return std::exchange(object->dying_, true); });

  // With dying_ set, UpdateFlags finds the tree inactive, so components are disabled first. Then
  // all are finished, and only after that is anything released: the destroy hooks still find the
  // tree linked.
  UpdateActivity();
  for (SceneObject* object : tree) {
    for (const auto components = object->components_; Component * component : components) component->Finish();
  }

  // Kept because Unlink severs the tie, and the parent is told only when the tree is gone.
  const Ref<Transform> parent = transform_->Parent();
  transform_->Unlink();
  for (SceneObject* object : tree) {
    // A child in the hands of an outer call must not go on pointing to a parent that is retired
    // here.
    for (Transform* child : std::exchange(object->transform_->children_, {})) child->parent_ = nullptr;
    for (Component* component : std::exchange(object->components_, {})) component->Release();
    Search::Leave(*object);
    object->Retire();
  }
  if (parent) parent->Owner().Notify(&Component::OnChildrenChanged);
}

SceneObject::~SceneObject() { Search::Forget(*this); }

// Instantiate is overloaded, so each signature is spelled out to pick one; scripts see both under
// the same name.
DESCRIBE(SceneObject) {
  using S = SceneObject;
  type.Inherits<Object>()
      .Makers<&S::Create>()
      .Defaults({nullptr})
      .Property<&S::Name, &S::SetName>()
      .Property<&S::Tag, &S::SetTag>()
      .Property<&S::Layer, &S::SetLayer>()
      .Property<&S::GetTransform>("Transform")
      .Properties<&S::ActiveSelf, &S::ActiveInHierarchy, &S::Path>()
      .Methods<&S::SetActive, &S::HasTag, &S::GetScene, &S::KeepAcrossScenes, &S::DestroyNow, &S::Destroy>()
      .Defaults({0.0f})
      .Methods<&S::SendMessage>()
      .Defaults({nullptr})
      .Methods<&S::BroadcastMessage>()
      .Defaults({nullptr})
      .Method<Overload<Ref<S>(Ref<S>, Ref<Transform>)>(&Instantiate)>("Instantiate")
      .Defaults({nullptr})
      .Method<Overload<Ref<S>(Ref<S>, Vector3, Quaternion, Ref<Transform>)>(&Instantiate)>("Instantiate")
      .Defaults({nullptr});
}

DESCRIBE_NAMESPACE(engine::Lookups) {
  NamedLookups<SceneObject>::Describe(type);
  NamedLookups<Component>::Describe(type);
}

}  // namespace engine
