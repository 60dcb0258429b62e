#pragma once
#include "framework/core/Singleton.h"
#include "game/progress/chapters/ChallengeResData.h"

namespace Internet::Data {
struct BossFightInfo;
struct ChapterInfo;
struct PlayerInfo;
}  // namespace Internet::Data

namespace Vantrel::Data::Model {
struct LevelData;
}

namespace Vantrel::Data::Table {
class ChapterTable;
class DungeonTable;
class LevelOrderTable;
class MonsterTable;
class NightmareBossDifficultTable;
class WeaponPuzzleDiffTable;
}  // namespace Vantrel::Data::Table

// Every chapter, room, monster and challenge, and how far the player has come. It is built from the design tables and
// refreshed from the server's record. What concerns the current chapter throws KeyNotFound when there is no such one.
class ChapterSystem : public Singleton<ChapterSystem> {
 public:
  template <class T>
  using ById = engine::Dictionary<int, engine::Shared<T>>;

  // Weapon-puzzle and endless chapters stand under their difficulty id.
  static inline ById<ChapterResData> MapChapterIdToData;
  static inline ById<LevelResData> MapLevelIdToData;
  static inline engine::Dictionary<int, MonsterResData> MapMonsterIdToData;
  static inline ById<ChallengeGroupResData> MapChallengeGroupIdToData;
  static inline ById<ChallengeDetailResData> MapChallengeDetailIdToData;
  // The endless chapter's own list.
  static inline engine::Shared<std::vector<LevelOrderResData>> EndlessLevelOrderData;

  int endlessChapterId = 0;
  int currentChapterId = 1101;  // written through SetCurrentChapterId
  int currentLevelId = 0;       // the room that the battle has built
  int nightmareBossDiff = 1;
  int nightmareBossCycle = 1;
  int buffMainChapterId = 1101;  // the last main chapter that was current
  bool IsAllowSkipLevel = false;
  bool IsInfinityUpdate = false;  // the last run improved the endless record
  engine::Shared<Internet::Data::ChapterInfo> SkipChapterInfo;
  bool HasAccessReconnectBattle = false;  // as of the last CheckAccessReconnectBattle

  // Throws when the tables contradict each other, and when it is built already.
  void InitChapterData();
  // A chapter that the tables lack is logged and skipped.
  void UpdateNetInfo(const Internet::Data::PlayerInfo& info);
  // The challenge instances stay until the next build replaces them, and so do the fields above.
  void ClearData();

  engine::Shared<ChapterResData> curChapter() const { return MapChapterIdToData.At(currentChapterId); }
  int CurrentChapterId() const { return currentChapterId; }
  void SetCurrentChapterId(int id);
  // A record names the chapter of the latest start, by when the player may have picked another.
  void KeepChoice(const std::function<void()>& update);
  // While a challenge is current, the main chapter before it.
  int currentChapterIdMain() const;
  ChapterBattleType CurChapBattleType() const;
  // Both are cut to the chapter's length.
  int currentCompleteLevel() const;
  void SetCurrentCompleteLevel(int level);
  // Works out whether the server's interrupted run may be resumed.
  void CheckAccessReconnectBattle();
  // Whether the server holds an interrupted run that cannot be resumed. One whose room was not entered may still begin,
  // as it is paid.
  bool HasLostRun() const;
  // That of the server's interrupted run while its start would go on with it, or else 0.
  int UnfinishedChapter() const;
  void EnterEndlessLevel() { SetCurrentChapterId(endlessChapterId); }
  // Queues NightMareGoBattleEvent. Throws when no chapter has that difficulty and period.
  void EnterBossDungeonLevel(const Internet::Data::BossFightInfo& info);

