#pragma once
// The client's copy of the progress flags that the game server keeps.
#include <string>

#include "engine/base/Callback.h"
#include "engine/base/Dictionary.h"

namespace GameHelper {

inline const std::string PassedComic = "IsPassComicGuide";
inline const std::string PassedBattle = "IsPassBattleGuide";
inline const std::string Main_01 = "Main_01";
inline const std::string Main_05 = "Main_05";
inline const std::string Main_10 = "Main_10";
inline const std::string StartedBattle = "IsStartedBattle";
inline const std::string HasRenamed = "HasRenamed";
inline const std::string FirstChipLottery = "FirstChipLottery";
inline const std::string GuideKey = "Guide_";  // followed by a guide's id

inline const std::string Pass = "Passed";
inline const std::string NotPass = "NotPass";

inline constexpr int NoviceGuideChapterId = 110000;

extern engine::Dictionary<std::string, std::string> NetSaveData;
extern std::vector<int> completeGuideIdList;
extern engine::Callback<> luaGuideFun;

// Back to the fixed flags, none of them passed.
void InitNetSaveData();

// An absent flag is not passed.
bool NetSavaPassed(const std::string& key);
bool PassComic();
bool PassBattleGuide();
bool GetGuideStateById(int guideId);

// Counts at once unless the guide has a flag already, and asks the server to save it.
void SendGuidePass(int guideId);

void SetGuideCallBack(engine::Callback<> fun);
// Tells the scripts which guides are passed.
void CallLuaGuide(std::vector<int> guideIds);

}  // namespace GameHelper
