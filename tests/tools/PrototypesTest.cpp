#include "app/StartedGameTest.h"
#include "battle/actors/gauges/DemoUICtrl.h"
#include "battle/actors/gauges/ValueDemo.h"
#include "battle/ai/TaskTest.h"
#include "battle/weapons/ShooterSystem.h"
#include "battle/weapons/Weapon.h"
#include "engine/base/system/Files.h"
#include "engine/base/text/Parse.h"
#include "engine/behavior/BehaviorTree.h"
#include "engine/input/InputFeed.h"
#include "engine/preferences/Preferences.h"
#include "engine/scene/Application.h"
#include "engine/scene/Instantiate.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/text/Label.h"
#include "framework/game/Staging.h"
#include "framework/game/time/TimedCallbacks.h"
#include "support/Layouts.h"
#include "tools/novel/VNCtrl.h"
#include "tools/novel/VNView.h"
#include "tools/novel/VN_Database.h"
#include "tools/prototypes/build/BuildCanvas.h"
#include "tools/prototypes/canvases/ConsoleCanvas.h"
#include "tools/prototypes/develop/DevelopCanvas.h"
#include "tools/prototypes/equip/PuzzleBoards.h"
#include "tools/prototypes/map/MapTriggers.h"
#include "tools/prototypes/tasks/PrototypeTasks.h"

using namespace engine;
using namespace Prototype;
using testing::ElementsAre, testing::HasSubstr, testing::IsEmpty, testing::SizeIs;

namespace {

Ref<SceneObject> Made(const std::string& address) { return Instantiate(Assets::Load<SceneObject>(address)); }

class NovelTest : public StartedGameTest {
 protected:
  // A story that only the user's folder has.
  static VNCtrl& Play(const std::string& lines, const std::string& player = "Player") {
    Files::Write(Application::Settings().PersistentDataPath / "Own.csv",
                 "ID,Type,Content,Character,SpineL,SpineC\r\n" + lines);
    Assets::Load<VN_Database>("UI/Novel/Foundry.asset")->CSVFileName = "Own";
    VNCtrl& novel = *Made("UI/Novel/" + player + ".prefab")->GetComponent<VNCtrl>();
    Step();
    return novel;
  }
  static std::vector<Ref<Button>> Options(const VNCtrl& novel) {
    return novel.view->selection->GetComponentsInChildren<Button>();
  }
};

TEST_F(NovelTest, AChoiceMayLeadToAnotherAndBadLinesAreSkipped) {
  VNCtrl& novel = Play(
      "x,Dia,no id\n1,Ins,Show\n2,Ins,#SpineL%Dance\n3,Ins,#SpineL%Change,,nobody\n"
      "4,Sel,a@9|broken|b@20\n9,Sel,c@1|d@2|e@20\n20,Dia,the end\n22,Dia,never");
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre("Instruction form not right!", "Can not find the method!",
                                               HasSubstr("nobody"), HasSubstr("broken")));
  const Ref<SceneObject> frame = SceneObject::Create("Frame", novel.view->selection->GetTransform());
  ASSERT_THAT(Options(novel), SizeIs(2));
  Options(novel)[0]->OnClick();
  Step();
  EXPECT_TRUE(frame && frame->ActiveSelf());
  ASSERT_THAT(Options(novel), SizeIs(3));
  Options(novel)[2]->OnClick();
  EXPECT_THAT(novel.view->logText->GetText(), testing::EndsWith("a\n\n\ne\n\n\nthe end\n\n\n"));
  novel.Click();
  EXPECT_EQ(novel.view->dialogText->GetText(), "the end");
  novel.Click();
  EXPECT_FALSE(novel.Owner().ActiveSelf());
}

TEST_F(NovelTest, TheAutomaticModeGoesOnASecondAfterALineIsComplete) {
  VNCtrl& novel = Play("1,Dia,一二三四\n2,Dia,a line that is much longer\n3,Dia,c");
  novel.view->OnClickAutoBt();
  Advance(1.1f);
  EXPECT_EQ(novel.currentID, 1);
  Advance(0.3f);
  ASSERT_EQ(novel.currentID, 2);
  novel.Click();
  Advance(0.9f);
  EXPECT_EQ(novel.currentID, 2);
  Advance(0.15f);
  EXPECT_EQ(novel.currentID, 3);
}

