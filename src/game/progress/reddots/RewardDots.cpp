#include "game/progress/reddots/RewardDots.h"

#include "engine/base/types/Describe.h"
#include "framework/game/account/PlayerModel.h"
#include "game/progress/reddots/StateCodeSystem.h"
#include "net/game/messages/player/PlayerInfo.h"

using namespace engine;
using namespace Internet::Data;

namespace GameUIHelper {
namespace {

// The code of the reward is the next in number.
void Report(StateCode firstCode, bool available, bool rewardAvailable) {
  StateCodeSystem::Instance().UpdateStateByStateCode(firstCode, available);
  StateCodeSystem::Instance().UpdateStateByIndex(static_cast<int>(firstCode) + 1, rewardAvailable);
}

bool HasChest(const SignState& sign) {
  const auto isDue = [&](const auto& stage) { return stage.first <= sign.DayCount && !stage.second; };
  return sign.StageRewardState && std::ranges::any_of(*sign.StageRewardState, isDue);
}

bool HasFinished(const MissionState& state, const MapOf<int32_t, int64_t>& listed) {
  return listed && state.Missions && std::ranges::any_of(*listed, [&](const auto& entry) {
           const Shared<Mission> mission = state.Missions->ValueOr(entry.second);
           return mission && mission->Finish && !mission->Rewarded;
         });
}

bool HasChest(const MissionState& state, MISSION_TYPE type, std::initializer_list<size_t> skipped) {
  const Shared<MissionIntegral> points = state.MissionIntegrals ? state.MissionIntegrals->ValueOr(type) : nullptr;
  if (!points || !points->RewardIntegrals || !points->Rewarded) return false;
  for (size_t chest = 0; chest < std::min(points->RewardIntegrals->size(), points->Rewarded->size()); ++chest) {
    if (std::ranges::count(skipped, chest) > 0) continue;
    if (points->CurIntegral >= (*points->RewardIntegrals)[chest] && !(*points->Rewarded)[chest]) return true;
  }
  return false;
}

void ReportMissions(StateCode firstCode, MapOf<int32_t, int64_t> MissionState::*list, MISSION_TYPE type,
                    std::initializer_list<size_t> skippedChests) {
  const Shared<PlayerInfo> record = PlayerModel::ServerRecord();
  const MissionState* state = record ? record->MissionState.get() : nullptr;
  Report(firstCode, state && HasFinished(*state, state->*list), state && HasChest(*state, type, skippedChests));
}

}  // namespace

void SignReddotStateUpdate() {
  const Shared<PlayerInfo> record = PlayerModel::ServerRecord();
  const SignState* sign = record ? record->SignState.get() : nullptr;
  Report(StateCode::Sign_Available, sign && !sign->Signed, sign && HasChest(*sign));
}

void TaskDayReddotStateUpdate() {
  ReportMissions(StateCode::TaskDay_Available, &MissionState::DailyMissions, MISSION_TYPE::DAILY, {0});
}

void TaskWeekReddotStateUpdate() {
  ReportMissions(StateCode::TaskWeek_Available, &MissionState::WeeklyMissions, MISSION_TYPE::WEEKLY, {0, 3});
}

void TaskMainReddotStateUpdate() {
  ReportMissions(StateCode::TaskMain_Available, &MissionState::MainMissions, MISSION_TYPE::MAIN, {});
}

DESCRIBE_NAMESPACE(GameUIHelper) {
  type.Methods<&SignReddotStateUpdate, &TaskDayReddotStateUpdate, &TaskWeekReddotStateUpdate,
               &TaskMainReddotStateUpdate>();
}

}  // namespace GameUIHelper
