/*
 * Describes what the player has equipped, the bonuses derived from it, and the requests that
 * change it. PlayerSlots is the centre: it nests both resonance types along with the slot stats,
 * and the requests carry just enough to pick an item or a slot. The blocks follow the header and
 * not the message numbers, so look through the whole file before taking a new number.
 */
#include "net/game/messages/equipment/SlotMessages.h"

#include "engine/base/types/Describe.h"

namespace Internet::Data {

DESCRIBE(EquipSlotLevelResonance) {
  type.Inherits<QuilletSerializable>()
      .Message(12407)
      .Fields<&EquipSlotLevelResonance::CurResonanceEquipSlotLevel, &EquipSlotLevelResonance::CurResonanceEquipSlotNum,
              &EquipSlotLevelResonance::NextResonanceEquipSlotLevel,
              &EquipSlotLevelResonance::NextResonanceEquipSlotNum>();
}

DESCRIBE(ArmorEquipResonance) {
  type.Inherits<QuilletSerializable>()
      .Message(12408)
      .Fields<&ArmorEquipResonance::CurResonanceOnArmorMinGrade, &ArmorEquipResonance::CurResonanceOnArmorMinQuality,
              &ArmorEquipResonance::CurResonanceOnArmorSlotNum, &ArmorEquipResonance::NextResonanceOnArmorMinGrade,
              &ArmorEquipResonance::NextResonanceOnArmorMinQuality,
              &ArmorEquipResonance::NextResonanceOnArmorSlotNum>();
}

DESCRIBE(PlayerSlots) {
  type.Inherits<QuilletSerializable>()
      .Message(12400)
      .Fields<&PlayerSlots::EquipSlots, &PlayerSlots::WeaponSlotStat, &PlayerSlots::ArmorSlotStats,
              &PlayerSlots::MaxArmorSlotLevel, &PlayerSlots::EquipSlotLevelResonance, &PlayerSlots::ArmorEquipResonance,
              &PlayerSlots::MainBioChipSlots, &PlayerSlots::SubBioChipSlots>();
}

DESCRIBE(ReplaceEquip) { type.Inherits<QuilletSerializable>().Message(12401).Fields<&ReplaceEquip::Id>(); }

DESCRIBE(UpgradeSlot) { type.Inherits<QuilletSerializable>().Message(12404).Fields<&UpgradeSlot::EquipType>(); }

// The index alone would be ambiguous, because PlayerSlots keeps two chip lists and both count from
// 0; the slot type tells them apart.
DESCRIBE(InstallBioChip) {
  type.Inherits<QuilletSerializable>()
      .Message(12402)
      .Fields<&InstallBioChip::Id, &InstallBioChip::BioChipSlotType, &InstallBioChip::SlotIndex>();
}

DESCRIBE(LoadSubBioChip) { type.Inherits<QuilletSerializable>().Message(12403).Fields<&LoadSubBioChip::Id>(); }

DESCRIBE(UnloadBioChip) { type.Inherits<QuilletSerializable>().Message(12406).Fields<&UnloadBioChip::Id>(); }

// No index is sent: a chip list ends at its last unlocked slot, so a list of 2 entries can only
// grow at index 2.
DESCRIBE(UnlockBioChipSlot) {
  type.Inherits<QuilletSerializable>().Message(12405).Fields<&UnlockBioChipSlot::BioChipSlotType>();
}

}  // namespace Internet::Data
