// How ChapterSystem is built from the design tables.
#include "data/design/DataManager.h"
#include "data/design/DuplicateRow.h"
#include "data/design/chapters/ChallengeTables.h"
#include "data/design/dungeons/EndlessTables.h"
#include "data/design/dungeons/NightmareTables.h"
#include "data/design/dungeons/WeaponDungeonTables.h"
#include "data/design/items/ItemTables.h"
#include "data/design/settings/SettingTables.h"
#include "engine/base/text/Parse.h"
#include "engine/base/text/Text.h"
#include "engine/render/textures/Sprite.h"
#include "engine/scene/SceneObject.h"
#include "framework/game/values/Cells.h"
#include "game/progress/chapters/ChapterSystem.h"

using namespace engine;
using namespace Vantrel::Data::Table;
using Vantrel::Data::LocalData;

namespace {

constexpr int FirstHardLevelId = 2010001;

// Several tables may share a map.
template <class Table, class Row, class T>
void Add(Dictionary<int, Shared<T>>& map, int id, Shared<T> made, const Table& table, const Row& row) {
  if (!map.TryAdd(id, std::move(made))) throw DuplicateRow(table, *row);
}

template <class Table>
void AddLevels(const ChapterSystem& system, const Table& table, ResourceType kind, ChapterType type) {
  for (const auto& row : table) {
    Shared<LevelResData> level;
    try {
      level = system.InitLevelResData(*row, kind);
    } catch (const std::out_of_range& error) {
      throw std::out_of_range(Format("{0}: {1}", NameOf(table, *row), error.what()));
    }
    level->chapterType = type;
    Add(ChapterSystem::MapLevelIdToData, row->Id, level, table, row);
  }
}

void AddInstance(const Shared<ChallengeDetailResData>& instance) {
  const auto group = ChapterSystem::MapChallengeGroupIdToData.ValueOr(instance->GroupId);
  if (!group) return;
  group->challengeDetailList.Add(instance->InstanceId, instance);
  ChapterSystem::MapChallengeDetailIdToData.Set(instance->InstanceId, instance);
}

// What the chapters of all challenges share.
template <class Row>
Shared<ChapterResData> ChallengeChapter(const ChapterSystem& system, const Row& row, int length) {
  ChapterResData chapter;
  chapter.chapterType = static_cast<ChapterType>(row.ChapterType);
  chapter.chapterNum = ToString(row.InstanceID);
  chapter.unlockChapterId = system.GetUnlockChapterIds(row.Unlock);
  chapter.levelLength = length;
  chapter.challengeDetailResData = ChapterSystem::MapChallengeDetailIdToData.ValueOr(row.InstanceID);
  return Share(std::move(chapter));
}

// A weapon puzzle or the endless mode.
template <class Row>
Shared<ChapterResData> DungeonChapter(const ChapterSystem& system, int id, const Row& row,
                                      const LevelOrderTable& orders) {
  const Shared<ChapterResData> chapter = ChallengeChapter(system, row, row.Length);
  chapter->difficulty = row.LevelNum;
  chapter->dropIcons = system.InitDropIconList(id, row.RewardIcon);
  chapter->levelOrderData = Share(system.InitLevelOrderList(row.Length, id, orders));
  return chapter;
}

}  // namespace

void ChapterSystem::InitChapterData() {
  const auto& data = LocalData();
  for (const auto& row : *data.ChapterConfig) {
    Add(MapChapterIdToData, row->Id, InitChapterResData(row->Id, *data.ChapterConfig), *data.ChapterConfig, row);
  }
  AddLevels(*this, *data.LevelConfig, ResourceType::LevelPrefab, ChapterType::Main);
  for (const auto& row : *data.MonsterConfig) {
    MapMonsterIdToData.Add(row->Id, InitMonsterResData(row->Id, *data.MonsterConfig));
  }

  for (const auto& row : *data.ChallengeGroupConfig) {
    MapChallengeGroupIdToData.Add(row->InstanceEntranceID, InitChallengeGroupData(row->InstanceEntranceID));
  }
  for (const auto& row : *data.ChallengeConfig) AddInstance(InitChallengeDetailResData(row->InstanceID));

  for (const auto& row : *data.WeaponPuzzleDiffConfig) {
    const auto& table = *data.WeaponPuzzleDiffConfig;
    const auto chapter = InitChallengeResData(row->DifficultyID, table, *data.WeaponPuzzleLevelOrederConfig);
    Add(MapChapterIdToData, row->DifficultyID, chapter, table, row);
  }
  AddLevels(*this, *data.WeaponPuzzleLevelConfig, ResourceType::LevelPrefabWeapon, ChapterType::Challenge);
  InitEndlessLevelData();
  InitBossDungeonLevelData();
}

