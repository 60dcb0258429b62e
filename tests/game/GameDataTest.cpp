#include "data/config/StaticDataUtils.h"
#include "data/design/DataManager.h"
#include "data/design/progress/SystemTables.h"
#include "engine/base/json/Json.h"
#include "engine/preferences/Preferences.h"
#include "engine/scene/Scenes.h"
#include "framework/core/events/ScreenEvents.h"
#include "framework/core/events/battle/GrowthEvents.h"
#include "framework/game/account/GameSettings.h"
#include "framework/game/account/PlayerPrefsMgr.h"
#include "framework/game/account/SaveFlags.h"
#include "framework/game/audio/AudioSystem.h"
#include "game/GameLoader.h"
#include "game/progress/chapters/BattleStats.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "game/progress/equipment/EquipSystem.h"
#include "game/progress/properties/GamePropSystem.h"
#include "game/requests/Exchange.h"
#include "net/game/connection/ReconnectManager.h"
#include "net/game/connection/YemtSDKFun.h"
#include "server/LocalServer.h"
#include "server/rules/Turn.h"
#include "support/LineTest.h"
#include "support/PlayerLevel.h"

using namespace Requests;
using engine::Share;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using Kind = NetworkEventType;
using Notice = UIEventType;
using E = NetworkEvent;

namespace {

class GameDataTest : public LineTest {
 protected:
  GameDataTest() {
    Sandbox::AddContent({{"Bare/S_Start.scene", "Objects: [{Name: Loader, Components: [GameLoader]}]"}});
    Await(engine::Scenes::Load("Bare/S_Start.scene")->Done);
    EventManager::AddListener<SocketLoginCallBackEvent>([this](auto& event) { Connects.push_back(event.isSuccess); });
    EventManager::AddListener<UIUpdateEvent>([this](auto& event) {
      Notices.push_back(event.type);
      Last = event;
    });
    ReconnectManager::Instance()->Init();
    Load();
  }

  void Load() {
    StaticDataUtils::Instance()->Init();
    Await(GameLoader::Instance->Init());
  }
  bool Connect() {
    Logins.clear();
    Connects.clear();
    Await(Line()->LoginIn());
    Until([&] { return !Logins.empty(); });
    GameLoader::Instance->StartConnect(false).Detach();
    Until([&] { return !Connects.empty(); });
    return Connects == std::vector{true};
  }
  // Whether it succeeded. The notices are this request's.
  bool Send(NetworkEvent request) {
    std::optional<bool> outcome;
    request.afterNetWaitBool = [&](bool success) { outcome = success; };
    Notices.clear();
    EventManager::QueueEvent(std::move(request));
    Until([&] { return outcome.has_value(); });
    Step(2);
    return outcome.value_or(false);
  }
  static NetworkEvent Use(int item) {
    return E::With<&E::strParm, &E::intParam1>(Kind::UsingItem, engine::ToString(item), 1);
  }
  static float Attack() { return GamePropSystem::ValueOf(PropNameType::Attack); }

