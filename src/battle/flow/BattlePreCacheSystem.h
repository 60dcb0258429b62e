#pragma once
#include "engine/assets/Asset.h"
#include "engine/base/async/Task.h"
#include "framework/core/Singleton.h"

namespace engine {
class SceneObject;
}

namespace Morrowgate::Battle {

DESCRIBED_ENUM(PreCacheState, Idle, PreCacheStart, PreCaching, PreCacheStop);

// A pack: copies of one template.
struct BattlePreCacheRes {
  std::string Name;
  engine::Ref<engine::SceneObject> TargetCacheObj;
  int Sum = 0;  // one more than this is made

  DESCRIBED(BattlePreCacheRes)
};

// The packs that weapons and monsters name.
class BattleResCacheData : public engine::Asset {
 public:
  int SinglePackMaxSum = 0;
  std::vector<BattlePreCacheRes> BattlePreCacheResList;

  // An empty pack for an unknown name.
  BattlePreCacheRes GetCacheRes(const std::string& name) const;

  DESCRIBED(BattleResCacheData)
};

// Fills the object pool while a room loads, a copy every 10 ms, so that the fight need not make them.
class BattlePreCacheSystem : public Singleton<BattlePreCacheSystem> {
 public:
  engine::Ref<BattleResCacheData> cacheData;
  int MaxSum = 100;
  PreCacheState PreloadState = PreCacheState::Idle;
  BattlePreCacheRes CurLoadingRes;

  // Once the configuration is loaded.
  void Init();

  // Names with commas between them, as the monster table has them.
  static std::vector<std::string> PackNames(const std::string& names);
  engine::Task<> PreCacheResList(const std::string& names);
  engine::Task<> PreCacheResList(std::vector<std::string> names);
  // Refused while another pack is in work. Fails without a configuration.
  engine::Task<> PreCacheRes(std::string name);
  engine::Task<> PreLoadObj(engine::Ref<engine::SceneObject> prefab);
  // The pack in work ends with the copies that it has, and so does its list.
  void CutShort();

 private:
  int made_ = 0, wanted_ = 0;
  int cuts_ = 0;

  DESCRIBED(BattlePreCacheSystem)
};

}  // namespace Morrowgate::Battle
