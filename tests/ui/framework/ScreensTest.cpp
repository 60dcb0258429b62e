#include "ScreenTest.h"
#include "app/StartedGameTest.h"
#include "data/design/DataManager.h"
#include "data/design/chips/ChipTables.h"
#include "engine/audio/Audio.h"
#include "engine/audio/AudioClip.h"
#include "engine/base/types/Describe.h"
#include "engine/lua/Lua.h"
#include "engine/render/Graphics.h"
#include "engine/render/cameras/Camera.h"
#include "engine/render/textures/Sprite.h"
#include "engine/render/textures/Texture.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/controls/Toggle.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"
#include "framework/game/audio/AudioSystem.h"
#include "framework/game/time/CoroutineSystem.h"
#include "net/game/messages/equipment/BioChipMessages.h"
#include "ui/framework/screen/CustomFormater.h"
#include "ui/framework/screen/HudBase.h"
#include "ui/framework/screen/HudHelper.h"
#include "ui/framework/screen/HudUnit.h"
#include "ui/framework/screen/LuaUIMGR.h"
#include "ui/framework/screen/Notices.h"
#include "ui/framework/screen/UIFrameAniPlayer.h"
#include "ui/framework/screen/UISystem.h"

using namespace engine;
using testing::ElementsAre, testing::HasSubstr, testing::IsSupersetOf;

class ProbeView : public HudView {
 public:
  Ref<Button> btnOk, btnLost;
  Ref<Label> textLost;
  std::vector<std::string> Calls;

  void Init() override { Calls.push_back("init"); }
  void AddRedDotInvokeCall() override {
    HudView::AddRedDotInvokeCall();
    Calls.push_back("dots");
  }
  void Show(const std::string& text, float amount, bool flag) {
    Calls.push_back(Format("{0} {1} {2}", text, amount, flag));
  }
  void Refresh(const Args& args) override { Unpack(args, &ProbeView::Show); }

  DESCRIBED(ProbeView)
};
DESCRIBE(ProbeView) { type.Inherits<HudView>().Fields<&ProbeView::btnOk, &ProbeView::btnLost, &ProbeView::textLost>(); }

class ProbeScreen : public HudBase {
 public:
  int Listens = 0, Clicks = 0;

  void AddListeners() override {
    ++Listens;
    if (const auto view = HudView.As<ProbeView>()) wired_.OnClick(view->btnOk, [this] { ++Clicks; });
  }

  DESCRIBED(ProbeScreen)
};
DESCRIBE(ProbeScreen) { type.Inherits<HudBase>(); }

class Screens : public ScreenTest {
 protected:
  ProbeScreen& Open() {
    Stage(R"(
  - Name: Root
    Components: [RectTransform]
    Children:
      - {Name: A, Components: [Image, Button]}
      - {Name: B, Active: false, Components: [Image, Button]}
      - {Name: C, Active: false, Components: [Image, Button]}
      - {Name: Ok, Components: [Image, Button, RectTransform: {Position: [0, 300]}]}
      - {Name: Off, Components: [Button: {Interactable: false}]})",
          ", ProbeScreen: {Root: ./Root}, ProbeView: {btnOk: ./Root/Ok}");
    return *Ui->GetComponent<ProbeScreen>();
  }
  std::string ShownPages() const {
    std::string shown;
    for (const std::string page : {"A", "B", "C"}) shown += At("Root/" + page).ActiveSelf() ? page : "";
    return shown;
  }
  bool AnyLocked() const {
    return std::ranges::any_of(Ui->GetComponentsInChildren<Button>(Inactive::Include), &Button::IsLocked);
  }
};

TEST_F(Screens, AScreenListensOnlyAfterItsEntryFadeAlsoInAPause) {
  Time::SetScale(0);
  ProbeScreen& screen = Open();
  Step(14);
  EXPECT_EQ(screen.Listens, 0);
  EXPECT_LT(AlphaOf("Root"), 1);
  Step();
  EXPECT_EQ(AlphaOf("Root"), 1);
  int others = 0;
  At<Button>("Root/Ok").OnClick.Add([&] { ++others; });
  Click("Root/Ok");

  screen.SetEnabled(false);
  screen.SetEnabled(true);
  Step(5);
  screen.SetEnabled(false);
  Step(20);
  Click("Root/Ok");
  EXPECT_EQ(std::tuple(screen.Listens, screen.Clicks, others), std::tuple(1, 1, 2));
  EXPECT_EQ(AlphaOf("Root"), 1);
}

