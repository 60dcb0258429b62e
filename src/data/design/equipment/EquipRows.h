#pragma once
#include "data/design/DesignRow.h"

namespace Vantrel::Data::Model {

// The looks of a weapon or an armor piece, by its name.
struct ResourceData : DataModelBase {
  std::string Name;
  std::string IconName;
  std::string ModelName;
  int DesId = 0;
  std::string Animation;

  DESCRIBED(ResourceData)
};

// A set bonus of the worn armor.
struct ArmotResonanceData : DataModelBase {
  int ID = 0;
  int PartsNum = 0;
  int ArmorStep = 0;  // the lowest grade worn
  int Quality = 0;    // the lowest quality worn, 1 to 6
  int ValueHP = 0;
  int ValueAttack = 0;
  int ValueReduceDamage = 0;

  DESCRIBED(ArmotResonanceData)
};

// The bonus of the slots' resonance level.
struct EquipResonanceData : DataModelBase {
  int ID = 0;
  int PartsNum = 0;
  int PartsLv = 0;
  int ValueHP = 0;
  int ValueAttack = 0;
  int ValueReduceDamage = 0;

  DESCRIBED(EquipResonanceData)
};

// The older form of equipment, with numbers in place of words.
struct EquipData : DataModelBase {
  int Id = 0;
  int Rank = 0;
  int Quality = 0;
  int Part = 0;
  int SlotCount = 0;
  int LevelReq = 0;
  std::string Name;
  int MainStat = 0;
  int MainStatValue = 0;
  int SubStat = 0;
  float SubStatValue = 0;
  int SuitID = 0;
  int IsInitEquipped = 0;

  DESCRIBED(EquipData)
};

}  // namespace Vantrel::Data::Model
