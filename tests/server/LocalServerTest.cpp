#include <sys/resource.h>

#include <csignal>
#include <set>

#include "content/update/download/OvarinAssetServer.h"
#include "data/design/buffs/BuffWeightTables.h"
#include "data/design/chapters/ChallengeTables.h"
#include "data/design/chapters/ChapterTables.h"
#include "data/design/dungeons/NightmareTables.h"
#include "data/design/equipment/ArmorTables.h"
#include "data/design/progress/TaskTables.h"
#include "data/design/settings/SettingTables.h"
#include "engine/base/json/Json.h"
#include "engine/base/system/Files.h"
#include "net/protocol/client/ClientBuilder.h"
#include "net/protocol/client/QuilletClient.h"
#include "net/protocol/message/QuilletGlobal.h"
#include "net/protocol/transport/io/Timer.h"
#include "server/LocalServer.h"
#include "server/rules/Turn.h"
#include "support/EngineTest.h"
#include "support/PlayerLevel.h"

using namespace std::chrono_literals;
using namespace Server;
using engine::Share;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

constexpr int Coins = 1, Experience = 2, Stamina = 3, Diamonds = 4, Parts = 222001;

template <class Message>
Message Read(std::string_view json) {
  return engine::Json::Read<Message>(json);
}

class DeskTest : public GameTest {
 protected:
  DeskTest() {
    Await(Tables->ReadAllDataMT());
    Open();
  }

  Settings Here(std::string account = "local") {
    return {App.UserFolder() / "Server", std::move(account), [this] { return Now; }, 7};
  }
  void Open() {
    Clerk.reset();
    Clerk.emplace(Here(), Tables);
  }

  void Hear(const std::vector<Quillet::MessagePtr>& pushes) {
    Pushed.clear();
    for (const auto& push : pushes) Pushed.push_back(push->GetType().Name);
  }
  template <class Request>
  AnswerTo<Request> Ask(std::string_view json = "{}") {
    const Desk::Outcome outcome = Clerk->Serve(Read<Request>(json));
    Hear(outcome.Pushes);
    if (const auto* refusal = dynamic_cast<const Quillet::QuilletError*>(outcome.Answer.get()))
      throw std::runtime_error(engine::Format("{0} was refused with {1}", Request::StaticType().Name, refusal->Code));
    return dynamic_cast<const AnswerTo<Request>&>(*outcome.Answer);
  }
  // 0 when it is not refused. A refusal must leave the account as it was.
  template <class Request>
  int Refusal(std::string_view json = "{}") {
    const std::string before = engine::Json::Write(Clerk->Current());
    const Desk::Outcome outcome = Clerk->Serve(Read<Request>(json));
    const auto* refusal = dynamic_cast<const Quillet::QuilletError*>(outcome.Answer.get());
    EXPECT_TRUE(!refusal || before == engine::Json::Write(Clerk->Current()));
    return refusal ? refusal->Code : 0;
  }

  PlayerInfo Record() { return Clerk->Current().Record; }
  int Held(int item) { return Record().PlayerBag->Items->ValueOr(item); }
  template <class Piece>
  static std::string With(const MapOf<int64_t, Shared<Piece>>& pieces, int code, std::string_view field = "Id") {
    const auto found = std::ranges::find(*pieces, code, [](const auto& entry) { return entry.second->Code; });
    return engine::Format(R"({{"{0}":{1}}})", field, found->first);
  }
  void ReachLevel(int level) {
    Clerk->Edit([level](const Turn& turn) { RaiseToLevel(turn, level); });
  }

  BattleResult WinRooms(int count) {
    BattleResult result;
    for (int i = 0; i < count; ++i) {
      Ask<EnterLevel>();
      result = Ask<BattleEnd>(R"({"Succeed":true})");
    }
    return result;
  }
  BattleResult WinChapter(int id) {
    Ask<EnterChapter>(engine::Format(R"({{"ChapterId":{0}}})", id));
    BattleResult result;
    while (!result.ChapterFinished) result = WinRooms(1);
    return result;
  }

  DateTime Now{2026, 3, 4, 12, 0, 0, engine::DateTimeKind::Local};  // a Wednesday
  const Shared<Vantrel::Data::VantrelData> Tables = std::make_shared<Vantrel::Data::VantrelData>();
  std::optional<Desk> Clerk;
  std::vector<std::string> Pushed;
};

TEST_F(DeskTest, AWonChapterPaysItsRoomsOpensTheNextAndRaisesTheLevel) {
  EXPECT_EQ(Refusal<EnterChapter>(R"({"ChapterId":1102})"), 2103);
  EXPECT_EQ(Refusal<BattleEnd>(R"({"Succeed":true})"), 2001);
  const int coins = Held(Coins);
  const BattleResult result = WinChapter(1101);
  EXPECT_TRUE(result.IsFirstComplete);
  EXPECT_EQ(Held(Stamina), 45);
  EXPECT_EQ(Held(Coins) - coins, result.Drops->Items->At(Coins));
  EXPECT_EQ(Held(Experience), result.Drops->Items->At(Experience));
  EXPECT_EQ(result.PlayerLevel, 2);
  EXPECT_EQ(result.ChapterState->CurrentMaxMainChapterId->At(1), 1102);
  EXPECT_THAT(Pushed, ElementsAre("UpdateBag", "MissionState", "PlayerInfo", "UpdateBag", "PlayerLevelUp"));

  EXPECT_TRUE(Record().MissionState->Missions->At(1002)->Finish);
  EXPECT_EQ(Ask<GetMissionReward>(R"({"MissionId":1001})").Items->At(Coins), 200);
  EXPECT_EQ(Refusal<GetMissionReward>(R"({"MissionId":1001})"), 2402);
  EXPECT_EQ(Refusal<GetMissionIntegralReward>(R"({"MissionType":1,"RewardIdx":0})"), 0);
  EXPECT_EQ(Refusal<GetMissionIntegralReward>(R"({"MissionType":1,"RewardIdx":1})"), 2403);
  EXPECT_EQ(Ask<GetChapterLevelReward>(R"({"Greedy":true})").Reward->Armors->size(), 1u);
  EXPECT_EQ(Refusal<GetChapterLevelReward>(R"({"Greedy":true})"), 2001);
}

