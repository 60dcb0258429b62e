// What the server says unasked. Before the login most of it has no record to go into, and is dropped.
#include "data/design/DataManager.h"
#include "data/design/progress/SystemTables.h"
#include "framework/game/values/Geometry.h"
#include "game/RoleReport.h"
#include "game/progress/properties/PlayerProp.h"
#include "game/progress/properties/RoleAttributes.h"
#include "game/progress/reddots/StateCodeUpdateSystem.h"
#include "game/requests/Exchange.h"

using namespace Requests;
using engine::Share;
using enum UIEventType;
namespace Log = engine::Log;

namespace {

bool HasRecord() { return PlayerModel::ServerRecord() != nullptr; }

// False without a record.
template <class Marks>
bool UpdateMarks(Shared<Marks> HintState::*place, const Shared<Marks>& marks) {
  if (HasRecord()) Record().HintState.Ensure().*place = marks;
  return HasRecord();
}

}  // namespace

void GameData::OnEventGetPlayerInfo(Shared<PlayerInfo> message) { PlayerModel::SetServerRecord(message); }

// What comes before the record is in the record.
void GameData::OnEventUpdateBag(Shared<UpdateBag> message) {
  if (!HasRecord()) return;
  Log::Info("更新背包事件！");
  OnItemAdd(NetworkEvent::With<&NetworkEvent::addInfo>(NetworkEventType::AddItem, message->Add));
  OnItemRemove(NetworkEvent::With<&NetworkEvent::removeInfo>(NetworkEventType::RemoveItem, message->Remove));
  EventManager::QueueEvent(UpdateNetBagInfoEvent(message));
}

void GameData::OnEventPlayerBase(Shared<PlayerBase> message) {
  if (!HasRecord()) return;
  const std::vector<int> power{GameHelper::FloorHalfToInt(OrEmpty(Record().PlayerBase).PowerPt),
                               GameHelper::FloorHalfToInt(message->PowerPt)};
  Record().PlayerBase = message;
  Tell<&UIUpdateEvent::intParams>(OnUpdatePlayerBase, Share(power));
}

void GameData::OnEventPlayerLevelUp(Shared<PlayerLevelUp> message) {
  if (!HasRecord()) return;
  Log::Info(" 玩家 局外 升级 ！");
  Record().PlayerBase->Level = message->Level;
  Local().PlayerProp->SetBaseProp(message->Level);
  Tell(oPlayerBaseInfoUpdate);
  YemtSDKFun::Instance()->YemtRoleLevelUp(RoleOf(Record(), Record().IdB64.value_or("")));
}

void GameData::OnEventPlayerUpdateStamina(Shared<PlayerUpdateStamina> message) {
  if (!HasRecord()) return;
  Log::Info(" 更新体力！！");
  int* const stamina = Record().PlayerBag->Items->Find(static_cast<int>(ITEM_TYPE::STAMINA));
  if (!stamina) throw std::runtime_error("不包含体力字段的值 请检查");
  *stamina = message->Current;
  Tell(oOutResourceUpdate);
  Log::Info(" 更新体力 完成！！");
}

void GameData::OnEventEquipSlotLevelResonance(Shared<EquipSlotLevelResonance> message) {
  if (!HasRecord()) return;
  Record().PlayerSlots->EquipSlotLevelResonance = message;
  RoleAttributes::Instance().UpdateResonanceAttributes();
  Tell<&UIUpdateEvent::intParam1>(OnResonanceUp, 1);
}

void GameData::OnEventArmorEquipResonance(Shared<ArmorEquipResonance> message) {
  if (!HasRecord()) return;
  const Shared<ArmorEquipResonance> before = std::exchange(Record().PlayerSlots->ArmorEquipResonance, message);
  if (message->CurResonanceOnArmorMinGrade > OrEmpty(before).CurResonanceOnArmorMinGrade ||
      message->CurResonanceOnArmorMinQuality > OrEmpty(before).CurResonanceOnArmorMinQuality)
    Tell<&UIUpdateEvent::intParam1>(OnResonanceUp, 2);
  RoleAttributes::Instance().UpdateResonanceAttributes();
}

void GameData::OnEventPlayerSlotsUpdate(Shared<PlayerSlots> message) {
  if (Update(&PlayerInfo::PlayerSlots, message)) Tell(oPlayerSlotInfoUpdate);
}

void GameData::OnEventChapterStateUpdate(Shared<ChapterState> message) {
  if (Update(&PlayerInfo::ChapterState, message)) Tell(OnChapterStateUpdate);
}