  std::vector<bool> Connects;
  std::vector<Notice> Notices;
  UIUpdateEvent Last;
};

TEST_F(GameDataTest, ALoginEndsWhenTheFlagsHaveComeAndFailsOnceWhenTheyDoNot) {
  Server.On<LoadData>([](const LoadData& request) {
    GetSaveData flags;
    for (const Text& key : *request.Key)
      flags.Values.Ensure().push_back(
          Share(With<&SaveData::Key, &SaveData::Value>(key, key == "HasRenamed" ? "Passed" : "NotPass")));
    return flags;
  });
  ASSERT_TRUE(Connect());
  EXPECT_TRUE(GameHelper::NetSavaPassed("HasRenamed"));
  EXPECT_FALSE(GameHelper::NetSavaPassed("Main_01"));
  EXPECT_EQ(Server.Arrivals<GetRankPage>().size(), 2u);
  EXPECT_EQ(GameData::Instance()->PlayerLevelOrg, 1);

  Line()->Init();
  Server.Refuse<LoadData>(2004);
  EXPECT_FALSE(Connect());
  Step(5);
  EXPECT_THAT(Connects, ElementsAre(false));
}

TEST_F(GameDataTest, ALoginWhoseChapterTheTablesLackBeginsAtTheMainOne) {
  constexpr int Unknown = 9, First = 1101;
  ChapterSystem::Instance().currentChapterId = Unknown;
  const PlayerInfo player = SamplePlayer::NewPlayer();
  player.ChapterState->CurrentChapterId = Unknown;
  player.ChapterState->CurrentMainChapterDifficulty = 1;
  player.ChapterState->CurrentMainChapterId->Set(1, First);
  Server.Answer<GetPlayerInfo>(player);
  EXPECT_TRUE(Connect());
  EXPECT_EQ(ChapterSystem::Instance().currentChapterId, First);
  Logged.TakeErrors();
}

TEST_F(GameDataTest, ABrokenOffRunsChapterStaysTheMainOneWhileAChallengeIsLookedAt) {
  constexpr int Played = 1101, Next = 1102, Trial = 3001;
  ASSERT_TRUE(Connect());
  ChapterSystem& chapters = ChapterSystem::Instance();
  chapters.SetCurrentChapterId(Next);
  const PlayerInfo player = SamplePlayer::NewPlayer();
  player.ChapterState->CurrentChapterId = Played;
  player.ChapterState->CurrentLevelIdx = 3;
  player.ChapterState->CurrentMainChapterDifficulty = 1;
  player.ChapterState->CurrentMainChapterId->Set(1, Played);
  player.ChapterState->ChapterProgress->Set(Played, 6);
  Server.Answer<GetPlayerInfo>(player);
  Line()->Init();
  ASSERT_TRUE(Connect());
  EXPECT_EQ(chapters.currentChapterId, Played);
  chapters.SetCurrentChapterId(Trial);
  EXPECT_EQ(chapters.currentChapterIdMain(), Played);
}

TEST_F(GameDataTest, ALoginBringsBackTheAccountsSoundSettings) {
  const AudioSystem& audio = *AudioSystem::Instance();
  PlayerModel::SetServerRecord(Share(SamplePlayer::NewPlayer()));
  PlayerPrefsMgr::SetFloat("BGMVolume", 0.1f);
  PlayerPrefsMgr::SetFloat("SEVolume", 0);
  PlayerPrefsMgr::SetInt("BGMMute", 1);
  PlayerModel::SetServerRecord(nullptr);
  ASSERT_TRUE(Connect());
  EXPECT_FLOAT_EQ(audio.bgmdB(), -24);
  EXPECT_FLOAT_EQ(audio.sedB(), -48);
  EXPECT_TRUE(GameSettings::Instance()->IsBGMMute());
}

TEST_F(GameDataTest, ALoginClosesWhatOnlyTheAccountBeforeHadOpen) {
  const auto& systems = *Vantrel::Data::LocalData().SystemOpenConfig;
  ASSERT_TRUE(Connect());
  EXPECT_TRUE(systems.CheckOpenByType(BUSINESS_MOD::SIGN));
  const PlayerInfo other = SamplePlayer::NewPlayer();
  other.BusinessModControl->BusinessModNotFlag->Set(BUSINESS_MOD::SIGN, true);
  Server.Answer<GetPlayerInfo>(other);
  Line()->Init();
  ASSERT_TRUE(Connect());
  EXPECT_FALSE(systems.CheckOpenByType(BUSINESS_MOD::SIGN));
}

TEST_F(GameDataTest, OfTheGainsAroundTheRecordOnlyTheLaterOneIsAdded) {
  const PlayerInfo player = SamplePlayer::NewPlayer();
  Server.On(GetPlayerInfo().MsgId(), [&](const StandInServer::Arrival& request) {
    Server.Push(engine::Json::Read<UpdateBag>(R"({"Add":{"Items":{"1":100}}})"));
    Server.Reply(request, player);
    Server.Push(engine::Json::Read<UpdateBag>(R"({"Add":{"Items":{"1":7}}})"));
    return nullptr;
  });
  ASSERT_TRUE(Connect());
  EXPECT_EQ(Record().PlayerBag->Items->At(1), player.PlayerBag->Items->At(1) + 7);
}

TEST_F(GameDataTest, ARefusalReachesTheScreensAndChangesNothing) {
  ASSERT_TRUE(Connect());
  Server.Refuse<SignAndGetReward>(2500, "无法签到");
  EXPECT_FALSE(Send(E(Kind::Sign)));
  EXPECT_EQ(std::tuple(Last.type, Last.errCode, Last.errMsg), std::tuple(Notice::OnSign, 2500, "无法签到"));
  EXPECT_FALSE(Record().SignState->Signed);
}

TEST_F(GameDataTest, ARefusalThatNoScreenWaitsOnIsShownAsItsText) {
  ASSERT_TRUE(Connect());
  std::vector<std::string> shown;
  EventManager::AddListener<ServerErrorEvent>([&](auto& event) { shown.push_back(event.serverError->Message); });
  Server.Refuse<ClearBattleArchive>(2700, "存档未找到");
  EXPECT_FALSE(Send(E(Kind::EndlessResetSave)));
  EXPECT_THAT(shown, ElementsAre("存档未找到"));
}

TEST_F(GameDataTest, ASlotInWhichNothingIsWornIsRaisedToo) {
  ASSERT_TRUE(Connect());
  EquipSystem::Instance().CurrentEquipped.Remove(PartType::Headdress);
  EXPECT_TRUE(Send(E::With<&E::part>(Kind::UpgradeSlot, PartType::Headdress)));
  EXPECT_THAT(Notices, Contains(Notice::OnUpgradeSlot));
}

TEST_F(GameDataTest, AFaultInAHandlerLeavesTheWayOpenForTheNextRequest) {
  ASSERT_TRUE(Connect());
  EXPECT_FALSE(Send(E(Kind::UsingItem)));
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr("format")));
  EXPECT_TRUE(Send(E(Kind::Sign)));
  EXPECT_THAT(Notices, Contains(Notice::OnSign));
}

TEST_F(GameDataTest, AfterATimeOutOnlyWhatTheServerHasNotDoneIsSentAgain) {
  ASSERT_TRUE(Connect());
  Server.Ignore<DecomposeArmor>();
  const int64_t armor = RecordView(Record()).Armors().begin()->first;
  const auto sent = [&] { return Server.Arrivals<DecomposeArmor>().size(); };
  const auto decompose = [armor] {
    EventManager::QueueEvent(E::With<&E::listLong>(Kind::DecomposeArmor, Share(std::vector{armor})));
  };
  decompose();
  Until([&] { return sent() == 1; });
  LetRequestsTimeOut();
  Until([&] { return sent() == 2; }, 0.05f);

  PlayerInfo player = SamplePlayer::NewPlayer();
  player.PlayerBag->Items->At(1) += 7;
  player.PlayerBag->Armors->Remove(armor);
  Server.Answer<GetPlayerInfo>(player);
  LetRequestsTimeOut();
  Until([&] { return Server.Arrivals<Quillet::HandShake>().size() == 3 && Line()->IsConnected(); }, 0.05f);
  decompose();
  Until([&] { return Last.type == Notice::OnDecomposeArmor; });
  EXPECT_EQ(Last.itemAddInfo->Items->At(1), 7);
  EXPECT_EQ(Record().PlayerBag->Items->At(1), player.PlayerBag->Items->At(1));
  EXPECT_EQ(sent(), 2u);
  EXPECT_THAT(Logged.TakeErrors(), Contains(HasSubstr("-1005")));
}

TEST_F(GameDataTest, AStartGoesOnWhereItWasCutShortAlsoAfterALogin) {
  ASSERT_TRUE(Connect());
  std::vector<bool> starts;
  EventManager::AddListener<RequestBattleStartCallBackEvent>([&](auto& event) { starts.push_back(event.success); });
  Server.Ignore<EnterChapter>();
  Server.Ignore<EnterLevel>();
  EventManager::QueueEvent(E(Kind::BattleStart));
  Until([&] { return Server.Arrivals<EnterChapter>().size() == 1; });
  LetRequestsTimeOut();
  Until([&] { return Server.Arrivals<EnterLevel>().size() == 1; }, 0.05f);
  Server.Answer<EnterLevel>(LevelInfo());
  LetRequestsTimeOut();
  Until([&] { return !Line()->IsConnected(); });
  Line()->Init();
  Connects.clear();
  Line()->LoginIn().Detach();
  Until([&] { return Connects == std::vector{true}; });  // the scripts run by now, and open the line by themselves
  EventManager::QueueEvent(E(Kind::BattleStart));
  Until([&] { return std::ranges::count(starts, true) == 1; }, 0.05f);
  EXPECT_THAT(Server.Arrivals<EnterChapter>(), testing::SizeIs(1));
  Logged.TakeErrors();
}

