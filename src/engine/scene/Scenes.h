#pragma once
#include "engine/base/async/Task.h"
#include "engine/scene/Component.h"

namespace engine {

// A loaded scene: it owns its objects.
class Scene final : public Object {
 public:
  explicit Scene(std::string name) : name_(std::move(name)) {}

  const std::string& Name() const { return name_; }
  std::vector<Ref<SceneObject>> Roots() const;
  // Destroys its objects and ends the scene.
  void Close();

 private:
  friend class Transform;

  std::string name_;
  std::vector<Transform*> roots_;

  DESCRIBED(Scene)
};

DESCRIBED_ENUM(LoadMode, Single, Additive);

// A scene on its way. It arrives at the end of a frame.
struct SceneLoad {
  std::string Name;
  LoadMode Mode = LoadMode::Single;
  // While it is false the scene is read but not shown, Progress rests at 0.9, and later loads wait behind it.
  bool AllowActivation = true;
  float Progress = 0;
  // Set before the scene has arrived, it never does, and Done gives none.
  bool Canceled = false;
  // Done when the scene's objects have woken; fails when there is no such scene, and the old one stays.
  Task<Ref<Scene>> Done;

  DESCRIBED(SceneLoad)
};

namespace Scenes {

// `name` is a scene file's name without its ending, or its address.
Shared<SceneLoad> Load(std::string_view name, LoadMode mode = LoadMode::Single);
// At the end of the frame.
void Unload(Ref<Scene> scene);

// Where new objects go. Before the first load it is an empty scene without a name.
Scene& Active();
// Holds the objects that are kept across scene loads.
Scene& Kept();
// In the order of loading, without the kept one.
std::vector<Ref<Scene>> All();
// Raised after a scene's objects have woken and before they start, and after they were destroyed.
Signal<Ref<Scene>, LoadMode>& Loaded();
Signal<const std::string&>& Unloaded();

// Scene-wide look-ups, in the order of the hierarchy. They go through indexes.
Ref<SceneObject> Find(std::string_view nameOrPath, Inactive inactive = Inactive::Skip);
Ref<SceneObject> FindWithTag(std::string_view tag, Inactive inactive = Inactive::Skip);
std::vector<Ref<SceneObject>> FindAllWithTag(std::string_view tag, Inactive inactive = Inactive::Skip);
Component* FindComponent(const detail::Query& query);
std::vector<Component*> FindComponents(const detail::Query& query);

// By class or interface.
template <class T>
std::vector<Ref<T>> FindAll(Inactive inactive = Inactive::Skip) {
  std::vector<Ref<T>> all;
  for (Component* found : FindComponents({detail::Reach::Scenes, inactive, &detail::CastComponent<T, Component>})) {
    all.emplace_back(dynamic_cast<T*>(found));
  }
  return all;
}
template <class T>
Ref<T> FindFirst(Inactive inactive = Inactive::Skip) {
  return dynamic_cast<T*>(FindComponent({detail::Reach::Scenes, inactive, &detail::CastComponent<T, Component>}));
}

// Where scenes come from: a template with the scene's name whose children are the scene's roots, or none.
void SetSource(std::function<Ref<SceneObject>(std::string_view name)> source);
// Destroys every object of every scene, and forgets pending loads, listeners and the source.
void CloseAll();

}  // namespace Scenes

namespace detail {
void RunSceneLoads();
}

}  // namespace engine
