#include "game/progress/chapters/ChapterSystem.h"

#include "data/design/DataManager.h"
#include "data/design/chapters/ChallengeTables.h"
#include "data/design/dungeons/NightmareTables.h"
#include "data/design/dungeons/WeaponDungeonTables.h"
#include "data/design/settings/SettingTables.h"
#include "engine/base/json/Json.h"
#include "engine/lua/Lua.h"
#include "framework/core/Holdings.h"
#include "framework/core/events/ScreenEvents.h"
#include "framework/game/account/PlayerModel.h"
#include "net/game/messages/player/PlayerInfo.h"
#include "support/EngineTest.h"

namespace {

using namespace engine;
using namespace testing;
using Vantrel::Data::LocalData;

constexpr int first = 1101, second = 1102, hard = 2101, puzzle = 3001, endless = 4001, nightmare = 5001;

class Chapters : public GameTest {
 protected:
  Chapters() {
    Await(Vantrel::Data::DataManager::AutoReader());
    Model.InitChapterData();
  }

  void Rebuild() {
    Model.ClearData();
    Model.InitChapterData();
  }
  // Builds with one cell changed; gives what it threw.
  template <class T>
  std::string BuildWith(T& cell, std::type_identity_t<T> value) {
    std::string failure;
    std::swap(cell, value);
    try {
      Rebuild();
    } catch (const std::exception& error) {
      failure = error.what();
    }
    std::swap(cell, value);
    return failure;
  }
  void Receive(const std::string& chapterState, int level = 1) {
    PlayerModel::SetIsNet(true);
    PlayerModel::SetServerRecord(Json::Read<Shared<Internet::Data::PlayerInfo>>(
        Format(R"({{"PlayerBase": {{"Level": {0}}}, "ChapterState": {{{1}}}}})", level, chapterState)));
    Model.UpdateNetInfo(*PlayerModel::ServerRecord());
  }
  static ChapterResData& Chapter(int id) { return *ChapterSystem::MapChapterIdToData.At(id); }
  static ChallengeDetailResData& Instance(int id) { return *ChapterSystem::MapChallengeDetailIdToData.At(id); }