TEST_F(GameDataTest, AStartBeginsAlsoWhereTheServerNeverTellsWhetherOneWasBegun) {
  constexpr int Internal = 2004, Unlisted = 9999;
  Server.Answer<EnterChapter>(With<&ChapterInfo::ChapterState>(SamplePlayer::NewPlayer().ChapterState));
  ASSERT_TRUE(Connect());
  for (const int code : {Internal, Unlisted}) {
    SCOPED_TRACE(code);
    Server.Forget();
    Server.On(EnterLevel().MsgId(), [&](const auto&) -> Quillet::MessagePtr {
      if (Server.Arrivals<EnterChapter>().empty()) return Share(Quillet::QuilletError(code, "refused"));
      return Share(LevelInfo());
    });
    PlayerPrefsMgr::SetInt("UnfinishedStart", 1);
    Send(E(Kind::BattleStart));
    EXPECT_TRUE(Send(E(Kind::BattleStart)));
  }
  Logged.TakeErrors();
}

TEST_F(GameDataTest, ARefusalWithAnUnlistedCodeIsOneForAStartToo) {
  constexpr int Unlisted = 9999, Nightmare = 5001;
  Server.Answer<EnterChapter>(With<&ChapterInfo::ChapterState>(SamplePlayer::NewPlayer().ChapterState));
  ASSERT_TRUE(Connect());
  ChapterState& lostRun = *Record().ChapterState;
  lostRun.CurrentChapterId = Nightmare;
  lostRun.CurrentLevelIdx = lostRun.CurrentLevelId = 1;
  Server.Refuse<BattleClear>(Unlisted);
  EXPECT_TRUE(Send(E(Kind::BattleStart)));
  EXPECT_THAT(Server.Arrivals<BattleClear>(), testing::SizeIs(1));

  Server.Refuse<EnterChapter>(Unlisted);
  EXPECT_FALSE(Send(E(Kind::BattleStart)));
  EXPECT_FALSE(GameData::HasUnfinishedStart());
  Logged.TakeErrors();
}

TEST_F(GameDataTest, ARenameThatTimesOutGivesATipAndIsNotSentAgain) {
  ASSERT_TRUE(Connect());
  Server.Ignore<ChangeNickname>();
  std::string tip;
  EventManager::QueueEvent(E::ChangeNickName(
      "甲", [] { ADD_FAILURE(); }, [&](const std::string& text) { tip = text; }));
  Until([&] { return !Server.Arrivals<ChangeNickname>().empty(); });
  LetRequestsTimeOut();
  Until([&] { return Server.Arrivals<Quillet::HandShake>().size() == 2 && Line()->IsConnected(); }, 0.05f);
  EXPECT_TRUE(Send(E(Kind::GetChapterState)));
  EXPECT_THAT(tip, HasSubstr("重试"));
  EXPECT_EQ(Server.Arrivals<ChangeNickname>().size(), 1u);
  EXPECT_THAT(Logged.TakeErrors(), Contains(HasSubstr("网络错误QuilletNetworkError！-1005")));
}

TEST_F(GameDataTest, AFinishedRunsLateStateKeepsTheChapterThatWasPickedSince) {
  constexpr int Played = 1101, Picked = 1102, Trial = 3001;
  ASSERT_TRUE(Connect());
  ChapterState state;
  state.CurrentChapterId = Played;
  state.ChapterProgress.Ensure().Set(Played, 6);
  Server.Answer<GetChapterState>(state);
  ChapterSystem& chapters = ChapterSystem::Instance();
  chapters.SetCurrentChapterId(Picked);
  EXPECT_TRUE(Send(E(Kind::GetChapterState)));
  EXPECT_TRUE(chapters.IsChapterComplete(Played));
  EXPECT_EQ(chapters.currentChapterId, Picked);
  chapters.SetCurrentChapterId(Trial);
  EXPECT_TRUE(Send(E(Kind::GetChapterState)));
  EXPECT_EQ(chapters.currentChapterId, Trial);
  EXPECT_EQ(chapters.currentChapterIdMain(), Picked);
}

TEST_F(GameDataTest, WhatAnAnswerLeavesOutStaysAsItWas) {
  ASSERT_TRUE(Connect());
  const int level = Local().lv;
  BattleResult result;
  Server.Answer<GetChapterState>(*SamplePlayer::NewPlayer().ChapterState);
  Server.Answer<GetChapterLevelReward>(GetChapterLevelRewardResp());
  Server.Answer<SignAndGetReward>(SignAndGetRewardResp());
  Server.Answer<SettleTimePersistYield>(SettleTimePersistYieldResp());
  for (const bool isFinished : {true, false}) {
    result.ChapterFinished = isFinished;
    Server.Answer<BattleEnd>(result);
    EXPECT_TRUE(Send(E::With<&E::battleEnd>(Kind::BattleEnd, Share(BattleEnd()))));
  }
  EXPECT_TRUE(Record().ChapterState);
  for (const Kind reward : {Kind::RequestChapterReward, Kind::Sign, Kind::ReceiveTimeOverflow})
    EXPECT_TRUE(Send(E(reward)));
  EXPECT_TRUE(Record().ChapterState && Record().SignState && Record().YieldStat);
  EXPECT_EQ(Local().lv, level);
}

TEST_F(GameDataTest, ASaveWithoutABattleHasAMapOfStatsEvenIfTheRecordHasNone) {
  ASSERT_TRUE(Connect());
  Record().ChapterState->CurrentClientBattleStats = nullptr;
  EXPECT_TRUE(Send(E(Kind::EndlessSave)));
  EXPECT_TRUE(Server.Last<SetBattleArchive>()->ClientBattleStats);
}