TEST_F(DeskTest, OnlyChallengesThatCanLoseTheirMarkAreNew) {
  constexpr int Nightmare = 401;
  Clerk->Edit([](const Turn& turn) {
    RaiseToLevel(turn, 6);
    turn.Player().HintState->ChallengeHintState->Data->Set(Nightmare, true);
  });
  const auto marks = Record().HintState->ChallengeHintState->Data;
  EXPECT_TRUE(marks->ValueOr(201));
  EXPECT_FALSE(marks->Contains(Nightmare));
}

TEST_F(DeskTest, AStartWithAWrongClockCostsNothingAfterwards) {
  ReachLevel(4);
  const DateTime today = Now;
  Now = today + 365 * 24h;
  Open();
  Ask<SignAndGetReward>();
  Ask<SettleTimePersistYield>();
  Now = today;
  Open();
  EXPECT_EQ(Refusal<SignAndGetReward>(), 2500);
  Now = today + 24h;
  Clerk->SettleTime();
  EXPECT_EQ(Ask<SignAndGetReward>().SignState->DayCount, 2);
  EXPECT_EQ(Ask<SettleTimePersistYield>().ItemAddInfo->Items->At(Coins), 24 * 120);
  const PlayerTime time = *Record().PlayerTime;
  EXPECT_LT(time.InstanceCntUpdate, Now + 24h);
  EXPECT_LT(time.NightmareBossRewardUpdate, Now + 7 * 24h);
}

TEST_F(DeskTest, AWrongClockBeginsEachDayAndWeekOnce) {
  static constexpr int Corridor = 4001;
  struct Stretch {
    int HoursAhead, Length;  // of the clock, and of playing by it
    int Absence = 0;         // before it
  };
  struct Case {
    const char* What;
    std::vector<Stretch> Stretches;  // from a Wednesday at noon, with the day's and the week's rewards taken
    int Days, Weeks;                 // that begin
  };
  constexpr int Day = 24, Week = 7 * Day;
  const Case cases[] = {
      {"it is right", {{0, 3 * Day}}, 3, 0},
      {"it is right, over a Monday", {{0, Week}}, 7, 1},
      {"behind for a moment", {{-4 * Day, 0}, {0, 1}}, 0, 0},
      {"behind, over its 05:00", {{-36, 8}, {0, 1}}, 0, 0},
      {"behind, over the true 05:00", {{-36, 19}, {0, 1}}, 1, 0},
      {"behind, over its Monday", {{-10 * Day, 2 * Day}, {0, 1}}, 2, 0},
      {"behind, over the true Monday", {{-10 * Day, 5 * Day}, {0, 1}}, 5, 1},
      {"behind by hours", {{-8, 3}, {0, 20}}, 1, 0},
      {"behind twice", {{-36, 8}, {0, 1}, {-36, 8}, {0, 1}}, 1, 0},
      {"behind, and then further", {{-36, 8}, {-80, 8}, {0, 1}}, 0, 0},
      {"behind, then further, over the true 05:00, and half way back", {{-36, 8}, {-80, 16}, {-36, 1}, {0, 1}}, 1, 0},
      {"ahead by a day, which comes early, and the next one on time", {{Day, 2}, {0, Day}}, 2, 0},
      {"ahead by days and hours", {{36, 1}, {0, 24}}, 2, 0},
      {"ahead by days, but over no Monday", {{3 * Day, 2}, {0, 5 * Day}}, 6, 1},
      {"ahead by a year", {{365 * Day, 2}, {0, 3 * Day}}, 4, 1},
      {"ahead over a Monday, which comes early", {{5 * Day, 2}, {0, 6 * Day}}, 7, 1},
      {"ahead over a Monday, and right over the next one", {{0, 75}, {2 * Day, 0}, {0, 9 * Day}}, 13, 2},
      {"forth and back again and again", {{Day, 1}, {0, 1}, {Day, 1}, {0, 1}, {Day, 1}, {0, 1}}, 1, 0},
      {"ahead once, and later behind", {{365 * Day, 2}, {0, Day}, {-36, 8}, {0, 1}}, 2, 1},
      {"ahead by days, before a longer absence over a Monday", {{2 * Day, 2}, {0, 1}, {0, 1, 5 * Day}}, 2, 1},
      {"that of a journey to the west, before a longer absence", {{-8, 3}, {-8, 3 * Day, 10}}, 3, 0},
  };
  const DateTime begin = Now;
  for (const Case& clock : cases) {
    Now = begin;
    std::filesystem::remove(Here().Folder / "local.json");
    Open();
    int days = -1, weeks = -1;  // the first ones are taken at once
    const auto play = [&] {
      Clerk->SettleTime();
      const PlayerInfo record = Record();
      if (!record.SignState->Signed) ++days, Ask<SignAndGetReward>();
      if (record.ChapterState->ChapterProgress->At(Corridor) > 0) return;
      ++weeks;
      Clerk->Edit([](const Turn& turn) { turn.Chapters().ChapterProgress->Set(Corridor, 3); });
    };
    play();
    DateTime truth = begin;
    for (const auto& [hoursAhead, length, absence] : clock.Stretches) {
      truth = truth + absence * 1h;
      for (int hour = 0; hour <= length; hour += 8) {
        Now = truth + (hoursAhead + hour) * 1h;
        play();
      }
      truth = truth + length * 1h;
    }
    EXPECT_EQ(std::pair(days, weeks), std::pair(clock.Days, clock.Weeks)) << clock.What;
  }
}

