// The list of servers, the player's flags and name, and the marks on what is new.
#include "framework/game/account/SaveFlags.h"
#include "framework/game/log/ColorLog.h"
#include "game/progress/reddots/StateCodeUpdateSystem.h"
#include "game/requests/Exchange.h"
#include "net/game/connection/Client.h"

using namespace Requests;

namespace {

std::string Red(std::string_view text) { return engine::Format("<color=#FF0000>{0}</color>", text); }

std::string TipFor(const Refusal& refusal) {
  if (refusal == Data::ERR_NAME_EXIST) return "<color=#FF0000>已存在重复用户名</color>";
  if (refusal == Data::ERR_NAME_ILLEGAL) return "<color=#FF0000>名字中含有非法字符</color>";
  return Red(refusal.what());
}

HintState& Hints() { return Record().HintState.Ensure(); }

}  // namespace

void GameData::OnGetServerList(const NetworkEvent& e) {
  Follow<Shared<Quillet::RespServerList>>({e, Warned()},
                                          Net::Client::Instance()->GetServerList(static_cast<int32_t>(e.longParam1)),
                                          [](auto list) { EventManager::QueueEvent(ReceiveServerListEvent(list)); })
      .Detach();
}

void GameData::OnGetServerAddress(const NetworkEvent& e) {
  Follow<Shared<Quillet::RespServerInfo>>({e, Warned()}, Net::Client::Instance()->GetServerAddress(e.serverInfo),
                                          [](auto info) { EventManager::QueueEvent(ReceiveServerInfoEvent(info)); })
      .Detach();
}

// A saved flag counts as passed, whatever its value.
void GameData::OnSaveData(const NetworkEvent& e) {
  const auto request = With<&SaveData::Key, &SaveData::Value>(e.saveKey, e.saveValue);
  Ask(e, request, Warned(), [key = e.saveKey, value = e.saveValue](auto answer) {
    if (!answer->OK) return;
    GameHelper::NetSaveData.Set(*key, GameHelper::Pass);
    ColorLog::LogGreen(engine::Format("存档成功！存入键 {0}值 {1} ", *key, value.value_or("")));
  });
}

void GameData::OnLoadData(const NetworkEvent& e) {
  Ask(e, With<&LoadData::Key>(e.strList), Warned(), [loaded = e.loadValueList](auto saved) { loaded(saved->Values); });
}

// Every failure gives a tip, which is what lets the player try again.
void GameData::OnChangeNickName(const NetworkEvent& e) {
  const auto refused = [tip = e.tipCall](const Refusal& refusal) {
    engine::Log::Error("{0}{1}", refusal.Code, refusal.what());
    tip(TipFor(refusal));
  };
  const Failure failure{refused, [tip = e.tipCall] { tip(Red("网络异常，请重试")); }, true};
  Ask(e, With<&ChangeNickname::Nickname>(e.nameStr), failure, [done = e.afterNetWait](auto base) {
    Record().PlayerBase = base;
    done();
  });
}

void GameData::OnSetChallengeHintState(const NetworkEvent& e) {
  Ask(e, With<&SetChallengeHintState::Key>(e.intParam1), Warned(), [](auto marks) {
    Hints().ChallengeHintState = marks;
    StateCodeUpdateSystem::UpdateChallengeAccessable();
  });
}

void GameData::OnSetBioChipHintState(const NetworkEvent& e) {
  Ask(e, SetBioChipMainSlotHintState(), Warned(), [](auto marks) { Hints().BioChipMainSlotHintState = marks; });
}

void GameData::OnReqSetWeaponHintState(const NetworkEvent& e) {
  Ask(e, With<&SetNewWeaponHintState::Id>(e.longParam1), Logged(), [](auto marks) {
    Hints().NewWeaponHintState = marks;
    Tell(UIEventType::OnGetWeaponHitState);
  });
}

void GameData::OnReqSetTechnologyHintState(const NetworkEvent& e) {
  Ask(e, With<&SetTechHintState::Key>(e.intParam1), Logged(), [](auto marks) {
    Hints().UnlockTechHintState = marks;
    Tell(UIEventType::OnRspSetTechnologyHintState);
  });
}

void GameData::OnReqOffTechHintUnlockTips(const NetworkEvent& e) {
  Ask(e, OffTechHintUnlockTips(), Logged(), [](auto marks) { Hints().UnlockTechHintState = marks; });
}

void GameData::OnReqSetNewBioChipHintState(const NetworkEvent& e) {
  Ask(e, With<&SetNewBioChipHintState::Id>(e.longParam1), Logged(), [](auto marks) {
    Hints().NewBioChipHintState = marks;
    Tell(UIEventType::OnNewBioChipHintState);
  });
}
