/*
 * Ties the members of two weapon dungeon rows to named columns and marks the key of each.
 */
#include "data/design/dungeons/WeaponDungeonRows.h"

#include "engine/base/types/Describe.h"

namespace Vantrel::Data::Model {

DESCRIBE(WeaponFragmentDungeonData) {
  type.Inherits<DataModelBase>()
      .Key<&WeaponFragmentDungeonData::ID>("ID")
      .Columns<&WeaponFragmentDungeonData::TimeID, &WeaponFragmentDungeonData::InstanceID,
               &WeaponFragmentDungeonData::WeaponID>();
}

// DifficultyID is the key but goes by "ChapterId", and LvLimit by "RestricLevel". The strings are
// the names used in the data, so renaming a member must leave them alone.
DESCRIBE(WeaponDungeonData) {
  type.Inherits<DataModelBase>()
      .Key<&WeaponDungeonData::DifficultyID>("ChapterId")
      .Columns<&WeaponDungeonData::InstanceID, &WeaponDungeonData::ChapterType, &WeaponDungeonData::LevelNum,
               &WeaponDungeonData::Unlock, &WeaponDungeonData::Length, &WeaponDungeonData::RewardGroup,
               &WeaponDungeonData::RewardIcon, &WeaponDungeonData::Suggest>()
      .Column<&WeaponDungeonData::LvLimit>("RestricLevel");
}

}  // namespace Vantrel::Data::Model