TEST_F(DeskTest, TurningTheClockForthAndBackPaysIdleTimeAndStaminaOnce) {
  ReachLevel(4);
  Ask<SettleTimePersistYield>();
  Ask<EnterChapter>(R"({"ChapterId":1101})");
  const DateTime today = Now;
  const int stamina = Held(Stamina);
  for (const auto back : {0h, 48h, 0h, 48h, 96h, 0h}) {
    Now = today - back + 1h;
    Clerk->SettleTime();
  }
  EXPECT_EQ(Held(Stamina) + Record().YieldStat->OverFlowedRecoverStaminaPoints, stamina + 20);
  EXPECT_EQ(Ask<SettleTimePersistYield>().ItemAddInfo->Items->At(Coins), 120);
}

TEST_F(DeskTest, ASignInBoxThatWasEarnedComesWithTheNextCycle) {
  for (int day = 0; day < 7; ++day) {
    Ask<SignAndGetReward>();
    Now = Now + 24h;
    if (day < 6) Clerk->SettleTime();
  }
  constexpr int ChipVoucher = 305001;
  const int vouchers = Held(ChipVoucher);
  Clerk->SettleTime();
  EXPECT_EQ(Held(ChipVoucher) - vouchers, 1);
}

TEST_F(DeskTest, OnAFullDiskTheAccountOpensAndEachChangeIsRefusedForThat) {
  std::signal(SIGXFSZ, SIG_IGN);
  rlimit usual{};
  getrlimit(RLIMIT_FSIZE, &usual);
  const rlimit full{.rlim_cur = 100, .rlim_max = usual.rlim_max};
  setrlimit(RLIMIT_FSIZE, &full);
  Now = Now + 61min;
  Open();
  EXPECT_EQ(Ask<GetPlayerInfo>().YieldStat->OverFlowedRecoverStaminaPoints, 20);
  const int refusal = Refusal<UpgradeSlot>(R"({"EquipType":1})");
  EXPECT_THROW(Desk(Here("newcomer"), Tables), engine::FileError);
  setrlimit(RLIMIT_FSIZE, &usual);

  EXPECT_THAT(Quillet::QuilletGlobal::GetError(refusal)->Message, HasSubstr("磁盘"));
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr("File too large")));
  EXPECT_EQ(Refusal<UpgradeSlot>(R"({"EquipType":1})"), 0);
  Open();
  EXPECT_EQ(Record().PlayerSlots->WeaponSlotStat->SlotLevel, 2);
}

TEST_F(DeskTest, StartsRemoveWhatAKilledSaveHasLeftAndNoCopyOfThePlayers) {
  const std::filesystem::path folder = Here().Folder;
  const std::filesystem::path left = folder / "local.json.unfinished-a1B2c3";
  const char* const copies[] = {"local.json.backup", "local.json.bak",    "local.json.old",    "local.json.a1B2c3",
                                "local.json.1",      "local.json~",       "local.json.zip",    "local.json.260304",
                                "local (copy).json", "local.backup.json", "other.json.backup", ".local.json.swp"};
  for (const char* copy : copies) engine::Files::Write(folder / copy, copy);
  for (int start = 0; start < 10; ++start) {
    engine::Files::Write(left, "{");
    Open();
    EXPECT_FALSE(exists(left));
  }
  for (const char* copy : copies) EXPECT_TRUE(exists(folder / copy)) << copy;
  EXPECT_TRUE(exists(folder / "local.json"));
}

TEST_F(DeskTest, ARunOutlastsTheProgramAndARepeatedReportCountsOnce) {
  Ask<EnterChapter>(R"({"ChapterId":1101})");
  Ask<EnterChapter>(R"({"ChapterId":1101})");
  WinRooms(2);
  EXPECT_EQ(Ask<BattleEnd>(R"({"Succeed":true})").ChapterState->CurrentLevelIdx, 2);
  const std::vector<int> offer = *Ask<GetBuffList>(R"({"BuffListLen":99})").Buffs;
  EXPECT_EQ(std::set(offer.begin(), offer.end()).size(), offer.size());
  EXPECT_THAT(offer, testing::AllOf(testing::Contains(2011), testing::Not(testing::Contains(5013))));
  Ask<PushBuff>(R"({"BuffId":2011})");
  EXPECT_THAT(*Ask<GetBuffList>(R"({"BuffListLen":99})").Buffs, testing::Not(testing::Contains(2011)));

  Open();
  const ChapterState state = *Ask<EnterChapter>(R"({"ChapterId":1101,"ContinueProgress":true})").ChapterState;
  EXPECT_EQ(state.CurrentLevelIdx, 2);
  EXPECT_EQ(state.BuffsOwned->At(2011), 1);
  EXPECT_EQ(Held(Stamina), 45);
  Ask<EnterLevel>();
  const BattleResult lost = Ask<BattleEnd>();
  EXPECT_TRUE(lost.ChapterFinished && !lost.IsFirstComplete);
  EXPECT_EQ(lost.Drops->Items->At(Coins), 40);
  const int coins = Held(Coins);
  Open();
  EXPECT_EQ(engine::Json::Write(Ask<BattleEnd>()), engine::Json::Write(lost));
  EXPECT_EQ(Held(Coins), coins);
  EXPECT_THAT(*Ask<BattleClear>().BuffsOwned, IsEmpty());
}

TEST_F(DeskTest, AStartThatWasCutShortIsPaidOnce) {
  WinChapter(1101);
  ReachLevel(6);
  const int stamina = Held(Stamina);
  for (int attempt = 0; attempt < 2; ++attempt) {
    EXPECT_EQ(Ask<EnterChapter>(R"({"ChapterId":1101})").ChapterState->CurrentLevelIdx, 0);
    WinRooms(1);
  }
  EXPECT_EQ(Held(Stamina), stamina - 5);
  Ask<EnterLevel>();
  Ask<EnterChapter>(R"({"ChapterId":1101})");
  EXPECT_EQ(Held(Stamina), stamina - 10);
  for (int attempt = 0; attempt < 3; ++attempt) EXPECT_EQ(Refusal<EnterChapter>(R"({"ChapterId":5001})"), 0);

  Clerk->ForgivesRepeats = false;
  for (int attempt = 0; attempt < 2; ++attempt) Ask<EnterChapter>(R"({"ChapterId":1101})");
  EXPECT_EQ(Held(Stamina), stamina - 20);
}

