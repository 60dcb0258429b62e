#include "UiTest.h"
#include "engine/input/InputFeed.h"
#include "engine/render/textures/Sprite.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/ScrollView.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/controls/Toggle.h"
#include "engine/ui/graphics/Image.h"

using namespace engine;
using testing::ElementsAre;

class UiControlsTest : public UiTest {};

TEST_F(UiControlsTest, AButtonKeepsItsBoundCallsAndHeedsFlagLockAndGroup) {
  Show(R"(
  - {Name: Mark, Active: false, Components: [RectTransform]}
  - Name: Go
    Components: [Image, CanvasGroup, Button: {OnClick: [{Target: ../Mark, Method: SetActive, Argument: true}]}])");
  Button& button = Get<Button>("Go");
  const auto clickWorks = [&] {
    Get("Mark").Owner().SetActive(false);
    Pointing::Click(button);
    return Get("Mark").Owner().ActiveSelf();
  };
  int calls = 0;
  button.OnClick.Add([&] { button.OnClick.Clear(); });
  button.OnClick.Add([&] { ++calls; });
  EXPECT_TRUE(clickWorks());
  EXPECT_TRUE(clickWorks());
  EXPECT_EQ(calls, 1);

  button.SetInteractable(false);
  EXPECT_FALSE(clickWorks());
  button.Lock();
  button.SetInteractable(true);
  EXPECT_FALSE(clickWorks());
  button.Unlock();
  EXPECT_TRUE(clickWorks());
  Get<CanvasGroup>("Go").SetInteractable(false);
  EXPECT_FALSE(clickWorks());
  EXPECT_EQ(Get<Image>("Go").Tint(), button.Tints().Disabled);
}

TEST_F(UiControlsTest, AGroupTellsOfItsChangesDownwards) {
  struct GroupWatcher : Component {
    int Changes = 0;
    void OnCanvasGroupChanged() override { ++Changes; }
  };
  Show(R"(
  - {Name: Page, Components: [RectTransform, CanvasGroup]})");
  CanvasGroup& group = Get<CanvasGroup>("Page");
  const auto watcher = SceneObject::Create("Below", group.GetTransform())->AddComponent<GroupWatcher>();
  group.SetAlpha(0.5f);
  group.SetAlpha(0.5f);
  group.SetInteractable(false);
  group.SetEnabled(false);
  EXPECT_EQ(watcher->Changes, 3);
}

TEST_F(UiControlsTest, AControlShowsTheSpriteOfItsLook) {
  Show(R"(
  - Name: Go
    Components: [Image: {Sprite: {Name: own}}, Button: {Sprites: {Highlighted: {Name: over}, Pressed: {Name: down}}}])");
  const auto shown = [&] { return Get<Image>("Go").ShownSprite()->Name; };
  EXPECT_EQ(shown(), "own");
  Pointing::MoveTo({360, 640});
  EXPECT_EQ(shown(), "over");
  Pointing::Press({360, 640});
  EXPECT_EQ(shown(), "down");
  Pointing::Release();
  EXPECT_EQ(Get<Button>("Go").Look(), ControlLook::Selected);
  Pointing::Click({1, 1});
  EXPECT_EQ(Get<Button>("Go").Look(), ControlLook::Normal);
}

TEST_F(UiControlsTest, AGroupSwitchesTheOthersOffFirst) {
  Show(R"(
  - Name: Tabs
    Components: [ToggleGroup, HorizontalLayout]
    Children:
      - {Name: A, Components: [Image, Toggle: {Group: .., IsOn: true, Checkmark: .}]}
      - {Name: B, Components: [Image, Toggle: {Group: .., IsOn: true}]})");
  Toggle &a = Get<Toggle>("Tabs/A"), &b = Get<Toggle>("Tabs/B");
  EXPECT_FALSE(b.IsOn());
  std::string heard;
  a.OnValueChanged.Add([&](bool on) { heard += on ? "A" : "a"; });
  b.OnValueChanged.Add([&](bool on) { heard += on ? "B" : "b"; });
  Pointing::Click(b);
  EXPECT_EQ(a.Checkmark()->RendererAlpha(), 0);
  Pointing::Click(b);
  b.SetIsOn(true);
  EXPECT_EQ(heard, "aB");
  a.SetIsOn(true);
  a.Group()->AllowSwitchOff = true;
  Pointing::Click(a);
  EXPECT_EQ(heard, "aBbAa");
  EXPECT_FALSE(a.Group()->ActiveToggle());
}

