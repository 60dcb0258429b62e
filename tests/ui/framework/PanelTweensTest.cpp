#include "ScreenTest.h"
#include "engine/tween/TransformTweens.h"
#include "ui/framework/tween/ExitObj.h"
#include "ui/framework/tween/UIDotweenEditor.h"
#include "ui/framework/tween/UIDotweenEffects.h"
#include "ui/framework/tween/VisibilityTweens.h"

using namespace engine;
using ExtensionMethods::ExitObj;
using testing::ElementsAre, testing::HasSubstr;

class PanelTweens : public ScreenTest {
 protected:
  PanelTweens() {
    Sandbox::AddContent({{"Fade.asset", R"(Class: UIDotweenFadeConfig
UIConfig: [{duration: 0.2}, {duration: 0.2, easeType: Linear}, {duration: 0.2, LoopTimes: -1}, {duration: 1}]
ExtendUIDotweenFadeConfig: [[in, 0, 1], [out, 1, 0], [blink, 1, 0]])"},
                         {"Scale.asset", R"(Class: UIDotweenScaleConfig
UIConfig: [{duration: 0.4}]
ExtendUIDotweenScaleConfig: [[out, [1, 1, 1], [0, 0, 0]]])"}});
    Time::SetScale(0);
  }
  static void UseOwnTables() {
    auto& tables = *StaticDataUtils::Instance()->ListUIDotweenConfig;
    tables[1] = Assets::Load<UIDotweenConfig>("Fade.asset");
    tables[2] = Assets::Load<UIDotweenConfig>("Scale.asset");
  }

  int Ends = 0;
  Callback<> End = [this] { ++Ends; };
};

TEST_F(PanelTweens, EachKindMovesItsOwnPropertyByTheShippedTables) {
  struct Case {
    const char* List;
    Vector3 Start, End;
  };
  // The element stands at (10, 20, 30). A row beyond a table is its last.
  const Case cases[] = {{"DotLocalMoveEffect: [0]", {0, -120, 0}, {0, 0, 0}},
                        {"DotLocalMoveXEffect: [99]", {0, 20, 30}, {-1080, 20, 30}},
                        {"DotLocalMoveYEffect: [0]", {10, -1920, 30}, {10, 0, 30}},
                        {"DotLocalMoveZEffect: [0]", {10, 20, 400}, {10, 20, 0}},
                        {"DotLocalMoveXFromEffect: [0]", {310, 20, 30}, {10, 20, 30}},
                        {"DotLocalMoveYFromEffect: [0]", {10, -140, 30}, {10, 20, 30}},
                        {"DotLocalMoveZFromEffect: [0]", {10, 20, 430}, {10, 20, 30}},
                        {"DotLocalMoveFromEffect: [0]", {170, -140, 30}, {10, 20, 30}}};
  for (const Case& tried : cases) {
    SCOPED_TRACE(tried.List);
    Transform& place =
        Staged(Format("Tag: ExitCollector\nPosition: [10, 20, 30]\nComponents: [UIDotweenEditor: {{{0}}}]", tried.List))
            ->GetTransform();
    Step();
    const float done = InverseLerp(0, Distance(tried.Start, tried.End), Distance(tried.Start, place.LocalPosition()));
    EXPECT_THAT(done, testing::AllOf(testing::Gt(0), testing::Lt(0.3f)));
    Step(15);
    EXPECT_THAT(place.LocalPosition(), IsNear(tried.End));
  }
  Transform& card =
      Staged("Tag: ExitCollector\nComponents: [UIDotweenEditor: {DotLocalRotateEffect: [1]}]")->GetTransform();
  Step(15);
  EXPECT_THAT(card.Forward(), IsNear({1, 0, 0}));
}

TEST_F(PanelTweens, ACollectorClosesAfterItsLongestTweenAndIsReset) {
  UseOwnTables();
  Stage(R"(
  - Name: Panel
    Tag: ExitCollector
    Components: [CanvasGroup, UIDotweenEditor: {dotType: Exit, DotFadeEffect: [1], DotScaleEffect: [0]}])");
  ExitObj(At("Panel"), [] { FAIL() << "the overtaken exit called back"; });
  Step(5);
  ExitObj(At("Panel"), End);
  Step(19);
  EXPECT_EQ(std::tuple(At("Panel").ActiveSelf(), AlphaOf("Panel"), Ends), std::tuple(true, 0.0f, 0));
  Step(2);
  EXPECT_EQ(std::tuple(At("Panel").ActiveSelf(), AlphaOf("Panel"), Ends), std::tuple(false, 1.0f, 1));
  EXPECT_THAT(At("Panel").GetTransform().LocalScale(), IsNear(Vector3::One));

  At("Panel").SetActive(true);
  ExitObj(At("Panel"), [&] { At("Panel").DestroyNow(); });
  Step(25);
}

TEST_F(PanelTweens, AManagerWaitsForAllItsElements) {
  UseOwnTables();
  Stage(R"(
  - Name: Panel
    Components: [UIDotweenManager: {DotGroupList: [./A, ./B]}]
    Children:
      - Name: A
        Components: [CanvasGroup, UIDotweenEditor: {DotFadeEffect: [0]}, UIDotweenEditor: {dotType: Exit, DotFadeEffect: [1]}]
      - {Name: B, Components: [UIDotweenEditor: {dotType: Exit, DotScaleEffect: [0]}]})");
  Step();
  EXPECT_LT(AlphaOf("Panel/A"), 0.5f);
  Step(10);
  ExitObj(At("Panel"), End);
  Step(19);
  EXPECT_TRUE(At("Panel/A").ActiveInHierarchy());
  Step(3);
  EXPECT_EQ(std::tuple(At("Panel").ActiveSelf(), At("Panel/A").ActiveSelf(), Ends), std::tuple(false, true, 1));
}

TEST_F(PanelTweens, WhatIsOpenedAgainWhileItClosesOpensAnew) {
  UseOwnTables();
  Stage(R"(
  - Name: Alone
    Tag: ExitCollector
    Components:
      - CanvasGroup
      - UIDotweenEditor: {DotFadeEffect: [0]}
      - UIDotweenEditor: {dotType: Exit, DotFadeEffect: [1], DotScaleEffect: [0]}
  - Name: Managed
    Components:
      - CanvasGroup
      - UIDotweenManager: {DotGroupList: [.]}
      - UIDotweenEditor: {DotFadeEffect: [0]}
      - UIDotweenEditor: {dotType: Exit, DotFadeEffect: [1], DotScaleEffect: [0]})");
  for (const char* name : {"Alone", "Managed"}) {
    SCOPED_TRACE(name);
    SceneObject& panel = At(name);
    Step(15);
    for (const bool hiddenFirst : {false, true}) {
      Ends = 0;
      ExitObj(panel, End);
      Step(5);
      if (hiddenFirst) panel.SetActive(false);
      panel.SetActive(true);
      EXPECT_EQ(Ends, 1);
      Step(2);
      EXPECT_LT(AlphaOf(name), 0.5f);
      Step(30);
      EXPECT_EQ(std::tuple(panel.ActiveSelf(), AlphaOf(name), Ends), std::tuple(true, 1.0f, 1));
    }
  }
}

TEST_F(PanelTweens, AClosingDialogTakesNoSecondClick) {
  Stage("  - {Name: Dialog, Template: UI/Kit/Dialog, Footer: [{Name: Ok, Template: UI/Kit/MainButton}]}");
  At<Button>("Dialog/Window/Footer/Ok").OnClick.Add([this] { ExitObj(At("Dialog"), End); });
  for (const int opening : {1, 2}) {
    At("Dialog").SetActive(true);
    Step(15);
    Click("Dialog/Window/Footer/Ok");
    EXPECT_TRUE(At<Button>("Dialog/Window/Footer/Ok").IsLocked());
    Step(15);
    EXPECT_EQ(std::pair(At("Dialog").ActiveSelf(), Ends), std::pair(false, opening));
  }
}

TEST_F(PanelTweens, AnExitThatCannotEndIsWarnedOf) {
  UseOwnTables();
  const std::pair<const char*, const char*> cases[] = {
      {"CanvasGroup, UIDotweenEditor: {dotType: Exit}", "empty"},
      {"CanvasGroup, UIDotweenEditor: {dotType: Exit, Enabled: false, DotFadeEffect: [1]}", "disabled"},
      {"CanvasGroup, UIDotweenEditor: {dotType: Exit, DotFadeEffect: [2]}", "loops"},
      {"CanvasGroup, Image, UIDotweenEditor: {dotType: Exit, DotFadeEffect: [1]}", "fade"}};
  for (const auto& [components, reason] : cases) {
    const Ref<SceneObject> panel = Staged(Format("Tag: ExitCollector\nComponents: [{0}]", components));
    Logged.TakeWarnings();
    ExitObj(panel, End);
    Step(30);
    EXPECT_TRUE(panel->ActiveSelf() && Ends == 0) << reason;
    EXPECT_THAT(Logged.TakeWarnings(), ElementsAre(HasSubstr(reason)));
  }
}

TEST_F(PanelTweens, ARowThatIsNotThereThrows) {
  UseOwnTables();
  for (const int row : {-1, 3}) {
    const auto panel = Staged(Format("Components: [CanvasGroup, UIDotweenEditor: {{DotFadeEffect: [{0}]}}]", row));
    EXPECT_THROW(panel->GetComponent<UIDotweenEditor>()->Play(), std::out_of_range);
  }
}

TEST_F(PanelTweens, APopUpClosesByOneClickAndWithoutTablesAtOnce) {
  Stage("  - {Name: Popup, Template: UI/Kit/Popup, Active: false}");
  ExtensionMethods::OpenObjClickedClose(At("Popup"), nullptr, [] { FAIL() << "an earlier opening was heard"; });
  ExtensionMethods::OpenObjClickedClose(At("Popup"), nullptr, End);
  Advance(0.6f);
  Click("Popup");
  EXPECT_TRUE(At("Popup").ActiveSelf());
  Click("Popup");
  Step(15);
  EXPECT_EQ(std::pair(At("Popup").ActiveSelf(), Ends), std::pair(false, 1));

  ExtensionMethods::OpenObjClickedClose(At("Popup"), [] { throw std::runtime_error("nothing to show"); });
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre("nothing to show"));
  Advance(0.6f);
  Click("Popup");
  Step(15);
  EXPECT_FALSE(At("Popup").ActiveSelf());

  StaticDataUtils::Instance()->Dispose();
  At("Popup").SetActive(true);
  ExitObj(At("Popup"), End);
  EXPECT_EQ(std::pair(At("Popup").ActiveSelf(), Ends), std::pair(false, 2));
}

TEST_F(PanelTweens, TheKitsButtonSpringsWhenClicked) {
  Stage("  - {Name: Ok, Template: UI/Kit/Button}");
  Click("Ok");
  EXPECT_LT(At("Ok").GetTransform().LocalScale().x, 1);
  Step(12);
  EXPECT_THAT(At("Ok").GetTransform().LocalScale(), IsNear(Vector3::One));
}

TEST_F(PanelTweens, AHiddenElementMayEndItsTweens) {
  for (const bool ends : {false, true}) {
    const Ref<SceneObject> element = Staged(Format("Components: [UIDoTweenVisable: {{AutoKill: {0}}}]", ends));
    const Tween move = Tweens::LocalMoveX(element->GetTransform(), 5, 1);
    element->SetActive(false);
    EXPECT_NE(move.IsActive(), ends);
  }
}

TEST_F(PanelTweens, TweensWithTheirOwnSettingsFollowGameTime) {
  Stage(R"(
  - Name: Slide
    Components:
      - UIDoTweenVisible: {CurDoTweenType: LocalMoveX, StartPos: [-300, 20, 0], EndPos: [0, 99, 0], Duration: 0.4, EaseType: Linear}
  - Name: Curved
    Components:
      - RectTransform: {Position: [10, 0]}
      - CurveTweener: {animationCurve: {Keys: [[0, 0], [0.8, 1]]}, PlayAutomatically: true, targetPosition: [110, 0, 0]})");
  Step(10);
  EXPECT_THAT(At("Slide").GetTransform().LocalPosition(), IsNear({-300, 20, 0}));
  Time::SetScale(1);
  Step(20);
  EXPECT_THAT(At("Slide").GetTransform().LocalPosition(), IsNear({0, 20, 0}));
  EXPECT_NEAR(At<RectTransform>("Curved").AnchoredPosition().x, 60, 0.1);
  At("Curved").SetActive(false);
  Step(5);
  EXPECT_EQ(At<RectTransform>("Curved").AnchoredPosition().x, 10);
}
