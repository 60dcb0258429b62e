#include "ScreenTest.h"
#include "engine/lua/Lua.h"
#include "engine/render/Graphics.h"
#include "engine/render/materials/Material.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/pointer/PointerDispatcher.h"
#include "engine/ui/text/Label.h"
#include "ui/framework/overlay/AsyncSceneLoader.h"
#include "ui/framework/overlay/Guide.h"
#include "ui/framework/overlay/GuideMask.h"
#include "ui/framework/overlay/ProgressDotLoadSlider.h"
#include "ui/framework/overlay/SceneLoader.h"
#include "ui/framework/overlay/UILoadingView.h"
#include "ui/framework/screen/UISystem.h"

using namespace engine;
using testing::ElementsAre, testing::HasSubstr;

class GuideMasks : public ScreenTest {
 protected:
  GuideMasks() {
    Stage(R"(
  - {Name: Target, Components: [Image, Button, RectTransform: {Position: [100, 200]}]}
  - {Name: Other, Components: [Image, Button]}
  - Name: Window
    Components: [Image, StaysBright, RectTransform: {Position: [-100, -200], Size: [200, 200]}]
    Children: [{Name: Inner, Components: [Image, RectTransform: {Size: [20, 20]}]}]
  - {Name: Marker, Components: [RectTransform]}
  - {Name: Mask, Template: UI/Kit/GuideMask}
  - Name: Scripted
    Active: false
    Components: [Image, RectTransform: {Anchors: Stretch}, EventExecute: {maskName: Scripted, uiCanvasTrs: ..}])");
    for (const char* name : {"Target", "Other"})
      At<Button>(name).OnClick.Add([this, name] { Clicked.push_back(name); });
  }
  void Show() { HudHelper::ShowGuideMask(At<Guide>("Mask"), At<Image>("Target")); }

  std::vector<std::string> Clicked;
};

TEST_F(GuideMasks, OnlyTheTargetCanBeTappedAndOnlyOnceTheHoleHasArrived) {
  Show();
  Step();
  Click("Target");
  EXPECT_THAT(Clicked, ElementsAre());
  Advance(1);
  Click("Other");
  Click("Target");
  EXPECT_THAT(Clicked, ElementsAre("Target"));
  const Material& mask = *At<Image>("Mask").GetMaterial();
  EXPECT_NEAR(mask.GetFloat("_Silder"), 70.71, 0.01);
  EXPECT_EQ(mask.GetVector("_Center"), (Vector4{100, 200}));
}

TEST_F(GuideMasks, TheWindowAroundTheTargetStaysBright) {
  ASSERT_TRUE(Graphics::DrawOffScreen());
  const auto brightness = [](float x, float y) {
    const Picture shot = Graphics::GrabScreen();
    return shot.At(shot.Width() / 2 + x, shot.Height() / 2 + y).r;
  };
  HudHelper::ShowGuideMask(At<Guide>("Mask"), At<Image>("Window/Inner"));
  Advance(1);
  EXPECT_EQ(brightness(-190, -290), 1);
  EXPECT_LT(brightness(100, 200), 0.5f);
  Show();
  Advance(1);
  EXPECT_LT(brightness(-190, -290), 0.5f);
}

TEST_F(GuideMasks, InputComesBackWhateverStopsTheHole) {
  const std::function<void()> stops[] = {[&] { At("Mask").SetActive(false); }, [] { Time::SetScale(0); },
                                         [&] { At("Mask").Destroy(); }};
  for (const auto& stop : stops) {
    Time::SetScale(1);
    Show();
    Step(2);
    EXPECT_FALSE(PointerDispatcher::InputEnabled());
    stop();
    Step();
    EXPECT_TRUE(PointerDispatcher::InputEnabled());
  }
}

TEST_F(GuideMasks, AScriptsHoleHasTheShapeOfItsElement) {
  ASSERT_TRUE(Graphics::DrawOffScreen());
  Ui->AddComponent<UISystem>([this](UISystem& system) { system.m_uiCanvas = Ui->GetComponent<Canvas>(); });
  At("Mask").SetActive(true);
  GameHelper::SetMaskSizePosition(At("Mask"), At("Marker"), "Target", Vector2::Zero, {10, 10}, "0");
  Step();
  const Picture shot = Graphics::GrabScreen();
  const int right = shot.Width() / 2, up = shot.Height() / 2;
  EXPECT_EQ(shot.At(right + 100 + 45, up + 200 + 45), Color::White);
  EXPECT_LT(shot.At(right, up).r, 0.5f);
}

