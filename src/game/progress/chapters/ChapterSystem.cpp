#include "game/progress/chapters/ChapterSystem.h"

#include <limits>

#include "data/design/DataManager.h"
#include "data/design/chapters/ChallengeTables.h"
#include "data/design/dungeons/EndlessTables.h"
#include "data/design/dungeons/NightmareTables.h"
#include "data/design/dungeons/WeaponDungeonTables.h"
#include "engine/base/text/Parse.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Application.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/EventManager.h"
#include "framework/core/events/ScreenEvents.h"
#include "framework/game/account/PlayerModel.h"
#include "framework/game/account/PlayerPrefsMgr.h"
#include "game/progress/RecordView.h"
#include "game/progress/chapters/BattleStats.h"
#include "game/progress/reddots/StateCodeSystem.h"
#include "net/game/messages/player/PlayerInfo.h"

using namespace engine;
using Internet::Data::ChapterState;
using Vantrel::Data::LocalData;

namespace {

// Empty without a record, or when the record lacks it.
const ChapterState& ServerState() { return OrEmpty(OrEmpty(PlayerModel::ServerRecord()).ChapterState); }

bool IsMainChapter(const Shared<ChapterResData>& chapter, int difficulty) {
  return chapter && chapter->chapterType == ChapterType::Main && chapter->difficulty == difficulty;
}

ChapterSystem::ById<ChapterResData> MainChapters(int difficulty) {
  std::vector<int> ids = ChapterSystem::MapChapterIdToData.Keys();
  std::ranges::sort(ids);
  ChapterSystem::ById<ChapterResData> chapters;
  for (const int id : ids) {
    const Shared<ChapterResData>& chapter = ChapterSystem::MapChapterIdToData.At(id);
    if (IsMainChapter(chapter, difficulty)) chapters.Add(id, chapter);
  }
  return chapters;
}

// Kept as a setting, since the server hears of a chapter only when a run of it begins.
std::string SeenMark(int id) { return Format("SeenChapter_{0}", id); }

// One that was open from the start has nothing to tell.
bool IsUnseen(int id, const ChapterResData& chapter) {
  return chapter.chapterType == ChapterType::Main && !chapter.unlockChapterId.empty() && !chapter.IsLock() &&
         chapter.currentCompleteLevel == 0 && PlayerPrefsMgr::GetInt(SeenMark(id)) == 0;
}

int ArrivedLevel(const ChapterResData& chapter) {
  return chapter.currentCompleteLevel < chapter.levelLength ? chapter.currentCompleteLevel + 1 : chapter.levelLength;
}

bool StandsInItsSavedRoom(const ChapterState& state) {
  const auto archive = OrEmpty(state.BattleArchives).ValueOr(state.CurrentChapterId);
  return archive && archive->LevelIdx == state.CurrentLevelIdx;
}

// A nightmare is never resumed, and an endless run only from a report between two rooms. Its saved room is empty only
// when it is begun from the save.
bool ForbidsResuming(const ChapterResData& chapter, const ChapterState& state) {
  if (chapter.chapterType != ChapterType::Challenge || !chapter.challengeDetailResData) return false;
  const ChallengeInstanceType type = chapter.challengeDetailResData->type;
  return type == ChallengeInstanceType::NightmareBoss ||
         (type == ChallengeInstanceType::EndlessTower &&
          (StandsInItsSavedRoom(state) ||
           GameHelper::GetIntFromBattleStat(state.CurrentClientBattleStats, "ClientFilePush") != 1));
}

// Chapters before the furthest one are complete, but for those that a new version has put there.
bool HasRewardWaiting(const ChapterState& state, int difficulty, int furthestId) {
  constexpr int AllRooms = std::numeric_limits<int>::max();
  for (const auto& [id, rewards] : OrEmpty(state.ChapterRewardLevelNode)) {
    if (id > furthestId || !IsMainChapter(ChapterSystem::MapChapterIdToData.ValueOr(id), difficulty)) continue;
    const int progress = OrEmpty(state.ChapterProgress).ValueOr(id, id < furthestId ? AllRooms : 0);
    for (const auto& [level, received] : OrEmpty(OrEmpty(rewards).Map)) {
      if (!received && level <= progress) return true;
    }
  }
  return false;
}

void ClearTables() {
  ChapterSystem::MapChapterIdToData.Clear();
  ChapterSystem::MapLevelIdToData.Clear();
  ChapterSystem::MapMonsterIdToData.Clear();
  ChapterSystem::MapChallengeGroupIdToData.Clear();
  ChapterSystem::EndlessLevelOrderData.Ensure().clear();
}

}  // namespace

AT_STAGE(ForgetChapters, Stage::Shutdown) {
  ClearTables();
  ChapterSystem::MapChallengeDetailIdToData.Clear();
}