void ChapterSystem::InitEndlessLevelData() {
  const auto& data = LocalData();
  for (const auto& row : *data.EndlessModeConfig) {
    endlessChapterId = row->DifficultyID;
    const auto chapter = InitChallengeResData(endlessChapterId, *data.EndlessModeConfig, *data.EndlessLevelOrderConfig);
    EndlessLevelOrderData = chapter->levelOrderData;
    Add(MapChapterIdToData, endlessChapterId, chapter, *data.EndlessModeConfig, row);
  }
  EndlessLevelOrderData.Ensure();
  AddLevels(*this, *data.EndlessLevelConfig, ResourceType::LevelPrefabEndless, ChapterType::Challenge);
}

void ChapterSystem::InitBossDungeonLevelData() {
  const auto& data = LocalData();
  for (const auto& row : *data.NightmareBossDifficultConfig) {
    const auto& table = *data.NightmareBossDifficultConfig;
    Add(MapChapterIdToData, row->ChapterID, InitChallengeResData(row->ChapterID, table), table, row);
  }
  AddLevels(*this, *data.NightmareBossLevelConfig, ResourceType::LevelPrefabWeapon, ChapterType::Challenge);
}

Shared<ChapterResData> ChapterSystem::InitChapterResData(int id, const ChapterTable& table) const {
  const ChapterData& row = *table.GetInfo(id);
  ChapterResData chapter;
  chapter.id = id;
  chapter.modelName = row.ChapterPrefabName;
  chapter.chapterType = static_cast<ChapterType>(row.ChapterType);
  chapter.chapterNum = row.ChapterNum;
  chapter.chapterName = row.Name;
  chapter.difficulty = row.Difficulty;
  chapter.dropIcons = InitDropIconList(id, row.RewardIcon);
  chapter.staminaCost = row.StaminaCost;
  chapter.unlockChapterId = GetUnlockChapterIds(row.UnlockChapterId);
  chapter.levelLength = row.LevelLength;
  chapter.levelOrderData = Share(InitLevelOrderList(row.LevelLength, id, *LocalData().LevelOrderConfig));
  return Share(std::move(chapter));
}

Shared<ChapterResData> ChapterSystem::InitChallengeResData(int id, const WeaponPuzzleDiffTable& table,
                                                           const LevelOrderTable& orders) const {
  const WeaponDungeonData& row = *table.GetInfo(id);
  const Shared<ChapterResData> chapter = DungeonChapter(*this, id, row, orders);
  chapter->lvLimit = row.LvLimit;
  return chapter;
}

Shared<ChapterResData> ChapterSystem::InitChallengeResData(int id, const DungeonTable& table,
                                                           const LevelOrderTable& orders) const {
  const Shared<ChapterResData> chapter = DungeonChapter(*this, id, *table.GetInfo(id), orders);
  chapter->id = id;
  return chapter;
}

Shared<ChapterResData> ChapterSystem::InitChallengeResData(int id, const NightmareBossDifficultTable& table) const {
  const NightmareBossDifficultData& row = *table.GetInfo(id);
  const Shared<ChapterResData> chapter = ChallengeChapter(*this, row, row.ChapterLength);
  LevelOrderResData& room = chapter->levelOrderData.Ensure().emplace_back();
  room.levelType = LevelType::Boss;
  room.monsterHpPercent = row.HpPercent;  // of steles and barriers; a monster's depend on the phase
  room.monsterAtkPercent = row.AtkPercent;
  if (const auto order = LocalData().NightmareBossLevelOrderConfig->Get(id)) {
    room.randomLevelId = Share(std::vector{order->LevelID});
  } else {
    Log::Error("[ChapterResData] Error: NightMareData {0} 的噩梦副本不存在对应章节Id的关卡顺序数据", id);
  }
  return chapter;
}

