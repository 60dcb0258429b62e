#include "ScreenTest.h"
#include "engine/input/InputFeed.h"
#include "engine/render/textures/Sprite.h"
#include "engine/scene/loop/Loop.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/controls/Toggle.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"
#include "ui/framework/controls/Dragable.h"
#include "ui/framework/controls/DropDown.h"
#include "ui/framework/controls/PointerCallbacks.h"
#include "ui/framework/controls/ToggleSelectBt.h"
#include "ui/framework/tween/ExitObj.h"

using namespace engine;
using testing::AllOf;
using testing::ElementsAre;
using testing::Gt;
using testing::Lt;

using ScreenControls = ScreenTest;

TEST_F(ScreenControls, APressIsShortLongOrEndsInADrag) {
  Stage("  - {Name: Pad, Components: [Image, ButtonExtension, DragExtension]}");
  ButtonExtension& pad = At<ButtonExtension>("Pad");
  const auto heard = std::make_shared<std::string>();
  pad.AddPressListener([=] { *heard += "press "; });
  pad.AddLongPressListener([=] { *heard += "long "; });
  pad.AddLiftListener([=] { *heard += "lift, "; });
  pad.AddLongPressLiftListener([=] { *heard += "long lift, "; });
  Click("Pad");
  Pointing::Press(Pointing::PixelOf(pad));
  Advance(0.5f);
  Pointing::Release();
  Time::SetScale(0);
  Pointing::Drag(pad, {30, 0});
  EXPECT_EQ(*heard, "press lift, press long long lift, press ");

  pad.AddExitListener([=] { *heard = "exit"; });
  pad.RemoveAllListeners();
  Pointing::MoveTo({1, 1});
  EXPECT_EQ(*heard, "exit");
}

TEST_F(ScreenControls, AMapKeepsItsFrameCoveredAndAnObjectStaysInside) {
  for (const auto& [mode, side] : {std::pair(DragMode::Map, 500), {DragMode::Obj, 100}}) {
    Stage(Format(R"(
  - Name: Frame
    Components: [RectTransform: {{Size: [300, 300]}}]
    Children: [{{Name: Panel, Components: [Image, RectTransform: {{Size: [{0}, {0}]}}]}}])",
                 side));
    RectTransform& panel = At<RectTransform>("Frame/Panel");
    int ends = 0;
    HudHelper::AddDragListener(
        nullptr, panel, mode, [&] { ++ends; }, 5);
    Pointing::Drag(panel, {150, 150});
    EXPECT_EQ(panel.AnchoredPosition(), Vector2(100, 100));
    Pointing::Drag(panel, {50, -150});
    EXPECT_EQ(panel.AnchoredPosition(), Vector2(100, 100));
    Pointing::Drag(panel, {-250, -250});
    EXPECT_EQ(panel.AnchoredPosition(), Vector2(-100, -100));
    EXPECT_EQ(std::tuple(panel.GetAnchors(), panel.Size().x, ends), std::tuple(Anchors{}, side, 3));
    Ui->DestroyNow();
  }
}

TEST_F(ScreenControls, AButtonThatSpendsTakesNoClickMeantForWhatStoodThere) {
  Stage(R"(
  - {Name: Buy, Template: UI/Kit/MainButton, Spends: true, Size: [400, 120]}
  - {Name: Window, Components: [RectTransform: {Size: [400, 120]}, Image, Button]})");
  Button& buy = At<Button>("Buy");
  SceneObject& window = At("Window");
  int bought = 0;
  buy.OnClick.Add([&] { ++bought; });
  At<Button>("Window").OnClick.Add([&] { window.SetActive(false); });
  const auto buysAfter = [&](float seconds, Vector2 place = {0.5f, 0.5f}) {
    Advance(seconds);
    const int before = bought;
    Pointing::Click(Pointing::PixelOf(buy, place));
    return bought > before;
  };
  Advance(1);
  EXPECT_FALSE(buysAfter(0)) << "it closes the window";
  for (const float pause : {0.0f, 0.7f, 1.0f, 0.2f}) EXPECT_FALSE(buysAfter(pause)) << "the hand is still at it";
  EXPECT_EQ(buy.Look(), ControlLook::Disabled);
  Advance(1.3f);
  EXPECT_NE(buy.Look(), ControlLook::Disabled);
  for (int i = 0; i < 10; ++i) EXPECT_TRUE(buysAfter(0)) << "the player knows what it does";

  buy.GetComponentInChildren<Label>()->SetText("升阶");
  Advance(0.1f);
  for (const float pause : {0.0f, 0.7f, 1.0f}) EXPECT_FALSE(buysAfter(pause)) << "it does another thing now";
  EXPECT_TRUE(buysAfter(1.3f));

  window.SetActive(true);
  EXPECT_FALSE(buysAfter(0));
  EXPECT_TRUE(buysAfter(0, {0.95f, 0.5f})) << "the hand has moved on to it";

  buy.Owner().SetActive(false);
  window.SetActive(true);
  for (int i = 0; i < 10; ++i) buysAfter(0.7f);
  const auto clicksUntilItBuys = [&] {
    int clicks = 0;
    while (clicks < 20 && !buysAfter(0.7f)) ++clicks;
    return clicks;
  };
  const auto someSeconds = AllOf(Gt(3), Lt(7));
  buy.Owner().SetActive(true);
  EXPECT_THAT(clicksUntilItBuys(), someSeconds) << "a hand that insists on it, not on the empty place, must mean it";
  buy.GetComponentInChildren<Label>()->SetText("突破");
  Advance(0.1f);
  EXPECT_THAT(clicksUntilItBuys(), someSeconds) << "it insisted on another thing";
  buy.Owner().SetActive(false);
  Step();
  buy.Owner().SetActive(true);
  EXPECT_THAT(clicksUntilItBuys(), someSeconds) << "the offer is another one";

  buy.Owner().SetActive(false);
  Advance(2);
  buy.Owner().SetActive(true);
  Loop::Step(3);
  const int before = bought;
  Pointing::Press(Pointing::PixelOf(buy));
  Advance(1);
  Pointing::Release();
  EXPECT_EQ(bought, before) << "it was pressed when a long frame had only just shown it";
  EXPECT_TRUE(buysAfter(0));

  buy.Owner().SetActive(false);
  buy.Owner().SetActive(true);
  Pointing::Press(Pointing::PixelOf(buy));
  buy.Owner().SetActive(false);
  Pointing::Release();
  buy.Owner().SetActive(true);
  Advance(2);
  EXPECT_TRUE(buy.IsUsable()) << "the press ended while it was hidden";
}

