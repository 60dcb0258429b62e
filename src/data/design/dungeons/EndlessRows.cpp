/*
 * Binds three endless mode row structs to their columns, with the text given where it differs from
 * the member's name.
 */
#include "data/design/dungeons/EndlessRows.h"

#include "engine/base/types/Describe.h"

namespace Vantrel::Data::Model {

// DifficultyID holds the ChapterId column and is the row's key; the pair of InstanceID and
// LevelNum is indexed separately by DungeonTable.
DESCRIBE(DungeonData) {
  type.Inherits<DataModelBase>()
      .Key<&DungeonData::DifficultyID>("ChapterId")
      .Columns<&DungeonData::InstanceID, &DungeonData::ChapterType, &DungeonData::LevelNum, &DungeonData::Unlock,
               &DungeonData::Length, &DungeonData::RewardGroup, &DungeonData::RewardIcon>();
}

// Bonus holds a reward text, although its column is called TimeID.
DESCRIBE(EndlessRankData) {
  type.Inherits<DataModelBase>()
      .Key<&EndlessRankData::Id>("ID")
      .Column<&EndlessRankData::Rank>("Ranking")
      .Column<&EndlessRankData::Bonus>("TimeID");
}

DESCRIBE(EndlessSkipLevelData) {
  type.Inherits<DataModelBase>()
      .Key<&EndlessSkipLevelData::Id>("Id")
      .Columns<&EndlessSkipLevelData::Standard, &EndlessSkipLevelData::LevelIdx>();
}

}  // namespace Vantrel::Data::Model
