// The supply, missions, the sign-in and idle time. What they give reaches the bag by a push; the answer only shows it.
#include "game/progress/reddots/StateCodeUpdateSystem.h"
#include "game/requests/LostAnswer.h"

using namespace Requests;
using U = UIUpdateEvent;

namespace {

// As single draws of what they have brought.
Shared<GachaSpinResp> DrawsOf(const GachaSpin& request, const Aftermath& after) {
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
void Collect(const NetworkEvent& e, UIEventType notice) {
  using Answer = AnswerTo<Request>;
  const auto read = TheReward(&Answer::ItemAddInfo, &Answer::YieldStat, &PlayerInfo::YieldStat);
  AskOnce(e, Request(), Shown(e, Logged()), read, [received = e.call, notice](auto answer) {
    Record().YieldStat = answer->YieldStat;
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
  AskOnce(e, request, Told(UIEventType::OnGacha), std::bind_front(DrawsOf, request),
          [](auto draws) { Tell<&U::gachaSpinResp>(UIEventType::OnGacha, draws); });
}

void GameData::OnGetMissionReward(const NetworkEvent& e) {
  AskOnce(e, With<&GetMissionReward::MissionId>(e.longParam1), Told(UIEventType::OnGetMissionReward), &Aftermath::Gain,
          [kind = e.missionType, id = e.longParam1, cell = e.goParam1](auto gain) {
            Tell<&U::itemAddInfo, &U::missionType, &U::longParam1, &U::goParam1>(UIEventType::OnGetMissionReward, gain,
                                                                                 kind, id, cell);
          });
}

void GameData::OnGetMissionAllReward(const NetworkEvent& e) {
  using R = GetAvailableMissionReward;
  AskOnce(e, With<&R::MissionType, &R::GetMode>(e.missionType, e.intParam1), Shown(e, Warned()), &Aftermath::Gain,
          Gain(UIEventType::OnGetMissionRewardAll));
}

void GameData::OnGetMissionIntegral(const NetworkEvent& e) {
  using R = GetMissionIntegralReward;
  AskOnce(e, With<&R::MissionType, &R::RewardIdx>(e.missionType, e.intParam1), Told(UIEventType::OnGetMissionIntegral),
          &Aftermath::Gain, [cell = e.goParam1](auto gain) {
            Tell<&U::itemAddInfo, &U::goParam1>(UIEventType::OnGetMissionIntegral, gain, cell);
          });
}

void GameData::OnSign(const NetworkEvent& e) {
  using Answer = SignAndGetRewardResp;
  const auto read = TheReward(&Answer::DailyBonus, &Answer::SignState, &PlayerInfo::SignState);
  AskOnce(e, SignAndGetReward(), Told(UIEventType::OnSign), read, [](auto answer) {
    Record().SignState = answer->SignState;
    Tell<&U::itemAddInfo, &U::itemAddInfo2>(UIEventType::OnSign, answer->DailyBonus, answer->ContinuousBonus);
  });
}

void GameData::OnGetSignBoxReward(const NetworkEvent& e) {
  using Answer = GetSignStageRewardResp;
  const auto read = TheReward(&Answer::ItemAddInfo, &Answer::SignState, &PlayerInfo::SignState);
  AskOnce(e, With<&GetSignStageReward::StageDay>(e.intParam1), Told(UIEventType::OnSignBoxReward), read,
          [cell = e.goParam1](auto answer) {
            Record().SignState = answer->SignState;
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
  Collect<SettleTimePersistYield>(e, UIEventType::OnGetHangUpReward);
}

void GameData::OnReceiveStaminaOverflowReward(const NetworkEvent& e) {
  Collect<SettleOverFlowedRecoverStaminaYield>(e, UIEventType::OnGetEnegryOverflowReward);
}
