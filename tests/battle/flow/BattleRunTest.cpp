// Whole runs on the shipped scene and tables.
#include "battle/actors/FloatingJoystick.h"
#include "battle/actors/Shields.h"
#include "battle/actors/gauges/SpCtrl.h"
#include "battle/buffs/BuffSystem.h"
#include "battle/buffs/NPCActor.h"
#include "battle/buffs/PlayerInsideGrowCtrl.h"
#include "battle/buffs/chips/ChipEffects.h"
#include "battle/flow/BattleStatAccess.h"
#include "battle/flow/BattleSteps.h"
#include "battle/flow/BossDungeonRecorder.h"
#include "battle/flow/DamageManager.h"
#include "battle/flow/Heard.h"
#include "battle/flow/MonsterCreator.h"
#include "battle/flow/rooms/PTBattleMapMgr.h"
#include "battle/flow/rooms/PTDoorCtrl.h"
#include "battle/flow/rooms/PTRoomCtrl.h"
#include "data/config/GameBaseData.h"
#include "data/design/DataManager.h"
#include "data/design/buffs/BuffTables.h"
#include "engine/audio/Audio.h"
#include "engine/audio/AudioClip.h"
#include "engine/base/system/Random.h"
#include "engine/navigation/NavMesh.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Instantiate.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"
#include "framework/core/events/NetworkEvent.h"
#include "framework/core/events/UIUpdateEvent.h"
#include "framework/core/events/battle/ActorEvents.h"
#include "framework/core/events/battle/DamageEvents.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "framework/core/events/battle/GrowthEvents.h"
#include "framework/core/events/battle/WeaponEvents.h"
#include "framework/game/time/GameSpeed.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "game/progress/equipment/EquipSystem.h"
#include "net/game/connection/Client.h"
#include "net/game/messages/Messages.h"
#include "scripting/behaviours/LuaBehaviour.h"
#include "scripting/lua/CallLuaSystem.h"
#include "scripting/lua/ScriptsManager.h"
#include "support/BattleTest.h"
#include "support/Pointing.h"
#include "support/ScriptContent.h"
#include "support/server/SamplePlayer.h"
#include "ui/battle/UIBattleCtrl.h"
#include "ui/battle/UIBattleView.h"
#include "ui/framework/overlay/AsyncSceneLoader.h"
#include "ui/framework/overlay/UILoadingView.h"
#include "ui/framework/screen/Notices.h"
#include "ui/framework/screen/UISystem.h"

using namespace engine;
using Internet::Data::ItemAddInfo;
using testing::AllOf, testing::Contains, testing::ElementsAre, testing::Ge, testing::HasSubstr, testing::IsEmpty,
    testing::Lt, testing::Not, testing::SizeIs, testing::StartsWith;

namespace {

PlayerInsideGrowCtrl& Growth() { return PlayerInsideGrowCtrl::Instance(); }

Shared<ItemAddInfo> Items(Dictionary<int, int> items) {
  ItemAddInfo drop;
  drop.Items = Share(std::move(items));
  return Share(drop);
}

// The bus takes only an event that has a listener.
template <class... Events>
std::vector<std::string> StillHeard() {
  std::vector<std::string> names;
  ((EventManager::QueueEvent(Events()) ? names.push_back(Events::StaticType().Name) : void()), ...);
  return names;
}

}  // namespace

class BattleRun : public BattleRunTest {
 protected:
  void SetUp() override {
    BattleRunTest::SetUp();
    held_.Listen<GameEndEvent>([this](const GameEndEvent& end) { Ends.push_back(end.bWin); });
  }

  static void Kill(const PTBattleActorMgr::Actors& monsters) {
    for (const Ref<Actor>& monster : monsters) monster.As<AIActor>()->SetHp(0, true);
  }

  // Kills what shows itself, visits the NPCs, and skips the walk that holds the first room.
  void ClearRoom() {
    Battle().CurLevelDropInfo = Items({{1, 40}});
    const auto fight = [] {
      Actors().IsWait = false;
      Kill(Actors().GetCurrentActiveEnemy());
      for (const auto& [id, npc] : Actors().MapIDtoNPCActor) {
        if (!npc->IsChated) PlacePlayer(npc->GetTransform().Position());
      }
      return Battle().GetCurrentFsmState() != "CheckResult";
    };
    ASSERT_TRUE(PlayUntil(fight)) << "room " << Battle().CurRoundNum;
  }

  void TakeDoor() {
    const Ref<PTRoomCtrl> left = Battle().CurRoomCtrl;
    ASSERT_TRUE(PlayUntil([] { return !Growth().IsEnterGrowFSM; }));
    PlacePlayer({0, 0, 21.2f});
    ASSERT_TRUE(PlayUntil([&] { return !left; }));
    ASSERT_TRUE(PlayUntilState("CheckResult")) << Battle().GetCurrentFsmState();
  }

