#include "game/progress/equipment/EquipSystem.h"

#include "data/config/StaticDataUtils.h"
#include "data/design/DataManager.h"
#include "data/design/equipment/ArmorTables.h"
#include "data/design/equipment/WeaponTables.h"
#include "data/design/properties/PropertyTables.h"
#include "data/helpers/TableLookups.h"
#include "data/player/ActorPartStaticData.h"
#include "data/player/PlayerData.h"
#include "engine/base/types/Describe.h"
#include "framework/core/EventManager.h"
#include "framework/core/events/NetworkEvent.h"
#include "framework/core/events/UIUpdateEvent.h"
#include "framework/core/events/battle/ActorEvents.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "framework/game/account/PlayerModel.h"
#include "framework/game/resources/Resources.h"
#include "framework/game/values/Cells.h"
#include "game/progress/properties/PropSums.h"
#include "net/game/messages/player/PlayerInfo.h"

using namespace engine;
using Internet::Data::EQUIP_TYPE;
using Vantrel::Data::LocalData;
namespace Server = Internet::Data;

namespace {

// A server's id is not cut down to the row of its lower half.
template <class Table>
typename Table::Row RowOf(const Table& table, int64_t id) {
  return std::in_range<int>(id) ? table.GetInfo(static_cast<int>(id)) : nullptr;
}

std::optional<EquipResData> ResDataByRecord(RecordView record, int64_t id) {
  if (const auto armor = record.Armors().ValueOr(id)) {
    return EquipResData{armor->Name.value_or(""), armor->Grade, armor->ReqLv, static_cast<PartType>(armor->ArmorType),
                        static_cast<EquipQuality>(armor->Quality)};
  }
  if (const auto weapon = record.Weapons().ValueOr(id)) {
    return EquipResData{weapon->Name.value_or(""), 0, 0, PartType::Weapon, static_cast<EquipQuality>(weapon->Quality)};
  }
  return std::nullopt;
}

std::optional<EquipResData> ResDataByTables(int64_t id) {
  if (const auto weapon = RowOf(*LocalData().WeaponConfig, id)) {
    return EquipResData{weapon->Name, 0, 0, PartType::Weapon, EquipQuality{weapon->Quality}};
  }
  if (const auto armor = RowOf(*LocalData().ArmorConfig, id)) {
    return EquipResData{armor->Name, armor->Rank, armor->LevelReq, GameHelper::MapNameToType().At(armor->Part),
                        GameHelper::MapStrToQuality().At(armor->Quality)};
  }
  return std::nullopt;
}

std::pair<std::string, float> FirstOf(const PropSums::Props& props) {
  if (OrEmpty(props).empty() || !props->front()) return {};
  const Server::PropInfo& first = *props->front();
  return {OrEmpty(LocalData().PropTypeConfig->GetInfo(first.PropType)).Name, first.BaseValue};
}

EquipPropData FirstOfBoth(const PropSums::Props& main, const PropSums::Props& sub) {
  EquipPropData data;
  std::tie(data.mainName, data.mainValue) = FirstOf(main);
  std::tie(data.subName, data.subValue) = FirstOf(sub);
  return data;
}

std::optional<EquipPropData> PropDataByRecord(RecordView record, int64_t id) {
  if (const auto armor = record.Armors().ValueOr(id)) return FirstOfBoth(armor->MainProps, armor->SubProps);
  if (const auto weapon = record.Weapons().ValueOr(id)) return FirstOfBoth(weapon->MainProps, weapon->CharProps);
  return std::nullopt;
}

std::optional<EquipPropData> PropDataByTables(int64_t id) {
  if (const auto weapon = RowOf(*LocalData().WeaponConfig, id)) {
    return EquipPropData{weapon->MainProps1, weapon->MainPropsBasics1, weapon->Speciality1, weapon->SpecialityBasics1};
  }
  if (const auto armor = RowOf(*LocalData().ArmorConfig, id)) {
    return EquipPropData{armor->MainStat, armor->MainStatValue, armor->SubStat, armor->SubStatValue};
  }
  return std::nullopt;
}

// Online, only the starting piece in an empty slot is found in the tables.
template <class Data>
Data LookUp(int64_t id, std::optional<Data> (*byRecord)(RecordView, int64_t),
            std::optional<Data> (*byTables)(int64_t)) {
  std::optional<Data> data = PlayerModel::IsNet() ? byRecord(RecordView::Current(), id) : std::nullopt;
  if (!data) data = byTables(id);
  if (!data) Log::Error("Neither the bag nor the tables have the piece {0}", id);
  return data.value_or(Data());
}

}  // namespace