TEST_F(ScreenControls, AButtonThatSpendsWatchesTheFingerThatClicks) {
  Stage(R"(
  - {Name: Buy, Template: UI/Kit/MainButton, Spends: true, Size: [400, 120]}
  - {Name: Window, Components: [RectTransform: {Size: [400, 120]}, Image, Button]})");
  int bought = 0;
  At<Button>("Buy").OnClick.Add([&] { ++bought; });
  At<Button>("Window").OnClick.Add([&] { At("Window").SetActive(false); });
  Advance(1);
  Pointing::MoveTo({5, 5});
  InputFeed::TouchDown(1, {5, 5});
  for (int taps = 0; taps < 2; ++taps) {
    for (const auto feed : {&InputFeed::TouchDown, &InputFeed::TouchUp}) {
      feed(2, Pointing::PixelOf(At<Button>("Buy")));
      Step();
    }
  }
  EXPECT_FALSE(At("Window").ActiveSelf());
  EXPECT_EQ(bought, 0);
}

TEST_F(ScreenControls, AButtonThatSpendsTakesTheFirstClickAfterADragThatEndedOnIt) {
  Stage(R"(
  - {Name: Bar, Template: UI/Kit/Slider, Size: [400, 120], Offset: [0, 200]}
  - {Name: Buy, Template: UI/Kit/MainButton, Spends: true, Size: [400, 120]})");
  Button& buy = At<Button>("Buy");
  int bought = 0;
  buy.OnClick.Add([&] { ++bought; });
  Advance(1);
  Pointing::Drag(Pointing::PixelOf(At<Slider>("Bar")), Pointing::PixelOf(buy));
  Pointing::Click(buy);
  EXPECT_EQ(bought, 1);
}

TEST_F(ScreenControls, EscapeClosesOnlyTheTopmostWindow) {
  Stage(R"(
  - {Name: Page, Template: UI/Kit/Page, Parts: {Back: {Components: [Button: {OnClick: [{Target: /Page, Method: SetActive, Argument: false}]}]}}}
  - {Name: Popup, Template: UI/Kit/Popup, Active: false}
  - {Name: Dialog, Template: UI/Kit/Dialog,
     Parts: {Close: {Components: [Button: {OnClick: [{Target: /Dialog, Method: SetActive, Argument: false}]}]}}})");
  ExtensionMethods::OpenObjClickedClose(At("Popup"));
  Advance(1);
  for (const auto& shown : {std::vector{true, true, false}, {true, false, false}, {false, false, false}}) {
    Pointing::Tap(KeyCode::Escape);
    Advance(1);
    EXPECT_EQ(std::vector({At("Page").ActiveSelf(), At("Popup").ActiveSelf(), At("Dialog").ActiveSelf()}), shown);
  }
}