  void WinRun() {
    for (ClearRoom(); Battle().CurRoundNum < Battle().LevelLength && !HasFatalFailure(); ClearRoom()) TakeDoor();
    ASSERT_TRUE(PlayUntil([&] { return Scripts->Result != nullptr; }));
  }

  // In place of the stand-in's: the offers of the shipped script and panel.
  void UseShippedGrowth() {
    using namespace Ashgrove::Scripts::Lua;
    Scripts.reset();
    Instantiate(Assets::Load<SceneObject>("Assets/_Assets_HotFix/Prefab/UISystem/UISystem.prefab"));
    AddLuaScripts({{"Shipped/Growth.lua", LuaManager::I()->Scripts()->GetScript("Battle/Growth.lua")->Content}});
    SceneObject::Create("Growth")->AddComponent<LuaBehaviour>(
        [](LuaBehaviour& made) { made.SetLuaScript("Shipped/Growth.lua"); });
  }

  // The first that can be taken, if an offer is open.
  static Ref<Button> Card() {
    return GameHelper::m_UISystem->m_uiRoot->Find("BuffPanel")->GetComponentInChildren<Button>();
  }

  void GoHome() {
    Battle().BattleWin();
    Sandbox::AddContent({{"Scenes/Home.scene", "Objects: []"}});
    Await(Scenes::Load("Home")->Done);
    Advance(1);
  }

  std::vector<bool> Ends;
  Holdings held_;
};

TEST_F(BattleRun, ARoomIsFoughtRewardedAndLeft) {
  StartBattle();
  EXPECT_THAT(Mecha().GetTransform().Position(), IsNear({0, 0, 2.5f}, 0.01f));
  EXPECT_FALSE(GameHelper::IsGamePause());
  EXPECT_THAT(Actors().GetCurrentActiveEnemy(), Not(IsEmpty()));
  EXPECT_TRUE(Scenes::Find("_objectPool_/PlayerBolt", Inactive::Include));

  PlacePlayer({0, 0, 21.2f});
  Advance(0.5f);
  ASSERT_EQ(Battle().GetCurrentFsmState(), "CheckResult") << "the closed door let the player pass";

  Scripts->TakesOffers = false;
  ClearRoom();
  ASSERT_TRUE(PlayUntil([&] { return Scripts->Offers == 1 && Growth().iCoin > 0; }));
  EXPECT_EQ(Growth().iGrowLv, 2);
  EXPECT_EQ(Battle().CurDoorCtrl->CurDoorState, DoorState::Opened);
  EXPECT_EQ(Battle().GetCurrentFsmState(), "Door") << "the player left before the pick";

  const int offered = Growth().SelectableBuffs.at(0);
  Scripts->Pick(UIEventType::iLvUp);
  ASSERT_TRUE(PlayUntilState("CheckResult"));
  EXPECT_EQ(Battle().CurRoundNum, 2);
  EXPECT_THAT(BuffSystem::Instance().currentBuff, Contains(offered));
  EXPECT_THAT(Mecha().GetTransform().Position(), IsNear({0, 0, 2.5f}, 0.01f));
  EXPECT_EQ(Scenes::FindAll<PTRoomCtrl>().size(), 1u);
  ASSERT_EQ(Scripts->Reports.size(), 1u);
  EXPECT_EQ(GameHelper::GetIntFromBattleStat(Scripts->Reports[0]->ClientBattleStats, "ClientFilePush"), 1);
}

TEST_F(BattleRun, ARoomIsReportedWithWhatStillFliesToThePlayerAndWithoutWhatCastsHaveCost) {
  StartBattle();
  LevelOrderResData room = ChapterSystem::Instance().GetCurrentChapterLevelOrderData(1);
  room.insideExp = 0;  // an offer would hold the report up
  ChapterSystem::Instance().SetCurrentChapterLevelOrderData(1, room);
  SpCtrl& energy = *Mecha().SpCtrl;
  energy.AddSp(FloatType::value, 50);
  energy.CurSpCalculator().AddValue(FloatType::value, -30);  // a cast
  ClearRoom();
  ASSERT_TRUE(PlayUntil([&] { return !Scripts->Reports.empty(); }));
  Advance(2);
  const auto& stats = Scripts->Reports[0]->ClientBattleStats;
  EXPECT_EQ(Growth().iCoin, 40);
  EXPECT_EQ(GameHelper::GetIntFromBattleStat(stats, "InsideCoin"), 40);
  EXPECT_EQ(GameHelper::GetIntFromBattleStat(stats, "InsideDamage"), BattleUtils::DamageMgr->AllDamage);
  EXPECT_EQ(GameHelper::GetFloatFromBattleStat(stats, "InsideSp"), energy.CurSp());
}