TEST_F(GameDataTest, ScriptsOwnRequestsAreAnsweredByTheirNotices) {
  Server.Answer<UpgradeRecharge>(With<&PlayerRecharge::Level>(1));
  ASSERT_TRUE(Connect());
  const std::pair<NetworkEvent, Notice> cases[] = {
      {E::With<&E::longParam1>(Kind::ReqMailDetail, 42), Notice::OnGetMailDetail},
      {E::With<&E::longParam1>(Kind::ReqGetMailReward, 42), Notice::OnGetMailReward},
      {E(Kind::ReqGetAllMailRewards), Notice::OnGetMailAllRewards},
      {E::With<&E::longParam1>(Kind::GetStoreState, (int64_t{1} << 32) + 7), Notice::OnGetStoreState},
      {E::With<&E::longParam1>(Kind::RefreshStoreCount, 7), Notice::OnRefreshStore},
      {E(Kind::ReqUpgradeRecharge), Notice::OnRspUpgradeRecharge},
      {E::With<&E::intParam1>(Kind::ReqUpgradePlayerGift, 1), Notice::OnRspUpgradePlayerGift},
      {E(Kind::GetMissionAllReward), Notice::OnGetMissionRewardAll},
      {E::With<&E::longParam1>(Kind::GetDailyWeaponLua, 201), Notice::OnGetDailyWeaponLua},
      {E(Kind::ReqSetWeaponHintState), Notice::OnGetWeaponHitState},
      {E(Kind::ReqSetTechnologyHintState), Notice::OnRspSetTechnologyHintState},
      {E(Kind::ReqSetNewBioChipHintState), Notice::OnNewBioChipHintState},
      {E(Kind::UnlockBioChipSlot), Notice::oMasteryUpdate}};
  for (const auto& [request, notice] : cases) {
    EXPECT_TRUE(Send(request)) << engine::ToString(request.type);
    EXPECT_EQ(Last.type, notice) << engine::ToString(request.type);
  }
  EXPECT_EQ(Server.Last<GetMailDetail>()->MailId, "42");
  EXPECT_EQ(Server.Last<GetMailReward>()->MailId, "42");
  EXPECT_EQ(Server.Last<GetStoreState>()->StoreId, 7);
  EXPECT_TRUE(Record().Store->StoreStates->Contains(7));
  EXPECT_EQ(Record().PlayerRecharge->Level, 1);
}

TEST_F(GameDataTest, AfterClearingANewModelTakesThePushesAndCountsNothingTwice) {
  const PlayerInfo player = SamplePlayer::NewPlayer();
  player.PlayerRecharge->Level = 2;
  Server.Answer<GetPlayerInfo>(player);
  Server.On<SignAndGetReward>([this](const auto&) {
    Server.Push(engine::Json::Read<UpdateBag>(R"({"Add":{"Items":{"1":100}}})"));
    return SignAndGetRewardResp();
  });
  ASSERT_TRUE(Connect());
  const float attack = Attack();
  GameData::Instance()->ClearData();
  EXPECT_FALSE(PlayerModel::ServerRecord());
  EXPECT_EQ(GameData::Instance()->MapNetTypeToActions.size(), 62u);
  Step(2);

  Load();
  Line()->Init();
  ASSERT_TRUE(Connect());
  EXPECT_EQ(Attack(), attack);
  const int coins = RecordView(Record()).ItemCount(1);
  EXPECT_TRUE(Send(E(Kind::Sign)));
  EXPECT_EQ(RecordView(Record()).ItemCount(1), coins + 100);
}

class PlayedOnTheLocalServer : public GameDataTest {
 protected:
  PlayedOnTheLocalServer() {
    YemtSDKFun::Instance()->Api = std::make_unique<StandInYemtApi>("local", Host->Signature());
    Line()->SetHttpHostIp("127.0.0.1", Host->Port());
    Line()->socketPort = Host->Port();
    Line()->Init();
  }

  static int64_t IdOf(const auto& pieces, int code) {
    return std::ranges::find(pieces, code, [](const auto& entry) { return entry.second->Code; })->first;
  }
  std::array<int64_t, 2> ConnectWithTwoArmors() {
    Host->Edit([](const ::Server::Turn& turn) {
      turn.Give(turn.Goods("60:202001:1"));
      RaiseToLevel(turn, 7);
    });
    EXPECT_TRUE(Connect());
    const auto& armors = RecordView(Record()).Armors();
    return {IdOf(armors, 202001), IdOf(armors, 202002)};
  }
  // Maps keep the order in which they were filled, so the client's bag is compared piece by piece.
  void ExpectSameRecord(const std::string& after) {
    PlayerInfo client = Record(), server = Host->Current().Record;
    const auto same = [&](const auto& ours, const auto& theirs) {
      EXPECT_EQ(ours->size(), theirs->size()) << after;
      for (const auto& [key, value] : *theirs)
        EXPECT_EQ(engine::Json::Write(ours->ValueOr(key)), engine::Json::Write(value)) << after;
    };
    same(client.PlayerBag->Items, server.PlayerBag->Items);
    same(client.PlayerBag->Weapons, server.PlayerBag->Weapons);
    same(client.PlayerBag->Armors, server.PlayerBag->Armors);
    same(client.PlayerBag->BioChips, server.PlayerBag->BioChips);
    client.PlayerBag = server.PlayerBag;
    EXPECT_EQ(engine::Json::Write(client), engine::Json::Write(server)) << after;
  }

  const Shared<::Server::LocalServer> Host = Await(::Server::LocalServer::Start({App.UserFolder() / "Server"}));
};

TEST_F(PlayedOnTheLocalServer, TheClientsRecordFollowsTheServersThroughEveryMenuRequest) {
  Host->Edit([](const ::Server::Turn& turn) {
    turn.Give(turn.Goods("60:202001:1"));
    RaiseToLevel(turn, 7);
    --(*turn.Bag().Items)[static_cast<int>(ITEM_TYPE::EXP)];  // the use of a training record brings it back
  });
  ASSERT_TRUE(Connect());
  const RecordView start(Record());
  const int64_t armor = IdOf(start.Armors(), 202002), rifle = IdOf(start.Weapons(), 100001);
  const int64_t chip = IdOf(start.Chips(), 300003), spare = IdOf(start.Armors(), 202001);
  const auto about = [](Kind kind, int64_t id) { return E::With<&E::longParam1>(kind, id); };
  const float attack = Attack();

  for (const NetworkEvent& request : {Use(10),
                                      Use(5),
                                      Use(9),
                                      Use(110002),
                                      Use(310002),
                                      Use(320001),
                                      Use(500001),
                                      E::ChangeNickName("甲", nullptr, nullptr),
                                      E::SaveData("HasRenamed", "Passed"),
                                      E::ReplaceEquip(PartType::Arm, armor),
                                      E::With<&E::part>(Kind::UpgradeSlot, PartType::Arm),
                                      about(Kind::UpgradeWeaponStar, rifle),
                                      about(Kind::ArmorReform, armor),
                                      about(Kind::ArmorTuning, armor),
                                      about(Kind::ArmorTuningConfirm, armor),
                                      E::With<&E::listLong>(Kind::DecomposeArmor, Share(std::vector{spare})),
                                      E::LoadBioChip(chip, BIO_CHIP_SLOT_TYPE::MAIN, 0, nullptr),
                                      about(Kind::UpgradeBipChip, chip),
                                      about(Kind::UnloadBioChip, chip),
                                      E::Gacha(GACHA_POOL_TYPE::ARMOR, GACHA_PATTERN::MUTIL, true),
                                      E(Kind::Sign),
                                      E::With<&E::intParam1>(Kind::GetSignBoxReward, 1),
                                      about(Kind::GetMissionReward, 2001),
                                      E::With<&E::missionType>(Kind::GetMissionIntegral, MISSION_TYPE::DAILY),
                                      E(Kind::ReceiveTimeOverflow),
                                      E(Kind::ReceiveStaminaOverflow),
                                      E::With<&E::intParam1>(Kind::RequestSetChallengeHinsate, 201),
                                      E(Kind::RequestSetBioChipHinsate)}) {
    const std::string name = engine::Format("{0} {1}", request.type, request.strParm.value_or(""));
    EXPECT_TRUE(Send(request)) << name;
    ExpectSameRecord(name);
  }
  EXPECT_EQ(Record().PlayerBase->Level, 7);
  EXPECT_GT(Attack(), attack);

  EXPECT_TRUE(Send(E(Kind::BattleStart)));
  EXPECT_EQ(Host->Current().Record.ChapterState->CurrentLevelIdx, 1);
  EXPECT_TRUE(Send(E::With<&E::battleEnd>(Kind::BattleEnd, Share(BattleEnd()))));
  ExpectSameRecord("a lost battle");
  // The scripts would go to the battle's scene, but there is no screen.
  EXPECT_THAT(Logged.TakeErrors(), testing::Each("还未加载LoadView视图!"));
}

