#include "data/design/chapters/ChapterRows.h"

#include "engine/base/types/Describe.h"

namespace Vantrel::Data::Model {

DESCRIBE(ChapterData) {
  type.Inherits<DataModelBase>()
      .Key<&ChapterData::Id>("Chapter ID")
      .Columns<&ChapterData::ChapterPrefabName, &ChapterData::ChapterIcon, &ChapterData::ChapterNum>()
      .Column<&ChapterData::Name>("ChapterName")
      .Columns<&ChapterData::Difficulty, &ChapterData::ChapterType, &ChapterData::StaminaCost,
               &ChapterData::RewardGroup>()
      .Column<&ChapterData::UnlockChapterId>("Unlock")
      .Column<&ChapterData::LevelLength>("Length")
      .Columns<&ChapterData::RewardIcon, &ChapterData::FirstRewardIcon, &ChapterData::HangEarnings>();
}

DESCRIBE(LevelData) {
  type.Inherits<DataModelBase>()
      .Key<&LevelData::Id>("Id")
      .Column<&LevelData::MapPrefabName>("MapPrefab")
      .Column<&LevelData::WaveTime>("ArrivalTime")
      .Column<&LevelData::WaveMonsterID>("MonsterID")
      .Column<&LevelData::WavePos>("SpawnPos");
}

DESCRIBE(LevelOrderData) {
  type.Inherits<DataModelBase>()
      .Key<&LevelOrderData::Id>("Id")
      .Columns<&LevelOrderData::ChapterId>()
      .Column<&LevelOrderData::Idx>("LevelIdx")
      .Column<&LevelOrderData::LevelType>("type")
      .Column<&LevelOrderData::RandomLevelIDGroup>("RoomGroup")
      .Columns<&LevelOrderData::HpPercent, &LevelOrderData::AtkPercent, &LevelOrderData::InsideExp,
               &LevelOrderData::UserExp, &LevelOrderData::Gold, &LevelOrderData::levelAchievementRewardGroup,
               &LevelOrderData::DoorType>();
}

DESCRIBE(MonsterData) {
  type.Inherits<DataModelBase>()
      .Key<&MonsterData::Id>("Id")
      .Columns<&MonsterData::Name, &MonsterData::Type>()
      .Column<&MonsterData::MonsterPrefabName>("MonsterPrefab")
      .Column<&MonsterData::MonsterUI>("MonsterUi")
      .Columns<&MonsterData::Hp, &MonsterData::Atk, &MonsterData::MoveSpeed, &MonsterData::HitRecoverDef,
               &MonsterData::HitRecoverDuration, &MonsterData::Weight, &MonsterData::MonsterBgUi,
               &MonsterData::PreCachePack>();
}

}  // namespace Vantrel::Data::Model