TEST_F(NovelTest, TheAutomaticModeOutlivesADoubleClick) {
  VNCtrl& novel = Play("1,Dia,a line that is long\n2,Dia,b\n3,Dia,another long line");
  novel.view->OnClickAutoBt();
  novel.Click();
  novel.Click();
  ASSERT_EQ(novel.currentID, 2);
  Advance(1.4f);
  EXPECT_EQ(novel.currentID, 3);
}

TEST_F(NovelTest, WithTheCentreAlonePortraitsAreTwiceAsLarge) {
  VNCtrl& novel =
      Play("1,Ins,#SpineL%Change,,驾驶员\n2,Ins,#SpineC%Change,,,驾驶员\n3,Dia,a,驾驶员,*,*", "PlayerCentre");
  const VNView& view = *novel.view;
  EXPECT_EQ(novel.currentID, 3);
  EXPECT_EQ(view.panelL->GetTransform().ChildCount(), 0);
  ASSERT_EQ(view.panelC->GetTransform().ChildCount(), 1);
  EXPECT_EQ(view.panelC->GetTransform().GetChild(0).LocalScale(), Vector3::One * 2);
}

TEST(TimeDataTest, CarriesAndBorrowsThroughAllFields) {
  using Times = TimeDataSystem;
  EXPECT_EQ(Times::Add({2023, 365, 23, 59, 59}, {.Second = 1}), (TimeData{2024, 1}));
  EXPECT_EQ(Times::Add({2100, 365, 23}, {.Hour = 1}), (TimeData{2100, 366}));
  EXPECT_EQ(Times::Sub({2024, 1}, {2023, 365, 23, 59, 59}), TimeData{.Second = 1});
  EXPECT_EQ(Times::TimeToString(Times::StringToTime("2024:035:9:5:7")), "2024:35:9:5:7");
  EXPECT_THROW(Times::StringToTime("2024:35:9:5"), FormatError);
  EXPECT_EQ(BuildBoxCtrl::CalBuildTime(190), (TimeData{0, 0, 1, 59, 31}));
}

using PrototypeTest = StartedGameTest;

TEST_F(PrototypeTest, ABuildSlotSurvivesARestartAndABadText) {
  const auto open = [] {
    const auto slots = Made("UI/Prototypes/Build.prefab")->GetComponentsInChildren<BuildBoxCtrl>();
    Advance(0.5f);
    return slots;
  };
  auto slots = open();
  slots[0]->OnClickBuild();
  slots[1]->SetResCount(9999);
  Player().ResourceCount -= 41;
  slots[1]->OnClickBuild();
  EXPECT_TRUE(Player().ResourceCount == 799 && slots[1]->CurState == BuildBoxState::Start);
  Preferences::SetString("2", "yesterday");

  App.Restart();
  ASSERT_TRUE(StartGame());
  slots = open();
  EXPECT_EQ(slots[0]->CurState, BuildBoxState::Doing);
  EXPECT_THAT(slots[0]->View().Time->GetText(), testing::StartsWith("1：5"));
  EXPECT_EQ(slots[1]->CurState, BuildBoxState::Complete);
  slots[1]->OnClickGet();
  EXPECT_FALSE(Preferences::HasKey("2"));
}

TEST_F(PrototypeTest, AShapeTakesItsFirstLayingThatFitsAndIsDrawnFromItsAnchor) {
  struct Case {
    const char* Shape;
    ChipCell Clicked;
    Cells Covered;
    ChipCell Anchor;
  };
  const Case cases[] = {
      {"H3", {2, 0}, {{0, 0}, {1, 0}, {2, 0}}, {0, 0}}, {"H3", {0, 1}},
      {"V2", {2, 0}, {{2, 1}, {2, 0}}, {2, 1}},         {"S1", {1, 1}},
      {"LT", {0, 1}, {{0, 2}, {1, 2}, {0, 1}}, {0, 2}}, {"RB", {1, 0}, {{2, 0}, {1, 0}, {2, 1}}, {2, 0}}};
  for (const auto& [shape, clicked, covered, anchor] : cases) {
    const Ref<SceneObject> object = Staged(Format("Components: [PuzzleCtrl, {0}Fragment]", shape));
    const Ref<Fragment> piece = object->GetComponent<Fragment>();
    PuzzleCtrl& board = *object->GetComponent<PuzzleCtrl>();
    piece->Init();
    board.InitPuzzle({3, 3}, {{1, 1}});
    ASSERT_EQ(board.AddFragment(piece, clicked, false), !covered.empty()) << shape;
    if (covered.empty()) continue;
    EXPECT_EQ(board.PuzzleFragments.at(0).Covered, covered) << shape;
    EXPECT_EQ(ChipBoard::GetFragBasePos(covered, piece->Type), anchor) << shape;
    EXPECT_TRUE(board.RemoveFragment(covered.back()) == piece && board.CheckPos(covered.front())) << shape;
  }
}