TEST_F(BattleRun, ADoorThatOpensWhileTheExperienceStillRisesLetsNobodyLeaveYet) {
  StartBattle();
  const Ref<PTRoomCtrl> room = Battle().CurRoomCtrl;
  Growth().SetGrowState(PlayerInsideGrowState::ExpAniPlaying);
  Step();
  Battle().CurDoorCtrl->OpenDoor();
  PlacePlayer({0, 0, 21.2f});
  Advance(0.3f);
  EXPECT_TRUE(room);
}

TEST_F(BattleRun, AChipGivesItsExperienceInTheFirstRoomOnly) {
  LoadBattle();
  StaticDataUtils::Instance()->ChipBuffEffectConfig->ChipGeneFactor->InitChip("3");
  ASSERT_TRUE(PlayUntilState("CheckResult"));
  EXPECT_EQ(Growth().iGrowExp, 3);
  ClearRoom();
  TakeDoor();
  EXPECT_EQ(Growth().iGrowExp, 3 + ChapterSystem::Instance().GetCurrentChapterLevelOrderData(1).insideExp);
}

TEST_F(BattleRun, TheLastRoomHandsOverOneWin) {
  StartBattle();
  WinRun();
  EXPECT_TRUE(Scripts->Result->Succeed);
  EXPECT_EQ(Battle().CurDoorCtrl->CurDoorState, DoorState::Closed);
  EXPECT_TRUE(Player().MapMissionToPass.ValueOr(Player().CurMissionIdx));

  Battle().BattleFSMEvent("GIVEUP");
  Advance(1);
  EXPECT_THAT(Ends, ElementsAre(true));
  EXPECT_EQ(std::ssize(Scripts->Reports), Battle().LevelLength);
}

TEST_F(BattleRun, TheWinnerSeesTheLastFallAndCanNoLongerGiveUp) {
  StartBattle();
  Battle().CurRoundNum = Battle().LevelLength;
  ClearRoom();
  ASSERT_TRUE(PlayUntilState("LastLook", 1));
  Advance(1);
  EXPECT_TRUE(Actors().PlayerActor);
  EXPECT_FALSE(Scripts->Result);
  Battle().BattleFSMEvent("GIVEUP");
  Advance(0.5f);
  ASSERT_TRUE(Scripts->Result);
  EXPECT_TRUE(Scripts->Result->Succeed);
}

TEST_F(BattleRun, ADeathAndAGiveUpAreLosses) {
  for (const bool dies : {true, false}) {
    StartBattle();
    dies ? Mecha().ForceChangeHp(0) : Battle().BattleFSMEvent("GIVEUP");
    Advance(0.5f);
    ASSERT_TRUE(Scripts->Result);
    EXPECT_FALSE(Scripts->Result->Succeed);
    EXPECT_THAT(Scenes::FindAll<Actor>(Inactive::Include), IsEmpty());
    GoHome();
  }
  EXPECT_THAT(Ends, ElementsAre(false, false));
}

TEST_F(BattleRun, ADeathWhileTheRoomLoadsIsALoss) {
  LoadBattle();
  ASSERT_TRUE(PlayUntilState("LoadEnd"));
  Mecha().ForceChangeHp(0);
  ASSERT_TRUE(PlayUntil([&] { return Scripts->Result != nullptr; }));
  EXPECT_FALSE(Scripts->Result->Succeed);
}

TEST_F(BattleRun, AGrowthStepThatEndsAfterAGiveUpReportsNothing) {
  StartBattle();
  Scripts->TakesOffers = false;
  ClearRoom();
  ASSERT_TRUE(PlayUntil([&] { return Scripts->Offers == 1; }));
  Battle().BattleFSMEvent("GIVEUP");
  Growth().SetGrowState(PlayerInsideGrowState::LvUpChooseEnd);
  Advance(0.5f);
  ASSERT_EQ(Scripts->Reports.size(), 1u);
  EXPECT_FALSE(Scripts->Result->Succeed);
}

TEST_F(BattleRun, TheShippedOfferSurvivesAnUnknownBuffAndFreesTheNpcWhoseOfferItReplaced) {
  StartBattle();
  UseShippedGrowth();
  const auto chats = std::make_shared<int>(0);
  BuffSystem::Instance().AddNpcTriggerChatHandler(1, [chats] { ++*chats; });

  Growth().SelectableBuffs = {987654};
  Growth().UIUpdateBuff(UIEventType::npc3In1);
  Growth().UIUpdateBuff(UIEventType::iLvUp);
  Advance(0.5f);
  ASSERT_EQ(Time::Scale(), 0);
  ASSERT_TRUE(Card());
  Card()->OnClick();
  Advance(0.1f);
  EXPECT_EQ(Time::Scale(), 1);
  EXPECT_EQ(*chats, 1);
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr("987654")));
}