TEST_F(ScreenControls, APopUpIsNotClosedBeforeThePlayerCanHaveSeenIt) {
  Stage(R"(
  - {Name: Next, Template: UI/Kit/Popup, Active: false}
  - {Name: News, Template: UI/Kit/Popup, Active: false})");
  for (const char* name : {"News", "Next"}) ExtensionMethods::OpenObjClickedClose(At(name));
  for (const char* name : {"News", "Next"}) {  // the second has waited behind the first
    SCOPED_TRACE(name);
    Advance(0.3f);
    Click(name);
    Pointing::Tap(KeyCode::Escape);
    Advance(0.5f);
    EXPECT_TRUE(At(name).ActiveSelf());
    Click(name);
    ASSERT_TRUE(Sandbox::StepUntil([&] { return !At(name).ActiveSelf(); }, Sandbox::FrameTime));
  }
}

TEST_F(ScreenControls, AFilterChecksClearsAndIgnoresItsHeader) {
  Stage("  - {Name: Filter, Template: UI/Kit/Filter, Offset: [0, 300]}");
  DropDownEx& filter = At<DropDownEx>("Filter");
  filter.SetNoSelectLabel("all");
  const Ref<DropDownMenuItem> header = filter.AddMenuItemText(-1, "grade"), item = filter.AddMenuItemText(3, "blue");
  EXPECT_THROW(filter.AddMenuItemText(3, "again"), DuplicateKey);
  std::vector<std::string> heard;
  filter.onValueChanged.Add([&](int index) {
    heard.push_back(
        Format("{0} {1} {2} {3}", index, filter.GetSelectedIndex(), filter.textLabel->GetText(), item->IsChecked()));
  });
  for (int round = 0; round < 2; ++round) {
    Click("Filter");
    Step(15);
    Pointing::Click(*header);
    EXPECT_TRUE(filter.menu->ActiveSelf());
    Pointing::Click(*item);
  }
  EXPECT_THAT(heard, ElementsAre("3 3 blue True", "3 -1 all False"));

  Click("Filter");
  Pointing::Click({5, 5});
  EXPECT_FALSE(filter.menu->ActiveSelf() || Scenes::Find("Blocker"));
  Click("Filter");
  At("Filter").SetActive(false);
  Step();
  EXPECT_FALSE(Scenes::Find("Blocker"));
}

TEST_F(ScreenControls, APlainDropDownTellsOnlyOfANewPick) {
  Stage(R"(
  - Name: Field
    Components:
      - Label
      - Button
      - DropDown: {menu: ./Menu, textMenuItemPrefab: ./Item, blockerPrefab: ./Block, btnForClick: ., textLabel: ., imageArrow: ./Block}
    Children:
      - {Name: Menu, Active: false}
      - {Name: Block, Active: false, Components: [Image, Button]}
      - Name: Item
        Active: false
        Components: [Label, DropDownMenuItem: {textMenuItem: ., bgHighlighted: ./Lit}]
        Children: [{Name: Lit, Components: [Image]}])");
  DropDown& field = At<DropDown>("Field");
  const Ref<DropDownMenuItem> one = field.AddMenuItemText(1, "one"), two = field.AddMenuItemText(2, "two", "2nd");
  std::vector<int> heard;
  field.onValueChanged.Add([&](int index) { heard.push_back(index); });
  field.Select(1);
  field.OpenMenu();
  EXPECT_TRUE(one->bgHighlighted->Owner().ActiveSelf());
  two->OnPointerEnter({});
  EXPECT_TRUE(two->bgHighlighted->Owner().ActiveSelf() && !one->bgHighlighted->Owner().ActiveSelf());
  for (const auto& item : {one, two, two}) item->OnPointerClick({});
  EXPECT_THAT(heard, ElementsAre(2));
  EXPECT_EQ(field.textLabel->GetText(), "2nd");
}

TEST_F(ScreenControls, TabsBeginWithTheFirstAndRaiseEachChange) {
  Stage(R"(
  - Name: Tabs
    Active: false
    Components: [ToggleGroup, ToggleSelectBt: {toggleSelects: [[./A], [./B]]}]
    Children:
      - {Name: A, Components: [Image, Toggle: {Group: .., IsOn: true, Sprites: {Selected: {}, Highlighted: {}}}]}
      - {Name: B, Components: [Image, Toggle: {Group: ..}, RectTransform: {Position: [200, 0]}]})");
  ToggleSelectBt& tabs = At<ToggleSelectBt>("Tabs");
  std::vector<int> heard;
  for (const int i : {0, 1}) tabs.toggleSelects[i].onToggleSelected.Add([&heard, i] { heard.push_back(i); });
  for (const bool active : {true, false, true}) At("Tabs").SetActive(active);
  EXPECT_EQ(At<Image>("Tabs/A").GetSprite(), At<Toggle>("Tabs/A").Sprites().Selected);
  Click("Tabs/B");
  EXPECT_EQ(At<Image>("Tabs/A").GetSprite(), At<Toggle>("Tabs/A").Sprites().Highlighted);
  tabs.Select(1);
  tabs.Select(1, true);
  EXPECT_THROW(tabs.Select(2), std::out_of_range);
  EXPECT_THAT(heard, ElementsAre(0, 1, 1));
  Ui->DestroyNow();
  Advance(0.5f);
}