TEST_F(PrototypeTest, TheBoardOpensAgainWithoutDoublesOrLostChips) {
  Chip chip;
  chip.ItemID = 3;
  Player().Bag.AddChip(Share(chip));
  Player().Bag.MapIDToChipEquipPos = {{1, {{0, 0}, {1, 0}, {2, 0}}}, {3, {{2, 2}}}};
  const auto board = Made("UI/Prototypes/Equip.prefab")->GetComponentInChildren<PuzzleBoxCtrl>();
  board->Init();
  board->Init();
  EXPECT_THAT(board->PuzzleCtrl->PuzzleFragments, SizeIs(1));
  board->Fragments.at(0)->GetComponent<Button>()->OnClick();
  EXPECT_EQ(board->CurSelectFrag(), board->Fragments[0]);
  EXPECT_EQ(std::ranges::count_if(board->Grids, [](const auto& grid) { return grid->mark->ActiveSelf(); }), 3);
}

TEST_F(PrototypeTest, TalentsCostThreeTenthsMoreEachLevel) {
  const auto talent = Made("UI/Prototypes/Develop.prefab")->GetComponentInChildren<DevelopUnitCtrl>();
  for (int level = 0; const int cost : {100, 130, 169, 220, 286, 372}) {
    talent->CalSetResPoint(100, level++);
    EXPECT_EQ(talent->CurrentResPoint, cost);
  }
}

TEST_F(PrototypeTest, AHunterSeeksItsEnemyAndKillsItInTenHits) {
  const Ref<SceneObject> stage = Staged(R"(
Children:
  - {Name: Prey, Tag: Enemy, Position: [0, 0, 8], Components: [Prototype.Enemy, SphereCollider]}
  - Name: Hunter
    Components:
      - Prototype.Player
      - ShooterSystem: {Count: 0}
      - BehaviorTree:
          Root:
            Class: Sequence
            Children:
              - {Class: MySeek, bUseTag: true, Tag: Enemy}
              - {Class: MyWithinDistance, Target: /Prey}
              - {Class: MyCanSeeObject, targets: [/Prey]}
              - {Class: MyAttack, target: /Prey}
)");
  const auto enemy = stage->GetComponentInChildren<Enemy>();
  Advance(10.8f);
  EXPECT_EQ(enemy->hp, 10);
  Advance(1);
  EXPECT_FALSE(enemy);
  EXPECT_EQ(stage->GetComponentInChildren<Prototype::Player>()->exprience, 100);
}

using PrototypeBattle = TaskTest;