// Fills the bag and the slots anew, both the system's and the local record's.
class EquipSystem::Refill {
 public:
  explicit Refill(EquipSystem& system)
      : system_(system),
        player_(*PlayerModel::LocalRecord()),
        catalogue_(StaticDataUtils::Instance()->ActorPartStaticData->ById()) {
    system_.CurrentBag.clear();
    system_.CurrentEquipped.Clear();
    player_.ClearBag();
  }

  void Add(int64_t id, bool isWorn) {
    const Shared<ActorPart> part = catalogue_.ValueOr(id);
    if (!part) return Log::Error("The catalogue has no part {0}", id);
    if (player_.Bag.MapItemIDToActorPart.TryAdd(id, part->Clone())) system_.CurrentBag.push_back(id);
    if (!isWorn) return;
    player_.EquipPart(id);
    system_.CurrentEquipped.Set(part->PartType, id);
  }

  void WearStartingPiece(PartType part) {
    if (const int64_t* id = system_.InitialSlotEquip.Find(part)) Add(*id, true);
  }

 private:
  EquipSystem& system_;
  PlayerData& player_;
  const Dictionary<int64_t, Shared<ActorPart>> catalogue_;
};

void EquipSystem::InitEquipData() {
  Refill refill(*this);
  for (const auto& row : *LocalData().ArmorConfig) refill.Add(row->Id, IsEquipped(row->Id));
  for (const auto& row : *LocalData().WeaponConfig) refill.Add(row->Id, IsEquipped(row->Id));
  InitialSlotEquip = CurrentEquipped;
  UpdateEquipProps(false);
  GamePropSystem::Instance().DebugGameProps();
}

void EquipSystem::UpdateNetInfo(const Server::PlayerInfo& info) {
  PlayerData& player = *PlayerModel::LocalRecord();
  const Shared<ActorPart> lent = DailyWepaon ? player.Bag.GetActorPart(DailyWepaon->Id) : nullptr;
  const int64_t inHand = player.ActorData.GetPart(PartType::Weapon);

  MirrorBag(info);
  for (const auto& [part, id] : temporary_) player.EquipPart(id);
  UpdateEquipProps(true);

  // The server's bag also changes during the battle for which a weapon is lent.
  if (lent) player.AddActorPartToBag(lent);
  if (lent && lent->ItemID == inHand) player.EquipPart(inHand);
}

void EquipSystem::MirrorBag(RecordView record) {
  const auto& slots = OrEmpty(record.Slots().EquipSlots);
  Refill refill(*this);
  for (const auto& [slot, id] : slots) {
    if (id <= 0) {
      refill.WearStartingPiece(static_cast<PartType>(slot));
    } else if (const auto piece = PropSums::FindPiece(record, id); !piece || piece->Slot != slot) {
      Log::Error("The slot {0} names the piece {1}, which the bag does not have for it", slot, id);
    } else if (!record.LevelsOf(slot)) {
      Log::Error("The slot {0} of the piece {1} has no levels", slot, id);
    }
  }
  for (const auto& [id, armor] : record.Armors()) {
    if (armor) refill.Add(armor->Id, armor->Id >= 1 && slots.ValueOr(armor->ArmorType) == armor->Id);
  }
  for (const auto& [id, weapon] : record.Weapons()) {
    if (weapon) refill.Add(weapon->Id, weapon->Id >= 0 && slots.ValueOr(EQUIP_TYPE::WEAPON, -1) == weapon->Id);
  }
  for (const PartType part : InitialSlotEquip.Keys()) {
    if (!CurrentEquipped.Contains(part)) refill.WearStartingPiece(part);
  }
}