  // None when it is of another type.
  static engine::Shared<ChapterResData> GetChapterByIndexType(int MapId, ChapterType type);
  // 3 for "第3章". An unknown id is logged and gives 0.
  int GetChapterNumber(int id) const;
  // The main chapters of one difficulty, by ascending id.
  ById<ChapterResData> GetChapterNormalData() const;
  ById<ChapterResData> GetChapterHardData() const;
  // The `id` of each chapter that has this one as a prerequisite.
  std::vector<int> GetNextChapters(int chapterId) const;
  // What completing the current chapter has opened, until that was current itself, or -1.
  int GetFirstUnlockChapterId() const;
  // The least id of a main chapter that is not complete, or 0; and that chapter's number.
  int GetLatestChapter() const;
  int GetLatestChapterID() const { return GetChapterNumber(GetLatestChapter()); }
  // The room that the player stands at; 0 for an unknown chapter.
  int GetChapterArrivedLevelIdx(int chapterId) const;
  int GetCurrentChapterArrivedLevelIdx() const;
  // Takes a weapon puzzle's difficulty id, and that row's instance id as the key of a group.
  engine::Shared<ChallengeGroupResData> GetGroupDataByInstanceID(int InstanceId) const;

  bool IsChapterComplete(int id) const;
  // By its prerequisites, or by the server's word. Throws for an unknown id.
  bool IsChapterUnLocked(int id) const;
  // By its prerequisites alone.
  bool IsChapterAccess(int id) const;
  // Whether the server's list, if there is one, has it. It may open a chapter later than the prerequisites do.
  bool IsOpenAtServer(int id) const;

  engine::Shared<std::vector<int>> GetRandomLevelId(int chapterId, int levelIdx) const;
  // An index behind the last room means the last; in a nightmare every index means its one room.
  LevelOrderResData GetCurrentChapterLevelOrderData(int levelIdx) const { return CurrentRoom(levelIdx); }
  void SetCurrentChapterLevelOrderData(int levelIdx, LevelOrderResData data);

  // Load the levels' mapPrefab, each once until the release.
  void PreCacheMapByChapterId(int ChapterId);
  void PreCacheMap(const std::vector<int>& list);
  void ReleaseCacheMap();

  // Without a server record these do nothing.
  void StateCodeUpdateMainChapterRewardAvailable() const;
  void StateCodeUpdateChallengeAccessable() const;

  // The steps of the build, which scripts may call too.
  using LevelOrderTable = Vantrel::Data::Table::LevelOrderTable;
  engine::Shared<ChapterResData> InitChapterResData(int id, const Vantrel::Data::Table::ChapterTable& table) const;
  engine::Shared<ChapterResData> InitChallengeResData(int id, const Vantrel::Data::Table::WeaponPuzzleDiffTable& table,
                                                      const LevelOrderTable& orders) const;
  engine::Shared<ChapterResData> InitChallengeResData(int id, const Vantrel::Data::Table::DungeonTable& table,
                                                      const LevelOrderTable& orders) const;
  engine::Shared<ChapterResData> InitChallengeResData(
      int id, const Vantrel::Data::Table::NightmareBossDifficultTable& table) const;
  engine::Shared<LevelResData> InitLevelResData(const Vantrel::Data::Model::LevelData& row, ResourceType kind) const;
  MonsterResData InitMonsterResData(int id, const Vantrel::Data::Table::MonsterTable& table) const;
  engine::Shared<ChallengeGroupResData> InitChallengeGroupData(int id) const;
  engine::Shared<ChallengeDetailResData> InitChallengeDetailResData(int id) const;
  ChallengeDetailResData::Chapters InitChallengeResDataList(int pChallengeID) const;
  void InitEndlessLevelData();
  void InitBossDungeonLevelData();
  std::vector<LevelOrderResData> InitLevelOrderList(int levelLength, int chapId, const LevelOrderTable& table) const;
  LevelOrderResData InitLevelOrderResData(int chapId, int idx, const LevelOrderTable& table) const;
  LevelType GetLevelType(const std::string& text) const;
  std::vector<int> InitRandomLevelId(const std::string& text) const;
  std::vector<std::vector<engine::Vector2>> InitMonsterPos(const std::string& text) const;
  void CheckLevelConfig(int id, const LevelResData& level) const;
  std::vector<int> GetUnlockChapterIds(const std::string& text) const;
  std::vector<engine::Ref<engine::Sprite>> InitDropIconList(int chapId, const std::string& text) const;

 private:
  LevelOrderResData& CurrentRoom(int levelIdx) const;

  std::vector<int> cachedLevelIds_;

  DESCRIBED(ChapterSystem)
};
