// Mail, the stores, charging and technology, whose screens are scripts.
#include "game/progress/properties/RoleAttributes.h"
#include "game/requests/LostAnswer.h"

using namespace Requests;

namespace {

template <class Request>
Request AboutMail(const NetworkEvent& e) {
  return With<&Request::MailId>(engine::ToString(e.longParam1));
}

int32_t StoreIdOf(const NetworkEvent& e) { return static_cast<int32_t>(e.longParam1); }

}  // namespace

void GameData::OnReqMailDetail(const NetworkEvent& e) {
  Ask(e, AboutMail<GetMailDetail>(e), Told(UIEventType::OnGetMailDetail),
      [](auto mail) { Tell<&UIUpdateEvent::mailDetail>(UIEventType::OnGetMailDetail, mail); });
}

void GameData::OnReqGetMailReward(const NetworkEvent& e) {
  AskOnce(e, AboutMail<GetMailReward>(e), Told(UIEventType::OnGetMailReward), &Aftermath::Gain,
          Gain(UIEventType::OnGetMailReward));
}

void GameData::OnReqGetAllMailRewards(const NetworkEvent& e) {
  AskOnce(e, GetAllMailRewards(), Told(UIEventType::OnGetMailAllRewards), &Aftermath::Gain,
          Gain(UIEventType::OnGetMailAllRewards));
}

void GameData::OnReqDeleteMail(const NetworkEvent& e) {
  Ask(e, AboutMail<DeleteMail>(e), Warned(), [](auto) {});
}

void GameData::OnBuyProp(const NetworkEvent& e) {
  AskOnce(e, With<&Trade::StoreId, &Trade::TransactionId, &Trade::Count>(e.buyStoreId, e.buyPropId, e.buyCount),
          Told(UIEventType::OnGetTransaction), &Aftermath::Gain, Gain(UIEventType::OnGetTransaction));
}

void GameData::OnRefreshStoreCount(const NetworkEvent& e) {
  AskOnce(e, With<&RefreshStore::StoreId>(StoreIdOf(e)), Told(UIEventType::OnRefreshStore), ThatItWorked,
          [](auto answer) { Tell<&UIUpdateEvent::boolParam1>(UIEventType::OnRefreshStore, answer->OK); });
}

void GameData::OnGetStoreState(const NetworkEvent& e) {
  const int32_t id = StoreIdOf(e);
  Ask(e, With<&GetStoreState::StoreId>(id), Told(UIEventType::OnGetStoreState), [id](auto store) {
    Record().Store.Ensure().StoreStates.Ensure().Set(id, store);
    Tell<&UIUpdateEvent::storeState>(UIEventType::OnGetStoreState, store);
  });
}

void GameData::OnReqUpgradeRecharge(const NetworkEvent& e) {
  AskOnce(e, UpgradeRecharge(), Told(UIEventType::OnRspUpgradeRecharge), TheRecords(&PlayerInfo::PlayerRecharge),
          [](auto charging) {
            Record().PlayerRecharge = charging;
            RoleAttributes::Instance().UpdateRoleChargingAttributes();
            Tell(UIEventType::OnRspUpgradeRecharge);
          });
}

void GameData::OnReqUpgradePlayerGift(const NetworkEvent& e) {
  AskOnce(e, With<&UpgradePlayerGift::ID>(e.intParam1), Told(UIEventType::OnRspUpgradePlayerGift),
          TheRecords(&PlayerInfo::PlayerGift), [](auto gifts) {
            Record().PlayerGift = gifts;
            RoleAttributes::Instance().UpdateRoleTechnologyAttributes();
            Tell(UIEventType::OnRspUpgradePlayerGift);
          });
}