// The monster begins at (0, 0, 10), and faces the player at (0, 0, 2.5).
TEST_F(PrototypeBattle, TasksEndAsAndWhereTheyShould) {
  using enum TaskStatus;
  const auto place = [&] { return Monster->GetTransform().Position(); };
  const auto way = [&] { return place() - Vector3{0, 0, 10}; };
  const auto patrolAt = [&](float speed) {
    return [&, speed] {
      Monster->ActorProperty.RemoteAIPatrolSpeed = speed;
      Monster->ActorProperty.AIPerMaxMoveDistance = 4;
    };
  };
  const auto holdW = [] {
    InputFeed::KeyDown(KeyCode::W);
    Advance(0.5f);
    GameHelper::Wait(0.5f, [] { InputFeed::KeyUp(KeyCode::W); });
  };
  const std::string atPlayer = "bUseTag: true, Tag: Player";
  const std::string pound = "{Class: MyEnemyPound, AnimationAttack: Long, StartEndFrame: [15, 33], " + atPlayer;
  const struct {
    std::string Root;
    TaskStatus Result;
    std::function<bool()> Holds = [] { return true; };
    std::function<void()> Prepare = [] {};
  } cases[] = {
      {"{Class: MyLog, staticLog: 'a ', shareLog: $Name}", Success,
       [&] { return std::ranges::count(Logged.TakeInfos(), "a nobody") == 1; }},
      {"{Class: MyIsInput}", Failure},
      {"{Class: MyInputMove}", Success, [&] { return way().Magnitude() < 0.01f; }},
      {"{Class: Sequence, Children: [{Class: MyIsInput, Aborts: None}, {Class: MyInputMove}]}", Success,
       [&] { return way().z < -2.5f && way().z > -4; }, holdW},
      {"{Class: EnemyAim, TargetPos: $Point, " + atPlayer + "}", Success,
       [&] { return Tree->GetVariable("Point").As<Vector3>() == Mecha().GetTransform().Position(); }},
      {"{Class: EnemyAim}", Failure},
      {"{Class: MyCanFindLatestTarget, ResultName: $Name}", Success,
       [&] { return Tree->GetVariable("Name").As<std::string>() == Monster->Owner().Name(); }},
      {"{Class: MyCanFindLatestTarget}", Failure, [] { return true; }, [&] { Monster->SetCloaking(true); }},
      {"{Class: MyDistancePatrol}", Success,
       [&] { return way().x * way().z >= 0 && way().Magnitude() > 0 && way().Magnitude() < 5.7f; }, patrolAt(4)},
      {"{Class: MyDistancePatrol}", Failure, [&] { return Seconds < 0.3f; }, patrolAt(0.01f)},
      {pound + ", downEffect: ./Model}", Success,
       [&] { return Seconds >= 1 && Distance(place(), Mecha().GetTransform().Position()) < 2; }},
      {pound + ", TranTime: 0}", Failure},
  };
  for (const auto& [root, result, holds, prepare] : cases) {
    SCOPED_TRACE(root);
    Give(root, "Name: nobody, Point: {Vector3: [0, 0, 0]}");
    prepare();
    EXPECT_EQ(Outcome(), result);
    EXPECT_TRUE(holds()) << "at " << place().ToString() << " after " << Seconds;
    Actors().DestroyEnemy(Monster);
    Advance(0.1f);
  }
}

TEST_F(PrototypeBattle, TheMapsTriggersShowTheirPanelsWhenThePlayerComes) {
  DemoUICtrl& hud = *BattleUtils::ValueDemoMgr->GetComponent<DemoUICtrl>();
  const auto console = Made("UI/Prototypes/Console.prefab")->GetComponent<ConsoleCanvasCtrl>();
  const std::pair<const char*, Ref<SceneObject>> cases[] = {
      {"MapShopEnter", hud.ShopPanel}, {"WeaponMapObj", hud.ResetBt->Owner()}, {"ConsoleTrigger", console->Root}};
  for (const auto& [trigger, panel] : cases) {
    SCOPED_TRACE(trigger);
    const Ref<SceneObject> object =
        Staged(Format("Position: [0, 1, 8]\nComponents:\n  - BoxCollider:\n      IsTrigger: true\n  - {0}", trigger));
    const Ref<WeaponMapObj> pickup = object->GetComponent<WeaponMapObj>();
    if (pickup) pickup->ObjWeapon = Mecha().CurWeapons;
    const Ref<AIActor> stranger = PlaceMonster({0, 0, 8});
    Advance(0.5f);
    EXPECT_FALSE(panel->ActiveInHierarchy());
    Actors().DestroyEnemy(stranger);
    Advance(0.1f);
    PlacePlayer({0, 0, 8});
    Advance(0.5f);
    EXPECT_TRUE(panel->ActiveInHierarchy());
    PlacePlayer({0, 0, 2.5f});
    Advance(0.5f);
    EXPECT_EQ(panel->ActiveInHierarchy(), !pickup);
    object->Destroy();
  }
  EXPECT_THAT(hud.ShopOptions.back()->GetComponentInChildren<Label>()->GetText(), testing::EndsWith(":600"));
}

}  // namespace