TEST_F(PlayedOnTheLocalServer, TheLastOfSeveralQuickChoicesIsWorn) {
  Host->Edit([](const ::Server::Turn& turn) { turn.Give(turn.Goods("60:202001:1")); });
  ASSERT_TRUE(Connect());
  const int64_t worn = EquipSystem::Instance().CurrentEquipped.At(PartType::Body);
  const int64_t other = IdOf(RecordView(Record()).Armors(), 202001);
  for (const int64_t armor : {other, worn}) EventManager::QueueEvent(E::ReplaceEquip(PartType::Body, armor));
  EXPECT_TRUE(Send(E::ReplaceEquip(PartType::Body, other)));
  Step(5);
  EXPECT_EQ(EquipSystem::Instance().CurrentEquipped.At(PartType::Body), other);
}

TEST_F(PlayedOnTheLocalServer, FragmentsThatAreUsedAgainBeforeTheAnswerArePutTogetherOnce) {
  static constexpr int Fragments = 110002, Needed = 30;
  Host->Edit([](const ::Server::Turn& turn) { turn.Bag().Items->Set(Fragments, 2 * Needed); });
  ASSERT_TRUE(Connect());
  EventManager::QueueEvent(Use(Fragments));
  EXPECT_TRUE(Send(Use(Fragments)));
  EXPECT_EQ(Host->Current().Record.PlayerBag->Items->At(Fragments), Needed);
}

TEST_F(PlayedOnTheLocalServer, APaidTuningCanBeKeptThoughAnotherArmorIsImprovedBeforeItIsSeen) {
  const auto [armor, other] = ConnectWithTwoArmors();
  for (const Kind improvement : {Kind::ArmorTuning, Kind::ArmorReform}) {
    EventManager::QueueEvent(E::With<&E::longParam1>(Kind::ArmorTuning, armor));
    Send(E::With<&E::longParam1>(improvement, other));
    EXPECT_TRUE(Send(E::With<&E::longParam1>(Kind::ArmorTuningConfirm, armor))) << engine::ToString(improvement);
  }
}

TEST_F(PlayedOnTheLocalServer, TwoArmorsAreReformedThoughTheFirstAnswerIsStillToCome) {
  const auto [armor, other] = ConnectWithTwoArmors();
  EventManager::QueueEvent(E::With<&E::longParam1>(Kind::ArmorReform, armor));
  EXPECT_TRUE(Send(E::With<&E::longParam1>(Kind::ArmorReform, other)));
  for (const int64_t id : {armor, other}) EXPECT_EQ(Record().PlayerBag->Armors->At(id)->QualityLevel, 1);
}

TEST_F(PlayedOnTheLocalServer, ASavedCorridorRunGoesOnThoughAnotherRunWasBrokenOff) {
  static constexpr int Corridor = 4001;
  Host->Edit([](const ::Server::Turn& turn) {
    RaiseToLevel(turn, 7);
    turn.Chapters().UnlockChapterIds->push_back(Corridor);
    BattleArchive& archive = (*turn.Chapters().BattleArchives)[Corridor].Ensure();
    archive.LevelIdx = 10;
    archive.BuffsOwned.Ensure();
  });
  ASSERT_TRUE(Connect());
  ASSERT_TRUE(Send(E(Kind::BattleStart)));
  Record().ChapterState->CurrentLevelIdx = Await(Data::Request(EnterLevel()))->LevelIdx;
  BattleEnd report;
  report.Succeed = true;
  report.ClientBattleStats.Ensure()["ClientFilePush"].Ensure().Count = 1;
  EXPECT_TRUE(Send(E::With<&E::battleEnd>(Kind::BattleEnd, Share(report))));
  ChapterSystem::Instance().EnterEndlessLevel();
  EXPECT_TRUE(Send(E(Kind::BattleStart)));
  EXPECT_EQ(Host->Current().Record.ChapterState->CurrentLevelIdx, 10);

  Host->Edit([](const ::Server::Turn& turn) { turn.Chapters().ChapterProgress->Set(Corridor, 10); });
  EXPECT_TRUE(Send(E::With<&E::battleEnd>(Kind::BattleEnd, Share(BattleEnd()))));
  Until([] { return Local().playerRank->InfinityRankRecord->Progress == 10; });
  Logged.TakeErrors();
}

