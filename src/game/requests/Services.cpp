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

Trace TheStore(int id) {
  return [id](const RecordView& record) { return OrEmpty(OrEmpty(record->Store).StoreStates).ValueOr(id); };
}

std::vector<std::string> RewardedMails(const RecordView& record) {
  std::vector<std::string> ids;
  for (const auto& [id, mail] : OrEmpty(OrEmpty(record->MailState).Mails)) {
    if (mail->Rewarded) ids.push_back(id);
  }
  return ids;
}

}  // namespace

void GameData::OnReqMailDetail(const NetworkEvent& e) {
  Ask(e, AboutMail<GetMailDetail>(e), Told(UIEventType::OnGetMailDetail),
      [](auto mail) { Tell<&UIUpdateEvent::mailDetail>(UIEventType::OnGetMailDetail, mail); });
}

void GameData::OnReqGetMailReward(const NetworkEvent& e) {
  const auto isRewarded = [id = engine::ToString(e.longParam1)](const RecordView& record) {
    return std::ranges::count(RewardedMails(record), id);
  };
  AskOnce(e, AboutMail<GetMailReward>(e), Told(UIEventType::OnGetMailReward), isRewarded, &Aftermath::Gain,
          Gain(UIEventType::OnGetMailReward));
}

void GameData::OnReqGetAllMailRewards(const NetworkEvent& e) {
  AskOnce(e, GetAllMailRewards(), Told(UIEventType::OnGetMailAllRewards), &RewardedMails, &Aftermath::Gain,
          Gain(UIEventType::OnGetMailAllRewards));
}

void GameData::OnReqDeleteMail(const NetworkEvent& e) {
  Ask(e, AboutMail<DeleteMail>(e), Warned(), [](auto) {});
}

void GameData::OnBuyProp(const NetworkEvent& e) {
  AskOnce(e, With<&Trade::StoreId, &Trade::TransactionId, &Trade::Count>(e.buyStoreId, e.buyPropId, e.buyCount),
          Told(UIEventType::OnGetTransaction), TheStore(e.buyStoreId), &Aftermath::Gain,
          Gain(UIEventType::OnGetTransaction));
}

void GameData::OnRefreshStoreCount(const NetworkEvent& e) {
  const int32_t id = StoreIdOf(e);
  AskOnce(e, With<&RefreshStore::StoreId>(id), Told(UIEventType::OnRefreshStore), TheStore(id), ThatItWorked,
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
  const auto level = [](const RecordView& record) { return OrEmpty(record->PlayerRecharge).Level; };
  AskOnce(e, UpgradeRecharge(), Told(UIEventType::OnRspUpgradeRecharge), level, TheRecords(&PlayerInfo::PlayerRecharge),
          [](auto charging) {
            Record().PlayerRecharge = charging;
            RoleAttributes::Instance().UpdateRoleChargingAttributes();
            Tell(UIEventType::OnRspUpgradeRecharge);
          });
}

void GameData::OnReqUpgradePlayerGift(const NetworkEvent& e) {
  const auto level = [id = e.intParam1](const RecordView& record) {
    return OrEmpty(OrEmpty(record->PlayerGift).Gifts).ValueOr(id);
  };
  AskOnce(e, With<&UpgradePlayerGift::ID>(e.intParam1), Told(UIEventType::OnRspUpgradePlayerGift), level,
          TheRecords(&PlayerInfo::PlayerGift), [](auto gifts) {
            Record().PlayerGift = gifts;
            RoleAttributes::Instance().UpdateRoleTechnologyAttributes();
            Tell(UIEventType::OnRspUpgradePlayerGift);
          });
}
