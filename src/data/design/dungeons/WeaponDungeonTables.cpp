/*
 * Names the data table behind each weapon dungeon class and adds a lookup of a difficulty by
 * instance and level. The first lookup fills an index from the rows, and later ones reuse it.
 */
#include "data/design/dungeons/WeaponDungeonTables.h"

#include "engine/base/types/Describe.h"

using namespace engine;

namespace Vantrel::Data::Table {

DESCRIBE(WeaponFragmentDungeonTable) {
  type.Inherits<KelvoTableBase>().Attribute(DataTableAttribute{"weapon_instance_config"});
}

void WeaponPuzzleDiffTable::Init() {
  MapIDToData.Fill(*this, [](const WeaponDungeonData& row) { return Ids{row.InstanceID, row.LevelNum}; });
}

// An index that is still empty is filled first, so callers need not call Init(). Once it has
// entries, this method does not refill it.
Shared<WeaponDungeonData> WeaponPuzzleDiffTable::GetWPLevelConfig(int instanceId, int levelNum) {
  if (MapIDToData.empty()) Init();
  return MapIDToData.Find({instanceId, levelNum});
}

DESCRIBE(WeaponPuzzleDiffTable) {
  type.Inherits<KelvoTableBase>()
      .Attribute(DataTableAttribute{"weapon_instance_difficulty_config"})
      .Methods<&WeaponPuzzleDiffTable::Init, &WeaponPuzzleDiffTable::GetWPLevelConfig>();
}

DESCRIBE(WeaponPuzzleLevelOrederTable) {
  type.Inherits<LevelOrderTable>().Attribute(DataTableAttribute{"Weapon_Instance_Level_Order"});
}

// Edits the rows themselves: "A1" becomes "Level_Instance_Weapon/A1" for every later reader.
void WeaponPuzzleLevelTable::RebuildMapPrefabName() {
  for (const Row& row : *this) row->MapPrefabName.insert(0, "Level_Instance_Weapon/");
}

DESCRIBE(WeaponPuzzleLevelTable) {
  type.Inherits<LevelTable>()
      .Attribute(DataTableAttribute{"Weapon_Instance_Level_Config"})
      .Methods<&WeaponPuzzleLevelTable::RebuildMapPrefabName>();
}

}  // namespace Vantrel::Data::Table