TEST_F(BattleRun, AnOfferOpensWithATextThatAsksForMoreNumbersThanItsRowHas) {
  StartBattle();
  UseShippedGrowth();
  Growth().GetGrowBuffDecision();
  Vantrel::Data::LocalData().BuffBaseConfig->GetInfo(Growth().SelectableBuffs[0])->Description = "{9}";
  Growth().UIUpdateBuff(UIEventType::iLvUp);
  Advance(0.5f);
  EXPECT_THAT(Logged.TakeErrors(), SizeIs(1));
  ASSERT_TRUE(Card());
  Card()->OnClick();
  Advance(0.1f);
  EXPECT_EQ(Time::Scale(), 1);
}

TEST_F(BattleRun, AnOfferThatComesWhileThePlayerPausesOpensOnceTheGameGoesOn) {
  StartBattle();
  UseShippedGrowth();
  Growth().GetGrowBuffDecision();
  GameHelper::GamePause();
  Growth().UIUpdateBuff(UIEventType::iLvUp);
  Advance(1);
  EXPECT_FALSE(Card()) << "it lies on the pause page";

  GameHelper::GameResume();
  Advance(0.5f);
  ASSERT_TRUE(Card());
  EXPECT_TRUE(GameHelper::IsGamePause());
  Card()->OnClick();
  Advance(0.1f);
  EXPECT_FALSE(GameHelper::IsGamePause());
}

TEST_F(BattleRun, AHandThatSteersTakesNoCard) {
  StartBattle();
  UseShippedGrowth();
  Growth().GetGrowBuffDecision();
  const Vector2 place = Pointing::PixelOf(*Mecha().Joystick);
  Pointing::Press(place - Vector2{0, 50});
  Pointing::MoveTo(place);
  Growth().UIUpdateBuff(UIEventType::iLvUp);
  Advance(1);
  Pointing::Release();
  for (const float pause : {0.2f, 0.9f}) {
    Advance(pause);
    Pointing::Click(place);
    Advance(0.1f);
    EXPECT_TRUE(Card()) << "it was pressed to steer on";
  }
  Advance(1.3f);
  Pointing::Click(place);
  Advance(0.1f);
  EXPECT_FALSE(Card());
}

TEST_F(BattleRun, ARunThatIsResumedShowsItsLevelBeforeTheRoomOpensAndNoHealing) {
  constexpr int MaxHpUp = 2005;
  StartBattle();
  UseShippedGrowth();
  Step();
  const Heard<ActorHpChangeOriginEvent> healed;
  const BattleStatMap saved = Share(BattleStatMap::element_type());
  const auto& levels = *Vantrel::Data::LocalData().InsideGrowExps;
  GameHelper::SetIntFromBattleStat(saved, "InsideExp", (levels.GetTotalExp(3) + levels.GetTotalExp(4)) / 2);
  GameHelper::SetFloatFromBattleStat(saved, "PlayerHpRate", 0.1f);
  GameHelper::SetIntFromBattleStat(saved, "InsideDamage", 700);
  Battle().SetLoadAniState(BattleAniState::Playing);
  FSMSpawnAIAction::LoadBattleArchive(Share(Dictionary<int, int>{{MaxHpUp, 1}}), saved);
  Step();
  const UIBattleView& view = *BattleUtils::UIBattleCtrl->View;
  EXPECT_EQ(view.level->GetText(), "Lv.4");
  EXPECT_NEAR(view.expUnit->FillAmount(), 0.5f, 0.1f);
  EXPECT_FLOAT_EQ(Mecha().HP(), Mecha().MaxHp() * 0.1f);
  EXPECT_THAT(healed, IsEmpty());
  EXPECT_EQ(BattleUtils::DamageMgr->AllDamage, 700);
}

TEST_F(BattleRun, ABattleLeavesNothingBehind) {
  const std::vector<Ref<SceneObject>> keptBefore = Scenes::Kept().Roots();
  std::vector<std::pair<int, int>> earned;
  for (int battle = 0; battle < 2; ++battle) {
    Random::Seed(7);
    StartBattle();
    EXPECT_THAT(BuffSystem::Instance().currentBuff, IsEmpty());
    WinRun();
    earned.emplace_back(Growth().iGrowExp, Scripts->Offers);
    GameHelper::GamePause();
    GameHelper::GamePause();
    GoHome();
    Scripts.reset();

    EXPECT_FALSE(GameHelper::IsGamePause());
    EXPECT_FALSE(BattleUtils::BattleMgr || BattleUtils::ActorMgr || BattleUtils::MapMgr || BattleUtils::DamageMgr);
    EXPECT_THAT(NavMesh::Triangulate().Indices, IsEmpty());
    EXPECT_THAT(Scenes::Active().Roots(), IsEmpty());
    for (const Ref<SceneObject>& kept : Scenes::Kept().Roots()) {
      if (std::ranges::count(keptBefore, kept) == 0) {
        EXPECT_THAT(kept->Name(), StartsWith("(singleton)"));
      }
    }
    EXPECT_THAT((StillHeard<RoomClearEvent, InsideGrowEvent, UISelectBuffEvent, FSMBattleStateChangeEvent,
                            FSMBattleLoadAniStateChangeEvent, FSMPlayerInsideGrowStateChangeEvent, CollectDropItem,
                            LuaBattleResultEndEvent, AIActorDeadEvent, PlayerDeadEvent, CreatAILockEvent,
                            ActorAddStateEvent, PlayerChangeBehaviorEvent, DamageEvent, FixDamageEvent,
                            PlayerHPChangeEvent, ActorHpChangeOriginEvent, SetPlayerPowerFillEvent>()),
                IsEmpty());
  }
  EXPECT_EQ(earned[0], earned[1]);
}

