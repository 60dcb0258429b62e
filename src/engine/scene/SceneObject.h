#pragma once
#include <string>
#include <vector>

#include "engine/base/Log.h"
#include "engine/base/types/Value.h"
#include "engine/scene/loop/Routine.h"

namespace engine {

class Component;
class Scene;
class Transform;

DESCRIBED_ENUM(Inactive, Skip, Include);

namespace detail {

class Hooks;
class Search;
struct Label;

enum class Reach { Self, Children, Parents, Scenes };

// A look-up by C++ class or interface, or by description.
struct Query {
  Reach Where;
  Inactive WithInactive = Inactive::Skip;
  void* (*Cast)(Component*) = nullptr;
  const TypeInfo* Type = nullptr;
};

template <class T, class C>
void* CastComponent(C* component) {
  return dynamic_cast<T*>(component);
}

void RunDestructions();

}  // namespace detail

// The look-ups that a scene object and its components share. T is a class or an interface; results come in the order
// of the hierarchy, depth first, and begin with the object itself, which is searched even when it is inactive.
template <class Self>
class ComponentLookups {
 public:
  template <class T>
  Ref<T> GetComponent() const {
    return First<T>(detail::Reach::Self, Inactive::Include);
  }
  template <class T>
  std::vector<Ref<T>> GetComponents() const {
    return All<T>(detail::Reach::Self, Inactive::Include);
  }
  template <class T>
  Ref<T> GetComponentInChildren(Inactive inactive = Inactive::Skip) const {
    return First<T>(detail::Reach::Children, inactive);
  }
  template <class T>
  std::vector<Ref<T>> GetComponentsInChildren(Inactive inactive = Inactive::Skip) const {
    return All<T>(detail::Reach::Children, inactive);
  }
  template <class T>
  Ref<T> GetComponentInParent(Inactive inactive = Inactive::Skip) const {
    return First<T>(detail::Reach::Parents, inactive);
  }
  template <class T>
  std::vector<Ref<T>> GetComponentsInParent(Inactive inactive = Inactive::Skip) const {
    return All<T>(detail::Reach::Parents, inactive);
  }

 private:
  template <class T>
  Ref<T> First(detail::Reach where, Inactive inactive) const {
    auto* found =
        static_cast<const Self*>(this)->Searched().FindFirst({where, inactive, &detail::CastComponent<T, Component>});
    return dynamic_cast<T*>(found);
  }
  template <class T>
  std::vector<Ref<T>> All(detail::Reach where, Inactive inactive) const {
    std::vector<Ref<T>> all;
    for (auto* found :
         static_cast<const Self*>(this)->Searched().FindAll({where, inactive, &detail::CastComponent<T, Component>})) {
      all.emplace_back(dynamic_cast<T*>(found));
    }
    return all;
  }
};

// A thing in a scene: a name, a place in the hierarchy and components. Or a template, which is the same outside any
// scene: it is never active, its components never wake, and it is there to be copied and read.
class SceneObject final : public Object, public ComponentLookups<SceneObject> {
 public:
  // In the active scene, or under `parent` with its pose.
  static Ref<SceneObject> Create(std::string_view name, Ref<Transform> parent = nullptr);
  static Ref<SceneObject> CreateTemplate(std::string_view name);

  const std::string& Name() const;
  void SetName(std::string_view name);
  // "Root/Child/Name"
  std::string Path() const;
  const std::string& Tag() const;
  void SetTag(std::string_view tag);
  bool HasTag(std::string_view tag) const { return Tag() == tag; }
  int Layer() const { return layer_; }
  void SetLayer(int layer);

  // Waking, enabling and disabling happen inside the call.
  void SetActive(bool active);
  bool ActiveSelf() const { return activeSelf_; }
  bool ActiveInHierarchy() const { return activeInHierarchy_; }

  Transform& GetTransform() const { return *transform_; }
  Ref<Scene> GetScene() const;
  bool IsTemplate() const { return isTemplate_; }
  // Of an object without a parent.
  void KeepAcrossScenes();

  // On an active object the component wakes inside the call; `prepare(T&)` fills its fields before that.
  template <class T>
  Ref<T> AddComponent() {
    return AddComponent<T>([](T&) {});
  }
  template <class T, class F>
  Ref<T> AddComponent(F prepare) {
    const Ref<T> added = new T;
    Attach(*added);
    prepare(*added);
    Wake(*added);
    return added;
  }
  // Throws when the type is no component that can be made.
  Ref<Component> AddComponent(const TypeInfo& type);
  template <class T>
  Ref<T> GetOrAddComponent() {
    const Ref<T> present = GetComponent<T>();
    return present ? present : AddComponent<T>();
  }

  // The transform comes first.
  const std::vector<Component*>& Components() const { return components_; }
  // By a class's or an interface's short or full name.
  Ref<Component> GetComponentNamed(std::string_view className) const;
  Component* FindFirst(const detail::Query& query) const;
  std::vector<Component*> FindAll(const detail::Query& query) const;

  // Calls a hook on each component that has woken, enabled or not, as a boundary for exceptions:
  // Notify(&Component::OnTriggerEnter, other).
  template <class C, class... Parameters, class... Arguments>
  void Notify(void (C::*hook)(Parameters...), Arguments&&... arguments) {
    const auto call = [&](C& component) { (component.*hook)(arguments...); };
    ForEachAwake(std::cref(call));
  }
  // Calls the described method of that name on each component that has one. False when none has.
  bool SendMessage(std::string_view method, const Value& argument = {});
  // The same, here and on all active descendants.
  bool BroadcastMessage(std::string_view method, const Value& argument = {});

  // With its descendants, at the end of the frame or after that much game time. Until then it is fully usable.
  void Destroy(float delay = 0);
  void DestroyNow();
  // Whether it goes at the end of this frame.
  bool IsDoomed() const;

 private:
  friend class Component;
  friend class ComponentLookups<SceneObject>;
  friend class Transform;
  friend class detail::Search;
  friend class Instantiation;

  struct HostedRoutine {
    const Component* Host;
    RoutineHandle Handle;
  };
  // Of a change of activity.
  struct Consequences {
    std::vector<RoutineHandle> ToStop;
    std::vector<Component*> ToSync;
  };

  SceneObject(detail::Label& name, detail::Label& tag);
  ~SceneObject() override;

  const SceneObject& Searched() const { return *this; }
  void Adopt(Component& component, const Component* sameClassAs = nullptr);
  void Attach(Component& component);
  static void Wake(Component& component);
  void ForEachAwake(const std::function<void(Component&)>& call);
  // Brings the flags of this tree up to date, and lists what must follow. No other code runs meanwhile.
  void UpdateFlags(Consequences& consequences);
  static void CarryOut(Consequences& consequences);
  void UpdateActivity();
  void StopRoutines(const Component& host);
  // Notifies this object and all its descendants.
  void NotifyTree(void (Component::*hook)());
  void ListTree(std::vector<SceneObject*>& tree);

  detail::Label* name_;
  detail::Label* tag_;
  uint32_t nameIndex_ = 0, tagIndex_ = 0;
  Ref<Transform> transform_;
  std::vector<Component*> components_;
  std::vector<HostedRoutine> routines_;
  uint8_t layer_ = 0;
  bool activeSelf_ = true;
  bool activeInHierarchy_ = false;
  bool isTemplate_ = false;
  bool doomed_ = false;
  bool dying_ = false;

  DESCRIBED(SceneObject)
};

}  // namespace engine