void EquipSystem::ClearData() {
  MapSuitIdToEquipIds.Clear();
  MapEquipPropTypeToValue.Clear();
  CurrentEquipped.Clear();
  InitialSlotEquip.Clear();
  CurrentBag.clear();
  DailyWepaon = nullptr;
  temporary_.Clear();
  untilBattleEnds_.Release();
}

bool EquipSystem::IsChange(PartType part, int64_t replaceId, bool isNet) const {
  return GetPartType(replaceId, isNet) == part && CurrentEquipped.ValueOr(part) != replaceId;
}

void EquipSystem::ResetEquip(PartType part, int64_t replaceId, bool isNet) {
  if (!IsChange(part, replaceId, isNet)) return;
  if (isNet) {
    EventManager::QueueEvent(NetworkEvent::ReplaceEquip(part, replaceId));
  } else {
    ReplaceEquip(part, replaceId, false);
  }
}

void EquipSystem::ReplaceEquip(PartType part, int64_t replaceId, bool isNet) {
  ReplaceEquipData(part, replaceId, isNet);
  EventManager::QueueEvent(ActorRefreshEvent(replaceId));
  EventManager::QueueEvent(UIUpdateEvent(UIEventType::oEquipUpdate));
}

void EquipSystem::ReplaceEquipData(PartType part, int64_t replaceId, bool isNet) {
  CurrentEquipped.Set(part, replaceId);
  UpdateEquipProps(isNet);
}

void EquipSystem::ReplaceTempEquip(int64_t replaceId, bool isNet, PartType part) {
  if (!IsChange(part, replaceId, isNet)) return;
  temporary_.Set(part, replaceId);
  UpdateEquipProps(isNet);
  untilBattleEnds_.Release();
  untilBattleEnds_.Listen<GameEndEvent>([this](const GameEndEvent&) { ReturnTempEquip(); });
  EventManager::QueueEvent(ActorRefreshEvent(replaceId));
}

void EquipSystem::ReturnTempEquip() {
  untilBattleEnds_.Release();
  if (temporary_.empty()) return;
  for (const PartType part : std::exchange(temporary_, {}).Keys()) {
    const int64_t worn = CurrentEquipped.ValueOr(part);
    PlayerModel::LocalRecord()->EquipPart(worn);
    EventManager::QueueEvent(ActorRefreshEvent(worn));
  }
  UpdateEquipProps(PlayerModel::IsNet());
}

void EquipSystem::UpdateEquipProps(bool isNet) {
  SetEquipPropData(isNet);
  SetEquipProp();
}

void EquipSystem::SetEquipPropData(bool isNet) {
  const auto worn = CurrentEquipped;
  for (const auto& [part, id] : temporary_) CurrentEquipped.Set(part, id);
  isNet ? EquipPropDataNet() : EquipPropDataLocal();
  CurrentEquipped = worn;
}

void EquipSystem::EquipPropDataNet() { MapEquipPropTypeToValue = SumsByRecord(RecordView::Current()); }
void EquipSystem::EquipPropDataLocal() { MapEquipPropTypeToValue = SumsByTables(); }

PropValues EquipSystem::SumsByRecord(RecordView record, EQUIP_TYPE excluded) const {
  PropValues sums;
  for (const auto& [part, id] : CurrentEquipped) {
    const std::optional<PropSums::Piece> piece = PropSums::FindPiece(record, id);
    if (!piece || piece->Slot == excluded) continue;
    if (const auto levels = record.LevelsOf(piece->Slot)) PropSums::AddPiece(sums, *piece, *levels);
  }
  return sums;
}

PropValues EquipSystem::SumsByTables(EQUIP_TYPE excluded) const {
  PropValues sums;
  const auto add = [&](const std::string& name, float value) {
    if (!name.empty()) sums[PropNameType{LocalData().PropTypeConfig->Get(name)}] += value;
  };
  for (const auto& [part, id] : CurrentEquipped) {
    const std::optional<EquipPropData> props = PropDataByTables(id);
    if (!props || static_cast<EQUIP_TYPE>(part) == excluded) continue;
    add(props->mainName, props->mainValue);
    add(props->subName, props->subValue);
  }
  return sums;
}