TEST_F(DeskTest, TheChallengesKeepArchivesBoardsAndDailyRuns) {
  WinChapter(1101);
  ReachLevel(6);
  Ask<EnterChapter>(R"({"ChapterId":4001})");
  WinRooms(11);
  EXPECT_EQ(Ask<SetBattleArchive>().LevelIdx, 10);
  Ask<BattleEnd>();
  EXPECT_EQ(Ask<EnterChapter>(R"({"ChapterId":4001,"ReadArchive":true})").ChapterState->CurrentLevelIdx, 10);
  EXPECT_EQ(Ask<GetRankPage>(R"({"RankType":1})").RankRecords->at(0)->InfinityRankRecord->Progress, 10);

  for (int run = 0; run < 2; ++run) {
    EXPECT_EQ(Ask<EnterChapter>(R"({"ChapterId":5001})").ChapterState->CurrentLevelIdx, 1);
    Ask<EnterLevel>();
    EXPECT_EQ(
        Ask<BattleEnd>(R"({"Succeed":true,"NightmareBossStage":2,"NightmareBossDamage":900})").Drops->Items->At(9), 30);
  }
  EXPECT_EQ(Refusal<EnterChapter>(R"({"ChapterId":5001})"), 2111);

  const int diamonds = Held(Diamonds);
  Now = Now + 5 * 24h;
  Hear(Clerk->SettleTime());
  EXPECT_EQ(Held(Diamonds) - diamonds, 300 + 300 + 20 + 50) << "both first places, and the rewards of rooms 5 and 10";
  EXPECT_EQ(Ask<GetRankPage>(R"({"RankType":2})").SelfRankRecord->NightmareBossRankRecord->Rank, 100);
  EXPECT_EQ(Refusal<EnterChapter>(R"({"ChapterId":4001,"ReadArchive":true})"), 2700);
}

TEST_F(DeskTest, ASavedCorridorRunKeepsItsWeaponAndPaysTheSavedRoomOnce) {
  WinChapter(1101);
  ReachLevel(6);
  Ask<EnterChapter>(R"({"ChapterId":4001})");
  WinRooms(11);
  const int64_t rifle = Ask<SetBattleArchive>().WeaponId;
  Ask<BattleEnd>();
  Ask<UsingWeaponFragment>(R"({"FragmentId":110002})");
  Ask<ReplaceEquip>(With(Record().PlayerBag->Weapons, 100002));
  for (int start = 0; start < 2; ++start) {
    Ask<EnterChapter>(R"({"ChapterId":4001,"ReadArchive":true})");
    EXPECT_THAT(*Ask<EnterLevel>().LevelDrop->Items, IsEmpty());
    WinRooms(1);
    const std::vector<int> offer = *Ask<GetBuffList>(R"({"BuffListLen":99})").Buffs;
    EXPECT_THAT(offer, testing::AllOf(testing::Contains(4011), testing::Not(testing::Contains(5014))));
    EXPECT_EQ(Ask<SetBattleArchive>().WeaponId, rifle);
    EXPECT_THAT(*Ask<BattleEnd>().Drops->Items, IsEmpty());
  }
}

TEST_F(DeskTest, ARunLastsAsLongAsItWasPlayedAndTheFastestToTheFurthestRoomIsOnTheBoard) {
  WinChapter(1101);
  ReachLevel(6);
  const auto time = [&] {
    return Ask<GetRankPage>(R"({"RankType":1})").SelfRankRecord->InfinityRankRecord->TimeSpendSec;
  };
  Ask<EnterChapter>(R"({"ChapterId":4001})");
  for (int part = 1; part <= 2; ++part) {
    Ask<EnterChapter>(R"({"ChapterId":4001,"ContinueProgress":true})");
    Now = Now + 50s;
    WinRooms(2);
    EXPECT_EQ(time(), part * 50);
    Now = Now + 10h;
    Open();
  }
  for (const int seconds : {60, 70}) {
    Ask<EnterChapter>(R"({"ChapterId":4001})");
    Now = Now + seconds * 1s;
    WinRooms(4);
    EXPECT_EQ(time(), 60);
  }
}

TEST_F(DeskTest, TheCorridorsRewardsThatWereReachedComeWithTheNewWeek) {
  constexpr int Corridor = 4001;
  WinChapter(1101);
  const int diamonds = Held(Diamonds);
  Clerk->Edit([](const Turn& turn) { turn.Chapters().ChapterProgress->Set(Corridor, 5); });
  Now = Now + 5 * 24h;
  Clerk->SettleTime();
  EXPECT_EQ(Held(Diamonds) - diamonds, 300 + 20);
  EXPECT_FALSE(Record().ChapterState->ChapterRewardLevelNode->At(Corridor)->Map->At(5));
}

TEST_F(DeskTest, TheSecondNightmareFollowsOnTheFirstOnesTenthPhaseAndPaysNoLess) {
  constexpr int ChipCoin = 9;
  WinChapter(1101);
  WinChapter(1102);
  const auto fight = [&](int stage) {
    Clerk->Edit([](const Turn& turn) { turn.Chapters().InstanceCount->Clear(); });
    const int difficulty = Record().BossFightInfo->Difficulty;
    const auto chapter = Tables->NightmareBossDifficultConfig->Get(difficulty, 1)->ChapterID;
    Ask<EnterChapter>(engine::Format(R"({{"ChapterId":{0}}})", chapter));
    Ask<EnterLevel>();
    const auto result = Ask<BattleEnd>(engine::Format(R"({{"Succeed":true,"NightmareBossStage":{0}}})", stage));
    return std::pair(result.BossFightInfo->Difficulty, result.Drops->Items->At(ChipCoin));
  };
  ReachLevel(12);
  EXPECT_EQ(fight(10).first, 1);
  ReachLevel(13);
  EXPECT_EQ(fight(9).first, 1);
  const auto [difficulty, coins] = fight(10);
  EXPECT_EQ(difficulty, 2);
  EXPECT_GT(fight(6).second, coins) << "for about the same damage";
  EXPECT_EQ(fight(21).first, 2);
}