TEST_F(Screens, ATurnLocksWhatWasShownAndCallsBackWhenAllIsFree) {
  ProbeScreen& screen = Open();
  Step(15);
  Pages<char> pages(screen, 'A');
  pages.Add('A', At("Root/A"));
  pages.Add('B', At("Root/B"));
  std::vector<bool> lockedAtEnd;
  const auto done = [&] { lockedAtEnd.push_back(AnyLocked() || screen.IsShifting()); };
  EXPECT_FALSE(pages.Turn('A', done));
  EXPECT_TRUE(pages.Turn('B', done));
  Click("Root/Ok");
  EXPECT_EQ(ShownPages(), "A");
  Step(15);
  EXPECT_EQ(ShownPages(), "B");
  EXPECT_TRUE(screen.IsShifting() && At<Button>("Root/B").IsUsable());
  Step(15);
  EXPECT_THAT(lockedAtEnd, ElementsAre(false));
  EXPECT_EQ(screen.Clicks, 0);
  EXPECT_FALSE(At<Button>("Root/Off").Interactable());

  pages.TurnNoFadeOut('A', done);
  EXPECT_EQ(std::pair(ShownPages(), AlphaOf("Root/A")), std::pair(std::string("A"), 0.0f));
  Step(15);
  EXPECT_THAT(lockedAtEnd, ElementsAre(false, false));
}

TEST_F(Screens, NoTimingOfTwoSwitchesLeavesALockOrASecondPage) {
  for (const bool fadesOut : {true, false}) {
    for (int gap = 0; gap < 34; gap += 3) {
      SCOPED_TRACE(gap);
      ProbeScreen& screen = Open();
      int ends = 0;
      const Callback<> done = [&] { ++ends; };
      screen.Shift(At("Root/A"), At("Root/B"), done);
      Step(gap);
      fadesOut ? screen.Shift(At("Root/B"), At("Root/C"), done)
               : screen.ShiftNoFadeOut(At("Root/B"), At("Root/C"), done);
      Step(32);
      EXPECT_EQ(std::tuple(ShownPages(), AnyLocked(), ends), std::tuple("C", false, 2));
      Ui->DestroyNow();
    }
  }
}

TEST_F(Screens, APageThatIsDestroyedInItsFadeFreesTheControls) {
  ProbeScreen& screen = Open();
  screen.Shift(At("Root/A"), At("Root/B"), nullptr);
  At("Root/A").DestroyNow();
  Step(2);
  EXPECT_FALSE(AnyLocked() || screen.IsShifting());
}

TEST_F(Screens, ANewScenesScreenWakesOntoTheInterfaceCamera) {
  Staged("Components: [Camera: {IsOverlay: true}, UISystem: {m_uiCam: .}]");
  Sandbox::AddContent({{"Next.scene", R"(Objects:
  - {Name: Screen, Components: [Canvas, ProbeScreen: {Root: ., HudQueueIndex: 3}]}
  - {Name: Eye, Tag: MainCamera, Components: [Camera: {FieldOfView: 35}]})"}});
  Scenes::Load("Next");
  Step();
  const Ref<Canvas> canvas = Scenes::Find("Screen")->GetComponent<Canvas>();
  ASSERT_EQ(canvas->EventCamera(), GameHelper::GetUISystem()->m_uiCam);
  EXPECT_EQ(std::pair(canvas->SortingOrder, canvas->EventCamera()->FieldOfView), std::pair(103, 35.0f));
  EXPECT_EQ(Camera::Main()->Stack.size(), 1u);
}

TEST_F(Screens, AViewIsRefreshedBeforeItsInitAndTakesDefaults) {
  Stage("  - {Name: View, Active: false, Components: [ProbeView]}");
  ProbeView& view = At<ProbeView>("View");
  view.Refresh({7});
  view.RefreshActive({"a", 2, true});
  Step();
  Lua::Globals().Set("view", Ref(&view));
  Lua::Run("view:Refresh({'b', 0.5}) view:Refresh()", "t");
  EXPECT_THAT(view.Calls, ElementsAre("dots", "7 0 False", "a 2 True", "init", "b 0.5 False", " 0 False"));
  EXPECT_THROW(view.Refresh({"a", "b"}), InvalidCast);
}

TEST_F(Screens, AnUnsetReferenceIsNamedOnceForAllCopies) {
  Stage("  - {Name: One, Components: [ProbeView]}\n  - {Name: Two, Components: [ProbeView]}");
  Wiring wired;
  for (const char* name : {"One", "Two", "One"}) {
    wired.OnClick(At<ProbeView>(name).btnLost, [] {});
    Widgets::SetText(At<ProbeView>(name).textLost, 3);
  }
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr("ProbeView.btnLost"), HasSubstr("ProbeView.textLost")));
}

