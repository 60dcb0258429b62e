/*
 * Declares the weapon dungeon tables, two over their own rows and two built on the chapter tables.
 * The difficulty table also keeps an index for lookups by instance and level.
 */
#pragma once
#include "data/design/DesignTable.h"
#include "data/design/RowIndex.h"
#include "data/design/chapters/ChapterTables.h"
#include "data/design/dungeons/WeaponDungeonRows.h"

namespace Vantrel::Data::Table {

class WeaponFragmentDungeonTable : public KelvoTable<int, WeaponFragmentDungeonData> {
  DESCRIBED(WeaponFragmentDungeonTable)
};

class WeaponPuzzleDiffTable : public KelvoTable<int, WeaponDungeonData> {
 public:
  struct Ids {
    int InstanceID;
    int LevelNum;

    // Compares the instance first, then the level, so {3, 9} comes before {4, 1}.
    auto operator<=>(const Ids&) const = default;
  };

  // Empty until Init() or the first GetWPLevelConfig().
  RowIndex<Ids, WeaponDungeonData> MapIDToData;

  void Init();
  Row GetWPLevelConfig(int instanceId, int levelNum);

  DESCRIBED(WeaponPuzzleDiffTable)
};

class WeaponPuzzleLevelOrederTable : public LevelOrderTable {
  DESCRIBED(WeaponPuzzleLevelOrederTable)
};

class WeaponPuzzleLevelTable : public LevelTable {
 public:
  // Puts the dungeon's folder in front of each map's name, on every call.
  void RebuildMapPrefabName();

  DESCRIBED(WeaponPuzzleLevelTable)
};

}  // namespace Vantrel::Data::Table