  ChapterSystem& Model = ChapterSystem::Instance();
};

TEST_F(Chapters, AreBuiltFromTheTablesAlsoASecondTime) {
  EXPECT_THROW(Model.InitChapterData(), DuplicateKey);
  Rebuild();
  EXPECT_THAT(Model.GetChapterNormalData().Keys(), IsSupersetOf({first, second}));
  EXPECT_THAT(Model.GetChapterHardData().Keys(), AllOf(Contains(hard), Not(Contains(first))));
  EXPECT_EQ(Model.GetChapterNumber(second), 2);
  EXPECT_THAT(*Chapter(first).levelOrderData, SizeIs(Chapter(first).levelLength + 1));
  EXPECT_EQ(Chapter(first).levelOrderData->back().levelType, LevelType::Boss);

  EXPECT_EQ(Chapter(puzzle).id, 0);
  EXPECT_EQ(Chapter(puzzle).challengeDetailResData.get(), &Instance(201));
  EXPECT_FALSE(Instance(201).challengeResDatas.At({201, 2})->challengeDetailResData);
  EXPECT_EQ(Model.endlessChapterId, endless);
  EXPECT_EQ(Model.EndlessLevelOrderData, Chapter(endless).levelOrderData);
  EXPECT_THAT(*Model.GetRandomLevelId(nightmare, 0), ElementsAre(5010001));
  EXPECT_EQ(Model.MapLevelIdToData.At(5010001)->mapResType, ResourceType::LevelPrefabWeapon);
}

TEST_F(Chapters, CellsAreRead) {
  EXPECT_THAT(Model.GetUnlockChapterIds("1101|x"), ElementsAre(1101, 0));
  EXPECT_THAT(Model.GetUnlockChapterIds(""), IsEmpty());
  EXPECT_THAT(Model.InitRandomLevelId("7:50|x:1|9"), ElementsAre(7, 9));

  Vantrel::Data::Model::LevelData row;
  row.Id = 2010000;
  row.WaveTime = "0|12";
  row.WaveMonsterID = "1;2|3";
  row.WavePos = "0,1;-1.5,2,9|3,4";
  const Shared<LevelResData> level = Model.InitLevelResData(row, ResourceType::LevelPrefab);
  EXPECT_EQ(level->mapResType, ResourceType::LevelPrefab);
  EXPECT_THAT(level->monsterCreatId, ElementsAre(ElementsAre(1, 2), ElementsAre(3)));
  EXPECT_EQ(level->monsterCreatPos[0][1], Vector2(-1.5f, 2));
  ++row.Id;
  EXPECT_EQ(Model.InitLevelResData(row, ResourceType::LevelPrefab)->mapResType, ResourceType::LevelPrefabDiffcult);
}

TEST_F(Chapters, TablesThatContradictEachOtherEndTheBuild) {
  auto& chapter = *LocalData().ChapterConfig->GetInfo(first);
  auto& level = *LocalData().LevelConfig->GetInfo(1010001);
  auto& instance = *LocalData().ChallengeConfig->GetInfo(201);
  EXPECT_THAT(BuildWith(chapter.LevelLength, 999), HasSubstr("LevelOrder 表中不包含章节Id为【1101】"));
  EXPECT_EQ(BuildWith(level.WaveTime, "0|5"), "关卡波数配置有误，请检查！关卡ID :1010001");
  EXPECT_EQ(BuildWith(level.WaveMonsterID, "1;2;3"), "关卡怪物ID与出生坐标数量不匹配，请检查！关卡ID :1010001波数: 1");
  EXPECT_THAT(BuildWith(instance.TimeCfgID, 999), HasSubstr("999"));
  EXPECT_THAT(BuildWith(LocalData().TimeConfig->GetInfo(instance.TimeCfgID)->TimeParseType, "never"),
              HasSubstr("never"));

  EXPECT_THAT(BuildWith(level.WavePos, "0,1;2,3|4"), StartsWith("LevelDesign, row 1010001: "));
  const auto again = Share(Vantrel::Data::Model::LevelData(level));
  LocalData().WeaponPuzzleLevelConfig->SetInfo(level.Id, again, false);
  EXPECT_THAT(BuildWith(again->WaveTime, level.WaveTime), HasSubstr("row 1010001: An item with the same key"));
  LocalData().WeaponPuzzleLevelConfig->RemoveInfo(level.Id);
  EXPECT_NE(BuildWith(chapter.RewardIcon, "1|777"), "");
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre("在【2,3】匹配失败！\n文本：0,1;2,3|4", HasSubstr("掉落Id： 777 ,")));
}

TEST_F(Chapters, SmallerFaultsSpoilOnlyTheirEntry) {
  EXPECT_EQ(BuildWith(LocalData().LevelOrderConfig->Get(first, 2)->LevelType, "?"), "");
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre("章节顺序表发生错误！错误位置章节ID【1101】关卡顺序【2】。"));
  EXPECT_FALSE(Model.GetRandomLevelId(first, 2));
  EXPECT_NO_THROW(Model.PreCacheMapByChapterId(first));

  LocalData().ChallengeConfig->GetInfo(301)->InstanceEntranceID = 999;
  Model.MapChallengeDetailIdToData.Clear();
  Rebuild();
  EXPECT_FALSE(Model.MapChallengeDetailIdToData.Contains(301));
  EXPECT_FALSE(Chapter(endless).challengeDetailResData);
}

