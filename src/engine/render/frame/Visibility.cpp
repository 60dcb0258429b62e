/*
 * Keeps one list of renderers and, for each camera, walks it to pick those whose layer and bounds
 * the camera takes in. Add and Remove maintain the list, in which a renderer finds its entry by
 * the index in its place_. Collect marks what it sees and fills the draw list; EndFrame turns the
 * marks of all cameras since its last call into the set that vanished, so it belongs after the
 * last Collect of a frame. Both raise their hooks only after the walk, since a hook may add or
 * remove renderers.
 */
#include "engine/render/frame/Visibility.h"

#include "engine/base/system/Prefetch.h"
#include "engine/render/cameras/Camera.h"
#include "engine/render/frame/DrawList.h"
#include "engine/render/frame/Frustum.h"
#include "engine/render/renderers/MeshRenderer.h"
#include "engine/scene/Application.h"
#include "engine/scene/loop/Hooks.h"

namespace engine {
namespace {

// Leaving makes a hole, so that the order of those that are drawn alike stays as it is.
struct Entry {
  engine::Renderer* Renderer;
  SceneObject* Owner;
  const Transform* Place;
  bool IsMesh;
  uint16_t ComponentCount = 0;  // when IsWatched was found out
  bool IsWatched = false;
  bool IsVisible = false;
  bool WasSeen = false;
};
std::vector<Entry> entries;
size_t holes = 0;

// The answer is kept until the number of components changes, which spares a search through them on
// every sighting.
bool IsWatched(Entry& entry) {
  const std::vector<Component*>& components = entry.Owner->Components();
  if (entry.ComponentCount != components.size()) [[unlikely]] {
    entry.ComponentCount = static_cast<uint16_t>(components.size());
    entry.IsWatched = detail::Hooks::Any(components, &detail::ComponentClass::WatchesRendering);
  }
  return entry.IsWatched;
}

[[gnu::always_inline]] inline void PrefetchAfter(size_t index) {
  // Entries are fetched twelve ahead and the array of materials six ahead, because its address is
  // read from a renderer that was itself asked for six steps before. At index 0 these are entries
  // 12 and 6. A hole has no renderer to read from, hence the check.
  constexpr size_t LookAhead = 6;
  if (index + 2 * LookAhead >= entries.size()) return;
  const Entry& later = entries[index + 2 * LookAhead];
  Prefetch<sizeof(MeshRenderer)>(later.Renderer);
  Prefetch<sizeof(SceneObject)>(later.Owner);
  Prefetch<sizeof(Transform)>(later.Place);
  if (const Renderer* next = entries[index + LookAhead].Renderer) Prefetch<1>(next->SharedMaterials.data());
}

// A renderer's exception costs the picture only that renderer.
void Isolated(const Renderer& renderer, const auto& draw) {
  try {
    draw();
  } catch (...) {
    Log::Exception(std::current_exception(),
                   Format("in {0} of \"{1}\"", renderer.GetType().Name, renderer.Owner().Path()));
  }
}

void NotifyAll(const std::vector<Ref<Renderer>>& renderers, void (Component::*hook)()) {
  for (const Ref<Renderer>& renderer : renderers) {
    if (renderer && renderer->IsActiveAndEnabled()) renderer->Owner().Notify(hook);
  }
}

}  // namespace

void Visibility::Add(Renderer& renderer) {
  // Closes the holes once they are more than half of the list: of 10 entries, 5 holes stay, while
  // 6 leave 4 entries. The order is kept, but each index moves, so every place_ is written anew.
  if (holes * 2 > entries.size()) {
    std::erase_if(entries, [](const Entry& entry) { return !entry.Renderer; });
    for (int place = 0; Entry & entry : entries) entry.Renderer->place_ = place++;
    holes = 0;
  }
  renderer.place_ = static_cast<int>(entries.size());
  // Only the exact type counts, so a class derived from MeshRenderer goes the general way through
  // WorldBounds.
  entries.push_back({&renderer, &renderer.Owner(), &renderer.GetTransform(), typeid(renderer) == typeid(MeshRenderer)});
}

void Visibility::Remove(Renderer& renderer) {
  if (renderer.place_ < 0) return;
  // The entry is copied out and place_ reset before the hook runs: the hook may grow the list,
  // which would leave a reference dangling, and IsVisible already answers false.
  const Entry entry = std::exchange(entries[std::exchange(renderer.place_, -1)], {});
  ++holes;
  if (entry.IsVisible && !Application::IsQuitting()) entry.Owner->Notify(&Component::OnBecameInvisible);
}

bool Visibility::IsVisible(const Renderer& renderer) {
  return renderer.place_ >= 0 && entries[renderer.place_].IsVisible;
}

void Visibility::Collect(Camera& camera, const Frustum& frustum, DrawList& list) {
  // Hooks may change anything, so they wait until the walk is over.
  std::vector<Ref<Renderer>> appeared, watched;
  // Tells whether to draw at once. A watched renderer waits, because its OnWillRender may still
  // change what is to be drawn.
  const auto drawsNow = [&](Entry& seen) {
    seen.WasSeen = true;
    if (!std::exchange(seen.IsVisible, true)) appeared.emplace_back(seen.Renderer);
    if (IsWatched(seen)) watched.emplace_back(seen.Renderer);
    return !seen.IsWatched;
  };
  const LayerMask mask = camera.CullingMask;
  const auto collect = [&](Entry& entry) {
    if (entry.IsMesh) [[likely]] {
      const auto& renderer = static_cast<const MeshRenderer&>(*entry.Renderer);
      const Mesh& mesh = renderer.ShownMesh();
      const Matrix4& pose = entry.Place->LocalToWorld();
      const Bounds bounds = Renderer::ToWorld(mesh.GetBounds(), pose);
      if (frustum.Sees(bounds) && drawsNow(entry)) list.Add(renderer, mesh, pose, bounds.Center);
    } else if (const Bounds bounds = entry.Renderer->WorldBounds(); frustum.Sees(bounds) && drawsNow(entry)) {
      list.Add(*entry.Renderer, bounds.Center);
    }
  };
  for (size_t i = 0; i < entries.size(); ++i) {
    PrefetchAfter(i);
    Entry& entry = entries[i];
    if (entry.Renderer && mask.Contains(entry.Owner->Layer())) Isolated(*entry.Renderer, [&] { collect(entry); });
  }

  NotifyAll(appeared, &Component::OnBecameVisible);
  for (const Ref<Renderer>& renderer : watched) {
    if (renderer) renderer->Owner().Notify(&Component::OnWillRender, camera);
  }
  // An earlier hook may have destroyed or disabled a renderer, or moved it, so it is checked again
  // and its bounds are taken anew.
  for (const Ref<Renderer>& renderer : watched) {
    if (renderer && renderer->IsActiveAndEnabled())
      Isolated(*renderer, [&] { list.Add(*renderer, renderer->WorldBounds().Center); });
  }
}

void Visibility::EndFrame() {
  std::vector<Ref<Renderer>> vanished;
  for (Entry& entry : entries) {
    // The mark is cleared for every entry, but visibility only for those without one. A hole has
    // neither, so it is not reported.
    if (!std::exchange(entry.WasSeen, false) && std::exchange(entry.IsVisible, false))
      vanished.emplace_back(entry.Renderer);
  }
  NotifyAll(vanished, &Component::OnBecameInvisible);
}

}  // namespace engine