void GameData::OnEventBossFightInfo(Shared<BossFightInfo> message) {
  if (Update(&PlayerInfo::BossFightInfo, message)) EventManager::QueueEvent(BossFightInfoUpdateEvent(message));
}

void GameData::OnEventPlayerTimeUpdate(Shared<PlayerTime> message) {
  if (Update(&PlayerInfo::PlayerTime, message)) EventManager::QueueEvent(UpdatePlayerTimeEvent());
}

void GameData::OnEventPlayerCount(Shared<PlayerCount> message) {
  if (Update(&PlayerInfo::PlayerCount, message)) Tell(UIEventType::OnEventPlayerCount);
}

void GameData::OnEventGachaStateUpdate(Shared<PlayerGacha> message) {
  if (Update(&PlayerInfo::PlayerGacha, message)) Tell(OnGachaStateUpdate);
}

void GameData::OnEventYieldStateStatUpdate(Shared<YieldStat> message) {
  if (!Update(&PlayerInfo::YieldStat, message)) return;
  Tell(OnYieldStatUpdate);
  StateCodeUpdateSystem::UpdateOverflowAvailable();
}

void GameData::OnEventMissionState(Shared<MissionState> message) {
  if (Update(&PlayerInfo::MissionState, message)) Tell(OnMissionStateUpdate);
}

void GameData::OnEventMission(Shared<Mission> message) {
  if (!HasRecord() || !OrEmpty(OrEmpty(Record().MissionState).Missions).Contains(message->Id)) return;
  Record().MissionState->Missions->Set(message->Id, message);
  Tell<&UIUpdateEvent::longParam1>(OnMissionUpdate, message->Id);
}

void GameData::OnEventSignState(Shared<SignState> message) {
  if (Update(&PlayerInfo::SignState, message)) Tell(OnSignStateUpdate);
}

void GameData::OnEventBusinessModControl(Shared<BusinessModControl> message) {
  if (!Update(&PlayerInfo::BusinessModControl, message)) return;
  Vantrel::Data::LocalData().SystemOpenConfig->InitOpenStatus();
  Tell(OnBusinessModControlUpdate);
}

void GameData::OnEventPlayerGift(Shared<PlayerGift> message) {
  if (Update(&PlayerInfo::PlayerGift, message)) RoleAttributes::Instance().UpdateRoleTechnologyAttributes();
}

void GameData::OnEventUnlockTechs(Shared<UnlockTechs> message) {
  Tell<&UIUpdateEvent::intParams>(UIEventType::OnEventUnlockTechs, message->Techs);
}

void GameData::OnEventChallengeHintState(Shared<ChallengeHintState> message) {
  if (UpdateMarks(&HintState::ChallengeHintState, message)) StateCodeUpdateSystem::UpdateChallengeAccessable();
}

void GameData::OnEventBioChipHintState(Shared<BioChipMainSlotHintState> message) {
  if (UpdateMarks(&HintState::BioChipMainSlotHintState, message)) StateCodeUpdateSystem::UpdateChipMainSlotAccessable();
}

void GameData::OnEventMewWeaponHintState(Shared<NewWeaponHintState> message) {
  if (UpdateMarks(&HintState::NewWeaponHintState, message)) Tell(OnEventNewWeaponHitState);
}

void GameData::OnEventUnlockTechHintState(Shared<UnlockTechHintState> message) {
  UpdateMarks(&HintState::UnlockTechHintState, message);
}

void GameData::OnEventNewBioChipHintState(Shared<NewBioChipHintState> message) {
  if (UpdateMarks(&HintState::NewBioChipHintState, message)) Tell(OnNewBioChipHintState);
}

void GameData::OnEventStoreState(Shared<StoreState> message) {
  if (!HasRecord()) return;
  Record().Store.Ensure().StoreStates.Ensure().Set(message->Id, message);
  Tell(UIEventType::OnGetStoreState);
}

void GameData::OnEventTransaction(Shared<Transaction> message) {
  if (!HasRecord()) return;
  Record().Store->StoreStates->At(message->StoreId)->Transactions.Ensure().Set(message->Id, message);
  Tell(UIEventType::OnGetStoreState);
}

void GameData::OnEventMailState(Shared<MailState> message) {
  if (Update(&PlayerInfo::MailState, message)) Tell(OnMailUpdate);
}

void GameData::OnEventMail(Shared<Mail> message) {
  if (!HasRecord()) return;
  Record().MailState.Ensure().Mails.Ensure().Set(*message->Id, message);
  Tell(OnMailUpdate);
}