Shared<ChallengeGroupResData> ChapterSystem::InitChallengeGroupData(int id) const {
  const ChallengeGroupData& row = *LocalData().ChallengeGroupConfig->GetInfo(id);
  ChallengeGroupResData group;
  group.GroupId = row.InstanceEntranceID;
  group.Name = row.InstanceName;
  group.ChallengeState = static_cast<ChallengeCardState>(row.Show);
  return Share(std::move(group));
}

Shared<ChallengeDetailResData> ChapterSystem::InitChallengeDetailResData(int id) const {
  const ChallengeData& row = *LocalData().ChallengeConfig->GetInfo(id);
  const Shared<TimeConfigData> time = LocalData().TimeConfig->GetInfo(row.TimeCfgID);
  if (!time) throw std::runtime_error(Format("challenge {0} names the time {1}, which has no row", id, row.TimeCfgID));
  const std::optional<TimeAnalysisType> analysis = TryParseEnum<TimeAnalysisType>(time->TimeParseType);
  if (!analysis) throw FormatError(Format("time {0} is of the unknown kind \"{1}\"", time->ID, time->TimeParseType));

  ChallengeDetailResData instance;
  instance.InstanceId = id;
  instance.Name = row.InstanceName;
  instance.GroupId = row.InstanceEntranceID;
  instance.type = static_cast<ChallengeInstanceType>(row.InstanceType);
  instance.TimeValue = time->TimeValue;
  instance.TimeParseType = time->TimeParseType;
  instance.AnalysisType = *analysis;
  instance.ChallengeState = static_cast<ChallengeCardState>(row.Show);
  instance.challengeResDatas = InitChallengeResDataList(id);
  return Share(std::move(instance));
}

ChallengeDetailResData::Chapters ChapterSystem::InitChallengeResDataList(int pChallengeID) const {
  const auto& data = LocalData();
  ChallengeDetailResData::Chapters chapters;
  for (const auto& row : *data.WeaponPuzzleDiffConfig) {
    if (row->InstanceID != pChallengeID) continue;
    const Shared<ChapterResData> chapter =
        InitChallengeResData(row->DifficultyID, *data.WeaponPuzzleDiffConfig, *data.WeaponPuzzleLevelOrederConfig);
    // Or else it would keep the instance of the build before, and through it all earlier ones.
    chapter->challengeDetailResData = nullptr;
    chapters.TryAdd({row->InstanceID, row->LevelNum}, chapter);
  }
  return chapters;
}

std::vector<LevelOrderResData> ChapterSystem::InitLevelOrderList(int levelLength, int chapId,
                                                                 const LevelOrderTable& table) const {
  std::vector<LevelOrderResData> rooms;
  for (int idx = 0; idx <= levelLength; ++idx) rooms.push_back(InitLevelOrderResData(chapId, idx, table));
  return rooms;
}

LevelOrderResData ChapterSystem::InitLevelOrderResData(int chapId, int idx, const LevelOrderTable& table) const {
  const Shared<LevelOrderData> row = table.Get(chapId, idx);
  LevelOrderResData room;
  room.idx = row->Idx;
  try {
    room.levelType = GetLevelType(row->LevelType);
  } catch (const FormatError&) {
    Log::Error("章节顺序表发生错误！错误位置章节ID【{0}】关卡顺序【{1}】。", chapId, idx);
    return room;
  }
  room.randomLevelId = Share(InitRandomLevelId(row->RandomLevelIDGroup));
  room.monsterHpPercent = row->HpPercent;
  room.monsterAtkPercent = row->AtkPercent;
  room.insideExp = row->InsideExp;
  room.gold = row->Gold;
  room.DoorType = row->DoorType;
  room.LevelType = row->LevelType;
  return room;
}

LevelType ChapterSystem::GetLevelType(const std::string& text) const {
  if (text == "起始关") return LevelType::Start;
  if (text == "小怪关") return LevelType::Normal;
  if (text == "事件关" || text == "回血事件关") return LevelType::Event;
  if (text == "BOSS关") return LevelType::Boss;
  throw FormatError("不存在该字符串对应关卡类型！：" + text);
}

