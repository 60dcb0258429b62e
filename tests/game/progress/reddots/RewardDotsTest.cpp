#include "game/progress/reddots/RewardDots.h"

#include "engine/base/json/Json.h"
#include "framework/core/Holdings.h"
#include "framework/core/events/ConnectionEvents.h"
#include "framework/game/account/PlayerModel.h"
#include "game/progress/reddots/RedDotNotification.h"
#include "net/game/messages/player/PlayerInfo.h"
#include "support/EngineTest.h"

using namespace engine;
using Internet::Data::PlayerInfo;

using RewardDots = GameTest;

TEST_F(RewardDots, TheCodesFollowTheRecord) {
  const auto chests = [](const char* type, const char* rewarded) {
    return Format(R"({{"MissionState": {{"MissionIntegrals": {{"{0}":
                     {{"CurIntegral": 40, "RewardIntegrals": [10, 20, 30, 40, 50], "Rewarded": [{1}, false]}}}}}}}})",
                  type, rewarded);
  };
  const std::pair<std::string, std::vector<int>> cases[] = {
      {"null", {}},
      {"{}", {}},
      {R"({"SignState": {"DayCount": 2, "StageRewardState": {"2": true, "3": false}}})", {2000}},
      {R"({"SignState": {"Signed": true, "DayCount": 3, "StageRewardState": {"3": false}}})", {2001}},
      {R"({"MissionState": {"DailyMissions": {"0": 9, "1": 1}, "WeeklyMissions": {"0": 2}, "MainMissions": {"0": 3},
           "Missions": {"1": {"Finish": true}, "2": {"Finish": true, "Rewarded": true}, "3": {}}}})",
       {2002}},
      {chests("DAILY", "false, true, true, true"), {}},
      {chests("DAILY", "true, true, true, false"), {2003}},
      {chests("WEEKLY", "false, true, true, false"), {}},
      {chests("WEEKLY", "true, false, true, true"), {2005}},
      {chests("MAIN", "false, true, true, true"), {2007}},
  };
  PlayerModel::SetIsNet(true);
  for (const auto& [json, expected] : cases) {
    PlayerModel::SetServerRecord(Json::Read<Shared<PlayerInfo>>(json));
    std::vector<int> lit;
    int reports = 0;
    Holdings held;
    held.Listen<UIStateCodeUpdateEvent>([&](const auto& event) {
      ++reports;
      if (event.RedDotNotification->IsOn()) lit.push_back(static_cast<int>(event.RedDotNotification->StateCode()));
    });
    GameUIHelper::SignReddotStateUpdate();
    GameUIHelper::TaskDayReddotStateUpdate();
    GameUIHelper::TaskWeekReddotStateUpdate();
    GameUIHelper::TaskMainReddotStateUpdate();
    EventManager::Instance().Drain();
    EXPECT_EQ(lit, expected) << json;
    EXPECT_EQ(reports, 8);
  }
}