TEST_F(DeskTest, WhatANewerVersionHasAddedToTheTablesReachesAnAccountThatIsPastIt) {
  static constexpr int Chapter = 1102, Mission = 1003;
  WinChapter(1101);
  Clerk->Edit([](const Turn& turn) {
    ChapterState& state = turn.Chapters();
    std::erase(*state.UnlockChapterIds, Chapter);
    state.ChapterProgress->Remove(Chapter);
    state.ChapterRewardLevelNode->Remove(Chapter);
    state.ChapterRewardLevelNode->At(1101)->Map->Remove(6);
    turn.Player().MissionState->Missions->Remove(Mission);
    turn.Player().MissionState->MainMissions->Remove(Mission);
  });
  Ask<GetMissionReward>(R"({"MissionId":1001})");
  Open();
  EXPECT_EQ(Refusal<EnterChapter>(R"({"ChapterId":1102})"), 0);
  EXPECT_TRUE(Record().ChapterState->ChapterRewardLevelNode->Contains(Chapter));
  EXPECT_EQ(Refusal<GetChapterLevelReward>(R"({"ChapterId":1101,"LevelIdx":6})"), 0);
  EXPECT_TRUE(Record().MissionState->MainMissions->Contains(Mission));
  EXPECT_TRUE(Record().MissionState->Missions->Contains(Mission));
  EXPECT_EQ(Refusal<GetMissionReward>(R"({"MissionId":1001})"), 2402);
}

TEST_F(DeskTest, AMainMissionCountsForWhatANewerVersionAsks) {
  constexpr int TwoChapters = 1003;
  std::string& asked = Tables->TaskConfig->GetInfo(TwoChapters)->FinCondition;
  const std::string before = asked;
  for (const auto& [since, isFinished] : {std::pair("213_1", true), {"502_1", false}}) {
    asked = before;
    Clerk.emplace(Here(since), Tables);
    WinChapter(1101);
    asked = since;
    Clerk.emplace(Here(since), Tables);
    EXPECT_EQ(Record().MissionState->Missions->At(TwoChapters)->Finish, isFinished) << since;
  }
}

TEST_F(DeskTest, AChapterThatANewerVersionPutsBeforeThePlayersFurthestOneIsNotTheFurthest) {
  static constexpr int New = 1102, Furthest = 1199;
  WinChapter(1101);
  Clerk->Edit([](const Turn& turn) {
    std::erase(*turn.Chapters().UnlockChapterIds, New);
    turn.Chapters().CurrentMaxMainChapterId->Set(1, Furthest);
  });
  Open();
  EXPECT_THAT(*Record().ChapterState->UnlockChapterIds, testing::Contains(New));
  EXPECT_EQ(Record().ChapterState->CurrentMaxMainChapterId->At(1), Furthest);
}

TEST_F(DeskTest, WhatANewerVersionHasTakenOutOfTheTablesStopsNoAccount) {
  constexpr int Gone = 2999;
  Ask<EnterChapter>(R"({"ChapterId":1101})");
  WinRooms(3);
  Ask<EnterLevel>();
  Clerk->Edit([](const Turn& turn) {
    turn.Saved.Room->LevelId = Gone;
    turn.Chapters().ChapterRewardLevelNode->Set(Gone, turn.Chapters().ChapterRewardLevelNode->At(1102));
    MissionState& missions = *turn.Player().MissionState;
    missions.Missions->Set(Gone, missions.Missions->At(*missions.DailyMissions->Keys().begin()));
    missions.DailyMissions->Set(Gone, Gone);
  });
  EXPECT_TRUE(Tables->LevelConfig->CheckKey(Ask<EnterLevel>().LevelId));
  EXPECT_EQ(Refusal<GetChapterLevelReward>(R"({"Greedy":true})"), 0);
  Now = Now + 24h;
  Clerk->SettleTime();
  EXPECT_FALSE(Record().MissionState->DailyMissions->Contains(Gone));
  EXPECT_FALSE(Record().MissionState->Missions->Contains(Gone));
}

TEST_F(DeskTest, WhatAnOlderVersionLacksIsNotPaidAgainByTheNewerOne) {
  WinChapter(1101);
  Ask<GetMissionReward>(R"({"MissionId":1001})");
  Ask<GetMissionIntegralReward>(R"({"MissionType":1,"RewardIdx":0})");
  const auto missions = Tables->TaskConfig->GetAllInfo();
  const auto boxes = Tables->taskPointRewardConfig->GetAllInfo();
  for (const int id : missions.Keys()) Tables->TaskConfig->RemoveInfo(id);
  for (const int id : boxes.Keys()) Tables->taskPointRewardConfig->RemoveInfo(id);
  Open();
  EXPECT_THAT(*Record().MissionState->MainMissions, IsEmpty());
  EXPECT_EQ(Refusal<GetMissionIntegralReward>(R"({"MissionType":1,"RewardIdx":0})"), 2003);
  for (const auto& [id, row] : missions) Tables->TaskConfig->SetInfo(id, row);
  for (const auto& [id, row] : boxes) Tables->taskPointRewardConfig->SetInfo(id, row);
  Open();
  EXPECT_EQ(Refusal<GetMissionReward>(R"({"MissionId":1001})"), 2402);
  EXPECT_EQ(Refusal<GetMissionIntegralReward>(R"({"MissionType":1,"RewardIdx":0})"), 2404);
}

