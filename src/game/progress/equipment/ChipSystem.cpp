#include "game/progress/equipment/ChipSystem.h"

#include <map>

#include "data/design/DataManager.h"
#include "data/design/chips/ChipTables.h"
#include "engine/base/Log.h"
#include "engine/base/types/Describe.h"
#include "framework/game/extensions/Containers.h"
#include "game/progress/equipment/UpgradeRules.h"
#include "game/progress/reddots/StateCodeSystem.h"
#include "net/game/messages/player/PlayerInfo.h"

using namespace engine;
using namespace Internet::Data;

namespace {

Shared<BioChip> FindInstalled(RecordView record, int64_t id) {
  if (id == ChipSystem::EmptySlot) return nullptr;
  const Shared<BioChip> chip = record.Chips().ValueOr(id);
  if (!chip) Log::Error("A slot names the chip {0}, which the bag does not have", id);
  return chip;
}

bool CanGainStar(const BioChip& chip) {
  const UpgradeRules rules = UpgradeRules::Current();
  const std::optional<UpgradePrice> price = rules.StarPrice(chip);
  return price && rules.CanPay(UpgradePrice{.Items = price->Items}) &&
         Vantrel::Data::LocalData().ChipStarDatas->GetIsUnLockByLv(chip.Code, chip.StarNum);
}

}  // namespace

void ChipSystem::UpdateNetInfo(const Shared<PlayerInfo>& playerInfo) {
  InitChipPropData(playerInfo);
  InitChipSlotData();
  InitChipBagData();
}

void ChipSystem::InitChipPropData(const Shared<PlayerInfo>& playerInfo) {
  UninstallAll();
  const RecordView record = playerInfo ? RecordView(*playerInfo) : RecordView::Current();
  for (const auto& slots : {record.Slots().MainBioChipSlots, record.Slots().SubBioChipSlots}) {
    for (const int64_t id : OrEmpty(slots)) Install(record, id);
  }
}

void ChipSystem::InitChipSlotData() {
  const std::vector<int64_t>& open = OrEmpty(RecordView::Current().Slots().MainBioChipSlots);
  MapSlotLockData.Clear();
  for (int i = 0; i < MainSlotCount; ++i) MapSlotLockData.Add(i, i < std::ssize(open) ? open[i] : LockedSlot);
}

void ChipSystem::InitChipBagData() {
  HasUnInstallChip =
      std::ranges::any_of(ChipBag(), [](const auto& entry) { return entry.second && entry.second->OnSlot == 0; });
}

void ChipSystem::ClearData() {
  UninstallAll();
  MapSlotLockData.Clear();
  HasUnInstallChip = false;
}

void ChipSystem::InstallChip(int64_t id) {
  if (const Shared<BioChip> chip = FindInstalled(RecordView::Current(), id)) AddProps(*chip);
}

void ChipSystem::Install(RecordView record, int64_t id) {
  const Shared<BioChip> chip = FindInstalled(record, id);
  if (chip && BuffMainSlotChipIdToData.TryAdd(id, chip)) AddProps(*chip);
}

void ChipSystem::AddProps(const BioChip& chip) {
  for (const Shared<PropInfo>& info : OrEmpty(chip.Props)) {
    if (!info) continue;
    if (const Shared<GameProp> prop = GamePropSystem::MapPropTypeToData.ValueOr(PropNameType{info->PropType})) {
      prop->outsideTempValue += info->BaseValue;
      mPropNameTypeList[prop->nameType] += info->BaseValue;
    } else {
      Log::Error("The chip {0} names the property {1}, which there is not", chip.Id, info->PropType);
    }
  }
}

void ChipSystem::UninstallChip(const Shared<BioChip>& chipData) {
  for (const Shared<PropInfo>& info : OrEmpty(OrEmpty(chipData).Props)) {
    const Shared<GameProp> prop = GamePropSystem::MapPropTypeToData.ValueOr(PropNameType{OrEmpty(info).PropType});
    if (!prop) continue;
    prop->outsideTempValue -= info->BaseValue;
    ExtensionMethods::RemoveOrMinusValue(mPropNameTypeList, prop->nameType, info->BaseValue);
  }
}

void ChipSystem::UninstallAll() {
  for (const auto& [id, chip] : BuffMainSlotChipIdToData) UninstallChip(chip);
  BuffMainSlotChipIdToData.Clear();
  mPropNameTypeList.Clear();
}

void ChipSystem::UpdateChip(int64_t id) {
  const Shared<BioChip> former = BuffMainSlotChipIdToData.ValueOr(id);
  if (!former) return;
  UninstallChip(former);
  BuffMainSlotChipIdToData.Remove(id);
  Install(RecordView::Current(), id);
}

void ChipSystem::StateCodeUpdateMainSlotInstallable() const {
  std::vector<int> slots;
  for (const auto& [index, id] : MapSlotLockData) {
    if (HasUnInstallChip && id == EmptySlot) slots.push_back(index);
  }
  StateCodeSystem::Instance().UpdateStateByList(StateCode::SystemAvailable_Chip_Terminal_Slot_Installable, slots);
}

void ChipSystem::StateCodeUpdateChipUpgradeable() const {
  std::map<std::pair<int, int>, bool> verdicts;  // by code and star
  std::vector<int64_t> ids;
  for (const auto& [id, chip] : ChipBag()) {
    if (!chip) continue;
    const auto [verdict, isNew] = verdicts.try_emplace({chip->Code, chip->StarNum});
    if (isNew) verdict->second = CanGainStar(*chip);
    if (verdict->second) ids.push_back(chip->Id);
  }
  StateCodeSystem::Instance().UpdateStateByList(StateCode::SystemAvailable_Chip_Upgradeable, ids);
}

void ChipSystem::StateCodeUpdateChipMainSlotAccessable() const {
  const std::vector<bool>& isNew =
      OrEmpty(OrEmpty(OrEmpty(RecordView::Current()->HintState).BioChipMainSlotHintState).Data);
  std::vector<int> slots;
  for (int i = 0; i < std::ssize(isNew); ++i) {
    if (isNew[i]) slots.push_back(i);
  }
  StateCodeSystem::Instance().UpdateStateByList(StateCode::SystemAccess_Chip_Terminal_Slot, slots);
}

DESCRIBE(ChipSystem) {
  using T = ChipSystem;
  type.State<&T::HasUnInstallChip, &T::BuffMainSlotChipIdToData, &T::mPropNameTypeList, &T::MapSlotLockData>()
      .Properties<&T::ChipBag>()
      .Methods<&T::InitChipData, &T::UpdateNetInfo, &T::InitChipPropData, &T::InitChipSlotData, &T::InitChipBagData,
               &T::ClearData, &T::InstallChip, &T::UninstallChip, &T::UpdateChip,
               &T::StateCodeUpdateMainSlotInstallable, &T::StateCodeUpdateChipUpgradeable,
               &T::StateCodeUpdateChipMainSlotAccessable>();
}