TEST_F(BattleRun, ARoomThatCannotBeBuiltEndsTheRun) {
  StartBattle();
  ClearRoom();
  for (const auto& [id, level] : ChapterSystem::MapLevelIdToData) level->mapPrefab = nullptr;
  PlacePlayer({0, 0, 21.2f});
  ASSERT_TRUE(PlayUntil([&] { return Scripts->Result != nullptr; }));
  EXPECT_FALSE(Scripts->Result->Succeed);
  EXPECT_EQ(Battle().FSM_LOADANISTATE(), BattleAniState::Stop);
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr("None Prefab Found!"), HasSubstr("未找到 PTRoomCtrl")));
}

// Every spawn point of the tables can be walked to from the player's, and so can the door once the gates are down.
TEST_F(BattleRun, EveryShippedLevelHasAMapThatFitsItsWaves) {
  StartBattle();
  Actors().IsWait = true;
  Actors().DestroyAllEnemyWithClear();
  for (const auto& [id, level] : ChapterSystem::MapLevelIdToData) {
    SCOPED_TRACE(id);
    BattleUtils::MapMgr->DestoryMap();
    Step();
    BattleUtils::MapMgr->GenMap(id);
    Battle().Init();
    EventManager::QueueEvent(MonsterGroupDeadTriggerEvent());
    ASSERT_FALSE(PlayUntil([] { return false; }, 1));
    std::vector<Vector2> points{{0, 21.2f}};
    for (const auto& wave : level->monsterCreatPos) std::ranges::copy(wave, back_inserter(points));
    for (const Vector2 point : points) {
      const NavPath path = NavMesh::CalculatePath(BattleUtils::MapMgr->GetPlayerSpawnPos(), {point.x, 0, point.y});
      ASSERT_TRUE(path.IsComplete());
      EXPECT_THAT(path.Corners.back(), IsNear({point.x, 0, point.y}, 0.1f));
    }
  }
}

// The test answers the battle's requests as the player model would.
class OnlineBattleRun : public BattleRun {
 protected:
  void SetUp() override {
    BattleRun::SetUp();
    PlayerModel::SetIsNet(true);
    Record->ChapterState.Ensure();
    PlayerModel::SetServerRecord(Record);
    held_.Listen(On<&OnlineBattleRun::Answer>(this));
  }

  void Answer(const NetworkEvent& request) {
    if (request.type == NetworkEventType::EnterLevel) return EnterLevel(request.intParam1);
    if (request.type == NetworkEventType::EndlessSave) return Saves.push_back(request.playerInfo);
    if (request.type != NetworkEventType::GetBuffList) return;
    Growth().GetGrowBuffDecision();
    request.afterNetWait();
  }

  void EnterLevel(int index) {
    ++LevelRequests;
    if (Failures-- > 0) return Battle().EnterLevelFailed();
    Battle().CurRoundNum = Room = index > 0 ? index : Room + 1;
    BattleUtils::MapMgr->GenMap(ChapterSystem::Instance().GetCurrentChapterLevelOrderData(Room).randomLevelId->at(0));
    Battle().BattleFSMEvent("FINISHED");
  }

  Shared<Internet::Data::PlayerInfo> Record = std::make_shared<Internet::Data::PlayerInfo>();
  std::vector<NetworkEvent::BattlePlayerInfo> Saves;
  int Room = 0, Failures = 0, LevelRequests = 0;
};

TEST_F(OnlineBattleRun, AFailedLevelRequestIsRepeatedAndAtLastTheRunIsLeft) {
  Failures = 2;
  StartBattle();
  EXPECT_EQ(LevelRequests, 3);

  Failures = 3;
  ClearRoom();
  PlacePlayer({0, 0, 21.2f});
  ASSERT_TRUE(PlayUntil([&] { return LevelRequests == 6; }, 20));
  Advance(5);
  EXPECT_EQ(LevelRequests, 6);
  EXPECT_FALSE(Scripts->Result) << "a report would end the run";
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre("还未加载LoadView视图!")) << "which would lead home";
}

TEST_F(OnlineBattleRun, MonstersCanWalkAtOnceInARoomThatCameLate) {
  const auto isFloorKnown = [] { return NavMesh::Locate(Battle().CurRoomCtrl->Center()).IsFinite(); };
  Failures = 1;
  StartBattle();
  EXPECT_TRUE(isFloorKnown());

  Failures = 1;
  ClearRoom();
  TakeDoor();
  EXPECT_TRUE(isFloorKnown());
}