TEST_F(Chapters, CompletingOneOpensTheNext) {
  const int length = Chapter(first).levelLength;
  Receive(R"("CurrentChapterId": 1101, "ChapterProgress": {"1101": 1}, "UnlockChapterIds": [2101])");
  EXPECT_EQ(Model.GetCurrentChapterArrivedLevelIdx(), 2);
  EXPECT_EQ(Model.GetLatestChapter(), first);
  EXPECT_EQ(Model.GetFirstUnlockChapterId(), -1);
  EXPECT_FALSE(Model.IsChapterUnLocked(second));
  EXPECT_TRUE(Model.IsChapterUnLocked(hard));
  EXPECT_FALSE(Model.IsChapterAccess(hard));
  PlayerModel::SetIsNet(false);
  EXPECT_FALSE(Model.IsChapterUnLocked(hard));
  EXPECT_THROW(Model.IsChapterUnLocked(7), std::out_of_range);

  Model.SetCurrentCompleteLevel(length + 2);
  EXPECT_EQ(Chapter(first).currentCompleteLevel, length);
  EXPECT_EQ(Model.GetChapterArrivedLevelIdx(first), length);
  EXPECT_EQ(Model.GetLatestChapterID(), 2);
  EXPECT_EQ(Model.GetFirstUnlockChapterId(), second);

  Receive(R"("CurrentChapterId": 1101, "UnlockChapterIds": [1101])");
  EXPECT_EQ(Model.GetFirstUnlockChapterId(), -1) << "the server opens it later";
  Receive(R"("CurrentChapterId": 1101)");
  EXPECT_FALSE(Chapter(second).lockState);
  EXPECT_EQ(Model.GetFirstUnlockChapterId(), second);
  Chapter(second).isUnseen = false;
  EXPECT_EQ(Model.GetFirstUnlockChapterId(), -1);
}

TEST_F(Chapters, AnOpenedOneIsNewUntilItHasBeenCurrentAlsoAfterALogin) {
  const int length = Chapter(first).levelLength;
  const auto newAtLogin = [&](int roomsOfFirst, int roomsOfSecond) {
    Rebuild();
    Receive(Format(R"("CurrentChapterId": 1101, "ChapterProgress": {{"1101": {0}, "1102": {1}}})", roomsOfFirst,
                   roomsOfSecond));
    return Model.GetFirstUnlockChapterId();
  };
  EXPECT_EQ(newAtLogin(0, 0), -1);
  EXPECT_FALSE(Chapter(first).isUnseen);
  EXPECT_EQ(newAtLogin(length, 1), -1) << "played on another device";
  for (int login = 0; login < 2; ++login) EXPECT_EQ(newAtLogin(length, 0), second);
  Model.SetCurrentChapterId(second);
  EXPECT_EQ(newAtLogin(length, 0), -1);
}

TEST_F(Chapters, WhatTheTablesLackIsOneLineAndSkipped) {
  Receive(R"("CurrentChapterId": 77, "ChapterProgress": {"77": 1, "88": 1, "1101": 3})");
  Model.UpdateNetInfo({});
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr("77"), HasSubstr("88"), HasSubstr("no chapter state")));
  EXPECT_EQ(Model.currentChapterId, first);
  EXPECT_EQ(Model.currentCompleteLevel(), 3);
}

TEST_F(Chapters, OnlySomeRunsAreResumed) {
  const std::tuple<int, int, int, bool> cases[] = {
      {first, 0, 1, false},   {first, 2, 0, true},   {puzzle, 1, 0, true},
      {endless, 3, 0, false}, {endless, 3, 1, true}, {nightmare, 1, 1, false},
  };
  for (const auto& [chapter, room, reported, resumed] : cases) {
    Receive(Format(R"("CurrentChapterId": {0}, "CurrentLevelIdx": {1},
                      "CurrentClientBattleStats": {{"ClientFilePush": {{"Count": {2}}}}})",
                   chapter, room, reported));
    Model.CheckAccessReconnectBattle();
    EXPECT_EQ(Model.HasAccessReconnectBattle, resumed) << chapter << " room " << room;
  }
  Receive(R"("CurrentChapterId": 4001, "CurrentLevelIdx": 10, "BattleArchives": {"4001": {"LevelIdx": 10}},
             "CurrentClientBattleStats": {"ClientFilePush": {"Count": 1}})");
  Model.CheckAccessReconnectBattle();
  EXPECT_FALSE(Model.HasAccessReconnectBattle) << "the save has no monsters there";
  Receive(R"("CurrentChapterId": 1101, "CurrentLevelIdx": 2)");
  Model.SetCurrentChapterId(second);
  Model.CheckAccessReconnectBattle();
  EXPECT_FALSE(Model.HasAccessReconnectBattle) << "it is another chapter's";
}