TEST_F(Screens, RowsReplaceTheEarlierOnesAndShowWhatIsLacking) {
  Stage("  - {Name: List, Children: [{Name: Row, Components: [Label]}]}\n  - {Name: Lone, Components: [Label]}");
  const Ref<SceneObject> list = At("List");
  const auto fill = [](Label& row, int owned) { row.SetText(Widgets::CostText(owned, 8)); };
  Widgets::FillRows<Label>(list, std::vector{1, 2, 3}, fill);
  Widgets::FillRows<Label>(list, std::vector{8, 7}, fill);
  const auto shown = [&] {
    Step();
    std::vector<std::string> texts;
    for (const Ref<Label>& row : list->GetComponentsInChildren<Label>()) texts.push_back(row->GetText());
    return texts;
  };
  EXPECT_THAT(shown(), ElementsAre("8/8", "<color=#FF0000>7</color>/8"));
  Widgets::FillRows<Label>(list, At("Lone"), std::vector{9}, fill);
  EXPECT_THAT(shown(), ElementsAre("9/8"));
  EXPECT_TRUE(At("Lone").ActiveSelf());
}

TEST_F(Screens, OnlyACopyOfAUnitGoesWhenItIsHidden) {
  Stage("  - {Name: Unit, Components: [HudUnit]}");
  const Ref<HudUnit> model = At<HudUnit>("Unit"), copy = model->Clone();
  Ui->SetActive(false);
  Step();
  EXPECT_TRUE(model && !copy);
}

TEST_F(Screens, AScaledPanelIsAsHighAsTheScreen) {
  Application::Settings().ScreenHeight = 1080;
  Stage("  - {Name: Panel, Components: [RectTransform: {Position: [50, 50], Size: [400, 200]}, HudScaler]}");
  EXPECT_EQ(At<RectTransform>("Panel").Size(), Vector2(2160, 1080));
  EXPECT_THAT(At("Panel").GetTransform().LocalPosition(), IsNear(Vector3::Zero));
}

TEST_F(Screens, APointOfTheWorldIsFoundOnTheCanvas) {
  Application::Settings().ScreenWidth = 1080;
  Application::Settings().ScreenHeight = 2160;
  Stage("  []", ", CanvasScaler: {ReferenceResolution: [1920, 1080], Match: 0.5}");
  Staged("Tag: MainCamera\nComponents: [Camera: {Orthographic: true, OrthographicSize: 10}]");
  const auto find = [this](Vector3 point) { return HudHelper::WorldPosToUIPos(point, Ui->GetComponent<Canvas>()); };
  EXPECT_EQ(find({0, 0, 5}), Vector2(270, 540));
  EXPECT_EQ(find({5, 10, 5}), Vector2(540, 1080));
  EXPECT_EQ(find({5.1f, 0, 5}), Vector2(-1, -1));
}