TEST_F(GuideMasks, AScriptHearsOfTheTapThatItWaitsFor) {
  At("Scripted").SetActive(true);
  Lua::Globals().Set("mask", Ref(&At("Scripted")));
  Lua::Run(
      "taps = 0 function await(name, on) Types.GameHelper.SetExcuteObj(mask, name, function() taps = taps + 1 end, on) "
      "end",
      "t");
  for (const char* call : {"await('Target', false)", "await('Target', true)", "await('', true)"}) {
    Lua::Run(call, "t");
    Click("Other");
    Click("Target");
  }
  Lua::Run("assert(taps == 3, taps) await('Lost', true)", "t");
  Click("Target");
  EXPECT_THAT(Clicked, ElementsAre("Target"));
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre("错误! 找不到物体: Lost"));
}

class SceneSwitches : public ScreenTest {
 protected:
  SceneSwitches() {
    Sandbox::AddContent({{"One.scene", "Objects: [{Name: One}]"}, {"Two.scene", "Objects: [{Name: Two}]"}});
    Scenes::Loaded().Add([this](Ref<Scene> scene, LoadMode) { Story.push_back(scene->Name()); });
    Time::SetScale(0);
  }
  void Load(const std::string& name) {
    const auto done = [this, name] { Story.push_back(name + " at " + View->Text_ProgressRate->GetText()); };
    AsyncSceneLoader::Instance()->AsyncLoad(name, View, done, true, 0.5f);
  }

  Ref<UILoadingView> View =
      Instantiate(Assets::Load<SceneObject>("Assets/_Assets_HotFix/Prefab/UISystem/LoadingView.prefab"))
          ->GetComponent<UILoadingView>();
  std::vector<std::string> Story;
};

TEST_F(SceneSwitches, AScreenFadesOutAndItsSceneGoesBehindTheLoadingView) {
  Stage("  - {Name: Root}", ", HudBase: {Root: ./Root}");
  Ui->GetComponent<HudBase>()->ExitTo("One");
  Step(20);
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre("还未加载LoadView视图!"));

  AsyncSceneLoader::Instance()->SetLoadView(View);
  Ui->GetComponent<HudBase>()->ExitTo("One");
  Step(20);
  EXPECT_TRUE(!Ui && View->Owner().ActiveSelf() && !View->IsEnd);
  Step(26);
  EXPECT_TRUE(!View->Owner().ActiveSelf() && View->IsEnd);
  EXPECT_THAT(Story, ElementsAre("One"));
}

TEST_F(SceneSwitches, ANewLoadTakesThePlaceOfAnOlderOne) {
  Load("One");
  Step();
  Load("Two");
  Step(20);
  Load("One");
  Step(20);
  EXPECT_THAT(Story, ElementsAre("Two", "One"));
  Step(15);
  EXPECT_THAT(Story, ElementsAre("Two", "One", "One at 100%"));
}

TEST_F(SceneSwitches, AMissingSceneIsReportedAndTheViewCloses) {
  Load("Nowhere");
  Step(30);
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr("Nowhere")));
  EXPECT_TRUE(Story.empty() && !View->Owner().ActiveSelf());
}

TEST_F(SceneSwitches, AnOverlayBuiltAnewInAFadeGivesTheInputBack) {
  SceneObject::Create("Input")->AddComponent<PointerDispatcher>();
  SceneLoader::FadeOut();
  EXPECT_FALSE(PointerDispatcher::Current());
  SceneLoader::Init();
  Step();
  EXPECT_TRUE(PointerDispatcher::Current());
}

using LoadingDots = ScreenTest;

TEST_F(LoadingDots, AnOvertakenRunEndsAndNoDotIsSkipped) {
  Stage("  - {Name: Bar, Components: [Label, ProgressDotLoadSlider: {Text_Progress: ., dotCount: 10}]}");
  ProgressDotLoadSlider& bar = At<ProgressDotLoadSlider>("Bar");
  for (int i = 0; i < 10; ++i) bar.ProgressDotList.push_back(SceneObject::Create("Dot"));
  const auto lit = [&] { return std::ranges::count_if(bar.ProgressDotList, &SceneObject::ActiveSelf); };
  bar.ResetSlider();
  std::vector<int> ends;
  bar.SetProgress(0.5f, [&] { ends.push_back(1); });
  Step(12);
  bar.SetProgress(1, [&] { ends.push_back(2); });
  for (int expected = 4; expected <= 10; ++expected) {
    EXPECT_EQ(lit(), expected);
    Step(5);
  }
  EXPECT_THAT(ends, ElementsAre(1, 2));
  EXPECT_EQ(std::pair(bar.LastProgressCount, bar.Text_Progress->GetText()), std::pair(10, std::string("100%")));

  // A download reports in every frame.
  bar.ResetSlider();
  for (int percent = 1; percent <= 100; ++percent) {
    bar.SetProgress(percent / 100.0f);
    Step();
    ASSERT_EQ(lit(), percent / 10) << percent;
  }
}