TEST_F(DeskTest, OtherTablesThanTheShippedOnesStopNoAccount) {
  ReachLevel(3);
  for (int level = Tables->InitPropConfig->Count(); level > 2; --level) Tables->InitPropConfig->RemoveInfo(level);
  for (const int armor : {202001, 202002}) Tables->ArmorConfig->RemoveInfo(armor);
  Tables->TaskConfig->GetInfo(1002)->FinCondition = "202-3";
  Tables->LevelOrderConfig->Get(1101, 1)->RandomLevelIDGroup = "1010003|";
  for (const auto& rate : *Tables->BuffWeightAConfig) rate->ChapterID = 0;
  Now = Now + 61min;
  Open();
  Clerk.emplace(Here("newcomer"), Tables);
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr("mission 1002"), HasSubstr("mission 1002")));
  Tables->TaskConfig->GetInfo(1002)->FinCondition = "202_1";
  Clerk.emplace(Here("newcomer"), Tables);
  Ask<EnterChapter>(R"({"ChapterId":1101})");
  EXPECT_THAT(Logged.TakeWarnings(), ElementsAre(HasSubstr("202002"), HasSubstr("202001")));
  WinRooms(1);
  EXPECT_EQ(Ask<EnterLevel>().LevelId, 1010003);
  EXPECT_THAT(*Ask<GetBuffList>(R"({"BuffListLen":3})").Buffs, IsEmpty());
  EXPECT_THAT(Logged.TakeWarnings(), ElementsAre(HasSubstr("1101")));
  WinRooms(1);
  EXPECT_TRUE(Record().MissionState->Missions->At(1002)->Finish);

  for (const int level : {1, 2}) Tables->InitPropConfig->RemoveInfo(level);
  EXPECT_THAT([&] { Open(); }, testing::ThrowsMessage<engine::FileError>(
                                   testing::AllOf(HasSubstr("tables"), testing::Not(HasSubstr("json")))));
}

TEST_F(DeskTest, ARewardOfARoomThatTheTablesNoLongerHaveStopsNoWeek) {
  static constexpr int Corridor = 4001, Gone = 99;
  WinChapter(1101);
  Clerk->Edit([](const Turn& turn) {
    turn.Chapters().ChapterProgress->Set(Corridor, Gone);
    turn.Chapters().ChapterRewardLevelNode->At(Corridor)->Map->Set(Gone, false);
  });
  Now = Now + 7 * 24h;
  Open();
  EXPECT_EQ(Record().ChapterState->ChapterProgress->At(Corridor), 0);
}

TEST_F(DeskTest, AChallengesDayBeginsAtFiveLikeEveryDay) {
  WinChapter(1101);
  ReachLevel(5);
  Tables->TimeConfig->GetInfo(3)->TimeValue = "3";
  Now = Now + 18h;
  EXPECT_EQ(Refusal<EnterChapter>(R"({"ChapterId":3001})"), 2113);
  Now = Now - 3h;
  EXPECT_EQ(Refusal<EnterChapter>(R"({"ChapterId":3001})"), 0);
}

TEST_F(DeskTest, EachRecordHasAnIdOfItsOwn) {
  const std::string first = *Record().IdB64;
  Now = Now + 1min;
  Clerk.emplace(Here("newcomer"), Tables);
  EXPECT_NE(*Record().IdB64, first);
  Open();
  EXPECT_EQ(*Record().IdB64, first);
}

TEST_F(DeskTest, TimeIsSettledByTheClockAndNotByARequest) {
  Ask<SignAndGetReward>();
  EXPECT_EQ(Refusal<SignAndGetReward>(), 2500);
  EXPECT_EQ(Refusal<GetSignStageReward>(R"({"StageDay":1})"), 0);
  EXPECT_EQ(Refusal<GetSignStageReward>(R"({"StageDay":3})"), 2500);
  EXPECT_EQ(Refusal<SettleTimePersistYield>(), 2300);
  ReachLevel(4);
  EXPECT_EQ(Ask<SettleTimePersistYield>().ItemAddInfo->Items->At(Coins), 240);
  EXPECT_EQ(Refusal<SettleTimePersistYield>(), 2301);
  Ask<EnterChapter>(R"({"ChapterId":1101})");

  Now = Now + 61min;
  Ask<GetYieldStat>();
  EXPECT_THAT(Pushed, IsEmpty());
  Hear(Clerk->SettleTime());
  EXPECT_THAT(Pushed, ElementsAre("PlayerUpdateStamina", "PlayerTime", "YieldStat"));
  EXPECT_EQ(Ask<SettleOverFlowedRecoverStaminaYield>().ItemAddInfo->Items->At(Stamina), 15);
  EXPECT_EQ(Held(Stamina), 65);

  Now = Now + 16h;
  EXPECT_FALSE(Ask<GetPlayerInfo>().SignState->Signed);
  EXPECT_EQ(Ask<SignAndGetReward>().SignState->DayCount, 2);
}

