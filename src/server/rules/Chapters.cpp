// The chapters between runs: what is open, the rewards for rooms reached, and the boards.
#include "data/design/dungeons/EndlessTables.h"
#include "data/design/dungeons/NightmareTables.h"
#include "data/design/dungeons/WeaponDungeonTables.h"
#include "server/rules/Course.h"
#include "server/rules/Rules.h"

namespace Server {
namespace {

constexpr int NotRanked = 100;

// The client reads a missing node as a claimed one.
void ForgetProgress(const Turn& turn, const Course& course) {
  turn.Chapters().ChapterProgress->Set(course.Id, 0);
  if (!course.Rooms) return;
  for (const auto& room : *course.Rooms) {
    if (room->ChapterId != course.Id || room->levelAchievementRewardGroup.empty()) continue;
    (*turn.Chapters().ChapterRewardLevelNode)[course.Id].Ensure().Map.Ensure().Set(room->Idx, false);
  }
}

int EndlessProgress(const Turn& turn) {
  int rooms = 0;
  for (const auto& row : *turn.Tables.EndlessModeConfig)
    rooms = std::max(rooms, turn.Chapters().ChapterProgress->ValueOr(row->DifficultyID));
  return rooms;
}

void GiveFirstPlace(const Turn& turn, const auto& rewardsByRank) {
  if (const auto first = rewardsByRank.FindFirst([](const auto& row) { return row.Rank == 1; }))
    turn.Give(turn.Goods(first->Bonus));
}

}  // namespace

std::vector<Course> Course::All(const Turn& turn) {
  const Vantrel::Data::VantrelData& tables = turn.Tables;
  std::vector<Course> courses;
  for (const auto& row : *tables.ChapterConfig) {
    courses.push_back({row->Id, CHAPTER_TYPE::MAIN_CHAPTER, row->Difficulty, 0, row->LevelLength, row->UnlockChapterId,
                       0, row->StaminaCost, row->RewardGroup, tables.LevelOrderConfig.get(), tables.LevelConfig.get()});
  }
  for (const auto& row : *tables.WeaponPuzzleDiffConfig) {
    courses.push_back({row->DifficultyID, CHAPTER_TYPE::WEAPON_INSTANCE, row->LevelNum, row->InstanceID, row->Length,
                       row->Unlock, row->LvLimit, 0, row->RewardGroup, tables.WeaponPuzzleLevelOrederConfig.get(),
                       tables.WeaponPuzzleLevelConfig.get()});
  }
  for (const auto& row : *tables.EndlessModeConfig) {
    courses.push_back({row->DifficultyID, CHAPTER_TYPE::INFINITY_SPACE, row->LevelNum, row->InstanceID, row->Length,
                       row->Unlock, 0, 0, row->RewardGroup, tables.EndlessLevelOrderConfig.get(),
                       tables.EndlessLevelConfig.get()});
  }
  for (const auto& row : *tables.NightmareBossDifficultConfig) {
    courses.push_back({.Id = row->ChapterID,
                       .Kind = CHAPTER_TYPE::NIGHTMARE_BOSS,
                       .Difficulty = row->Difficult,
                       .InstanceId = row->InstanceID,
                       .LastRoom = 1,
                       .Unlock = row->Unlock,
                       .LevelNeeded = row->ReqLevel,
                       .OnlyLevel = row->LevelID});
  }
  return courses;
}

Course Course::Of(const Turn& turn, int chapterId) {
  const std::vector<Course> courses = All(turn);
  const auto found = std::ranges::find(courses, chapterId, &Course::Id);
  return found != courses.end() ? *found : throw Data::ERR_INVALID_PARAMS;
}

void BeginChapters(const Turn& turn) {
  ChapterState& state = turn.Chapters();
  for (const Course& course : Course::All(turn)) {
    ForgetProgress(turn, course);
    if (course.Unlock.empty()) state.UnlockChapterIds->push_back(course.Id);
    if (course.Kind != CHAPTER_TYPE::MAIN_CHAPTER) continue;
    state.CurrentMainChapterId->TryAdd(course.Difficulty, course.Id);
    state.CurrentMaxMainChapterId->TryAdd(course.Difficulty, course.Id);
  }
  state.CurrentMainChapterDifficulty = 1;
  state.CurrentChapterId = state.CurrentMainChapterId->At(1);
  state.SpecifiedWeapon = nullptr;
  turn.Player().BossFightInfo->Period = turn.Player().BossFightInfo->Difficulty = 1;
}

// Alone on the boards, a player who has a score is first.
void CloseBoards(const Turn& turn) {
  if (EndlessProgress(turn) > 0) GiveFirstPlace(turn, *turn.Tables.EndlessBonusRankConfig);
  for (const Course& course : Course::All(turn)) {
    if (course.Kind == CHAPTER_TYPE::INFINITY_SPACE) ForgetProgress(turn, course);
  }
  turn.Chapters().BattleArchives->Clear();
  turn.Saved.EndlessSeconds = 0;

  BossFightInfo& boss = *turn.Player().BossFightInfo;
  if (boss.Damage > 0) GiveFirstPlace(turn, *turn.Tables.NightmareBossRankRewardConfig);
  boss.LastPhase = std::exchange(boss.Phase, 0);
  boss.LastDamage = std::exchange(boss.Damage, 0);
}

ChapterState Serve(const Turn& turn, const GetChapterState&) { return turn.Chapters(); }

BossFightInfo Serve(const Turn& turn, const GetNightmareBossInfo&) { return *turn.Player().BossFightInfo; }

Weapon Serve(const Turn& turn, const GetWeaponForInstance& request) {
  const auto dungeon = turn.Tables.WeaponFragmentDungeonConfig->FindFirst(
      [&](const auto& row) { return row.InstanceID == request.InstanceId; });
  return *NewWeapon(turn, Found(dungeon, Data::ERR_INVALID_PARAMS).WeaponID);
}

// Chapter 0 stands for all main chapters.
GetChapterLevelRewardResp Serve(const Turn& turn, const GetChapterLevelReward& request) {
  auto goods = Blank<ItemAddInfo>();
  bool claimed = false;
  for (const auto& [chapterId, nodes] : *turn.Chapters().ChapterRewardLevelNode) {
    const Course course = Course::Of(turn, chapterId);
    if (request.ChapterId == 0 ? course.Kind != CHAPTER_TYPE::MAIN_CHAPTER : request.ChapterId != chapterId) continue;
    for (auto& [room, taken] : *nodes->Map) {
      const bool reached = room <= turn.Chapters().ChapterProgress->ValueOr(chapterId);
      if (taken || !reached || (!request.Greedy && room != request.LevelIdx)) continue;
      turn.AddGoods(course.Rooms->Get(chapterId, room)->levelAchievementRewardGroup, goods);
      claimed = taken = true;
    }
  }
  Require(claimed, Data::ERR_OPERATION_FORBIDDEN);
  GetChapterLevelRewardResp answer;
  answer.Reward = engine::Share(turn.Give(goods));
  answer.ChapterState = turn.Player().ChapterState;
  return answer;
}

RankPage Serve(const Turn& turn, const GetRankPage& request) {
  auto page = Blank<RankPage>();
  RankRecord& own = *page.SelfRankRecord;
  own.RankType = request.RankType;
  InfinityRankRecord& endless = *own.InfinityRankRecord;
  NightmareBossRankRecord& nightmare = *own.NightmareBossRankRecord;
  endless.Username = nightmare.Username = turn.Player().PlayerBase->Nickname;
  endless.Progress = EndlessProgress(turn);
  endless.TimeSpendSec = turn.Saved.EndlessSeconds;
  nightmare.Damage = turn.Player().BossFightInfo->Damage;

  const bool hasScore = (request.RankType == RANK_TYPE::INFINITY_ ? endless.Progress : nightmare.Damage) > 0;
  endless.Rank = nightmare.Rank = hasScore ? 0 : NotRanked;
  if (hasScore) page.RankRecords->push_back(page.SelfRankRecord);
  // The endless board takes a record with a name for a place on it.
  if (endless.Progress == 0) endless.Username = "";
  return page;
}

}  // namespace Server