TEST_F(PlayedOnTheLocalServer, AStartPlaysTheChapterThatWasChosenWhateverIsPickedMeanwhile) {
  static constexpr int Chosen = 1101, Picked = 1102, Nightmare = 5001;
  Host->Edit([](const ::Server::Turn& turn) {
    RaiseToLevel(turn, 7);
    for (const int id : {Picked, Nightmare}) turn.Chapters().UnlockChapterIds->push_back(id);
  });
  ASSERT_TRUE(Connect());
  ChapterSystem& chapters = ChapterSystem::Instance();
  chapters.SetCurrentChapterId(Nightmare);
  ASSERT_TRUE(Send(E(Kind::BattleStart)));
  Record().ChapterState->CurrentLevelIdx = Await(Data::Request(EnterLevel()))->LevelIdx;

  chapters.SetCurrentChapterId(Chosen);
  chapters.SkipChapterInfo = nullptr;
  bool hasStarted = false;
  EventManager::AddListener<RequestBattleStartCallBackEvent>([&](auto& event) { hasStarted = event.success; });
  EventManager::QueueEvent(E(Kind::BattleStart));
  Step();
  chapters.SetCurrentChapterId(Picked);  // while the nightmare is cleared away
  Until([&] { return bool(chapters.SkipChapterInfo); });
  chapters.SetCurrentChapterId(Picked);  // while room 0 is passed
  Until([&] { return hasStarted; });
  EXPECT_EQ(chapters.currentChapterId, Chosen);
  EXPECT_EQ(Host->Current().Record.ChapterState->CurrentChapterId, Chosen);
  Logged.TakeErrors();
}

TEST_F(PlayedOnTheLocalServer, TheNightmareDoesNotBreakIntoABattleThatWasStartedSince) {
  static constexpr int Chosen = 1101, Nightmare = 5001;
  Host->Edit([](const ::Server::Turn& turn) {
    RaiseToLevel(turn, 7);
    turn.Chapters().UnlockChapterIds->push_back(Nightmare);
  });
  ASSERT_TRUE(Connect());
  int invasions = 0;
  EventManager::AddListener<NightMareGoBattleEvent>([&](auto&) { ++invasions; });
  EventManager::QueueEvent(E(Kind::GetNightmareBossInfo));
  EXPECT_TRUE(Send(E(Kind::BattleStart)));
  EXPECT_EQ(invasions, 0);
  EXPECT_EQ(ChapterSystem::Instance().currentChapterId, Chosen);
  EXPECT_TRUE(Send(E(Kind::GetNightmareBossInfo)));
  EXPECT_EQ(invasions, 1);
  Logged.TakeErrors();
}

// Once a request has met the mishap, the line is dead until the next time-out.
class OverABadLine : public PlayedOnTheLocalServer {
 protected:
  using Mishap = ::Server::LocalServer::Mishap;

  OverABadLine() {
    EventManager::AddListener<UIReconnectEvent>(
        [this](auto& event) { Reconnects += event._type == UIReconnectEventType::ReconnectOK; });
    EventManager::AddListener<RequestBattleStartCallBackEvent>(
        [this](auto& event) { Starts.push_back(event.success); });
  }
  void SetUp() override { ASSERT_TRUE(Connect()); }

  void Strike(std::string request, Mishap mishap) {
    hasStruck_ = false;
    Host->SetMishaps([=, this](const std::string& name) {
      if (name == request && !hasStruck_.exchange(true)) return mishap;
      return name == "GetPlayerInfo" ? Mishap::TunnelEnd : Mishap::None;
    });
  }
  void AwaitStrike() {
    Until([&] { return hasStruck_.load(); });
  }
  // With the next request that times out: one that goes out as the line ends only fails.
  void Reconnect() {
    AwaitStrike();
    bool hasBegun = false;
    const auto isOver = [&] {
      hasBegun |= ReconnectManager::Instance()->Status() == ReconnectManager::ReconnectStatus::Reconnecting;
      if (hasBegun) return Reconnects == 1;
      if (!std::exchange(isAsking_, true)) {
        NetworkEvent request(Kind::RequestGetYieldStat);
        request.afterNetWaitBool = [this](bool) { isAsking_ = false; };
        EventManager::QueueEvent(std::move(request));
      }
      LetRequestsTimeOut();
      return false;
    };
    Until(isOver, 0.02f);
    EXPECT_TRUE(Send(E(Kind::RequestGetYieldStat)));
  }
  static NetworkEvent Won() {
    BattleEnd report;
    report.Succeed = true;
    report.ClientBattleStats.Ensure();
    return E::With<&E::battleEnd>(Kind::BattleEnd, Share(report));
  }
  // Unlike the end of a line, it makes the game reconnect at once, and repeat the request by itself.
  void TimeOut() {
    Reconnects = 0;
    LetRequestsTimeOut();
    Until([&] { return Reconnects == 1; }, 0.02f);
  }
  // As if the game had been killed by now.
  static void ForgetUnsavedPreferences() {
    engine::Preferences::Open(engine::Application::Settings().PersistentDataPath / "preferences.json");
  }
  int Stamina() const { return Host->Current().Record.PlayerBag->Items->At(static_cast<int>(ITEM_TYPE::STAMINA)); }
  void ChooseNightmare() {
    static constexpr int Nightmare = 5001;
    Host->Edit([](const ::Server::Turn& turn) {
      RaiseToLevel(turn, 7);
      turn.Chapters().UnlockChapterIds->push_back(Nightmare);
    });
    ChapterSystem::Instance().SetCurrentChapterId(Nightmare);
  }
  // There is no battle here to hear of the room.
  static int EnterRoom() {
    const int room = Await(Data::Request(EnterLevel()))->LevelIdx;
    return Record().ChapterState->CurrentLevelIdx = room;
  }

  int Reconnects = 0;
  std::vector<bool> Starts;  // whether each has succeeded

 private:
  std::atomic<bool> hasStruck_ = false;
  bool isAsking_ = false;
};

TEST_F(OverABadLine, AWonChapterIsToldAndShownAsTheServerHasPaidIt) {
  for (const Mishap mishap : {Mishap::DropBefore, Mishap::DropAfter, Mishap::Delay}) {
    SCOPED_TRACE(static_cast<int>(mishap));
    if (!Line()->IsConnected()) Reconnect();
    Reconnects = 0;
    ASSERT_TRUE(Send(E(Kind::BattleStart)));
    while (EnterRoom() < 6) ASSERT_TRUE(Send(Won()));
    const int coins = Record().PlayerBag->Items->At(1);
    Strike("BattleEnd", mishap);
    bool isTold = false;
    NetworkEvent report = Won();
    report.afterNetWait = [&] { isTold = true; };
    EventManager::QueueEvent(std::move(report));
    Reconnect();
    Until([&] { return isTold; });
    Step(3);
    EXPECT_EQ(Local().ChapterDropInfo.BattleEndDrop->Items->At(1), Record().PlayerBag->Items->At(1) - coins);
    ExpectSameRecord("the won chapter");
    ChapterSystem::Instance().CheckAccessReconnectBattle();
    EXPECT_FALSE(ChapterSystem::Instance().HasAccessReconnectBattle);
  }
  Logged.TakeErrors();
}

