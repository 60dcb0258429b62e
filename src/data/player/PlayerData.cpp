#include "data/player/PlayerData.h"

#include "data/config/StaticDataUtils.h"
#include "data/design/DataManager.h"
#include "data/design/equipment/EquipTables.h"
#include "engine/base/types/Describe.h"
#include "framework/game/account/PlayerModel.h"
#include "game/progress/equipment/EquipSystem.h"
#include "game/progress/properties/PlayerProp.h"
#include "net/game/messages/equipment/BagMessages.h"
#include "net/game/messages/player/PlayerInfo.h"

using namespace engine;
using Vantrel::Data::LocalData;

std::vector<int64_t> PlayerActorData::GetAllParts() const {
  std::vector<int64_t> ids(ActorParts.begin(), ActorParts.end());
  std::erase(ids, 0);
  return ids;
}

PlayerData::PlayerData() : PlayerProp(Share(::PlayerProp())) {}

int PlayerData::LocalLevel() {
  const Shared<PlayerData> record = PlayerModel::LocalRecord();
  return record ? record->lv : 0;
}

int PlayerData::Exp() const {
  constexpr int experienceItem = 2;
  return RecordView::Current().ItemCount(experienceItem);
}

void PlayerData::NewDebugData() {
  PlayerProp->SetBaseProp(lv);
  Bag.CreatAddChip(ChipPosType::V3, EnumItemLv::Blue, 1);
  Bag.CreatAddChip(ChipPosType::RB, EnumItemLv::White, 1);
  for (const int mission : {0, 1, 2}) MapMissionToPass.Add(mission, false);
}

int64_t PlayerData::AddActorPartToBag(int64_t id) {
  const Shared<ActorPart> part = StaticDataUtils::Instance()->NewActorPart(id);
  if (!part) throw std::out_of_range(Format("the catalogue has no part {0}", id));
  return AddActorPartToBag(part);
}

int64_t PlayerData::AddActorPartToBag(Shared<ActorPart> part) {
  Bag.AddActorPart(part);
  return part->ItemID;
}

int64_t PlayerData::AddTempWeaponPartToBag(Shared<Internet::Data::Weapon> tempweapon) {
  const Shared<ActorPart> part = Share(ActorPart());
  part->Name = *tempweapon->Name;
  part->PartType = PartType::Weapon;
  part->PrefabName = LocalData().ResourceConfig->GetInfo(part->Name)->ModelName;
  part->ItemID = tempweapon->Id = StaticDataUtils::GetNewItemID();
  part->weaponInfo = tempweapon;
  Bag.AddTempActorPart(part);
  EquipSystem::Instance().DailyWepaon = tempweapon;
  return part->ItemID;
}

void PlayerData::RemoveActorPartFromBag(int64_t id) {
  if (!Bag.MapItemIDToActorPart.Remove(id)) Log::Error("背包中未找到移除的装备物件ID {0}", id);
}

void PlayerData::EquipPart(int64_t itemID) {
  if (const Shared<ActorPart> part = Bag.GetActorPart(itemID)) ActorData.SetPart(part->PartType, itemID);
}

std::vector<Shared<ActorPart>> PlayerData::GetEquipedActorParts(bool filteWeapon) const {
  std::vector<Shared<ActorPart>> parts;
  for (const int64_t id : ActorData.GetAllParts()) {
    const Shared<ActorPart> part = Bag.GetActorPart(id);
    if (part && !(filteWeapon && part->PartType == PartType::Weapon)) parts.push_back(part);
  }
  return parts;
}

Shared<ActorPart> PlayerData::GetEquipedActorPartByType(PartType type) const {
  for (const Shared<ActorPart>& part : GetEquipedActorParts(false)) {
    if (part->PartType == type) return part;
  }
  return nullptr;
}

std::string PlayerData::GetActorAnimationName() const {
  const Shared<ActorPart> weapon = Bag.GetActorPart(ActorData.GetPart(PartType::Weapon));
  return LocalData().ResourceConfig->GetInfo(weapon->Name)->Animation;
}

std::vector<Shared<Chip>> PlayerData::GetEquipChipData() const {
  std::vector<Shared<Chip>> chips;
  for (const int id : Bag.MapIDToChipEquipPos.Keys()) {
    if (const Shared<Chip> chip = Bag.GetFragment(id)) chips.push_back(chip);
  }
  return chips;
}

DESCRIBE(PlayerActorData) {
  using T = PlayerActorData;
  type.Fields<&T::ActorParts>().State<&T::BodyPartCount>().Methods<&T::SetPart, &T::GetPart, &T::GetAllParts>();
}

DESCRIBE(ChapterDropInfo) {
  using T = ChapterDropInfo;
  type.Fields<&T::BattleEndDrop, &T::ChapterNodeDropInfo, &T::ChapterAllDropInfo>();
}

DESCRIBE(PlayerData) {
  using T = PlayerData;
  type.State<&T::lv, &T::Nick, &T::ResourceCount, &T::deviceInfo, &T::AnnouncementContent, &T::IsNeedPopAnnounce,
             &T::PlayerProp, &T::ActorData, &T::Bag, &T::playerRank, &T::playerNightMareRank, &T::NightMareRankList,
             &T::ChapterDropInfo, &T::ChapterChallengeTimer, &T::MapMissionToPass, &T::CurMissionIdx,
             &T::CurBossFightInfo, &T::nightMareCurBattleDMG, &T::nightMareCurBattlePhase, &T::nightMarePhaseUpdate>()
      .Properties<&T::Exp>()
      .Methods<&T::NewDebugData, Overload<int64_t(int64_t)>(&T::AddActorPartToBag),
               Overload<int64_t(Shared<ActorPart>)>(&T::AddActorPartToBag), &T::AddTempWeaponPartToBag,
               &T::RemoveActorPartFromBag, &T::ClearBag, &T::EquipPart, &T::GetEquipedActorParts,
               &T::GetEquipedActorPartByType, &T::GetActorAnimationName, &T::GetEquipChipData>();
}
