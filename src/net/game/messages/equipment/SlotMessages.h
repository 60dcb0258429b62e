#pragma once
// Requests name an item by its bag id, and are answered with the whole PlayerSlots.
#include "net/game/messages/equipment/ArmorMessages.h"
#include "net/game/messages/equipment/WeaponMessages.h"

namespace Internet::Data {

// A bonus for equipment slots that reach a common level.
struct EquipSlotLevelResonance : QuilletSerializable {
  int32_t CurResonanceEquipSlotLevel = 0;
  int32_t CurResonanceEquipSlotNum = 0;
  int32_t NextResonanceEquipSlotLevel = 0;
  int32_t NextResonanceEquipSlotNum = 0;

  DESCRIBED(EquipSlotLevelResonance)
};

// A bonus for worn armors that reach a common grade and quality.
struct ArmorEquipResonance : QuilletSerializable {
  int32_t CurResonanceOnArmorMinGrade = 0;
  int32_t CurResonanceOnArmorMinQuality = 0;
  int32_t CurResonanceOnArmorSlotNum = 0;
  int32_t NextResonanceOnArmorMinGrade = 0;
  int32_t NextResonanceOnArmorMinQuality = 0;
  int32_t NextResonanceOnArmorSlotNum = 0;

  DESCRIBED(ArmorEquipResonance)
};

// A chip list has a bag id for each unlocked slot, -1 where it is empty; slots beyond its end are locked.
struct PlayerSlots : QuilletSerializable {
  MapOf<EQUIP_TYPE, int64_t> EquipSlots;  // the bag id of what is equipped
  Shared<struct WeaponSlotStat> WeaponSlotStat;
  MapOf<EQUIP_TYPE, Shared<ArmorSlotStat>> ArmorSlotStats;
  int32_t MaxArmorSlotLevel = 0;
  Shared<struct EquipSlotLevelResonance> EquipSlotLevelResonance;
  Shared<struct ArmorEquipResonance> ArmorEquipResonance;
  ListOf<int64_t> MainBioChipSlots;
  ListOf<int64_t> SubBioChipSlots;

  DESCRIBED(PlayerSlots)
};

struct ReplaceEquip : QuilletSerializable {
  int64_t Id = 0;

  DESCRIBED(ReplaceEquip)
};

struct UpgradeSlot : QuilletSerializable {
  EQUIP_TYPE EquipType{};

  DESCRIBED(UpgradeSlot)
};

struct InstallBioChip : QuilletSerializable {
  int64_t Id = 0;
  BIO_CHIP_SLOT_TYPE BioChipSlotType{};
  int32_t SlotIndex = 0;

  DESCRIBED(InstallBioChip)
};

struct LoadSubBioChip : QuilletSerializable {
  int64_t Id = 0;

  DESCRIBED(LoadSubBioChip)
};

struct UnloadBioChip : QuilletSerializable {
  int64_t Id = 0;

  DESCRIBED(UnloadBioChip)
};

struct UnlockBioChipSlot : QuilletSerializable {
  BIO_CHIP_SLOT_TYPE BioChipSlotType{};

  DESCRIBED(UnlockBioChipSlot)
};

}  // namespace Internet::Data
