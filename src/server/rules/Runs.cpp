// A run: entering it, its rooms and buffs, its archive and its end.
#include <map>

#include "data/design/buffs/BuffTables.h"
#include "data/design/buffs/BuffWeightTables.h"
#include "data/design/chapters/ChallengeTables.h"
#include "data/design/dungeons/EndlessTables.h"
#include "data/design/dungeons/NightmareTables.h"
#include "data/design/dungeons/WeaponDungeonTables.h"
#include "data/design/equipment/WeaponTables.h"
#include "data/design/settings/SettingTables.h"
#include "engine/base/text/Parse.h"
#include "framework/game/values/Cells.h"
#include "game/progress/chapters/NextNightmare.h"
#include "server/rules/Course.h"
#include "server/rules/Rules.h"

using namespace std::chrono_literals;
using engine::Share;
using GameHelper::Text1Split;
using Vantrel::Data::Table::OrBlank;

namespace Server {
namespace {

// Two of them pay for an active skill. They are used up in the battle, and never reach the bag.
constexpr int EnergyBlock = 6, EnergyOfARoom = 2, SummonsWithEnergy = 30;

// What a player's first run brings, however it ends: the client's guide begins with it.
constexpr std::string_view FirstSpoils = "60:202001:1";

Course RunningCourse(const Turn& turn) {
  Require(turn.Saved.IsRunning, Data::ERR_OPERATION_FORBIDDEN);
  return Course::Of(turn, turn.Chapters().CurrentChapterId);
}

int SecondsOfRun(const Turn& turn) { return static_cast<int>((turn.Now - turn.Saved.RunStart) / 1s); }

void UseInstanceRun(const Turn& turn, int instanceId) {
  turn.Need(BUSINESS_MOD::CHALLENGE);
  const auto& instance = Found(turn.Tables.ChallengeConfig->GetInfo(instanceId), Data::ERR_CONFIG_NOT_FOUND);
  Require(turn.Level() >= instance.LV, Data::ERR_PLAYER_LEVEL_LIMITED);
  const auto& times = OrBlank(turn.Tables.TimeConfig->GetInfo(instance.TimeCfgID));
  if (times.TimeParseType == "days_of_week")
    Require(std::ranges::count(Text1Split(times.TimeValue), (turn.Now - DayBegins).DayOfWeek()) > 0,
            Data::ERR_OUT_OF_TIME_RANGE);
  Require(++(*turn.Chapters().InstanceCount)[instanceId] <= instance.DailyCount, Data::ERR_NEED_PURCHASE);
}

void PayForRun(const Turn& turn, const Course& course) {
  ChapterState& state = turn.Chapters();
  Require(Has(state.UnlockChapterIds, course.Id), Data::ERR_UNLOCK_CHAPTER);
  turn.Pay(UpgradePrice{course.LevelNeeded, {{static_cast<int>(ITEM_TYPE::STAMINA), course.Stamina}}});
  if (course.Kind == CHAPTER_TYPE::MAIN_CHAPTER) {
    state.CurrentMainChapterDifficulty = course.Difficulty;
    state.CurrentMainChapterId->Set(course.Difficulty, course.Id);
    turn.Count(EVENT_TYPE::CHALLENGE_MAIN_CHAPTER_COUNT);
  } else {
    UseInstanceRun(turn, course.InstanceId);
  }
  if (course.Kind == CHAPTER_TYPE::WEAPON_INSTANCE) turn.Count(EVENT_TYPE::CHALLENGE_WEAPON_INSTANCE_COUNT);
}

void BeginRun(const Turn& turn, const Course& course) {
  ChapterState& state = turn.Chapters();
  state.CurrentChapterId = course.Id;
  state.CurrentLevelIdx = course.Rooms ? 0 : 1;
  turn.Saved.IsRunning = true;
  turn.Saved.HasFought = false;
  turn.Saved.RunSeconds = 0;
  const bool isFirst = std::exchange(turn.Saved.RunStart, turn.Now) == DateTime();
  turn.Saved.Earned = Share(isFirst ? turn.Gifts(FirstSpoils) : Blank<ItemAddInfo>());
  turn.Saved.Result = nullptr;
}

void RestoreArchive(const Turn& turn) {
  ChapterState& state = turn.Chapters();
  const BattleArchive& archive =
      Found(state.BattleArchives->ValueOr(state.CurrentChapterId), Data::ERR_ARCHIVE_NOT_FOUND);
  state.CurrentLevelIdx = archive.LevelIdx;
  state.BuffsOwned = Share(*archive.BuffsOwned);
  state.CurrentClientBattleStats = archive.ClientBattleStats;
  turn.Saved.RunSeconds = archive.TimeSpendSec;
}

// "level:weight|...", in which a weight that is left out is 1.
int DrawLevel(const Turn& turn, const std::string& group) {
  std::vector<int> levels;
  std::vector<float> weights;
  for (const std::string& entry : engine::Text::Split(group, "|")) {
    const std::vector<std::string> parts = engine::Text::Split(entry, ":");
    const std::optional<int> level = engine::TryParse<int>(parts[0]);
    if (!level) continue;
    levels.push_back(*level);
    weights.push_back(parts.size() > 1 ? engine::TryParse<float>(parts[1]).value_or(1) : 1);
  }
  return levels[turn.Pick(weights)];
}

// The client only passes through room 0, and through the saved room that a run begins in, and reports them won.
bool IsWithoutFight(const Turn& turn, const Course& course, int index) {
  const auto archive = turn.Chapters().BattleArchives->ValueOr(course.Id);
  return index == 0 || (archive && archive->LevelIdx == index);
}

LevelInfo NewRoom(const Turn& turn, const Course& course, int index) {
  auto room = Blank<LevelInfo>();
  room.LevelIdx = index;
  room.LevelId = course.OnlyLevel;
  for (int summon = 0; summon < SummonsWithEnergy; ++summon)
    room.SummonMonsterDrops->emplace_back(Share(Blank<ItemAddInfo>()))->Items->Set(EnergyBlock, 1);
  if (!course.Rooms) return room;
  const auto row = course.Rooms->Get(course.Id, index);
  room.LevelId = DrawLevel(turn, row->RandomLevelIDGroup);
  room.InsideExp = row->InsideExp;
  if (IsWithoutFight(turn, course, index)) return room;
  room.LevelDrop->Items->Set(EnergyBlock, EnergyOfARoom);
  turn.AddGoods(GOODS::ITEM, static_cast<int>(ITEM_TYPE::COIN), row->Gold, *room.LevelDrop);
  turn.AddGoods(GOODS::ITEM, static_cast<int>(ITEM_TYPE::EXP), row->UserExp, *room.LevelDrop);
  if (index == course.LastRoom)
    turn.AddDraw(course.RewardGroup, *room.MonsterDrops->emplace_back(Share(Blank<ItemAddInfo>())));
  return room;
}

void CountKills(const Turn& turn, const Course& course, int levelId) {
  if (!course.Levels) return;
  for (const std::vector<int>& wave : GameHelper::Text2Split(course.Levels->GetInfo(levelId)->WaveMonsterID)) {
    for (const int monster : wave) turn.Count(EVENT_TYPE::KILL_MONSTER_ID_COUNT, 1, monster);
  }
}

void ClearRoom(const Turn& turn, const Course& course, BattleResult& result) {
  const Shared<LevelInfo> room = std::exchange(turn.Saved.Room, nullptr);
  turn.Chapters().CurrentLevelIdx = room->LevelIdx + 1;
  turn.Saved.RunSeconds = SecondsOfRun(turn);
  if (IsWithoutFight(turn, course, room->LevelIdx)) return;
  Merge(*room->LevelDrop, *turn.Saved.Earned);
  for (const Shared<ItemAddInfo>& drop : *room->MonsterDrops) Merge(*drop, *turn.Saved.Earned);
  turn.Saved.Earned->Items->Remove(EnergyBlock);
  turn.Count(EVENT_TYPE::COMPLETE_LEVEL_COUNT);
  CountKills(turn, course, room->LevelId);

  int& best = (*turn.Chapters().ChapterProgress)[course.Id];
  const bool isRecord = std::pair(room->LevelIdx, -turn.Saved.RunSeconds) > std::pair(best, -turn.Saved.EndlessSeconds);
  best = std::max(best, room->LevelIdx);
  if (course.Kind != CHAPTER_TYPE::INFINITY_SPACE || !isRecord) return;
  turn.Saved.EndlessSeconds = turn.Saved.RunSeconds;
  result.InfinityUpdate = true;
}

void OfferNextNightmare(const Turn& turn, int stage) {
  BossFightInfo& boss = *turn.Player().BossFightInfo;
  const auto next = NextNightmare::After(boss, turn.Tables);
  const bool isOpen = next && stage >= next->Phase && turn.Level() >= next->PlayerLevel &&
                      Has(turn.Chapters().UnlockChapterIds, next->ChapterId);
  if (isOpen) boss.Difficulty = next->Difficulty;
}

void ScoreNightmare(const Turn& turn, const Course& course, const BattleEnd& report, BattleResult& result) {
  for (const auto& phase : *turn.Tables.NightmareBossBattlePhaseConfig) {
    if (phase->Difficult == course.Difficulty && phase->Phase <= report.NightmareBossStage)
      turn.AddGoods(phase->LootGroup, *turn.Saved.Earned);
  }
  BossFightInfo& best = *turn.Player().BossFightInfo;
  if (course.Difficulty == best.Difficulty) OfferNextNightmare(turn, report.NightmareBossStage);
  result.PhaseUpdate = report.NightmareBossStage > best.Phase;
  best.Phase = std::max(best.Phase, report.NightmareBossStage);
  best.Damage = std::max(best.Damage, report.NightmareBossDamage);
}

// True the first time.
bool Complete(const Turn& turn, const Course& course) {
  ChapterState& state = turn.Chapters();
  if (course.Kind == CHAPTER_TYPE::MAIN_CHAPTER) turn.Count(EVENT_TYPE::COMPLETE_MAIN_CHAPTER_COUNT);
  if (Has(state.CompleteChapterIds, course.Id)) return false;
  state.CompleteChapterIds->push_back(course.Id);
  OpenChapters(turn);
  return true;
}

// Pays the cleared rooms. Nothing without a run.
ItemAddInfo EndRun(const Turn& turn) {
  if (!std::exchange(turn.Saved.IsRunning, false)) return Blank<ItemAddInfo>();
  ChapterState& state = turn.Chapters();
  state.CurrentLevelIdx = state.CurrentLevelId = 0;
  state.BuffsOwned->Clear();
  state.CurrentClientBattleStats = Blank<ChapterState>().CurrentClientBattleStats;
  turn.Saved.Room = nullptr;
  return turn.Give(*std::exchange(turn.Saved.Earned, nullptr));
}

// A saved run goes on with its own, whatever is worn by now.
int64_t OwnWeaponInHand(const Turn& turn, const Course& course) {
  const auto archive = turn.Chapters().BattleArchives->ValueOr(course.Id);
  return archive ? archive->WeaponId : turn.Slots().EquipSlots->At(EQUIP_TYPE::WEAPON);
}

// A buff for one kind of weapon is offered only with that kind in hand.
bool SuitsWeapon(const Turn& turn, const Course& course, BUFF_TYPE type) {
  static const std::map<BUFF_TYPE, WEAPON_TYPE> weaponsOfBuffs = {{BUFF_TYPE::RIFLE, WEAPON_TYPE::RIFLE},
                                                                  {BUFF_TYPE::LASER, WEAPON_TYPE::LASER},
                                                                  {BUFF_TYPE::CANNON, WEAPON_TYPE::CANNON},
                                                                  {BUFF_TYPE::EJECTOR, WEAPON_TYPE::EJECTOR}};
  if (!weaponsOfBuffs.contains(type)) return true;
  const auto loan = turn.Tables.WeaponFragmentDungeonConfig->FindFirst(
      [&](const auto& row) { return row.InstanceID == course.InstanceId; });
  const int code = loan ? loan->WeaponID : turn.Bag().Weapons->At(OwnWeaponInHand(turn, course))->Code;
  return WEAPON_TYPE{turn.Tables.WeaponConfig->GetInfo(code)->Type} == weaponsOfBuffs.at(type);
}

// Distinct ones; fewer when the chapter has no more. `types` limits them unless it is empty.
BuffList Offer(const Turn& turn, int count, const engine::Dictionary<int32_t, bool>& types) {
  const Course course = RunningCourse(turn);
  const Vantrel::Data::Table::BuffWeightTableA& rates = course.Kind == CHAPTER_TYPE::WEAPON_INSTANCE
                                                            ? *turn.Tables.BuffWeightTableWPChallenge
                                                            : *turn.Tables.BuffWeightAConfig;
  const Vantrel::Data::Table::BuffBaseTable& buffs = *turn.Tables.BuffBaseConfig;
  const auto isHeld = [&](int id) { return turn.Chapters().BuffsOwned->Contains(id); };
  std::vector<int> ids;
  std::vector<float> weights;
  for (const auto& rate : rates) {
    const auto& buff = OrBlank(buffs.GetInfo(rate->BuffID));
    const float weight = buff.BaseWeight * rate->WeightRate;
    if (rate->ChapterID != course.Id || weight <= 0 || !(types.empty() || types.Contains(buff.Type))) continue;
    if (!buffs.MayBeTaken(buff.Id, isHeld) || !SuitsWeapon(turn, course, BUFF_TYPE{buff.Type})) continue;
    ids.push_back(buff.Id);
    weights.push_back(weight);
  }
  if (ids.empty()) engine::Log::Warning("The chapter {0} has no buff to offer", course.Id);
  auto offer = Blank<BuffList>();
  while (std::ssize(*offer.Buffs) < std::min<ptrdiff_t>(count, std::ssize(ids))) {
    const size_t drawn = turn.Pick(weights);
    weights[drawn] = 0;
    offer.Buffs->push_back(ids[drawn]);
  }
  return offer;
}

BattleResult Judge(const Turn& turn, const BattleEnd& report) {
  const Course course = RunningCourse(turn);
  Require(turn.Saved.Room || !report.Succeed || turn.ForgivesRepeats, Data::ERR_OPERATION_FORBIDDEN);
  auto result = Blank<BattleResult>();
  turn.Chapters().CurrentClientBattleStats = Share(OrEmpty(report.ClientBattleStats));
  if (report.Succeed && turn.Saved.Room) ClearRoom(turn, course, result);

  const bool won = turn.Chapters().CurrentLevelIdx > course.LastRoom;
  result.ChapterFinished = won || !report.Succeed;
  if (result.ChapterFinished) {
    if (course.Kind == CHAPTER_TYPE::NIGHTMARE_BOSS) ScoreNightmare(turn, course, report, result);
    result.IsFirstComplete = won && Complete(turn, course);
    result.InfinityCurTimeSpendSec = SecondsOfRun(turn);
    *result.Drops = EndRun(turn);
    Derive(turn);
    turn.Saved.Result = Share(result);
  }
  return result;
}

}  // namespace

ChapterInfo Serve(const Turn& turn, const EnterChapter& request) {
  const Course course = Course::Of(turn, request.ChapterId);
  const bool isSame = turn.Saved.IsRunning && turn.Chapters().CurrentChapterId == course.Id;
  if (!isSame || !request.ContinueProgress) {
    EndRun(turn);
    // A start that the line has cut short is paid for already.
    if (!isSame || turn.Saved.HasFought || !turn.ForgivesRepeats) PayForRun(turn, course);
    BeginRun(turn, course);
    if (request.ReadArchive) RestoreArchive(turn);
  }
  turn.Saved.RunStart = turn.Now - turn.Saved.RunSeconds * 1s;
  auto answer = Blank<ChapterInfo>();
  answer.ChapterState = turn.Player().ChapterState;
  return answer;
}

LevelInfo Serve(const Turn& turn, const EnterLevel& request) {
  const Course course = RunningCourse(turn);
  ChapterState& state = turn.Chapters();
  const int index = request.LevelIdx != 0 ? request.LevelIdx : state.CurrentLevelIdx;
  Require(index >= 0 && index <= course.LastRoom, Data::ERR_INDEX_OUT_OF_RANGE);
  Shared<LevelInfo>& room = turn.Saved.Room;
  const bool isKnown = room && (!course.Levels || course.Levels->CheckKey(room->LevelId));
  if (!isKnown || room->LevelIdx != index) room = Share(NewRoom(turn, course, index));
  state.CurrentLevelIdx = index;
  state.CurrentLevelId = room->LevelId;
  if (index > 0) turn.Saved.HasFought = true;
  return *room;
}

// A won report counts once for the room that was entered, however often it comes, and so does the last one of a run.
BattleResult Serve(const Turn& turn, const BattleEnd& report) {
  const bool isRepeated = turn.ForgivesRepeats && !turn.Saved.IsRunning && turn.Saved.Result;
  BattleResult result = isRepeated ? *turn.Saved.Result : Judge(turn, report);
  result.ChapterState = turn.Player().ChapterState;
  result.BossFightInfo = turn.Player().BossFightInfo;
  result.PlayerLevel = turn.Level();
  return result;
}

ChapterState Serve(const Turn& turn, const BattleClear&) {
  EndRun(turn);
  return turn.Chapters();
}

BuffList Serve(const Turn& turn, const GetBuffList& request) {
  return Offer(turn, request.BuffListLen, OrEmpty(request.BuffTypeSetTrait));
}

BuffList Serve(const Turn& turn, const PickPushBuff& request) {
  const BuffList drawn = Offer(turn, 1, OrEmpty(request.BuffTypeSetTrait));
  for (const int id : *drawn.Buffs) ++(*turn.Chapters().BuffsOwned)[id];
  return drawn;
}

RespPushBuff Serve(const Turn& turn, const PushBuff& request) {
  RunningCourse(turn);
  Require(turn.Tables.BuffBaseConfig->CheckKey(request.BuffId), Data::ERR_INVALID_PARAMS);
  ++(*turn.Chapters().BuffsOwned)[request.BuffId];
  return Blank<RespPushBuff>();
}

// Of the room that was reported won last. The run may have gone on into the next one.
BattleArchive Serve(const Turn& turn, const SetBattleArchive& request) {
  const Course course = RunningCourse(turn);
  const ChapterState& state = turn.Chapters();
  Require(course.Kind == CHAPTER_TYPE::INFINITY_SPACE && state.CurrentLevelIdx > 1, Data::ERR_OPERATION_FORBIDDEN);
  const int64_t weapon = OwnWeaponInHand(turn, course);
  BattleArchive& archive = (*state.BattleArchives)[course.Id].Ensure();
  archive.CourseId = course.Id;
  archive.LevelIdx = state.CurrentLevelIdx - 1;
  archive.LevelId = state.CurrentLevelId;
  archive.BuffsOwned = Share(*state.BuffsOwned);
  archive.WeaponId = weapon;
  archive.TimeSpendSec = SecondsOfRun(turn);
  archive.ClientBattleStats = Share(OrEmpty(request.ClientBattleStats));
  return archive;
}

CommonResp Serve(const Turn& turn, const ClearBattleArchive& request) {
  Require(turn.Chapters().BattleArchives->Remove(request.CourseId), Data::ERR_ARCHIVE_NOT_FOUND);
  return Done();
}

}  // namespace Server