std::vector<int> ChapterSystem::InitRandomLevelId(const std::string& text) const {
  std::vector<int> ids;
  for (const std::string& entry : Text::Split(text, "|")) {
    if (const std::optional<int> id = TryParse<int>(entry.substr(0, entry.find(':')))) ids.push_back(*id);
  }
  return ids;
}

Shared<LevelResData> ChapterSystem::InitLevelResData(const LevelData& row, ResourceType kind) const {
  const bool isHard = kind == ResourceType::LevelPrefab && row.Id >= FirstHardLevelId;
  LevelResData level;
  level.mapResType = isHard ? ResourceType::LevelPrefabDiffcult : kind;
  level.mapPrefabName = row.MapPrefabName;
  level.monsterCreatTime = GameHelper::Text1Split(row.WaveTime);
  level.monsterCreatId = GameHelper::Text2Split(row.WaveMonsterID);
  level.monsterCreatPos = InitMonsterPos(row.WavePos);
  CheckLevelConfig(row.Id, level);
  return Share(std::move(level));
}

std::vector<std::vector<Vector2>> ChapterSystem::InitMonsterPos(const std::string& text) const {
  std::vector<std::vector<Vector2>> waves;
  int positionsSeen = 0;
  for (const auto& positions : GameHelper::Text3Split(text)) {
    std::vector<Vector2>& wave = waves.emplace_back();
    for (const std::vector<float>& numbers : positions) {
      ++positionsSeen;
      if (numbers.size() < 2) {
        Log::Error("在【{0},{1}】匹配失败！{2}文本：{3}", waves.size(), positionsSeen, "\n", text);
        throw std::out_of_range("a spawn position needs two numbers");
      }
      wave.push_back({numbers[0], numbers[1]});
    }
  }
  return waves;
}

void ChapterSystem::CheckLevelConfig(int id, const LevelResData& level) const {
  const size_t waves = level.monsterCreatTime.size();
  if (level.monsterCreatId.size() != waves || level.monsterCreatPos.size() != waves) {
    throw std::runtime_error(Format("关卡波数配置有误，请检查！关卡ID :{0}", id));
  }
  for (size_t wave = 0; wave < waves; ++wave) {
    if (level.monsterCreatId[wave].size() == level.monsterCreatPos[wave].size()) continue;
    throw std::runtime_error(Format("关卡怪物ID与出生坐标数量不匹配，请检查！关卡ID :{0}波数: {1}", id, wave + 1));
  }
}

MonsterResData ChapterSystem::InitMonsterResData(int id, const MonsterTable& table) const {
  const MonsterData& row = *table.GetInfo(id);
  return {.aiPrefab = GameHelper::LoadResource<SceneObject>(ResourceType::AIPrefab, row.MonsterPrefabName),
          .type = static_cast<MonsterType>(row.Type),
          .hp = row.Hp,
          .atk = row.Atk,
          .moveSpeed = row.MoveSpeed,
          .hitRecover = row.HitRecoverDef,
          .hitRecoverTime = row.HitRecoverDuration,
          .weight = row.Weight,
          .PreCacheRes = row.PreCachePack};
}

std::vector<int> ChapterSystem::GetUnlockChapterIds(const std::string& text) const {
  std::vector<int> ids;
  if (text.empty()) return ids;
  for (const std::string& piece : Text::Split(text, "|")) ids.push_back(TryParse<int>(piece).value_or(0));
  return ids;
}

std::vector<Ref<Sprite>> ChapterSystem::InitDropIconList(int chapId, const std::string& text) const {
  std::vector<Ref<Sprite>> icons;
  for (const int id : GameHelper::Text1Split(text)) {
    const Shared<ItemData> item = LocalData().ItemConfig->GetInfo(id);
    if (!item) {
      Log::Error("Item 表中不包含 章节掉落组中填写的掉落Id： {0} ,请检查！", id);
      throw std::runtime_error(Format("chapter {0} drops the item {1}, which has no row", chapId, id));
    }
    icons.push_back(GameHelper::LoadIconSprite(item->Icon));
  }
  return icons;
}
