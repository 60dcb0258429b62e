#include "battle/flow/BattlePreCacheSystem.h"

#include "data/config/StaticDataUtils.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Instantiate.h"
#include "framework/game/pool/ObjectPool.h"

using namespace engine;

namespace Morrowgate::Battle {

BattlePreCacheRes BattleResCacheData::GetCacheRes(const std::string& name) const {
  const auto found = std::ranges::find(BattlePreCacheResList, name, &BattlePreCacheRes::Name);
  return found == BattlePreCacheResList.end() ? BattlePreCacheRes() : *found;
}

void BattlePreCacheSystem::Init() {
  cacheData = StaticDataUtils::Instance()->BattleResCacheConfig;
  if (cacheData) MaxSum = cacheData->SinglePackMaxSum;
}

std::vector<std::string> BattlePreCacheSystem::PackNames(const std::string& names) {
  if (Text::IsBlank(names)) return {};
  std::vector<std::string> packs = Text::Split(names, ",");
  for (std::string& pack : packs) pack = Text::Trim(pack);
  return packs;
}

Task<> BattlePreCacheSystem::PreCacheResList(const std::string& names) { return PreCacheResList(PackNames(names)); }

Task<> BattlePreCacheSystem::PreCacheResList(std::vector<std::string> names) {
  const int cutsBefore = cuts_;
  for (const std::string& name : names) {
    if (cuts_ != cutsBefore) break;
    const Task<> pack = PreCacheRes(name);
    co_await pack;
  }
}

Task<> BattlePreCacheSystem::PreCacheRes(std::string name) {
  if (PreloadState != PreCacheState::Idle) {
    Log::Warning("[BattlePreCacheSystem]  Warning: There Still A PreCacheResPack Loading !  Trying Id " + name);
    co_return;
  }
  CurLoadingRes = cacheData->GetCacheRes(name);
  made_ = 0;
  wanted_ = Clamp(CurLoadingRes.Sum, 0, MaxSum);
  PreloadState = PreCacheState::PreCacheStart;
  do {
    const Task<> copy = PreLoadObj(CurLoadingRes.TargetCacheObj);
    co_await copy;
  } while (PreloadState == PreCacheState::PreCaching);
}

Task<> BattlePreCacheSystem::PreLoadObj(Ref<SceneObject> prefab) {
  if (!prefab || made_ > wanted_) {
    PreloadState = PreCacheState::Idle;
    co_return;
  }
  PreloadState = PreCacheState::PreCaching;
  ObjectPool::Instance().RecycleObj(Instantiate(prefab));
  ++made_;
  co_await RealSeconds(0.01f);  // the game is paused while a room loads
}

void BattlePreCacheSystem::CutShort() {
  wanted_ = -1;
  ++cuts_;
}

DESCRIBE(BattlePreCacheRes) {
  type.Fields<&BattlePreCacheRes::Name, &BattlePreCacheRes::TargetCacheObj, &BattlePreCacheRes::Sum>();
}

DESCRIBE(BattleResCacheData) {
  using T = BattleResCacheData;
  type.Inherits<Asset>().Fields<&T::SinglePackMaxSum, &T::BattlePreCacheResList>().Methods<&T::GetCacheRes>();
}

DESCRIBE(BattlePreCacheSystem) {
  using T = BattlePreCacheSystem;
  type.State<&T::cacheData, &T::MaxSum, &T::PreloadState, &T::CurLoadingRes>()
      .Methods<&T::Init, Overload<Task<>(const std::string&)>(&T::PreCacheResList),
               Overload<Task<>(std::vector<std::string>)>(&T::PreCacheResList), &T::PreCacheRes, &T::PreLoadObj>();
}

}  // namespace Morrowgate::Battle