void ChapterSystem::UpdateNetInfo(const Internet::Data::PlayerInfo& info) {
  if (!info.ChapterState) return Log::Error("The player's record has no chapter state");
  const ChapterState& state = *info.ChapterState;
  if (MapChapterIdToData.Contains(state.CurrentChapterId)) {
    SetCurrentChapterId(state.CurrentChapterId);
  } else {
    Log::Error("The player's current chapter {0} is not in the tables", state.CurrentChapterId);
  }

  const Dictionary<int, int>& progress = OrEmpty(state.ChapterProgress);
  for (const auto& [id, levels] : progress) {
    if (!MapChapterIdToData.Contains(id) && id != state.CurrentChapterId) {
      Log::Error("The player has progress in chapter {0}, which is not in the tables", id);
    }
  }
  for (const auto& [id, chapter] : MapChapterIdToData)
    chapter->currentCompleteLevel = progress.ValueOr(id, chapter->currentCompleteLevel);
  for (const auto& [id, chapter] : MapChapterIdToData) {
    chapter->lockState = chapter->IsLock();
    chapter->isUnseen = IsUnseen(id, *chapter);
  }
}

void ChapterSystem::ClearData() {
  // The next build's levels would count as cached and never get their maps.
  ReleaseCacheMap();
  ClearTables();
}

void ChapterSystem::SetCurrentChapterId(int id) {
  currentChapterId = id;
  if (curChapter()->chapterType != ChapterType::Main) return;
  buffMainChapterId = id;
  curChapter()->isUnseen = false;
  PlayerPrefsMgr::SetInt(SeenMark(id), 1);
}

void ChapterSystem::KeepChoice(const std::function<void()>& update) {
  const int chosen = currentChapterId, mainChapter = buffMainChapterId;
  update();
  SetCurrentChapterId(chosen);
  buffMainChapterId = mainChapter;
}

int ChapterSystem::currentChapterIdMain() const {
  return curChapter()->chapterType == ChapterType::Main ? currentChapterId : buffMainChapterId;
}

ChapterBattleType ChapterSystem::CurChapBattleType() const {
  const Shared<ChallengeDetailResData> instance = curChapter()->challengeDetailResData;
  return instance ? static_cast<ChapterBattleType>(instance->type) : ChapterBattleType::Main;
}

int ChapterSystem::currentCompleteLevel() const {
  const Shared<ChapterResData> chapter = curChapter();
  return std::min(chapter->currentCompleteLevel, chapter->levelLength);
}

void ChapterSystem::SetCurrentCompleteLevel(int level) {
  const Shared<ChapterResData> chapter = curChapter();
  chapter->currentCompleteLevel = std::min(level, chapter->levelLength);
}

void ChapterSystem::CheckAccessReconnectBattle() {
  const ChapterState& state = ServerState();
  const bool isBlocked = MapChapterIdToData.Contains(state.CurrentChapterId) &&
                         (state.CurrentChapterId != currentChapterId || ForbidsResuming(*curChapter(), state));
  HasAccessReconnectBattle = !isBlocked && state.CurrentLevelIdx > 0;
}

bool ChapterSystem::HasLostRun() const {
  const ChapterState& state = ServerState();
  const Shared<ChapterResData> chapter = MapChapterIdToData.ValueOr(state.CurrentChapterId);
  const bool hasRoom = state.CurrentLevelIdx > 0 && state.CurrentLevelId > 0;
  return chapter && hasRoom && ForbidsResuming(*chapter, state);
}

int ChapterSystem::UnfinishedChapter() const {
  const ChapterState& state = ServerState();
  const bool goesOn = MapChapterIdToData.Contains(state.CurrentChapterId) && state.CurrentLevelIdx > 0 && !HasLostRun();
  return goesOn ? state.CurrentChapterId : 0;
}

void ChapterSystem::EnterBossDungeonLevel(const Internet::Data::BossFightInfo& info) {
  nightmareBossDiff = info.Difficulty;
  nightmareBossCycle = info.Period;
  SetCurrentChapterId(LocalData().NightmareBossDifficultConfig->Get(info.Difficulty, info.Period)->ChapterID);
  EventManager::QueueEvent(NightMareGoBattleEvent());
}

Shared<ChapterResData> ChapterSystem::GetChapterByIndexType(int MapId, ChapterType type) {
  const Shared<ChapterResData> chapter = MapChapterIdToData.ValueOr(MapId);
  return chapter && chapter->chapterType == type ? chapter : nullptr;
}

int ChapterSystem::GetChapterNumber(int id) const {
  const Shared<ChapterResData> chapter = MapChapterIdToData.ValueOr(id);
  if (!chapter) {
    Log::Error("【获取章节编号出错】ChapterId为{0}", id);
    return 0;
  }
  return Parse<int>(Text::Substring(chapter->chapterNum, 1, Text::Length(chapter->chapterNum) - 2));
}

