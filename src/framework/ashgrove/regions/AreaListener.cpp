/*
 * Keeps a record of which areas a listener is in and raises events when it changes. A fixed step
 * starts a check unless one is still running. The manager's answer comes back to the coroutine,
 * which merges it into the record and raises an event for each difference.
 */
#include "framework/ashgrove/regions/AreaListener.h"

#include "engine/base/types/Describe.h"
#include "framework/ashgrove/regions/AreaManager.h"

using namespace engine;

namespace Ashgrove::Common {

std::vector<Ref<Area>> AreaListener::GetCurrentAreas() const {
  std::vector<Ref<Area>> areas = currentAreas_.Keys();
  // Areas that were left stay in the record as false, so the keys alone would give too many.
  std::erase_if(areas, [this](const Ref<Area>& area) { return !In(area); });
  return areas;
}

void AreaListener::OnEnable() { AreaManager::I()->RegistListener(this); }

void AreaListener::OnDisable() {
  if (const Ref<AreaManager> manager = AreaManager::Existing()) manager->RemoveListener(this);
}

void AreaListener::OnFixedStep() {
  // Setting the flag and reading its old value in one go keeps checks from overlapping.
  if (std::exchange(isChecking_, true)) return;
  Check().Then(Callback<>(this, [this] { isChecking_ = false; }));
}

Task<> AreaListener::Check() {
  const Task<InsideStates<Area>> check = AreaManager::I()->Check(GetTransform());
  const InsideStates<Area> found = co_await check;
  // The component may have been destroyed while the worker ran, and its record must not be touched
  // then.
  if (!IsAlive()) co_return;
  UpdateStates(currentAreas_, found,
               [this](Ref<Area> area, bool inside) { inside ? RaiseEnterEvent(area) : RaiseExitEvent(area); });
}

DESCRIBE(AreaListener) {
  using L = AreaListener;
  type.Inherits<Component>()
      .Fields<&L::onAreaEnter, &L::onAreaExit>()
      .Methods<&L::In, &L::GetCurrentAreas, &L::RaiseEnterEvent, &L::RaiseExitEvent>();
}

DESCRIBE_NAMESPACE(Ashgrove::Common::Helper::AreaHelper) { type.Extensions<&AreaHelper::Contains>(); }

}  // namespace Ashgrove::Common