TEST_F(DeskTest, EquipmentRisesAtThePriceOfTheTables) {
  const PlayerBag bag = *Record().PlayerBag;
  EXPECT_EQ(Ask<UpgradeSlot>(R"({"EquipType":1})").WeaponSlotStat->SlotLevel, 2);
  EXPECT_EQ(Held(Coins), 19900);
  EXPECT_EQ(Refusal<UpgradeSlot>(R"({"EquipType":1})"), 2202);
  ReachLevel(3);
  const Weapon rifle = Ask<WeaponRankUp>(With(bag.Weapons, 100001, "GainId"));
  EXPECT_EQ(rifle.StarLevel, 1);
  EXPECT_EQ(rifle.MainProps->front()->UpgradeValue, 12);

  const std::string spare = With(bag.Armors, 202002);
  for (int step = 1; step <= 3; ++step) EXPECT_EQ(Ask<ArmorRemold>(spare).QualityLevel, step);
  const Armor blue = Ask<ArmorRemold>(spare);
  EXPECT_EQ(blue.Quality, QUALITY::BLUE);
  EXPECT_EQ(blue.SubProps->size(), 2u);
  EXPECT_EQ(blue.SubProps->front()->BaseValue, 1.5f);
  EXPECT_EQ(Refusal<SetArmorTuningProp>(spare), 2001);
  const std::string proposed = engine::Json::Write(Ask<GetArmorTuningProp>(spare).Props);
  EXPECT_EQ(engine::Json::Write(Ask<SetArmorTuningProp>(spare).SubProps), proposed);

  const std::string decomposing = engine::Format(R"({{"ArmorIds":[{0}]}})", blue.Id);
  Ask<ReplaceEquip>(spare);
  EXPECT_EQ(Refusal<DecomposeArmor>(decomposing), 2001);
  Ask<ReplaceEquip>(With(bag.Armors, 201002));
  EXPECT_EQ(Ask<DecomposeArmor>(decomposing).Items->At(Parts), 6 + (7 + 8 + 9 + 11));
  EXPECT_EQ(Refusal<ReplaceEquip>(spare), 2101);

  const std::string chip = With(bag.BioChips, 300003);
  for (int star = 1; star <= 3; ++star) EXPECT_EQ(Ask<IncreBioChipStarNum>(chip).StarNum, star);
  const BioChip red = Ask<IncreBioChipStarNum>(chip);
  EXPECT_EQ(std::tuple(red.Code, red.StarNum, red.Quality), std::tuple(300013, 0, QUALITY::RED));
  const auto into = [&](int slot) {
    return engine::Format(R"({{"Id":{0},"BioChipSlotType":2,"SlotIndex":{1}}})", red.Id, slot);
  };
  EXPECT_EQ(Refusal<InstallBioChip>(into(1)), 2207);
  EXPECT_THAT(*Ask<InstallBioChip>(into(0)).MainBioChipSlots, ElementsAre(red.Id));
  EXPECT_THAT(Pushed, ElementsAre("UpdateBag"));
}

TEST_F(DeskTest, DrawsAndItemsTakeWhatTheyCostAndNoPieceIsOwnedTwice) {
  EXPECT_EQ(Refusal<GachaSpin>(R"({"GachaPool":2,"GachaPattern":1})"), 2600);
  ReachLevel(2);
  Ask<GachaSpin>(R"({"GachaPool":2,"GachaPattern":1})");
  EXPECT_EQ(Refusal<GachaSpin>(R"({"GachaPool":2,"GachaPattern":1})"), 2116);
  const std::string five = R"({"GachaPool":2,"GachaPattern":2,"TryDiamondPay":true})";
  for (int i = 0; i < 2; ++i) EXPECT_EQ(Ask<GachaSpin>(five).Product->size(), 5u);
  EXPECT_EQ(Held(Diamonds), 400);
  EXPECT_EQ(Refusal<GachaSpin>(five), 2115);
  EXPECT_LE(Record().PlayerBag->BioChips->size(), 5u);

  EXPECT_FALSE(Ask<UsingWeaponFragment>(R"({"FragmentId":110002})").DebrisTransform);
  EXPECT_TRUE(Ask<UsingWeaponFragment>(R"({"FragmentId":110001})").DebrisTransform);
  EXPECT_EQ(Held(110001), 30 - 20 + 10);
  EXPECT_EQ(Refusal<UnwrapChest>(R"({"Id":5,"Count":1})"), 2107);
  EXPECT_EQ(Refusal<UnwrapChest>(R"({"Id":500001,"Count":-1})"), 2003);
  EXPECT_EQ(Refusal<UnwrapChest>(R"({"Id":500001,"Count":2})"), 2100);
  EXPECT_EQ(Refusal<UseBioChipExchangeCard>(R"({"Id":320001,"Count":1})"), 0);
  EXPECT_EQ(Refusal<BioChipDebrisExchange>(R"({"Id":9,"Count":1})"), 0);
  EXPECT_EQ(Refusal<DigestStaminaDrug>(R"({"Id":5,"Count":1})"), 0);
  EXPECT_EQ(Refusal<GetMailState>(), 2600);
  EXPECT_EQ(Refusal<PurchaseVoucher>(), 2001);
}

TEST_F(DeskTest, AnAccountsFileHasOneOwnerStaysInItsFolderAndIsKeptWhenUnreadable) {
  const auto failsWith = [&](std::string account, const char* reason) {
    EXPECT_THAT([&] { Desk(Here(account), Tables); }, testing::ThrowsMessage<engine::FileError>(HasSubstr(reason)));
  };
  failsWith("local", "in use");
  for (const char* name : {"../local", "a|b"}) failsWith(name, "cannot be the name");
  failsWith(std::string(300, 'a'), "File name too long");
  std::string newer = engine::Files::Read(Here().Folder / "local.json");
  newer.insert(newer.find(R"("Nickname")"), R"("Portrait":7,)");
  for (const std::string& text : {std::string(R"({"Record":{"Id")"), std::string("{}"), newer}) {
    engine::Files::Write(Here().Folder / "torn.json", text);
    failsWith("torn", text == newer ? "Portrait" : "holds no account");
    failsWith("torn", "--account");
    EXPECT_EQ(engine::Files::Read(Here().Folder / "torn.json"), text);
  }
}

// In EarlierSave.json, chapter 2101 is broken off in room 3, and a corridor run is saved in room 10.
TEST_F(DeskTest, ASaveOfAnEarlierVersionOpensWithAllItHad) {
  const auto file = engine::Application::Settings().DataPath / "../tests/server/EarlierSave.json";
  const std::string text = engine::Files::Read(file);
  engine::Files::Write(Here().Folder / "earlier.json", text);
  const PlayerInfo saved = Read<Account>(text).Record;
  Now = saved.PlayerTime->LastLogin;
  Clerk.emplace(Here("earlier"), Tables);
  const auto expectSame = [](const auto& part, const auto& before) {
    EXPECT_EQ(engine::Json::Write(part), engine::Json::Write(before));
  };
  // A level asks for more experience by now.
  saved.PlayerBag->Items->Set(Experience, Tables->InitPropConfig->GetInfo(saved.PlayerBase->Level)->Exp);
  expectSame(Record().PlayerBag, saved.PlayerBag);

  const ChapterState brokenOff = *Ask<EnterChapter>(R"({"ChapterId":2101,"ContinueProgress":true})").ChapterState;
  EXPECT_EQ(brokenOff.CurrentLevelIdx, 3);
  expectSame(brokenOff.BuffsOwned, saved.ChapterState->BuffsOwned);
  const ChapterState corridor = *Ask<EnterChapter>(R"({"ChapterId":4001,"ReadArchive":true})").ChapterState;
  EXPECT_EQ(corridor.CurrentLevelIdx, 10);
  expectSame(corridor.BattleArchives, saved.ChapterState->BattleArchives);
}

