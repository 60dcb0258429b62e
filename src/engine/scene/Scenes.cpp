/*
 * Keeps the open scenes and the waiting loads and unloads in one shared World, and passes
 * scene-wide look-ups on to the indexes of Search. Load and Unload only queue a request;
 * RunSceneLoads carries them out, unloads first, then loads in the order they were asked for. For
 * each load it asks the Source for a template, from which Open fills a new scene, after closing
 * the old ones when the mode is Single. Without a Source every load that is not canceled fails.
 */
#include "engine/scene/Scenes.h"

#include <deque>

#include "engine/base/types/Describe.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Search.h"

namespace engine {
namespace {

struct PendingLoad {
  Shared<SceneLoad> Load;
  TaskSource<Ref<Scene>> Outcome;
};

struct World {
  std::vector<Ref<Scene>> Open;  // the active one first
  Ref<Scene> Kept;
  std::deque<PendingLoad> Loads;
  std::vector<Ref<Scene>> Unloads;
  std::function<Ref<SceneObject>(std::string_view)> Source;
  Signal<Ref<Scene>, LoadMode> Loaded;
  Signal<const std::string&> Unloaded;
};
// Made with new and never deleted, so that it outlives the static objects that are destroyed at
// exit.
World& world = *new World;

template <class... Parameters, class... Arguments>
void Announce(const Signal<Parameters...>& signal, const Arguments&... arguments) {
  if (const auto listeners = signal.Snapshot()) {
    for (const auto& listener : *listeners) Guard([&] { listener(arguments...); });
  }
}

void CloseScene(Ref<Scene> scene) {
  if (!scene) return;
  // Copied first, because the scene is retired by the time the listeners are given the name.
  const std::string name = scene->Name();
  scene->Close();
  // Until here the scene is still listed, so Active() may hand it to hooks that run during Close,
  // and Close destroys what they add to it.
  std::erase(world.Open, scene);
  if (!name.empty()) Announce(world.Unloaded, name);
}

Ref<Scene> Open(const SceneObject& content, LoadMode mode) {
  if (mode == LoadMode::Single) {
    for (const Ref<Scene>& scene : Scenes::All()) CloseScene(scene);
  }
  const Ref<Scene> scene = New<Scene>(content.Name());
  // Listed before it is filled, so that in a Single load Active() already gives this scene while
  // it is being filled. An Additive one goes to the end and is the active one only when no other
  // is open.
  world.Open.insert(mode == LoadMode::Single ? world.Open.begin() : world.Open.end(), scene);
  Instantiation::FillScene(content, *scene);
  Log::Info("Scene \"{0}\" loaded", scene->Name());
  Announce(world.Loaded, scene, mode);
  return scene;
}

std::vector<Ref<Component>> FindAllOfClass(std::string_view className, Inactive inactive) {
  const TypeInfo* type = Types::Find(className);
  if (!type) throw std::invalid_argument(Format("there is no class {0}", className));
  const std::vector<Component*> all = Scenes::FindComponents({detail::Reach::Scenes, inactive, nullptr, type});
  return {all.begin(), all.end()};
}

}  // namespace

std::vector<Ref<SceneObject>> Scene::Roots() const {
  std::vector<Ref<SceneObject>> roots;
  for (const Transform* root : roots_) roots.emplace_back(root->Owner());
  return roots;
}

void Scene::Close() {
  // Hooks may make new objects while the old ones go.
  while (!roots_.empty()) {
    for (const Ref<SceneObject>& root : Roots()) {
      // The hooks of an earlier root may have destroyed this one or moved it to another scene.
      if (root && root->GetScene() == this) root->DestroyNow();
    }
  }
  Retire();
}

void detail::RunSceneLoads() {
  for (const Ref<Scene>& scene : std::exchange(world.Unloads, {})) CloseScene(scene);
  // A load that is asked for by one of these waits for the next frame.
  for (size_t count = world.Loads.size(); count > 0; --count) {
    const PendingLoad next = world.Loads.front();
    if (next.Load->Canceled) {
      world.Loads.pop_front();
      next.Outcome.SetResult(nullptr);
      continue;
    }
    Ref<SceneObject> content;
    Guard([&] { content = world.Source ? world.Source(next.Load->Name) : nullptr; });
    next.Load->Progress = 0.9f;
    // The entry stays at the front of the queue, and the source is asked for it again on the next
    // run.
    if (content && !next.Load->AllowActivation) return;
    world.Loads.pop_front();
    if (content) {
      const Ref<Scene> scene = Open(*content, next.Load->Mode);
      next.Load->Progress = 1;
      next.Outcome.SetResult(scene);
    } else {
      next.Outcome.SetError(
          std::make_exception_ptr(std::runtime_error(Format("Scene \"{0}\" cannot be loaded", next.Load->Name))));
    }
  }
}

namespace Scenes {

Shared<SceneLoad> Load(std::string_view name, LoadMode mode) {
  PendingLoad& pending = world.Loads.emplace_back();
  // The caller and the queue share this SceneLoad, which is how RunSceneLoads sees a later change
  // to AllowActivation or Canceled.
  pending.Load = Share(SceneLoad{.Name = std::string(name), .Mode = mode, .Done = pending.Outcome.GetTask()});
  return pending.Load;
}

void Unload(Ref<Scene> scene) {
  if (scene != world.Kept) world.Unloads.push_back(scene);
}

Scene& Active() {
  if (world.Open.empty()) world.Open.push_back(New<Scene>(""));
  return *world.Open.front();
}

Scene& Kept() {
  if (!world.Kept) world.Kept = New<Scene>("(kept)");
  return *world.Kept;
}

std::vector<Ref<Scene>> All() { return world.Open; }
Signal<Ref<Scene>, LoadMode>& Loaded() { return world.Loaded; }
Signal<const std::string&>& Unloaded() { return world.Unloaded; }

Ref<SceneObject> Find(std::string_view nameOrPath, Inactive inactive) {
  if (const Ref<SceneObject> named = detail::Search::FirstNamed(nameOrPath, inactive)) return named;
  const size_t slash = nameOrPath.rfind('/');
  if (slash == std::string_view::npos) return nullptr;
  // A path may begin at any level, unless it begins with a slash.
  const std::string ending = (nameOrPath.starts_with('/') ? "" : "/") + std::string(nameOrPath);
  // Only objects named like the last part are candidates. For "Body/Arm" the ending is
  // "/Body/Arm", which fits the path "/Player/Body/Arm" but not "/MyBody/Arm", thanks to its
  // slash. "/Body/Arm" must equal the whole path, so there Body has to be a root.
  for (const Ref<SceneObject>& candidate : detail::Search::Named(nameOrPath.substr(slash + 1), inactive)) {
    const std::string path = '/' + candidate->Path();
    if (nameOrPath.starts_with('/') ? path == ending : path.ends_with(ending)) return candidate;
  }
  return nullptr;
}

Ref<SceneObject> FindWithTag(std::string_view tag, Inactive inactive) {
  return detail::Search::FirstTagged(tag, inactive);
}

std::vector<Ref<SceneObject>> FindAllWithTag(std::string_view tag, Inactive inactive) {
  return detail::Search::Tagged(tag, inactive);
}

Component* FindComponent(const detail::Query& query) { return detail::Search::FirstInScenes(query); }
std::vector<Component*> FindComponents(const detail::Query& query) { return detail::Search::AllInScenes(query); }

void SetSource(std::function<Ref<SceneObject>(std::string_view)> source) { world.Source = std::move(source); }

void CloseAll() {
  // Hooks may open a new scene through Active() or Kept() while the others close, so this repeats
  // until neither is left.
  while (!world.Open.empty() || world.Kept) {
    for (const Ref<Scene>& scene : All()) CloseScene(scene);
    if (world.Kept) world.Kept->Close();
  }
  // The old contents are destroyed after the world is already empty, so destructors that call back
  // in here find nothing half gone.
  std::exchange(world, {});
}

}  // namespace Scenes

DESCRIBE(Scene) { type.Inherits<Object>().Properties<&Scene::Name>().Methods<&Scene::Roots>(); }

DESCRIBE(SceneLoad) {
  type.State<&SceneLoad::Name, &SceneLoad::AllowActivation, &SceneLoad::Progress, &SceneLoad::Done>();
}

DESCRIBE_NAMESPACE(engine::Scenes) {
  type.Methods<&Scenes::Active, &Scenes::Loaded, &Scenes::Unload, &Scenes::Load>().Defaults({LoadMode::Single});
  type.Methods<&Scenes::Find>().Defaults({Inactive::Skip});
  type.Methods<&Scenes::FindWithTag>().Defaults({Inactive::Skip});
  type.Methods<&Scenes::FindAllWithTag>().Defaults({Inactive::Skip});
  type.Method<&FindAllOfClass>("FindAll").Defaults({Inactive::Skip});
}

}  // namespace engine