void EquipSystem::SetEquipProp() {
  for (const auto& [type, prop] : GamePropSystem::MapPropTypeToData) {
    prop->outsideTempValue -= std::exchange(prop->equipValue, 0);
  }
  for (const auto& [type, sum] : MapEquipPropTypeToValue) {
    const Shared<GameProp> prop = GamePropSystem::MapPropTypeToData.ValueOr(type);
    if (!prop) {
      Log::Error("The equipment names the property {0}, which there is not", type);
      continue;
    }
    const bool withBase =
        prop->unitType == PropUnitType::PercentageOnly && GamePropSystem::MapPrcentPropToValueProp.Contains(type);
    GamePropSystem::Instance().SetOutsideEquipProp(type, sum, 0, withBase, 0, 0);
  }
  const GameProp& attack = GamePropSystem::Prop(PropNameType::Attack);
  Log::Info("更新装备后攻击力为：{0}  装备值为{1}", attack.OutsideValue(), attack.equipValue);
}

bool EquipSystem::IsEquipped(int eId) const {
  const auto& armors = *LocalData().ArmorConfig;
  return armors.CheckKey(eId) ? armors.IsInitEquipped(eId) : LocalData().WeaponConfig->IsInitEquipped(eId);
}

PartType EquipSystem::GetPartType(int64_t id, bool isNet) const {
  if (isNet) {
    const RecordView record = RecordView::Current();
    if (const auto armor = record.Armors().ValueOr(id)) return static_cast<PartType>(armor->ArmorType);
    if (record.Weapons().Contains(id)) return PartType::Weapon;
  }
  const auto row = RowOf(*LocalData().ArmorConfig, id);
  return row ? GameHelper::MapNameToType().At(row->Part) : PartType::Weapon;
}

int64_t EquipSystem::GetSamePartEquipped(int64_t id, bool isNet) const {
  return CurrentEquipped.At(GetPartType(id, isNet));
}

EquipResData EquipSystem::GetEquipResData(int64_t id) const {
  EquipResData data = LookUp(id, ResDataByRecord, ResDataByTables);
  data.icon = GameUIHelper::GetPieceIcon(data.name);
  return data;
}

EquipPropData EquipSystem::GetEquipPropData(int64_t id) const { return LookUp(id, PropDataByRecord, PropDataByTables); }

Server::WEAPON_TYPE EquipSystem::GetCurrentEquippedWeaponType() const {
  if (!PlayerModel::IsNet()) return Server::WEAPON_TYPE::RIFLE;
  if (DailyWepaon) return DailyWepaon->WeaponType;
  const int64_t id = CurrentEquipped.ValueOr(PartType::Weapon);
  if (const auto weapon = RecordView::Current().Weapons().ValueOr(id)) return weapon->WeaponType;
  const auto starting = RowOf(*LocalData().WeaponConfig, id);
  return starting ? Server::WEAPON_TYPE{starting->Type} : Server::WEAPON_TYPE::RIFLE;
}

DESCRIBE(EquipResData) {
  using T = EquipResData;
  type.Fields<&T::name, &T::rank, &T::reqLv, &T::part, &T::quality, &T::icon>();
}

DESCRIBE(EquipPropData) {
  using T = EquipPropData;
  type.Fields<&T::mainName, &T::mainValue, &T::subName, &T::subValue>();
}

DESCRIBE(EquipSystem) {
  using T = EquipSystem;
  type.State<&T::MapSuitIdToEquipIds, &T::MapEquipPropTypeToValue, &T::CurrentEquipped, &T::InitialSlotEquip,
             &T::CurrentBag, &T::DailyWepaon>()
      .Methods<&T::InitEquipData, &T::UpdateNetInfo, &T::ClearData, &T::ResetEquip, &T::ReplaceEquip,
               &T::ReplaceEquipData, &T::ReplaceTempEquip, &T::ReturnTempEquip, &T::UpdateEquipProps,
               &T::SetEquipPropData, &T::EquipPropDataNet, &T::EquipPropDataLocal, &T::SetEquipProp, &T::IsEquipped,
               &T::GetPartType, &T::GetSamePartEquipped, &T::GetEquipResData, &T::GetEquipPropData,
               &T::GetCurrentEquippedWeaponType>();
}