TEST_F(DeskTest, AnEditedSaveMayHoldAnyNumber) {
  constexpr int Least = std::numeric_limits<int>::min(), Most = std::numeric_limits<int>::max();
  ReachLevel(3);
  Account account = Clerk->Current();
  const PlayerBag& bag = *account.Record.PlayerBag;
  bag.Items->Set(Stamina, Least);
  for (const auto& [id, weapon] : *bag.Weapons) weapon->Skills->begin()->second->SkillLevel = Least;
  std::vector<std::string> armors;
  for (const auto& [id, armor] : *bag.Armors) {
    armor->IsEquiped = false;
    armor->RemoldItems->Set(Parts, Most);
    armors.push_back(engine::ToString(id));
  }
  for (const auto& [id, mission] : *account.Record.MissionState->Missions) mission->Targets->front()->Value = Most;
  account.LastBagId = std::numeric_limits<int64_t>::max();
  account.Record.PlayerBase->Level = Least;
  engine::Files::Write(Here().Folder / "local.json", engine::Json::Write(account));

  Now = Now + 61min;
  Open();
  EXPECT_GT(Held(Stamina), 0);
  Ask<WeaponRankUp>(With(bag.Weapons, 100001, "GainId"));
  Ask<GachaSpin>(R"({"GachaPool":2,"GachaPattern":1})");
  Ask<DecomposeArmor>(engine::Format(R"({{"ArmorIds":[{0}]}})", engine::Text::Join(armors, ",")));
  EXPECT_EQ(Held(Parts), Most);

  Clerk->Edit([](const Turn& turn) { turn.Player().PlayerTime->LastStaminaUpdate = DateTime(9999, 12, 31); });
  Open();
  EXPECT_LE(Record().PlayerTime->LastStaminaUpdate, Now);
}

using LocalServerTest = GameTest;

TEST_F(LocalServerTest, ServesOnlyALineThatBringsItsTokenAndOnlyItsOwnFiles) {
  const Shared<LocalServer> server = Await(LocalServer::Start({App.UserFolder() / "Server"}));
  const std::string address = engine::Format("http://127.0.0.1:{0}/", server->Port());
  const auto logIn = [&](const char* name, const std::string& signature) {
    return Await(Quillet::Http::PostForm(address + "api/yemtlogin", {{"uid", name}, {"vsign", signature}})).Body;
  };
  EXPECT_THAT(logIn("someone", server->Signature()), HasSubstr("errcode"));
  EXPECT_THAT(logIn("local", "fake"), HasSubstr("errcode"));
  EXPECT_EQ(Await(Quillet::Http::Get(address + "asset/list/1.0.0")).Status, 200);
  for (const char* path : {"../CLIENT.klv", "%2e%2E/CLIENT.klv", "%00"})
    EXPECT_EQ(Await(Quillet::Http::Get(address + "asset/file/" + path)).Status, 404) << path;

  const auto client = Quillet::ClientBuilder<Quillet::QuilletClient>()
                          .WithHost("127.0.0.1")
                          .WithPort(server->Port())
                          .WithConnectionType(Quillet::QuilletConnectionType::WEBSOCKET)
                          .WithProtocol(Quillet::QuilletMsgType::JSON)
                          .Build();
  std::string token = "guessed";
  client->HandshakeCreator = [&] {
    Quillet::HandShake greeting;
    greeting.Data = Share(Quillet::LoginHandShake{.token = token}.Marshal());
    return greeting;
  };
  Data::Init(client);
  Quillet::NetClock::Hold();
  const auto refused = client->Connect();
  ASSERT_TRUE(Sandbox::StepUntil([&] {
    Quillet::NetClock::Advance(100ms);
    return refused.IsDone();
  }));
  EXPECT_TRUE(refused.Result().Errored());
  Logged.TakeErrors();

  token = Read<engine::Dictionary<std::string, Quillet::RespUserToken>>(logIn("local", server->Signature()))
              .At("data")
              .token;
  EXPECT_FALSE(Await(client->Connect()).Errored());
  EXPECT_EQ(Await(Data::RequestGetPlayerInfo({}))->PlayerBase->Level, 1);
  EXPECT_THAT(Logged.TakeErrors(), testing::Each(HasSubstr("stopped"))) << "only the refused line's end";
}

TEST_F(LocalServerTest, GivesOutABundleOfAnyName) {
  const std::string name = "a b/50%25 #1?装甲.bundle";
  const auto tables = std::make_shared<Vantrel::Data::VantrelData>();
  Await(tables->ReadAllDataMT());
  engine::Application::Settings().StreamingAssetsPath = App.UserFolder();
  engine::Files::Write(App.UserFolder() / "Packages" / name, "bytes");
  const LocalServer server({App.UserFolder() / "Server"}, tables);
  Ovarin::AssetServer::OvarinAssetServer::SetServerUrl(engine::Format("http://127.0.0.1:{0}/", server.Port()));
  const std::string url = Await(Ovarin::AssetServer::OvarinAssetServer::GetDownloadUrl({"1.0.0", name}));
  EXPECT_EQ(Await(Quillet::Http::Get(url)).Body, "bytes");
}

}  // namespace