TEST_F(OverABadLine, AWonRoomIsNotFoughtAgain) {
  ASSERT_TRUE(Send(E(Kind::BattleStart)));
  for (const auto& [mishap, next] : {std::pair(Mishap::DropBefore, 2), {Mishap::DropAfter, 3}}) {
    EXPECT_EQ(EnterRoom(), next - 1);
    Strike("BattleEnd", mishap);
    EventManager::QueueEvent(Won());
    Until([&] { return !Line()->IsConnected(); });
    EventManager::QueueEvent(E(Kind::EnterLevel));
    Reconnects = 0;
    Reconnect();
    EXPECT_EQ(EnterRoom(), next);
  }
  Logged.TakeErrors();
}

TEST_F(OverABadLine, ACorridorRunIsSavedThoughMoreWasAskedForSince) {
  static constexpr int Corridor = 4001;
  Host->Edit([](const ::Server::Turn& turn) {
    turn.Saved.IsRunning = true;
    turn.Chapters().CurrentChapterId = Corridor;
    turn.Chapters().CurrentLevelIdx = 11;
    (*turn.Chapters().CurrentClientBattleStats)["InsideExp"].Ensure().Count = 700;
  });
  Strike("SetBattleArchive", Mishap::DropBefore);
  EventManager::QueueEvent(E(Kind::EndlessSave));
  Reconnect();
  const Shared<BattleArchive> save = Host->Current().Record.ChapterState->BattleArchives->At(Corridor);
  EXPECT_EQ(GameHelper::GetIntFromBattleStat(save->ClientBattleStats, "InsideExp"), 700);
  Logged.TakeErrors();
}

TEST_F(OverABadLine, ARoomWhoseReportIsRefusedIsNotWon) {
  ASSERT_TRUE(Send(E(Kind::BattleStart)));
  EnterRoom();
  ChapterSystem& chapters = ChapterSystem::Instance();
  chapters.SetCurrentCompleteLevel(6);  // as the battle does before it reports
  Strike("BattleEnd", Mishap::Refusal);
  EXPECT_FALSE(Send(Won()));
  EXPECT_EQ(chapters.currentCompleteLevel(), 0);
  Logged.TakeErrors();
}

TEST_F(OverABadLine, AStartIsPaidOnceWhateverOfItIsLost) {
  Host->SetStrict(true);
  const struct {
    const char* Request;
    Mishap Meets;
  } cases[] = {{"EnterChapter", Mishap::DropBefore},
               {"EnterChapter", Mishap::Tunnel},
               {"EnterLevel", Mishap::DropAfter},
               {"BattleEnd", Mishap::DropAfter}};
  for (const auto& [request, mishap] : cases) {
    SCOPED_TRACE(engine::Format("{0} {1}", request, static_cast<int>(mishap)));
    const int before = Stamina();
    Strike(request, mishap);
    EventManager::QueueEvent(E(Kind::BattleStart));
    AwaitStrike();
    ForgetUnsavedPreferences();
    Reconnects = 0;
    Reconnect();
    Host->Edit([](const ::Server::Turn& turn) { turn.Give(ITEM_TYPE::STAMINA, 5); });  // as time does
    EXPECT_TRUE(Send(E(Kind::BattleStart)));
    EXPECT_EQ(Stamina(), before);
    EXPECT_TRUE(Send(E::With<&E::battleEnd>(Kind::BattleEnd, Share(BattleEnd()))));
  }
  Logged.TakeErrors();
}

TEST_F(OverABadLine, AStartThatNeverArrivedIsNotLookedForAgainOnceItIsRefused) {
  Strike("EnterChapter", Mishap::DropBefore);
  EventManager::QueueEvent(E(Kind::BattleStart));
  Reconnect();
  EXPECT_TRUE(GameData::HasUnfinishedStart());
  Host->Edit([](const ::Server::Turn& turn) { turn.Bag().Items->Set(static_cast<int>(ITEM_TYPE::STAMINA), 0); });
  EXPECT_FALSE(Send(E(Kind::BattleStart)));
  EXPECT_FALSE(GameData::HasUnfinishedStart());
  Logged.TakeErrors();
}

TEST_F(OverABadLine, AStartIsPaidOnceThoughItsRunCannotBeLookedForAtOnce) {
  Host->SetStrict(true);
  const int before = Stamina();
  Strike("EnterChapter", Mishap::Delay);
  EventManager::QueueEvent(E(Kind::BattleStart));
  AwaitStrike();
  Strike("EnterLevel", Mishap::Refusal);
  TimeOut();
  Until([&] { return Starts == std::vector{false, false}; });
  EXPECT_TRUE(Send(E(Kind::BattleStart)));
  EXPECT_EQ(Stamina(), before - 5);
  Logged.TakeErrors();
}

TEST_F(OverABadLine, ARunThatIsFoundAgainIsResumedWhateverIsPickedMeanwhile) {
  static constexpr int Picked = 1102;
  ASSERT_TRUE(Send(E(Kind::BattleStart)));
  EnterRoom();
  Strike("EnterChapter", Mishap::DropAfter);
  EventManager::QueueEvent(E(Kind::BattleStart));
  Reconnect();
  Starts.clear();
  EventManager::QueueEvent(E(Kind::BattleStart));
  Step();
  ChapterSystem& chapters = ChapterSystem::Instance();
  chapters.SetCurrentChapterId(Picked);
  Until([&] { return Starts == std::vector{true}; });
  EXPECT_TRUE(chapters.HasAccessReconnectBattle) << "or else its buffs are gone";
  Logged.TakeErrors();
}

TEST_F(OverABadLine, AClickWhileTheGameRepeatsAStartBeginsNoSecondRun) {
  Host->SetStrict(true);
  const int before = Stamina();
  int asked = 0;
  EventManager::AddListener<NetworkEvent>([&](auto& event) {
    if (event.type == Kind::BattleStart && ++asked == 2) EventManager::QueueEvent(E(Kind::BattleStart));
  });
  Strike("EnterChapter", Mishap::Tunnel);
  EventManager::QueueEvent(E(Kind::BattleStart));
  AwaitStrike();
  TimeOut();
  Until([&] { return Starts.size() == 2; });
  EXPECT_TRUE(Send(E(Kind::GetChapterState)));
  EXPECT_THAT(Starts, ElementsAre(false, true));
  EXPECT_EQ(asked, 3);
  EXPECT_EQ(Stamina(), before - 5);
  Logged.TakeErrors();
}