TEST_F(Screens, APartOfTheScreenIsCutOut) {
  ASSERT_TRUE(Graphics::DrawOffScreen());
  Stage(R"(
  - {Name: Card, Components: [Image: {Color: red}, RectTransform: {Size: [40, 30]}]}
  - {Name: From, Components: [RectTransform: {Position: [-20, -15]}]}
  - {Name: To, Components: [RectTransform: {Position: [20.5, 15]}]}
  - {Name: Beyond, Components: [RectTransform: {Position: [5000, 15]}]})");
  std::vector<Ref<Sprite>> pictures;
  const auto cut = [&](const char* from, const char* to) {
    RoutineHandle::Start(HudHelper::CutSpriteFromScreen(At(from).GetTransform(), At(to).GetTransform(),
                                                        [&](Ref<Sprite> picture) { pictures.push_back(picture); }));
    Step();
  };
  cut("To", "From");
  cut("From", "Beyond");
  EXPECT_TRUE(pictures.empty());
  cut("From", "To");
  ASSERT_EQ(pictures.size(), 1u);
  const Picture& pixels = pictures[0]->Texture->Pixels();
  EXPECT_EQ(std::pair(pixels.Width(), pixels.Height()), std::pair(40, 30));
  EXPECT_TRUE(pixels.At(0, 0) == Color::Red && pixels.At(39, 29) == Color::Red);
}

TEST_F(Screens, AChoiceIsMadeOnceAndAGroupWiresOnlyWhatIsOn) {
  Stage(R"(
  - {Name: X, Active: false, Components: [Image, Button]}
  - {Name: Y, Active: false, Components: [Image, Button, RectTransform: {Position: [0, 200]}]}
  - Name: Group
    Components: [ToggleGroup]
    Children: [{Components: [Toggle: {Group: ..}]}, {Components: [Toggle: {Group: .., IsOn: true}]}])");
  std::vector<std::string> calls;
  HudHelper::MaskSelect({At<Button>("X"), At<Button>("Y")}, [&](Ref<Button> b) { calls.push_back(b->Owner().Name()); });
  Click("Y");
  EXPECT_TRUE(!At("X").ActiveSelf() && At<Button>("X").OnClick.IsEmpty());
  HudHelper::AddListener(At<ToggleGroup>("Group"), [&](int i, bool on) { calls.push_back(Format("{0} {1}", i, on)); });
  HudHelper::SetIdxOn(At<ToggleGroup>("Group"), 2);
  HudHelper::SetIdxOn(At<ToggleGroup>("Group"), 0);
  EXPECT_THAT(calls, ElementsAre("Y", "1 False"));
}

TEST_F(Screens, ASecondWarningIsClosedByTheFirstOnesTimer) {
  Stage("  - {Name: Toast, Active: false, Components: [Label, UIPopWarnView: {mWarnText: .}]}");
  At<UIPopWarnView>("Toast").Refresh({"one"});
  Advance(0.5f);
  At<UIPopWarnView>("Toast").Refresh({2});
  Advance(0.26f);
  EXPECT_TRUE(At("Toast").ActiveSelf());
  EXPECT_EQ(At<Label>("Toast").GetText(), "2");
  Advance(0.08f);
  EXPECT_FALSE(At("Toast").ActiveSelf());
  At("Toast").DestroyNow();
  Advance(1);
}

TEST_F(Screens, WarningsAndTipsComeFromThePoolAndReturnToIt) {
  Stage("  - {Name: Page, Components: [RectTransform: {Size: [600, 800]}]}");
  for (int round = 0; round < 2; ++round) {
    HudHelper::PopWarnWindow("当前材料不足");
    HudHelper::UIShowTip("提示", At("Page").GetTransform(), 1);
    CoroutineSystem::Instance()->KillAll();  // as a battle's end does
    Advance(0.5f);
    EXPECT_EQ(Scenes::FindFirst<UIPopWarnView>()->GetComponent<CanvasGroup>()->Alpha(), 1);
    EXPECT_EQ(Scenes::FindFirst<UINormalText>()->GetComponent<RectTransform>()->Size(), Vector2(600, 100));
    Advance(1);
    EXPECT_THAT(Scenes::FindAll<HudView>(), ElementsAre());
  }
  EXPECT_EQ(Scenes::FindAll<HudView>(Inactive::Include).size(), 2u);
}

TEST_F(Screens, AWarningSoundsOnceAndUnlikeASuccess) {
  AudioSystem::Instance()->Init();
  for (int round = 0; round < 2; ++round) {
    HudHelper::PopWarnWindow("当前材料不足");
    Step(2);
    std::vector<std::string> heard;
    for (const Sound& sound : Audio::Playing()) heard.push_back(sound.Clip->Name);
    EXPECT_THAT(heard, ElementsAre("SSE_Refuse"));
    Advance(2);
  }
}

