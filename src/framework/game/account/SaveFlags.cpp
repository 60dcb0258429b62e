/*
 * Keeps the progress flags as strings in NetSaveData, where a flag counts as passed only if its
 * value equals Pass. InitNetSaveData sets up the fixed flags, and SendGuidePass adds those of
 * guides and queues the request to save them. The scripts register a callback and are told through
 * it about completed guides.
 */
#include "framework/game/account/SaveFlags.h"

#include "engine/base/Log.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Application.h"
#include "framework/core/EventManager.h"
#include "framework/core/events/NetworkEvent.h"

using namespace engine;

namespace GameHelper {

Dictionary<std::string, std::string> NetSaveData;
std::vector<int> completeGuideIdList;
Callback<> luaGuideFun;

AT_STAGE(ForgetSaveFlags, Stage::EngineShutdown) {
  NetSaveData.Clear();
  completeGuideIdList.clear();
  luaGuideFun = nullptr;
}

// Clearing first also drops the guides' flags, which are not among the fixed keys.
void InitNetSaveData() {
  NetSaveData.Clear();
  for (const std::string& key :
       {PassedComic, PassedBattle, Main_01, Main_05, Main_10, StartedBattle, HasRenamed, FirstChipLottery}) {
    NetSaveData.Add(key, NotPass);
  }
}

bool NetSavaPassed(const std::string& key) {
  if (!key.empty()) return NetSaveData.ValueOr(key) == Pass;
  Log::Error("错误! 传进来的key为空，请检查!");
  return false;
}

bool PassComic() { return NetSavaPassed(PassedComic); }
bool PassBattleGuide() { return NetSavaPassed(PassedBattle); }

// Guide 12 is looked up as "Guide_12". An id of 0 is logged as an error and counts as not passed.
bool GetGuideStateById(int guideId) {
  if (guideId != 0) return NetSavaPassed(GuideKey + ToString(guideId));
  Log::Error("错误！传入的引导id为 0 ,请检查!");
  return false;
}

void SendGuidePass(int guideId) {
  const std::string key = GuideKey + ToString(guideId);
  // TryAdd leaves an existing entry alone, but the request below is queued in either case.
  NetSaveData.TryAdd(key, Pass);
  EventManager::QueueEvent(NetworkEvent::SaveData(key, Pass));
}

void SetGuideCallBack(Callback<> fun) { luaGuideFun = std::move(fun); }

void CallLuaGuide(std::vector<int> guideIds) {
  // The callback has no arguments, so the list must be in place before the call for the scripts to
  // find it.
  completeGuideIdList = std::move(guideIds);
  luaGuideFun();
}

DESCRIBE_NAMESPACE(GameHelper) {
  type.State<&PassedComic, &PassedBattle, &Main_01, &Main_05, &Main_10, &StartedBattle, &HasRenamed, &FirstChipLottery,
             &GuideKey, &Pass, &NotPass, &NoviceGuideChapterId, &NetSaveData, &completeGuideIdList, &luaGuideFun>()
      .Methods<&InitNetSaveData, &NetSavaPassed, &PassComic, &PassBattleGuide, &GetGuideStateById, &SendGuidePass,
               &SetGuideCallBack, &CallLuaGuide>();
}

}  // namespace GameHelper
