/*
 * Keeps the lists of areas and listeners, and finds out on a worker which areas hold a target. A
 * check copies the target's position and the areas' shapes on the calling thread, so that the
 * worker sees plain values and no components. The results come back in the order of the areas and
 * are matched to them by index. The lists have no lock of their own.
 */
#include "framework/ashgrove/regions/AreaManager.h"

#include "engine/base/async/Threads.h"
#include "engine/base/types/Describe.h"

using namespace engine;

namespace Ashgrove::Common {
namespace {

template <class T>
void AddOnce(std::vector<Ref<T>>& list, Ref<T> item) {
  // An item that is registered again, by hand and then by its OnEnable, keeps a single entry.
  if (item && std::ranges::count(list, item) == 0) list.push_back(item);
}

Task<std::vector<bool>> TestOnWorker(Vector3 point, const AreaManager::Areas& areas) {
  std::vector<AreaShape> shapes;
  // Each area is dereferenced here, which is why GetActiveAreas leaves out the empty references.
  for (const Ref<Area>& area : areas) shapes.push_back(area->Shape());
  return InBackground([point, shapes = std::move(shapes)] {
    std::vector<bool> inside;
    for (const AreaShape& shape : shapes) inside.push_back(shape.Contains(point));
    return inside;
  });
}

}  // namespace

void AreaManager::RegistArea(Ref<Area> area) { AddOnce(activeAreas_, area); }

void AreaManager::RegistListener(Ref<AreaListener> listener) { AddOnce(checkers_, listener); }

int AreaManager::RemoveAreaAt(std::string_view areaName) {
  return static_cast<int>(
      std::erase_if(activeAreas_, [&](const Ref<Area>& area) { return area && area->Owner().Name() == areaName; }));
}

AreaManager::Areas AreaManager::GetActiveAreas() const {
  Areas areas = activeAreas_;
  std::erase(areas, nullptr);  // one that was registered by hand does not remove itself
  return areas;
}

std::vector<Ref<AreaListener>> AreaManager::In(Ref<Area> area) const {
  std::vector<Ref<AreaListener>> inside = checkers_;
  std::erase_if(inside, [&](const Ref<AreaListener>& listener) { return !listener || !listener->In(area); });
  return inside;
}

Task<InsideStates<Area>> AreaManager::Check(Ref<Transform> target) { return Check(target, GetActiveAreas()); }

// The list is taken by value so that it lives in the coroutine until the results arrive, whatever
// happens to activeAreas_ meanwhile.
Task<InsideStates<Area>> AreaManager::Check(Ref<Transform> target, Areas areas) {
  const Task<std::vector<bool>> test = TestOnWorker(target->Position(), areas);
  const std::vector<bool> inside = co_await test;
  InsideStates<Area> states;
  // An area destroyed during the test is still entered here; UpdateStates passes over it.
  for (size_t i = 0; i < areas.size(); ++i) states.Set(areas[i], inside[i]);
  co_return states;
}

Task<bool> AreaManager::Check(Ref<Transform> target, Ref<Area> area) {
  const Task<std::vector<bool>> test = TestOnWorker(target->Position(), Areas(1, area));
  const std::vector<bool> inside = co_await test;
  co_return inside.front();
}

// Check has three overloads, so each is picked by its signature and registered under the same
// name.
DESCRIBE(AreaManager) {
  using M = AreaManager;
  type.Methods<&M::RegistArea, &M::RemoveArea, &M::RemoveAreaAt, &M::GetActiveAreas, &M::RegistListener,
               &M::RemoveListener, &M::In>()
      .Method<Overload<Task<InsideStates<Area>>(Ref<Transform>)>(&M::Check)>("Check")
      .Method<Overload<Task<InsideStates<Area>>(Ref<Transform>, Areas)>(&M::Check)>("Check")
      .Method<Overload<Task<bool>(Ref<Transform>, Ref<Area>)>(&M::Check)>("Check");
}

}  // namespace Ashgrove::Common