ChapterSystem::ById<ChapterResData> ChapterSystem::GetChapterNormalData() const {
  return MainChapters(NormalDifficulty);
}
ChapterSystem::ById<ChapterResData> ChapterSystem::GetChapterHardData() const { return MainChapters(HardDifficulty); }

std::vector<int> ChapterSystem::GetNextChapters(int chapterId) const {
  std::vector<int> ids;
  for (const auto& [key, chapter] : MapChapterIdToData) {
    if (std::ranges::count(chapter->unlockChapterId, chapterId) > 0) ids.push_back(chapter->id);
  }
  return ids;
}

int ChapterSystem::GetFirstUnlockChapterId() const {
  if (!IsChapterComplete(currentChapterId)) return -1;
  for (const int id : GetNextChapters(currentChapterId)) {
    const auto next = MapChapterIdToData.ValueOr(id);
    if (next && (next->lockState || next->isUnseen) && !next->IsLock() && IsOpenAtServer(id)) return id;
  }
  return -1;
}

int ChapterSystem::GetLatestChapter() const {
  const auto row = LocalData().ChapterConfig->FindFirst([&](const auto& row) { return !IsChapterComplete(row.Id); });
  return row ? row->Id : 0;
}

int ChapterSystem::GetChapterArrivedLevelIdx(int chapterId) const {
  const Shared<ChapterResData> chapter = MapChapterIdToData.ValueOr(chapterId);
  return chapter ? ArrivedLevel(*chapter) : 0;
}

int ChapterSystem::GetCurrentChapterArrivedLevelIdx() const { return ArrivedLevel(*curChapter()); }

Shared<ChallengeGroupResData> ChapterSystem::GetGroupDataByInstanceID(int InstanceId) const {
  const int groupKey = LocalData().WeaponPuzzleDiffConfig->GetInfo(InstanceId)->InstanceID;
  return MapChallengeGroupIdToData.ValueOr(LocalData().ChallengeGroupConfig->GetInfo(groupKey)->InstanceEntranceID);
}

bool ChapterSystem::IsChapterComplete(int id) const {
  const Shared<ChapterResData> chapter = MapChapterIdToData.ValueOr(id);
  return chapter && chapter->currentCompleteLevel >= chapter->levelLength;
}

bool ChapterSystem::IsChapterUnLocked(int id) const {
  if (!MapChapterIdToData.Contains(id)) throw std::out_of_range(Format("不存在该章节！：{0}", id));
  return IsChapterAccess(id) ||
         (PlayerModel::IsNet() && std::ranges::count(OrEmpty(ServerState().UnlockChapterIds), id) > 0);
}

bool ChapterSystem::IsChapterAccess(int id) const {
  const Shared<ChapterResData> chapter = MapChapterIdToData.ValueOr(id);
  return chapter && !chapter->IsLock();
}

bool ChapterSystem::IsOpenAtServer(int id) const {
  const std::vector<int>& open = OrEmpty(ServerState().UnlockChapterIds);
  return !PlayerModel::IsNet() || open.empty() || std::ranges::count(open, id) > 0;
}

Shared<std::vector<int>> ChapterSystem::GetRandomLevelId(int chapterId, int levelIdx) const {
  return MapChapterIdToData.At(chapterId)->levelOrderData->at(levelIdx).randomLevelId;
}

LevelOrderResData& ChapterSystem::CurrentRoom(int levelIdx) const {
  const Shared<ChapterResData> chapter = curChapter();
  const bool hasOneRoom = CurChapBattleType() == ChapterBattleType::BossDungeon;
  return chapter->levelOrderData->at(hasOneRoom ? 0 : std::min(levelIdx, chapter->levelLength));
}

void ChapterSystem::SetCurrentChapterLevelOrderData(int levelIdx, LevelOrderResData data) {
  CurrentRoom(levelIdx) = std::move(data);
}

void ChapterSystem::PreCacheMapByChapterId(int ChapterId) {
  const Shared<ChapterResData> chapter = MapChapterIdToData.ValueOr(ChapterId);
  if (!chapter) return;
  for (const LevelOrderResData& room : *chapter->levelOrderData) PreCacheMap(OrEmpty(room.randomLevelId));
}

void ChapterSystem::PreCacheMap(const std::vector<int>& list) {
  for (const int id : list) {
    if (std::ranges::count(cachedLevelIds_, id) > 0) continue;
    cachedLevelIds_.push_back(id);
    if (const Shared<LevelResData> level = MapLevelIdToData.ValueOr(id)) {
      level->mapPrefab = GameHelper::LoadResource<SceneObject>(level->mapResType, level->mapPrefabName);
    }
  }
}