TEST_F(OverABadLine, AnOlderRunThatIsStillOpenIsNotTakenForTheOneThatIsBegun) {
  Host->SetStrict(true);
  ChooseNightmare();
  ASSERT_TRUE(Send(E(Kind::BattleStart)));
  for (const Mishap mishap : {Mishap::Tunnel, Mishap::Delay}) {
    SCOPED_TRACE(static_cast<int>(mishap));
    EnterRoom();
    ForgetUnsavedPreferences();
    Host->Edit([](const ::Server::Turn& turn) { turn.Chapters().InstanceCount->Clear(); });
    Starts.clear();
    Strike("EnterChapter", mishap);
    EventManager::QueueEvent(E(Kind::BattleStart));
    AwaitStrike();
    TimeOut();
    Until([&] { return Starts == std::vector{false, true}; });
    EXPECT_THAT(*Host->Current().Record.ChapterState->InstanceCount, ElementsAre(testing::Pair(testing::_, 1)));
    ExpectSameRecord("the start");
  }
  Logged.TakeErrors();
}

TEST_F(OverABadLine, ANightmareThatWasNotReachedIsNotPaidAgainAndOneThatCannotBeClearedStopsNoStart) {
  ChooseNightmare();
  const auto runs = [&] { return Host->Current().Record.ChapterState->InstanceCount->Values().front(); };
  ASSERT_TRUE(Send(E(Kind::BattleStart)));
  EXPECT_TRUE(Send(E(Kind::BattleStart)));
  EXPECT_EQ(runs(), 1);
  EnterRoom();
  Strike("BattleClear", Mishap::Refusal);
  EXPECT_TRUE(Send(E(Kind::BattleStart)));
  EXPECT_EQ(runs(), 2);
  Logged.TakeErrors();
}

TEST_F(OverABadLine, ABuffCountsOnceInARunThatIsResumed) {
  ASSERT_TRUE(Send(E(Kind::BattleStart)));
  EnterRoom();
  std::vector<int> buffs{2011};
  EventManager::AddListener<GetInsideRandomBuffEvent>([&](auto& event) { buffs.push_back(event.buffId); });
  const NetworkEvent draw(Kind::GetRandomBuff);
  for (const auto& [name, request] :
       {std::pair("PushBuff", E::With<&E::buffId>(Kind::PushSelectBuff, buffs[0])), {"PickPushBuff", draw}}) {
    Strike(name, Mishap::DropAfter);
    EventManager::QueueEvent(NetworkEvent(request));
    Reconnects = 0;
    Reconnect();  // which reports the picked buff again
  }
  Send(draw);
  const auto counted = *Host->Current().Record.ChapterState->BuffsOwned;
  EXPECT_THAT(counted, testing::UnorderedElementsAre(testing::Pair(buffs[0], 1), testing::Pair(buffs.at(1), 1)));
  Logged.TakeErrors();
}

TEST_F(OverABadLine, OfSeveralRequestsThatWereLostEachIsDoneOnce) {
  Host->Edit([](const ::Server::Turn& turn) { turn.Give(turn.Goods("60:202001:1")); });
  const auto isSpare = [](const auto& entry) { return !entry.second->IsEquiped; };
  const auto& armors = RecordView(Record()).Armors();
  Until([&] { return std::ranges::any_of(armors, isSpare); });
  const int64_t armor = std::ranges::find_if(armors, isSpare)->first;
  const NetworkEvent decompose = E::With<&E::listLong>(Kind::DecomposeArmor, Share(std::vector{armor}));
  Strike("UseLevelUpItem", Mishap::DropAfter);
  EventManager::QueueEvent(Use(10));
  EventManager::QueueEvent(NetworkEvent(decompose));
  Until([&] { return !Line()->IsConnected(); });
  Host->Edit([](const ::Server::Turn& turn) { turn.Give(ITEM_TYPE::COIN, 777); });
  bool isLevelTold = false;
  EventManager::AddListener<UIUpdateEvent>(
      [&](auto& event) { isLevelTold |= event.type == Notice::oPlayerBaseInfoUpdate; });
  Reconnect();
  ExpectSameRecord("the reconnect");
  EXPECT_TRUE(isLevelTold) << "the hub would show neither it nor what it opens";
  EXPECT_TRUE(Record().PlayerBag->Armors->Contains(armor));
  EXPECT_TRUE(Send(decompose));
  ExpectSameRecord("the repeat");
  EXPECT_FALSE(Record().PlayerBag->Armors->Contains(armor));
  Logged.TakeErrors();
}

TEST_F(OverABadLine, CollectedStaminaIsSeenInTheRecordThoughSomeHasGatheredSince) {
  Host->Edit([](const ::Server::Turn& turn) { RaiseToLevel(turn, 7); });
  Strike("SettleOverFlowedRecoverStaminaYield", Mishap::Delay);
  EventManager::QueueEvent(E(Kind::ReceiveStaminaOverflow));
  AwaitStrike();
  Host->Edit([](const ::Server::Turn& turn) { ++turn.Player().YieldStat->OverFlowedRecoverStaminaPoints; });
  TimeOut();
  Until([&] { return std::ranges::count(Notices, Notice::OnGetEnegryOverflowReward) > 0; });
  ExpectSameRecord("the reconnect");
  Logged.TakeErrors();
}

TEST_F(OverABadLine, AnAnswerThatIsLostWhileEarlierOnesAreForgottenIsStillLookedUp) {
  constexpr int LevelItem = 10;
  const auto left = [&] { return Host->Current().Record.PlayerBag->Items->At(LevelItem); };
  Host->Edit([](const ::Server::Turn& turn) { turn.Bag().Items->Set(LevelItem, 3); });
  for (int use = 0; use < 2; ++use) {
    GameData::Instance()->Renew(Await(Data::Request(GetPlayerInfo())));  // as any reconnect does
    Strike("UseLevelUpItem", Mishap::Delay);
    NetworkEvent request = Use(LevelItem);
    if (use == 1) request.afterNetWaitBool = [](bool) {};  // the game does not repeat it by itself
    EventManager::QueueEvent(std::move(request));
    AwaitStrike();
    TimeOut();
    Step(2);
    EXPECT_EQ(left(), 2 - use);
  }
  Advance(1);
  EXPECT_TRUE(Send(Use(LevelItem)));
  EXPECT_EQ(left(), 1);
  Logged.TakeErrors();
}

}  // namespace