TEST_F(Chapters, ANightmareIsOneRoomAndLeavesTheMainChapter) {
  Model.SetCurrentChapterId(second);
  EXPECT_EQ(Model.GetCurrentChapterLevelOrderData(999).idx, Chapter(second).levelLength);

  int entered = 0;
  Holdings held;
  held.Listen<NightMareGoBattleEvent>([&](auto&) { ++entered; });
  Internet::Data::BossFightInfo fight;
  fight.Difficulty = 2;
  EXPECT_THROW(Model.EnterBossDungeonLevel(fight), std::runtime_error);
  fight.Period = 1;
  Model.EnterBossDungeonLevel(fight);
  EventManager::Instance().Drain();
  EXPECT_EQ(entered, 1);
  EXPECT_EQ(Model.currentChapterId, 5002);
  EXPECT_EQ(Model.CurChapBattleType(), ChapterBattleType::BossDungeon);
  EXPECT_EQ(Model.currentChapterIdMain(), second);

  Chapter(5002).levelLength = 1;
  LevelOrderResData room = Model.GetCurrentChapterLevelOrderData(1);
  room.monsterHpPercent = 300;
  Model.SetCurrentChapterLevelOrderData(1, room);
  EXPECT_EQ(Model.GetCurrentChapterLevelOrderData(0).monsterHpPercent, 300);
}

TEST_F(Chapters, MapsAreCachedUntilTheReleaseAndAgainAfterANewBuild) {
  LocalData().LevelConfig->GetInfo(1010001)->MapPrefabName = "Map_Test";
  Sandbox::AddContent(
      {{*GameHelper::ResourcePath(ResourceType::LevelPrefab, "Map_Test") + ".prefab", "Name: Map_Test"}});
  for (int login = 0; login < 2; ++login) {
    Rebuild();
    Model.PreCacheMap({7, 1010001});
    EXPECT_TRUE(Model.MapLevelIdToData.At(1010001)->mapPrefab);
  }
  Model.ReleaseCacheMap();
  EXPECT_FALSE(Model.MapLevelIdToData.At(1010001)->mapPrefab);
}

TEST_F(Chapters, ChallengesAreLockedByTimeAndLevel) {
  ChallengeDetailResData& tower = Instance(301);
  ChallengeGroupResData& card = *Model.MapChallengeGroupIdToData.At(tower.GroupId);
  const int needed = tower.data()->LV;
  EXPECT_EQ(tower.restChallengeCount(), tower.totalChallengeCount());

  tower.AnalysisType = TimeAnalysisType::once;
  tower.TimeValue = "2001-01-01 00:00:00~2001-01-02 00:00:00";
  EXPECT_TRUE(card.IsLock());
  EXPECT_EQ(card.UnLockLv, 9999);
  tower.AnalysisType = TimeAnalysisType::ever;
  EXPECT_TRUE(card.IsLock());
  EXPECT_EQ(card.UnLockLv, needed);

  Receive(R"("CurrentChapterId": 1101, "InstanceCount": {"301": 1, "401": 500})", needed);
  EXPECT_FALSE(card.IsLock());
  EXPECT_EQ(tower.restChallengeCount(), tower.totalChallengeCount() - 1);
  EXPECT_EQ(Instance(401).restChallengeCount(), 0);
  EXPECT_TRUE(ChallengeGroupResData().IsLock());
}

TEST_F(Chapters, ScriptsReadAndSteerThem) {
  Lua::Run(R"(
    local class, data = Types.ChapterSystem, Types.DataManager.I.LocalData
    local chapters = class.Instance
    chapters.CurrentChapterId = 1102
    assert(chapters.curChapter.IsLock and chapters.buffMainChapterId == 1102)
    assert(class.MapMonsterIdToData[10001].type == Types.MonsterType.Normal)
    assert(class.MapChallengeDetailIdToData[201].challengeResDatas[Types.ChallengeIndex(201, 2)].difficulty == 2)
    assert(chapters:InitChallengeResData(4001, data.EndlessModeConfig, data.EndlessLevelOrderConfig).id == 4001)
    local room = chapters:GetCurrentChapterLevelOrderData(1)
    room.gold = 12345
    assert(chapters:GetCurrentChapterLevelOrderData(1).gold ~= 12345)
    chapters:SetCurrentChapterLevelOrderData(1, room))",
           "test");
  EXPECT_EQ(Model.GetCurrentChapterLevelOrderData(1).gold, 12345);
}

}  // namespace
