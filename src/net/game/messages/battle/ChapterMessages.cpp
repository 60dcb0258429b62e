/*
 * Describes the messages for entering chapters and levels and for claiming rewards. ChapterState
 * is the shared centre: it holds the player's progress and comes back nested in other answers,
 * such as ChapterInfo and GetChapterLevelRewardResp. The ids skip 12603 and 12605, which belong to
 * the battle messages.
 */
#include "net/game/messages/battle/ChapterMessages.h"

#include "engine/base/types/Describe.h"

namespace Internet::Data {

// The maps have different keys (difficulty, chapter id, instance id or buff id), though most are
// int32_t to int32_t, so the compiler will not catch a mix-up.
DESCRIBE(ChapterState) {
  type.Inherits<QuilletSerializable>()
      .Message(12600)
      .Fields<&ChapterState::CurrentMaxMainChapterId, &ChapterState::CurrentMainChapterId,
              &ChapterState::CurrentMainChapterDifficulty, &ChapterState::CurrentChapterId,
              &ChapterState::CurrentLevelId, &ChapterState::CurrentLevelIdx, &ChapterState::UnlockChapterIds,
              &ChapterState::CompleteChapterIds, &ChapterState::ChapterProgress, &ChapterState::InstanceCount,
              &ChapterState::InstancePurchaseCount, &ChapterState::ChapterRewardLevelNode,
              &ChapterState::BattleArchives, &ChapterState::CurrentClientBattleStats, &ChapterState::BuffsOwned,
              &ChapterState::SpecifiedWeapon>();
}

DESCRIBE(GetChapterState) { type.Inherits<QuilletSerializable>().Message(12601); }

// Used for rooms in a run and, in ChapterInfo, for the skipped ones. Drops inside its two lists
// keep their place under DropEmpty even when empty, so indexes stay valid.
DESCRIBE(LevelInfo) {
  type.Inherits<QuilletSerializable>()
      .Message(12604)
      .Fields<&LevelInfo::LevelId, &LevelInfo::LevelIdx, &LevelInfo::LevelDrop, &LevelInfo::SummonMonsterDrops,
              &LevelInfo::MonsterDrops, &LevelInfo::InsideExp, &LevelInfo::NpcMap>();
}

DESCRIBE(EnterChapter) {
  type.Inherits<QuilletSerializable>()
      .Message(12602)
      .Fields<&EnterChapter::ChapterId, &EnterChapter::ContinueProgress, &EnterChapter::ReadArchive,
              &EnterChapter::OverLevel, &EnterChapter::Score>();
}

// ChapterInfo::ChapterState is the member, not the message type of the same name.
DESCRIBE(ChapterInfo) {
  type.Inherits<QuilletSerializable>().Message(12621).Fields<&ChapterInfo::OverLevels, &ChapterInfo::ChapterState>();
}

DESCRIBE(EnterLevel) { type.Inherits<QuilletSerializable>().Message(12606).Fields<&EnterLevel::LevelIdx>(); }

// LevelIdx names one reward, while Greedy asks for all that can be claimed.
DESCRIBE(GetChapterLevelReward) {
  type.Inherits<QuilletSerializable>()
      .Message(12609)
      .Fields<&GetChapterLevelReward::ChapterId, &GetChapterLevelReward::LevelIdx, &GetChapterLevelReward::Greedy,
              &GetChapterLevelReward::CourseType, &GetChapterLevelReward::InstanceType,
              &GetChapterLevelReward::Difficulty>();
}

DESCRIBE(GetChapterLevelRewardResp) {
  type.Inherits<QuilletSerializable>()
      .Message(12610)
      .Fields<&GetChapterLevelRewardResp::ChapterState, &GetChapterLevelRewardResp::Reward>();
}

// Has the same single field as GetWeaponForInstance; only the ids, 12607 and 12608, separate
// buying from fetching a weapon.
DESCRIBE(InstancePurchase) {
  type.Inherits<QuilletSerializable>().Message(12607).Fields<&InstancePurchase::InstanceId>();
}

DESCRIBE(GetWeaponForInstance) {
  type.Inherits<QuilletSerializable>().Message(12608).Fields<&GetWeaponForInstance::InstanceId>();
}

}  // namespace Internet::Data