TEST_F(OnlineBattleRun, ARunThatAnOutageStopsAtADoorIsLeftWithoutAReport) {
  StartBattle();
  Player().AddTempWeaponPartToBag(SamplePlayer::NewWeapon(0));
  Net::Client::Instance()->SetIsSkip(false);  // a line that is not connected
  Failures = 3;
  ClearRoom();
  PlacePlayer({0, 0, 21.2f});
  ASSERT_TRUE(PlayUntil([&] { return LevelRequests == 4; }, 20));
  Advance(2);
  EXPECT_FALSE(Scripts->Result);
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre("还未加载LoadView视图!")) << "which would lead home";
  EXPECT_FALSE(GameHelper::IsGamePause());
  EXPECT_FALSE(EquipSystem::Instance().DailyWepaon) << "the next battle would be fought with it";
}

TEST_F(OnlineBattleRun, ARunThatIsLeftToBeResumedSaysSoInTheHub) {
  const auto curtain = Assets::Load<SceneObject>("Assets/_Assets_HotFix/Prefab/UISystem/LoadingView.prefab");
  const Ref<UILoadingView> view = Instantiate(curtain)->GetComponent<UILoadingView>();
  view->Owner().KeepAcrossScenes();
  AsyncSceneLoader::Instance()->SetLoadView(view);
  Record->PlayerBag = Share(SamplePlayer::NewBag(0));
  Record->ChapterState->CurrentChapterId = 1101;
  Record->ChapterState->CurrentLevelIdx = 1;
  StartBattle();
  Failures = 3;
  ClearRoom();
  PlacePlayer({0, 0, 21.2f});
  ASSERT_TRUE(PlayUntil([] { return Scenes::Active().Name() == "S_Main"; }, 20));
  ASSERT_TRUE(PlayUntil([&] { return view->IsEnd; }));
  Advance(0.3f);
  const Ref<UIPopWarnView> notice = Scenes::FindFirst<UIPopWarnView>();
  ASSERT_TRUE(notice);
  EXPECT_THAT(notice->mWarnText->GetText(), HasSubstr("已保留"));
}

TEST_F(OnlineBattleRun, AnEndlessRunIsSavedOnLeavingTheTenthRoomAndRestored) {
  Room = 8;
  StartBattle(4001);
  ClearRoom();
  TakeDoor();
  EXPECT_THAT(Saves, IsEmpty());
  Mecha().ForceChangeHp(Mecha().MaxHp() / 2);
  ClearRoom();
  TakeDoor();
  ASSERT_EQ(Saves.size(), 1u);
  const int exp = Growth().iGrowExp, level = Growth().iGrowLv;
  EXPECT_EQ(Saves[0].insideExp, exp);

  auto& archive = Record->ChapterState->BattleArchives.Ensure()[4001].Ensure();
  archive.ClientBattleStats = Battle().CurrentBattleStatus;
  archive.BuffsOwned = Share(Dictionary<int, int>{{2001, 3}, {2002, 0}});
  const float hpShare = GameHelper::GetFloatFromBattleStat(archive.ClientBattleStats, "PlayerHpRate");
  EXPECT_THAT(hpShare, AllOf(Ge(0.5f), Lt(1)));
  Battle().BattleFSMEvent("GIVEUP");
  GoHome();

  Room = 10;
  StartBattle(4001);
  EXPECT_EQ(Growth().iGrowExp, exp);
  EXPECT_EQ(Growth().iGrowLv, level);
  EXPECT_THAT(BuffSystem::Instance().currentBuff, ElementsAre(2001, 2001, 2001));
  EXPECT_NEAR(Mecha().HP(), hpShare * Mecha().MaxHp(), 1);
  EXPECT_THAT(Actors().InitEnemyActorID, IsEmpty());
  ClearRoom();
  TakeDoor();
  EXPECT_EQ(Growth().iGrowExp, exp);
  EXPECT_THAT(Actors().InitEnemyActorID, Not(IsEmpty()));
}

TEST_F(OnlineBattleRun, ARunThatWasBrokenOffBeforeTheTenthRoomsDoorIsSavedWhenItGoesOn) {
  ChapterSystem::Instance().HasAccessReconnectBattle = true;
  Room = 10;
  StartBattle(4001);
  EXPECT_EQ(Saves.size(), 1u);
}

TEST_F(OnlineBattleRun, ARunResumesWithoutStatsAndWithAnAbsurdBuffCount) {
  ChapterSystem::Instance().HasAccessReconnectBattle = true;
  Record->ChapterState->BuffsOwned = Share(Dictionary<int, int>{{2001, INT32_MAX}});
  Room = 1;
  StartBattle();
  EXPECT_EQ(BuffSystem::Instance().currentBuff.size(), 100u);
  EXPECT_EQ(Mecha().HP(), Mecha().MaxHp());
  EXPECT_THAT(Actors().InitEnemyActorID, Not(IsEmpty()));
}

