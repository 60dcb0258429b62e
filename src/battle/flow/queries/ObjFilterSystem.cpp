/*
 * Keeps lists of the scene's objects by tag and refreshes those that are requested. AddTags files
 * a request, Action searches for the requested tags every frame and fills the pools in
 * objFilterData, and GetAnyPool reads them without searching. WholeAction joins these steps for a
 * caller who needs the lists once. On waking the component makes itself reachable through
 * BattleUtils::ObjFilter.
 */
#include "battle/flow/queries/ObjFilterSystem.h"

#include <unordered_set>

#include "battle/flow/BattleUtils.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/loop/Waits.h"

using namespace engine;

namespace {

// Links each tag to its pool, so that searching and reading use the same loop. A tag not listed
// here is ignored by both.
constexpr std::pair<const char*, ObjFilterData::Pool ObjFilterData::*> Pools[] = {
    {"Enemy", &ObjFilterData::EnemyObjPool},
    {"Player", &ObjFilterData::PlayerObjPool},
    {"Collider", &ObjFilterData::ColliderObjPool},
};

bool Holds(const ObjFilterSystem::Tags& tags, std::string_view tag) { return std::ranges::count(tags, tag) > 0; }

}  // namespace

void ObjFilterSystem::OnWake() {
  BattleUtils::ObjFilter = this;
  // ownData_ is set only for data made here, so OnDestroy leaves an assigned asset alone.
  if (!objFilterData) objFilterData = ownData_ = New<ObjFilterData>();
}

void ObjFilterSystem::OnDestroy() {
  if (ownData_) ownData_->Destroy();
}

void ObjFilterSystem::AddTags(const Tags& tags) {
  for (const std::string& tag : tags) {
    if (!Holds(tagRequest, tag)) tagRequest.push_back(tag);
  }
}

void ObjFilterSystem::RemoveTags(const Tags& tags) {
  for (const std::string& tag : tags) {
    // Erases the first match only; a tag that was not requested is passed over.
    if (const auto request = std::ranges::find(tagRequest, tag); request != tagRequest.end()) tagRequest.erase(request);
  }
}

Optional<ObjFilterSystem::Pool> ObjFilterSystem::GetAnyPool(const Tags& tags) const {
  if (tags.empty()) return std::nullopt;
  Pool all;
  // Keeps an object from being listed twice. The result follows the order of Pools, not that of
  // `tags`.
  std::unordered_set<Ref<SceneObject>> listed;
  for (const auto& [tag, pool] : Pools) {
    if (!Holds(tags, tag)) continue;
    std::ranges::copy_if(*objFilterData.*pool, std::back_inserter(all),
                         [&](const Ref<SceneObject>& object) { return listed.insert(object).second; });
  }
  return all;
}

// Takes the tags by value, since the coroutine needs them after its wait.
Task<Optional<ObjFilterSystem::Pool>> ObjFilterSystem::WholeAction(Tags tags) {
  const Ref<ObjFilterSystem> self = this;
  AddTags(tags);
  // Two frames in whole milliseconds: at 60 frames a second, 33.3 becomes 33. With a delta of 0
  // there is no wait, and the pools are returned as they stand.
  const int milliseconds = RoundHalfEven(Time::Delta() * 1000 * 2);
  if (milliseconds > 0) co_await RealSeconds(static_cast<float>(milliseconds) / 1000);
  self->RemoveTags(tags);
  co_return GetAnyPool(tags);
}

void ObjFilterSystem::Filter(Pool& pool, const std::string& tag) {
  // Obstacles are kept even when inactive or attached to a parent, so readers of that pool must
  // check for activity themselves.
  const bool keepsAll = tag == "Collider";
  pool = Scenes::FindAllWithTag(tag, keepsAll ? Inactive::Include : Inactive::Skip);
  if (!keepsAll) std::erase_if(pool, [](const Ref<SceneObject>& it) { return it->GetTransform().Parent() != nullptr; });
}

// A pool whose tag is not requested keeps its contents from the last search.
void ObjFilterSystem::Action() {
  for (const auto& [tag, pool] : Pools) {
    if (Holds(tagRequest, tag)) Filter(*objFilterData.*pool, tag);
  }
}

DESCRIBE(ObjFilterData) {
  using T = ObjFilterData;
  type.Inherits<Asset>().State<&T::EnemyObjPool, &T::PlayerObjPool, &T::ColliderObjPool>();
}

DESCRIBE(ObjFilterSystem) {
  using T = ObjFilterSystem;
  type.Inherits<Component>()
      .Fields<&T::objFilterData, &T::tagRequest>()
      .Methods<&T::AddTags, &T::RemoveTags, &T::GetAnyPool, &T::WholeAction, &T::Filter, &T::Action>();
}