TEST_F(UiControlsTest, ASliderClampsThenComparesAndFollowsThePointer) {
  Show(R"(
  - Name: S
    Components: [Image, RectTransform: {Size: [200, 20]},
                 Slider: {MaxValue: 10, WholeNumbers: true, Fill: ./Fill, Handle: ./Knob}]
    Children:
      - {Name: Fill, Components: [Image, RectTransform: {Anchors: Stretch}]}
      - {Name: Knob, Components: [Image, RectTransform: {Size: [60, 30]}]})");
  Slider& slider = Get<Slider>("S");
  std::vector<float> heard;
  slider.OnValueChanged.Add([&](float value) { heard.push_back(value); });
  for (const float value : {-3.0f, 12.0f, 15.0f, NAN}) slider.SetValue(value);
  EXPECT_EQ(Logged.TakeErrors().size(), 1u);
  Pointing::Click(Pointing::PixelOf(slider, {0.31f, 0.5f}));
  EXPECT_EQ(BoxOf("S/Fill"), "260 630 60 20");
  Pointing::Press({345, 640});
  Pointing::MoveTo({365, 900});
  slider.SetMaxValue(2);
  EXPECT_THAT(heard, ElementsAre(10, 3, 4, 2));
}

class UiScrollTest : public UiTest {
 protected:
  UiScrollTest() {
    Show(R"(
  - Name: View
    Components: [Image, RectMask, ScrollView: {Content: ./Content}, RectTransform: {Size: [200, 200]}]
    Children:
      - Name: Content
        Components: [Image, Button, RectTransform: {Anchors: StretchTop, Pivot: [0.5, 1], Size: [0, 1200]}])");
    View = Get<ScrollView>("View");
  }
  float Scrolled() { return View->Content->AnchoredPosition().y; }

  Ref<ScrollView> View;
};

TEST_F(UiScrollTest, ItScrollsByCodeDragAndWheel) {
  EXPECT_EQ(View->NormalizedPosition(), (Vector2{0, 1}));
  View->SetVerticalPosition(0.5f);
  EXPECT_FLOAT_EQ(Scrolled(), 500);
  Get<Button>("View/Content").OnClick.Add([] { ADD_FAILURE() << "a drag clicked"; });
  Pointing::Drag({360, 640}, {400, 740});
  EXPECT_NEAR(Scrolled(), 590, 0.1f);
  EXPECT_EQ(View->Content->AnchoredPosition().x, 0);

  std::vector<Vector2> heard;
  View->OnValueChanged.Add([&](Vector2 position) { heard.push_back(position); });
  InputFeed::MouseMove({360, 640});
  InputFeed::Wheel({0, -100});
  Step(3);
  EXPECT_THAT(heard, ElementsAre(Vector2::Zero));
}

TEST_F(UiScrollTest, APressThatCatchesItGlidingIsNoClick) {
  int clicks = 0;
  Get<Button>("View/Content").OnClick.Add([&] { ++clicks; });
  Pointing::Press({360, 560});
  for (float y = 580; y <= 660; y += 20) Pointing::MoveTo({360, y});
  Pointing::Release();
  Step(5);
  Pointing::Click({360, 640});
  const float caughtAt = Scrolled();
  Step(30);
  EXPECT_EQ(std::tuple(clicks, Scrolled()), std::tuple(0, caughtAt));
  Pointing::Click({360, 640});
  EXPECT_EQ(clicks, 1);

  View->Ends = ScrollEnds::Clamped;
  View->Velocity = {0, 50000};
  Step(3);
  Pointing::Click({360, 640});
  EXPECT_EQ(clicks, 2) << "it rests at its end";
}

TEST_F(UiScrollTest, ItGlidesOnAndSpringsBackAlsoWhileTheGameIsPaused) {
  Time::SetScale(0);
  Pointing::Drag({360, 700}, {360, 400});
  EXPECT_THAT(Scrolled(), testing::AllOf(testing::Lt(-30), testing::Gt(-200)));
  Step(60);
  EXPECT_EQ(Scrolled(), 0);

  Pointing::Press({360, 560});
  for (float y = 580; y <= 660; y += 20) Pointing::MoveTo({360, y});
  Pointing::Release();
  Step(300);
  EXPECT_GT(Scrolled(), 200);
  EXPECT_EQ(View->Velocity, Vector2::Zero);

  View->Elasticity = 0;
  View->Content->GetTransform().SetLocalPosition({0, 5000, 0});
  Step();
  EXPECT_FLOAT_EQ(Scrolled(), 1000);
}