TEST_F(OnlineBattleRun, ARunGoesOnWithoutABuffThatCannotBeGivenBack) {
  constexpr int Retired = 10005;
  CallLuaSystem::Instance().Init();
  ChapterSystem::Instance().HasAccessReconnectBattle = true;
  Record->ChapterState->BuffsOwned = Share(Dictionary<int, int>{{Retired, 1}, {2001, 1}});
  Room = 1;
  StartBattle();
  EXPECT_THAT(BuffSystem::Instance().currentBuff, ElementsAre(2001));
  EXPECT_THAT(Logged.TakeErrors(), SizeIs(1));
}

// With the shipped scripts, which tell the player what happens.
class ToldRun : public OnlineBattleRun {
 protected:
  void SetUp() override {
    OnlineBattleRun::SetUp();
    UsesShippedScripts = true;
    Player().GetEquipedActorPartByType(PartType::Weapon)->SetNetWeaponInfo(SamplePlayer::NewWeapon(0));
  }

  static const UIBattleView& View() { return *BattleUtils::UIBattleCtrl->View; }
  // All that can be read there.
  static std::string WordsOn(const SceneObject& page) {
    std::string words;
    for (const Ref<Label>& label : page.GetComponentsInChildren<Label>()) words += label->GetText() + '\n';
    return words;
  }
};

TEST_F(ToldRun, ANightmareTellsOfItsBossItsPhasesAndItsTime) {
  LoadBattle(5001);
  ASSERT_TRUE(PlayUntil([] { return Battle().FSM_LOADANISTATE() == BattleAniState::Stop; }));
  EXPECT_LT(View().expUnit->FillAmount(), 0.5f) << "the experience has yet to rise";

  ASSERT_TRUE(PlayUntil(
      [] {
        if (Card()) Card()->OnClick();
        return bool(Battle().BossDungeonRecorder->RecordTarget());
      },
      20));
  Advance(0.1f);
  EXPECT_TRUE(View().bossBanner->ActiveInHierarchy());
  EXPECT_EQ(View().bossName->GetText(), "梦魇巨像");
  EXPECT_FALSE(View().WaveTip->ActiveInHierarchy()) << "no wave follows";

  Advance(3);
  Battle().BossDungeonRecorder->RecordTarget()->SetHp(0);
  Advance(0.1f);
  EXPECT_THAT(WordsOn(*View().bossBanner), HasSubstr("2"));

  BattleUtils::UIBattleCtrl->OnPauseClicked();
  Advance(5);
  const int left = static_cast<int>(std::ceil(Battle().LevelSumTime - Battle().LevelTimer));
  EXPECT_THAT(WordsOn(*BattleUtils::UIBattleCtrl->pausePage), HasSubstr(Format("{0}:{1:00}", left / 60, left % 60)));
}

TEST_F(ToldRun, AWoundThroughAShieldIsHeard) {
  LoadBattle();
  ASSERT_TRUE(PlayUntilState("CheckResult"));
  const auto loses = [](float hp) {
    Mecha().SetHP(Mecha().HP() - hp);
    Step();
    std::vector<std::string> clips;
    for (const Sound& sound : Audio::Playing()) clips.push_back(sound.Clip->Name);
    return clips;
  };
  Mecha().Shield()->AddShield(15, 0);
  EXPECT_THAT(loses(10), Not(Contains("BSE_Hurt")));
  EXPECT_THAT(loses(10), Contains("BSE_Hurt"));
}

TEST_F(ToldRun, TheRoomBehindWhichARunWasSavedIsNotAnnouncedAsItsBoss) {
  Record->ChapterState->BattleArchives.Ensure()[4001].Ensure();
  Room = 9;
  LoadBattle(4001);
  ASSERT_TRUE(PlayUntil([] { return Battle().isEndlessLoaded; }));
  Step();
  const std::string words = WordsOn(GameHelper::m_UISystem->m_uiRoot->Find("Curtain")->Owner());
  EXPECT_THAT(words, AllOf(HasSubstr("ROOM 10"), Not(HasSubstr("BOSS"))));
}

class BossDungeon : public OnlineBattleRun {
 protected:
  void SetUp() override {
    OnlineBattleRun::SetUp();
    LoadBattle(5001);
    Scripts->TakesOffers = false;
    ASSERT_TRUE(PlayUntil([&] { return Scripts->Offers == 1; }));
    const float clock = Battle().LevelTimer;
    Advance(1);
    EXPECT_EQ(Battle().LevelTimer, clock);
    EXPECT_THAT(Actors().MapIDtoEnemyActor, IsEmpty());

    Scripts->TakesOffers = true;
    Scripts->Pick(UIEventType::iLvUp);
    ASSERT_TRUE(PlayUntil([] { return bool(Recorder().RecordTarget()); }));
    EXPECT_EQ(Scripts->Offers, 4);
  }

