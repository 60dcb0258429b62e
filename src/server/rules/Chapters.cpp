// The chapters between runs: what is open, the rewards for rooms reached, and the boards.
#include "data/design/dungeons/EndlessTables.h"
#include "data/design/dungeons/NightmareTables.h"
#include "data/design/dungeons/WeaponDungeonTables.h"
#include "framework/game/values/Cells.h"
#include "server/rules/Course.h"
#include "server/rules/Rules.h"

namespace Server {
namespace {

constexpr int NotRanked = 100;

// The client reads a missing node as a claimed one, and would offer that of a room which the tables no longer have.
void AddProgress(const Turn& turn, const Course& course) {
  turn.Chapters().ChapterProgress->TryAdd(course.Id, 0);
  if (!course.Rooms) return;
  auto& nodes = (*turn.Chapters().ChapterRewardLevelNode)[course.Id].Ensure().Map.Ensure();
  const auto former = std::exchange(nodes, {});
  for (const auto& room : *course.Rooms) {
    if (room->ChapterId != course.Id || room->levelAchievementRewardGroup.empty()) continue;
    nodes.Set(room->Idx, former.ValueOr(room->Idx));
  }
}

// Of the nodes that are reached and not taken, those of the rooms asked for. False when there was none.
bool TakeRewards(const Turn& turn, const Course& course, const auto& isAsked, ItemAddInfo& goods) {
  const auto nodes = turn.Chapters().ChapterRewardLevelNode->ValueOr(course.Id);
  if (!nodes) return false;
  bool any = false;
  for (auto& [room, taken] : *nodes->Map) {
    const bool reached = room <= turn.Chapters().ChapterProgress->ValueOr(course.Id);
    if (taken || !reached || !isAsked(room)) continue;
    turn.AddGoods(course.Rooms->Get(course.Id, room)->levelAchievementRewardGroup, goods);
    any = taken = true;
  }
  return any;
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

void OpenChapters(const Turn& turn) {
  ChapterState& state = turn.Chapters();
  const auto isComplete = [&](int id) { return Has(state.CompleteChapterIds, id); };
  for (const Course& course : Course::All(turn)) {
    AddProgress(turn, course);
    const bool isMain = course.Kind == CHAPTER_TYPE::MAIN_CHAPTER;
    if (isMain) {
      state.CurrentMainChapterId->TryAdd(course.Difficulty, course.Id);
      state.CurrentMaxMainChapterId->TryAdd(course.Difficulty, course.Id);
    }
    const bool isOpen = Has(state.UnlockChapterIds, course.Id);
    if (isOpen || !std::ranges::all_of(GameHelper::Text1Split(course.Unlock), isComplete)) continue;
    state.UnlockChapterIds->push_back(course.Id);
    if (!isMain) continue;
    int& furthest = (*state.CurrentMaxMainChapterId)[course.Difficulty];
    furthest = std::max(furthest, course.Id);
  }
}

void BeginChapters(const Turn& turn) {
  OpenChapters(turn);
  ChapterState& state = turn.Chapters();
  state.CurrentMainChapterDifficulty = 1;
  state.CurrentChapterId = state.CurrentMainChapterId->At(1);
  state.SpecifiedWeapon = nullptr;
  turn.Player().BossFightInfo->Period = turn.Player().BossFightInfo->Difficulty = 1;
}

// Alone on the boards, a player who has a score is first. The corridor begins anew, and what it still owes is paid.
void CloseBoards(const Turn& turn) {
  if (EndlessProgress(turn) > 0) GiveFirstPlace(turn, *turn.Tables.EndlessBonusRankConfig);
  auto earned = Blank<ItemAddInfo>();
  const auto isAsked = [](int) { return true; };
  for (const Course& course : Course::All(turn)) {
    if (course.Kind != CHAPTER_TYPE::INFINITY_SPACE) continue;
    TakeRewards(turn, course, isAsked, earned);
    turn.Chapters().ChapterProgress->Remove(course.Id);
    turn.Chapters().ChapterRewardLevelNode->Remove(course.Id);
    AddProgress(turn, course);
  }
  turn.Give(earned);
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
  const auto isAsked = [&](int room) { return request.Greedy || room == request.LevelIdx; };
  bool claimed = false;
  for (const Course& course : Course::All(turn)) {
    if (request.ChapterId == 0 ? course.Kind != CHAPTER_TYPE::MAIN_CHAPTER : request.ChapterId != course.Id) continue;
    claimed |= TakeRewards(turn, course, isAsked, goods);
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
