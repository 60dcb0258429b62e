// The supply, missions, the sign-in and idle time. What they give reaches the bag by a push; the answer only shows it.
#include "game/progress/equipment/SupplyQueries.h"
#include "game/progress/reddots/StateCodeUpdateSystem.h"
#include "game/requests/LostAnswer.h"

using namespace Requests;
using U = UIUpdateEvent;

namespace {

// One that is gone has been rewarded too.
bool IsRewarded(const RecordView& record, int64_t missionId) {
  const Shared<Mission> mission = OrEmpty(OrEmpty(record->MissionState).Missions).ValueOr(missionId);
  return !mission || mission->Rewarded;
}

// As single draws of what they have brought.
Shared<GachaSpinResp> DrawsOf(const GachaSpin& request, const Aftermath& after) {
  if (!after.Gain) return nullptr;
  auto draws = With<&GachaSpinResp::GachaPool, &GachaSpinResp::GachaPattern>(request.GachaPool, request.GachaPattern);
  const auto addEach = [&](auto things) {
    for (const auto& thing : OrEmpty((*after.Gain).*things))
      draws.Product.Ensure().emplace_back().Ensure().*things = engine::Share(std::vector{thing});
  };
  addEach(&ItemAddInfo::Weapons);
  addEach(&ItemAddInfo::Armors);
  addEach(&ItemAddInfo::BioChips);
  for (const auto& [id, count] : OrEmpty(after.Gain->Items))
    draws.Product.Ensure().emplace_back().Ensure().Items.Ensure().Set(id, count);
  return engine::Share(draws);
}

template <class Request>
void Collect(const NetworkEvent& e, Trace trace, UIEventType notice) {
  using Answer = AnswerTo<Request>;
  const auto read = TheReward(&Answer::ItemAddInfo, &Answer::YieldStat, &PlayerInfo::YieldStat);
  AskOnce(e, Request(), Shown(e, Logged()), trace, read, [received = e.call, notice](auto answer) {
    Update(&PlayerInfo::YieldStat, answer->YieldStat);
    StateCodeUpdateSystem::UpdateOverflowAvailable();
    received(answer->ItemAddInfo);
    Gain(notice)(answer->ItemAddInfo);
  });
}

}  // namespace

void GameData::OnGacha(const NetworkEvent& e) {
  using R = GachaSpin;
  const R request =
      With<&R::GachaPool, &R::GachaPattern, &R::TryDiamondPay>(e.gachaPoolType, e.gachaPattern, e.tryDiamondPay);
  const auto draws = [pool = e.gachaPoolType](const RecordView& record) {
    return OrEmpty(OrEmpty(record->PlayerGacha).GachaSpinCount).ValueOr(pool);
  };
  AskOnce(e, request, Told(UIEventType::OnGacha), draws, std::bind_front(DrawsOf, request),
          [](auto drawn) { Tell<&U::gachaSpinResp>(UIEventType::OnGacha, drawn); });
}

void GameData::OnGetMissionReward(const NetworkEvent& e) {
  const auto isRewarded = [id = e.longParam1](const RecordView& record) { return IsRewarded(record, id); };
  AskOnce(e, With<&GetMissionReward::MissionId>(e.longParam1), Told(UIEventType::OnGetMissionReward), isRewarded,
          &Aftermath::Gain, [kind = e.missionType, id = e.longParam1, cell = e.goParam1](auto gain) {
            Tell<&U::itemAddInfo, &U::missionType, &U::longParam1, &U::goParam1>(UIEventType::OnGetMissionReward, gain,
                                                                                 kind, id, cell);
          });
}

void GameData::OnGetMissionAllReward(const NetworkEvent& e) {
  using R = GetAvailableMissionReward;
  const auto rewarded = [](const RecordView& record) {
    return std::ranges::count_if(OrEmpty(OrEmpty(record->MissionState).Missions),
                                 [](const auto& entry) { return entry.second->Rewarded; });
  };
  AskOnce(e, With<&R::MissionType, &R::GetMode>(e.missionType, e.intParam1), Shown(e, Warned()), rewarded,
          &Aftermath::Gain, Gain(UIEventType::OnGetMissionRewardAll));
}

void GameData::OnGetMissionIntegral(const NetworkEvent& e) {
  using R = GetMissionIntegralReward;
  const auto boxes = [kind = e.missionType](const RecordView& record) {
    return OrEmpty(OrEmpty(OrEmpty(record->MissionState).MissionIntegrals).ValueOr(kind)).Rewarded;
  };
  AskOnce(e, With<&R::MissionType, &R::RewardIdx>(e.missionType, e.intParam1), Told(UIEventType::OnGetMissionIntegral),
          boxes, &Aftermath::Gain, [cell = e.goParam1](auto gain) {
            Tell<&U::itemAddInfo, &U::goParam1>(UIEventType::OnGetMissionIntegral, gain, cell);
          });
}

void GameData::OnSign(const NetworkEvent& e) {
  using Answer = SignAndGetRewardResp;
  const auto read = TheReward(&Answer::DailyBonus, &Answer::SignState, &PlayerInfo::SignState);
  const auto days = [](const RecordView& record) { return OrEmpty(record->SignState).DayCount; };
  AskOnce(e, SignAndGetReward(), Told(UIEventType::OnSign), days, read, [](auto answer) {
    Update(&PlayerInfo::SignState, answer->SignState);
    Tell<&U::itemAddInfo, &U::itemAddInfo2>(UIEventType::OnSign, answer->DailyBonus, answer->ContinuousBonus);
  });
}

void GameData::OnGetSignBoxReward(const NetworkEvent& e) {
  using Answer = GetSignStageRewardResp;
  const auto read = TheReward(&Answer::ItemAddInfo, &Answer::SignState, &PlayerInfo::SignState);
  const auto boxes = [](const RecordView& record) { return OrEmpty(record->SignState).StageRewardState; };
  AskOnce(e, With<&GetSignStageReward::StageDay>(e.intParam1), Told(UIEventType::OnSignBoxReward), boxes, read,
          [cell = e.goParam1](auto answer) {
            Update(&PlayerInfo::SignState, answer->SignState);
            Tell<&U::itemAddInfo, &U::goParam1>(UIEventType::OnSignBoxReward, answer->ItemAddInfo, cell);
          });
}

void GameData::OnRequestGetYieldStat(const NetworkEvent& e) {
  Ask(e, GetYieldStat(), Logged(), [done = e.afterNetWait](auto yield) {
    Record().YieldStat = yield;
    done();
  });
}

void GameData::OnReceiveTimeOverflowReward(const NetworkEvent& e) {
  const auto since = [](const RecordView& record) { return OrEmpty(record->YieldStat).PersistOriginTime; };
  Collect<SettleTimePersistYield>(e, since, UIEventType::OnGetHangUpReward);
}

void GameData::OnReceiveStaminaOverflowReward(const NetworkEvent& e) {
  // Not by its amount, as some may have gathered anew.
  Collect<SettleOverFlowedRecoverStaminaYield>(e, &GameDataHelper::CanCollectStamina,
                                               UIEventType::OnGetEnegryOverflowReward);
}