void ChapterSystem::ReleaseCacheMap() {
  for (const int id : std::exchange(cachedLevelIds_, {})) {
    if (const Shared<LevelResData> level = MapLevelIdToData.ValueOr(id)) level->mapPrefab = nullptr;
  }
}

void ChapterSystem::StateCodeUpdateMainChapterRewardAvailable() const {
  if (!PlayerModel::ServerRecord()) return;
  const ChapterState& state = ServerState();
  const bool available = std::ranges::any_of(OrEmpty(state.CurrentMaxMainChapterId), [&](const auto& furthest) {
    return HasRewardWaiting(state, furthest.first, furthest.second);
  });
  StateCodeSystem::Instance().UpdateStateByStateCode(StateCode::SystemAvailable_ChapterReward_Available, available);
}

void ChapterSystem::StateCodeUpdateChallengeAccessable() const {
  const auto record = PlayerModel::ServerRecord();
  if (!record) return;
  std::vector<int> ids;
  for (const auto& [id, isNew] : OrEmpty(OrEmpty(OrEmpty(record->HintState).ChallengeHintState).Data)) {
    // The lock is read whatever the hint says: reading it is what tells the group its UnLockLv.
    const Shared<ChallengeDetailResData> instance = MapChallengeDetailIdToData.ValueOr(id);
    if (instance && !instance->IsLock() && isNew) ids.push_back(id);
  }
  StateCodeSystem::Instance().UpdateStateByList(StateCode::SystemAccess_ChallengeDetail_Unlock, std::move(ids));
}

DESCRIBE(ChapterSystem) {
  using T = ChapterSystem;
  using namespace Vantrel::Data::Table;
  using Chapter = Shared<ChapterResData>;
  type.State<&T::MapChapterIdToData, &T::MapLevelIdToData, &T::MapMonsterIdToData, &T::MapChallengeGroupIdToData,
             &T::MapChallengeDetailIdToData, &T::EndlessLevelOrderData, &T::endlessChapterId, &T::currentChapterId,
             &T::currentLevelId, &T::nightmareBossDiff, &T::nightmareBossCycle, &T::buffMainChapterId,
             &T::IsAllowSkipLevel, &T::IsInfinityUpdate, &T::SkipChapterInfo, &T::HasAccessReconnectBattle>()
      .Properties<&T::curChapter, &T::currentChapterIdMain, &T::CurChapBattleType>()
      .Property<&T::CurrentChapterId, &T::SetCurrentChapterId>()
      .Property<&T::currentCompleteLevel, &T::SetCurrentCompleteLevel>()
      .Methods<&T::InitChapterData, &T::UpdateNetInfo, &T::ClearData, &T::CheckAccessReconnectBattle,
               &T::EnterEndlessLevel, &T::EnterBossDungeonLevel, &T::GetChapterByIndexType, &T::GetChapterNumber,
               &T::GetChapterNormalData, &T::GetChapterHardData, &T::GetNextChapters, &T::GetFirstUnlockChapterId,
               &T::GetLatestChapter, &T::GetLatestChapterID, &T::GetChapterArrivedLevelIdx,
               &T::GetCurrentChapterArrivedLevelIdx, &T::GetGroupDataByInstanceID, &T::IsChapterComplete,
               &T::IsChapterUnLocked, &T::IsChapterAccess, &T::GetRandomLevelId, &T::GetCurrentChapterLevelOrderData,
               &T::SetCurrentChapterLevelOrderData, &T::PreCacheMapByChapterId, &T::PreCacheMap, &T::ReleaseCacheMap,
               &T::StateCodeUpdateMainChapterRewardAvailable, &T::StateCodeUpdateChallengeAccessable>()
      .Methods<&T::InitChapterResData, &T::InitLevelResData, &T::InitMonsterResData, &T::InitChallengeGroupData,
               &T::InitChallengeDetailResData, &T::InitChallengeResDataList, &T::InitEndlessLevelData,
               &T::InitBossDungeonLevelData, &T::InitLevelOrderList, &T::InitLevelOrderResData, &T::GetLevelType,
               &T::InitRandomLevelId, &T::InitMonsterPos, &T::CheckLevelConfig, &T::GetUnlockChapterIds,
               &T::InitDropIconList>()
      .Methods<Overload<Chapter(int, const WeaponPuzzleDiffTable&, const LevelOrderTable&) const>(
                   &T::InitChallengeResData),
               Overload<Chapter(int, const DungeonTable&, const LevelOrderTable&) const>(&T::InitChallengeResData),
               Overload<Chapter(int, const NightmareBossDifficultTable&) const>(&T::InitChallengeResData)>();
}
