#include "game/progress/equipment/MasterySystem.h"

#include "data/design/DataManager.h"
#include "data/design/chips/ChipTables.h"
#include "data/player/PlayerData.h"
#include "engine/base/Log.h"
#include "engine/base/types/Describe.h"
#include "framework/game/resources/Resources.h"
#include "net/game/messages/player/PlayerInfo.h"

using namespace engine;
using Vantrel::Data::LocalData;

void MasterySystem::UpdateNetInfo(const Internet::Data::PlayerInfo& info) {
  ClearData();
  for (const auto& [uid, chip] : RecordView(info).Chips()) {
    if (!chip) continue;
    if (!LocalData().MasteryConfig->CheckKey(chip->Code)) {
      Log::Error("The chip {0} has the code {1}, which the tables do not have", chip->Id, chip->Code);
      continue;
    }
    CurrentBag.Set(chip->Id, chip->Code);
    if (!MapIDToResData.Contains(chip->Code)) MapIDToResData.Add(chip->Code, InitMasteryResData(chip->Code));
  }
}

MasteryResData MasterySystem::InitMasteryResData(int id) const {
  const auto& table = *LocalData().MasteryConfig;
  const auto& row = *table[id];
  return {{row.Name, row.Level, MasteryType{row.Type}, MasteryQuality{row.Quality},
           GameHelper::LoadIconSprite(row.IconName)},
          table.GetAllDescription(id)};
}

void MasterySystem::ClearData() {
  RemoveAll();
  CurrentBag.Clear();
  MapIDToResData.Clear();
}

MasterySlot* MasterySystem::SlotHolding(int64_t uid) {
  const auto slot = std::ranges::find(CurrentEquipped, uid, &MasterySlot::Value);
  return slot == CurrentEquipped.end() ? nullptr : &*slot;
}

void MasterySystem::Install(int64_t uid) {
  MasterySlot* const empty = SlotHolding(MasterySlot::Empty);
  if (empty && !SlotHolding(uid)) empty->Value = uid;
}

void MasterySystem::Remove(int64_t uid) {
  if (MasterySlot* const slot = SlotHolding(uid)) slot->Value = MasterySlot::Empty;
}

void MasterySystem::RemoveAll() {
  for (MasterySlot& slot : CurrentEquipped) slot.Value = MasterySlot::Empty;
}

void MasterySystem::Reset(int pos, int64_t replaceId) { CurrentEquipped.at(pos).Value = replaceId; }

MasteryLvData MasterySystem::GetMasteryResData(int64_t uid, int lv) const {
  const MasteryResData* const data = MapIDToResData.Find(CurrentBag.At(uid));
  return data ? MasteryLvData{*data, data->description.at(lv - 1)} : MasteryLvData();
}

bool MasterySystem::IsMasteryClashedWithEquipped(int64_t uid) const {
  return TypeOfMastery(uid) != MasteryType::Other && !GetSameTypeMasteryPos(uid).empty();
}

bool MasterySystem::IsHaveUnlockedNullEquipped() const {
  return std::ranges::any_of(
      CurrentEquipped, [](const MasterySlot& slot) { return slot.Value < 0 && PlayerData::LocalLevel() >= slot.Key; });
}

std::vector<int> MasterySystem::GetSameTypeMasteryPos(int64_t uid) const {
  const MasteryType asked = TypeOfMastery(uid);
  std::vector<int> positions;
  for (int pos = 0; pos < std::ssize(CurrentEquipped); ++pos) {
    const int64_t held = CurrentEquipped[pos].Value;
    if (held >= 0 && TypeOfMastery(held) == asked) positions.push_back(pos);
  }
  return positions;
}

DESCRIBE(MasteryLooks) {
  using T = MasteryLooks;
  type.Fields<&T::name, &T::lv, &T::type, &T::quality, &T::icon>();
}

DESCRIBE(MasteryResData) { type.Inherits<MasteryLooks>().Fields<&MasteryResData::description>(); }
DESCRIBE(MasteryLvData) { type.Inherits<MasteryLooks>().Fields<&MasteryLvData::description>(); }
DESCRIBE(MasterySlot) { type.Fields<&MasterySlot::Key, &MasterySlot::Value>(); }

DESCRIBE(MasterySystem) {
  using T = MasterySystem;
  type.State<&T::CurrentEquipped, &T::CurrentBag, &T::MapIDToResData>()
      .Methods<&T::InitMasteryData, &T::UpdateNetInfo, &T::InitMasteryResData, &T::ClearData, &T::Install, &T::Remove,
               &T::RemoveAll, &T::Reset, &T::GetMasteryResData, &T::IsMasteryClashedWithEquipped,
               &T::IsHaveUnlockedNullEquipped, &T::GetSameTypeMasteryPos>();
}