TEST_F(Screens, APanelsIndexNumbersRepeatsAndStaysTheSame) {
  Stage(R"(
  - Name: Panel
    Components: [LuaUIMGR: {m_SortLayer: Pop, m_SortOrder: 4}]
    Children: [{Name: N, Components: [Button]}, {Name: N, Active: false, Components: [Button]}])");
  LuaUIMGR& panel = At<LuaUIMGR>("Panel");
  for (int round = 0; round < 2; ++round) {
    panel.Init("Mail");
    std::vector<std::string> keys;
    for (const ObjectRefKV& entry : panel.ListRef) keys.push_back(entry.Key);
    EXPECT_THAT(std::span(keys).first(3), ElementsAre("SceneObject_Panel", "SceneObject_N", "SceneObject_N_1"));
    EXPECT_THAT(keys, IsSupersetOf({"Button_N", "Button_N_1"}));
  }
  EXPECT_EQ(panel.m_Canvas->SortingLayer.Name(), "Pop");
  panel.m_CanvasOn = false;
  panel.Init();
  EXPECT_FALSE(panel.GetComponent<Canvas>());
}

TEST_F(Screens, TheFirstPathOfANameCounts) {
  Sandbox::AddContent({{"Paths.asset", "{Class: LuaConfig, mLuaPathConfigs: [[Mail, a.lua], [Mail, b.lua]]}"}});
  const Ref<LuaConfig> paths = Assets::Load<LuaConfig>("Paths.asset");
  EXPECT_EQ(paths->GetLuaPathByName("Mail") + paths->GetLuaPathByName("mail"), "a.lua");
}

TEST_F(Screens, AFlipBookWaitsUnseenThenRunsOnce) {
  Stage(R"(
  - Name: Book
    Components: [Image, UIFrameAniPlayer: {frame_number: 50, DelayFrame: 2, sprit_arr: [{}, {}, {}]}])");
  UIFrameAniPlayer& book = At<UIFrameAniPlayer>("Book");
  std::string seen;
  book.onCompleteEvent = [&] { seen += '!'; };
  book.Play();
  for (int i = 0; i < 5; ++i) {
    Step();
    const auto shown = std::ranges::find(book.sprit_arr, At<Image>("Book").GetSprite()) - book.sprit_arr.begin();
    seen += At<Image>("Book").RendererAlpha() > 0 ? ToString(shown) : "-";
  }
  EXPECT_EQ(seen, "-12!00");
}

TEST_F(Screens, TokensAreFilledInTheConfiguredOrder) {
  const std::pair<const char*, const char*> cases[] = {{"{0,百分比}和{0,百分比}", "12.5%和12.5%"},
                                                       {"{1,正负号} {2,正负号}", "+3 -3"},
                                                       {"{0,百分比,,正负号}", "+12.5%"},
                                                       {"{3}{9}{1x}", "000.125"},
                                                       {"{0, 百分比} {a}", "{0, 百分比} {a}"}};
  for (const auto& [text, expected] : cases)
    EXPECT_EQ(CustomFormater::Instance().Format(text, "0.125|3|-3|x"), expected);
  EXPECT_EQ(CustomFormater::Instance().Format("{0}", "1", "FF8800"), "<color=#FF8800>1</color>");
}

using ChipTexts = StartedGameTest;

TEST_F(ChipTexts, AChipIsDescribedByItsStarOrTheNext) {
  const auto row = *Vantrel::Data::LocalData().ChipStarDatas->begin();
  Internet::Data::BioChip chip;
  chip.Code = row->BiochipsID;
  chip.StarNum = row->BiochipsStar;
  EXPECT_THAT(HudHelper::GetChipDes(chip), testing::AllOf(HasSubstr("%"), testing::Not(HasSubstr("{"))));
  EXPECT_NE(HudHelper::GetChipDes(chip, 1), HudHelper::GetChipDes(chip));
  EXPECT_EQ(HudHelper::GetChipDes(chip, 2), HudHelper::GetChipDes(chip));
  chip.Code = -1;
  EXPECT_EQ(HudHelper::GetChipDes(chip), "");
}
