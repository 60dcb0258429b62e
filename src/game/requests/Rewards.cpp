// The supply, missions, the sign-in and idle time. What they give reaches the bag by a push; the answer only shows it.
#include "game/progress/reddots/StateCodeUpdateSystem.h"
#include "game/requests/Exchange.h"

using namespace Requests;
using U = UIUpdateEvent;

namespace {

template <class Request>
void Collect(const NetworkEvent& e, UIEventType notice) {
  Ask(e, Request(), Shown(e, Logged()), [received = e.call, notice](auto answer) {
    Record().YieldStat = answer->YieldStat;
    StateCodeUpdateSystem::UpdateOverflowAvailable();
    received(answer->ItemAddInfo);
    Gain(notice)(answer->ItemAddInfo);
  });
}

}  // namespace

void GameData::OnGacha(const NetworkEvent& e) {
  using R = GachaSpin;
  Ask(e, With<&R::GachaPool, &R::GachaPattern, &R::TryDiamondPay>(e.gachaPoolType, e.gachaPattern, e.tryDiamondPay),
      Told(UIEventType::OnGacha), [](auto draws) { Tell<&U::gachaSpinResp>(UIEventType::OnGacha, draws); });
}

void GameData::OnGetMissionReward(const NetworkEvent& e) {
  Ask(e, With<&GetMissionReward::MissionId>(e.longParam1), Told(UIEventType::OnGetMissionReward),
      [kind = e.missionType, id = e.longParam1, cell = e.goParam1](auto gain) {
        Tell<&U::itemAddInfo, &U::missionType, &U::longParam1, &U::goParam1>(UIEventType::OnGetMissionReward, gain,
                                                                             kind, id, cell);
      });
}

void GameData::OnGetMissionAllReward(const NetworkEvent& e) {
  using R = GetAvailableMissionReward;
  Ask(e, With<&R::MissionType, &R::GetMode>(e.missionType, e.intParam1), Shown(e, Warned()),
      Gain(UIEventType::OnGetMissionRewardAll));
}

void GameData::OnGetMissionIntegral(const NetworkEvent& e) {
  using R = GetMissionIntegralReward;
  Ask(e, With<&R::MissionType, &R::RewardIdx>(e.missionType, e.intParam1), Told(UIEventType::OnGetMissionIntegral),
      [cell = e.goParam1](auto gain) {
        Tell<&U::itemAddInfo, &U::goParam1>(UIEventType::OnGetMissionIntegral, gain, cell);
      });
}

void GameData::OnSign(const NetworkEvent& e) {
  Ask(e, SignAndGetReward(), Told(UIEventType::OnSign), [](auto answer) {
    Record().SignState = answer->SignState;
    Tell<&U::itemAddInfo, &U::itemAddInfo2>(UIEventType::OnSign, answer->DailyBonus, answer->ContinuousBonus);
  });
}

void GameData::OnGetSignBoxReward(const NetworkEvent& e) {
  Ask(e, With<&GetSignStageReward::StageDay>(e.intParam1), Told(UIEventType::OnSignBoxReward),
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