  static BossDungeonRecorder& Recorder() { return *Battle().BossDungeonRecorder; }
  static AIActor& Boss() { return *Recorder().RecordTarget(); }
};

TEST_F(OnlineBattleRun, TheShippedNightmareBossRaisesItsStelesAndCanThenBeHurt) {
  UseShippedMonsters();
  LoadBattle(5001);
  ASSERT_TRUE(PlayUntil([] { return bool(Scenes::Find("SteleParent/Stele")); }, 15));
  const Ref<AIActor> boss = Battle().BossDungeonRecorder->RecordTarget();
  Advance(0.5f);
  EXPECT_TRUE(Scenes::Find("SteleParent/Stele"));
  EXPECT_GT(boss->AllImmune, 0);
  EXPECT_TRUE(PlayUntil([&] { return boss->AllImmune == 0 && boss->DamageDownPercent() == 0; }));
}

TEST_F(OnlineBattleRun, NightmareReinforcementsStoppedBeforeTheirStartStayStopped) {
  bool entered = false;
  Holdings held;
  held.Listen<EnterRoomEvent>([&](const auto&) { entered = true; });
  LoadBattle(5001);
  ASSERT_TRUE(PlayUntil([&] { return entered; }));
  Battle().BossDungeonRecorder->GetComponent<MonsterCreator>()->SetWaveParam(4, 0.5f);
  Battle().BossDungeonRecorder->StopMonsterCreator();
  EXPECT_FALSE(PlayUntil([] { return !Actors().CallEnemyIns.empty(); }, 4));
}

TEST_F(BossDungeon, TheBossRevivesWithTheOverkillUntilTheTimeIsUp) {
  const float firstHp = Boss().Property.MaxHP;
  Boss().SetHp(-300);
  Step(2);
  EXPECT_EQ(Recorder().CurrentPhase(), 2);
  EXPECT_FLOAT_EQ(Boss().Property.MaxHP, firstHp * 1.5f);
  EXPECT_FLOAT_EQ(Boss().BattleProperty.HP, firstHp * 1.5f - 300);
  EXPECT_FALSE(Boss().Invincible());

  Battle().LevelSumTime = Battle().LevelTimer + 1;
  GameHelper::GamePause();
  ASSERT_TRUE(PlayUntil([&] { return Scripts->Result != nullptr; }, 1.2f));
  EXPECT_TRUE(Scripts->Result->Succeed);
  EXPECT_EQ(Scripts->Result->NightmareBossStage, 2);
  EXPECT_EQ(Scripts->Result->NightmareBossDamage, RoundHalfEven(firstHp + 300));
  EXPECT_EQ(Player().nightMareCurBattleDMG, Scripts->Result->NightmareBossDamage);
}

TEST_F(BossDungeon, ABossOffTheMapIsBeatenOnceAndTheLastPhaseIsReportedAsOneMore) {
  Boss().GetTransform().SetPosition({40, 0, 10});
  ASSERT_FALSE(PlayUntil([] { return Recorder().CurrentPhase() > 2; }, 1));
  EXPECT_EQ(Recorder().CurrentPhase(), 2);

  for (int phase = 2; phase <= 21; ++phase) {
    Boss().SetHp(0);
    Step(2);
  }
  EXPECT_EQ(Battle().NightmareBossStage(), 20);
  EXPECT_EQ(Battle().Report(true)->NightmareBossStage, 21);
}

TEST_F(BossDungeon, APhaseWithoutHpIsRefusedAndScoresNothing) {
  const float firstHp = Boss().Property.MaxHP;
  ChapterSystem::MapMonsterIdToData.At(Boss().ResId).hp = 0;
  Boss().SetHp(-5);
  Advance(0.5f);
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr("no HP in phase 2")));
  EXPECT_EQ(Recorder().CurrentPhase(), 2);
  EXPECT_FLOAT_EQ(Recorder().FinalPoint(), firstHp);
}

TEST_F(BossDungeon, ReinforcementsKeepToTheirCapAndStopInMidGroup) {
  MonsterCreator& creator = *Recorder().GetComponent<MonsterCreator>();
  creator.SetWaveParam(4, 0.5f);
  GameHelper::GamePause();
  Advance(3);
  EXPECT_THAT(Actors().CallEnemyIns, IsEmpty());
  GameHelper::GameResume();
  Advance(3);
  ASSERT_EQ(Actors().CallEnemyIns.size(), 6u);

  Kill({Actors().CallEnemyIns.begin(), Actors().CallEnemyIns.begin() + 3});
  ASSERT_TRUE(PlayUntil([] { return Actors().CallEnemyIns.size() == 3; }));
  ASSERT_TRUE(PlayUntil([] { return Actors().CallEnemyIns.size() == 4; }));
  Recorder().StopMonsterCreator();
  Advance(2);
  EXPECT_EQ(Actors().CallEnemyIns.size(), 4u);
}
