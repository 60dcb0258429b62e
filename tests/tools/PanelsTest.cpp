#include "battle/actors/FloatingJoystick.h"
#include "battle/actors/PlayerControls.h"
#include "battle/actors/Shields.h"
#include "battle/actors/gauges/CdCtrl.h"
#include "battle/buffs/BuffSystem.h"
#include "battle/buffs/PlayerInsideGrowCtrl.h"
#include "battle/flow/rooms/PTBattleMapMgr.h"
#include "battle/objects/parts/Mark.h"
#include "content/services/QualityManager.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/assets/Assets.h"
#include "engine/base/text/Text.h"
#include "engine/effects/LineRenderer.h"
#include "engine/effects/ParticleSystem.h"
#include "engine/input/InputFeed.h"
#include "engine/lua/Lua.h"
#include "engine/render/Graphics.h"
#include "engine/render/post/Volume.h"
#include "engine/render/renderers/Light.h"
#include "engine/scene/Instantiate.h"
#include "engine/host/Browser.h"
#include "engine/host/Profiler.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/controls/Toggle.h"
#include "engine/ui/controls/entry/Dropdown.h"
#include "engine/ui/controls/entry/TextInput.h"
#include "engine/ui/pointer/PointerDispatcher.h"
#include "engine/ui/text/Label.h"
#include "framework/core/MonoEventManager.h"
#include "framework/core/events/NetworkEvent.h"
#include "framework/core/events/battle/DamageEvents.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "framework/game/Staging.h"
#include "framework/game/config/DeveloperConfig.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "scripting/lua/CallLuaSystem.h"
#include "support/BattleTest.h"
#include "support/Layouts.h"
#include "support/ScriptContent.h"
#include "tools/panels/RuntimeTerminal.h"
#include "tools/panels/UIDebugView.h"
#include "tools/panels/UIGMCanvasView.h"
#include "tools/panels/UIGMEnemy.h"
#include "tools/panels/UIGMPlayerPropertyView.h"
#include "tools/panels/tryouts/AvatarTest.h"
#include "tools/panels/tryouts/Scratch.h"
#include "tools/panels/tryouts/TeXiaoTest.h"
#include "tools/prototypes/canvases/MainCanvas.h"

using namespace engine;
using Ashgrove::Terminal::RuntimeTerminal;
using testing::AllOf, testing::Contains, testing::ElementsAre, testing::HasSubstr, testing::IsEmpty,
    testing::StartsWith;

namespace {

void SetAccessCode(const std::string& code) {
  Assets::LoadResource<DeveloperConfig>("Config/DeveloperConfig")->AccessCode = code;
}

template <class T>
Ref<T> Place(const std::string& name) {
  const Ref<T> placed = Instantiate(Assets::Load<T>("UI/Developer/" + name + ".prefab"));
  Sandbox::Step(2);
  return placed;
}

class GMPanel : public BattleRunTest {
 protected:
  void SetUp() override {
    BattleRunTest::SetUp();
    SetAccessCode("Code");
    EnterEmptyRoom();
    Panel = Scenes::FindFirst<UIGMCanvasView>();
    Panel->Btn_CallGm->OnClick();
    Panel->Input_Auth->SetText("Code");
    Panel->Btn_Auth->OnClick();
  }

  UIGMMainView& Menu() const { return *Panel->MainView; }
  UIGMBoxUnit& Row(const std::string& label) const {
    for (const Ref<UIGMBoxUnit>& row : Panel->GetComponentsInChildren<UIGMBoxUnit>()) {
      if (row->Text_Info && row->Text_Info->GetText().starts_with(label)) return *row;
    }
    throw std::runtime_error("there is no row " + label);
  }
  // Gives what follows the colon in the row's label afterwards.
  std::string Confirm(const std::string& label, const std::string& typed) const {
    UIGMBoxUnit& row = Row(label);
    row.Input_Value->SetText(typed);
    row.Btn_Confirm->OnClick();
    return Text::Split(row.Text_Info->GetText(), "：").back();
  }

  Ref<UIGMCanvasView> Panel;
};

using DeveloperPanels = GameTest;

}  // namespace

TEST_F(DeveloperPanels, AppearOnlyWithAnAccessCodeAndOnlyOnce) {
  Place<SceneObject>("Tools");
  EXPECT_FALSE(Scenes::FindFirst<UIGMCanvasView>(Inactive::Include));
  EXPECT_FALSE(RuntimeTerminal::HasInstantiated());
  SetAccessCode("Code");
  Place<SceneObject>("Tools");
  Place<SceneObject>("Tools");
  EXPECT_EQ(Scenes::FindAll<UIGMCanvasView>().size(), 1u);
  EXPECT_TRUE(RuntimeTerminal::HasInstantiated());
}

TEST_F(DeveloperPanels, OnlyTheExactCodeOpensTheMenu) {
  const auto panel = Place<UIGMCanvasView>("GMCanvas");
  const auto opensWith = [&](const char* typed) {
    panel->Input_Auth->SetText(typed);
    panel->Btn_Auth->OnClick();
    return panel->Panel_Menu->ActiveSelf();
  };
  EXPECT_FALSE(opensWith(""));
  SetAccessCode("Code");
  for (const char* wrong : {"", "code", "Code "}) EXPECT_FALSE(opensWith(wrong));
  EXPECT_TRUE(opensWith("Code"));

  panel->Init();
  panel->svrTime->SetText("");
  panel->Btn_CallGm->OnClick();
  Advance(1.1f);
  panel->MainView->Btn_ShowPlayer->OnClick();
  EXPECT_FALSE(panel->MainView->playerView->Owner().ActiveSelf());
  EXPECT_THAT(panel->svrTime->GetText(), StartsWith("服务器时间：20"));
  EXPECT_THAT(Layouts::TextFaults(*panel->Root), IsEmpty());
  panel->Btn_CallGm->OnClick();
  Advance(1);
  EXPECT_FALSE(panel->Root->ActiveSelf());
}

TEST_F(GMPanel, QualitySwitchesReachTheBattlesEffects) {
  Morrowgate::basic::Quality::QualityManager::Instance()->Init();
  Panel->MainView->Input_ChapterId->SetText("7");
  const int oldBattle = Battle().InstanceId();
  Panel->MainView->Btn_GoChapter->OnClick();
  Step(3);
  EXPECT_NE(Battle().InstanceId(), oldBattle);

  Panel->m_PPSettings.at(0).Toggle_IsOn->SetIsOn(false);
  Panel->Dropdown_Quality->SetIndex(1);
  Panel->Btn_ConfirmQualityChange->OnClick();
  EXPECT_FALSE(Scenes::FindFirst<Volume>()->Find("Bloom")->Active);
  EXPECT_TRUE(Scenes::FindFirst<Volume>()->Find("Vignette")->Active);
  EXPECT_EQ(Graphics::QualityLevel(), 1);
}

TEST_F(GMPanel, ThePlayerPageChangesThePlayer) {
  Menu().Btn_ShowPlayer->OnClick();
  Advance(0.5f);
  EXPECT_EQ(Panel->GetComponentsInChildren<UIGMBoxUnit>().size(), 23u);
  EXPECT_THAT(Layouts::TextFaults(Menu().playerView->Owner()), IsEmpty());
  for (const char* hp : {"120", "90000", "120"}) {
    EXPECT_EQ(Confirm("玩家血量", hp), hp);
    EXPECT_EQ(Mecha().MaxHp(), Mecha().HP());
  }
  EXPECT_EQ(Confirm("玩家血量", "-"), "120");
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr("not in a correct format")));
  EXPECT_EQ(Confirm("玩家局内经验", "2.7"), "2");
  EXPECT_EQ(Confirm("玩家持有能量块", "3"), "3");
  EXPECT_EQ(Confirm("回复加成", "-50"), "0");
  for (const char* stat :
       {"攻击力", "攻击速度", "攻击范围", "暴击率", "暴击伤害", "移速", "生命上限", "子弹减伤", "碰撞减伤", "闪避率"}) {
    const float before = std::stof(Confirm(stat, ""));
    EXPECT_GT(std::stof(Confirm(stat, "2")), before) << stat;
  }
  Confirm("护盾持续时间", "12");
  EXPECT_EQ(Confirm("护盾值", "40"), "40");
  EXPECT_EQ(Mecha().Shield()->Duration(), 12);
  Lua::Globals().Set("page", Menu().playerView);
  Lua::Run("page:ChangeValue(Types.UIGMPlayerPropertyView.GMPlayerProperty.ShieldTime, 7)", "test");
  EXPECT_EQ(Menu().playerView->ShieldTime, 7);
  for (const char* label : {"玩家无敌", "技能无CD", "冲刺无消耗"}) Row(label).Toggle_IsOn->SetIsOn(true);
  EXPECT_TRUE(Mecha().SkillCdCtrl->NotCD && Mecha().isExRoll);

  Menu().playerView->Btn_Close->OnClick();
  Menu().Btn_ShowPlayer->OnClick();
  Step();
  EXPECT_EQ(Panel->GetComponentsInChildren<UIGMBoxUnit>().size(), 23u);
  EXPECT_TRUE(Row("玩家无敌").Toggle_IsOn->IsOn());
}

TEST_F(GMPanel, InvincibilityLastsUntilItIsSwitchedOff) {
  Menu().Btn_ShowPlayer->OnClick();
  for (const bool on : {true, false}) {
    Row("玩家无敌").Toggle_IsOn->SetIsOn(on);
    Advance(2);
    Mecha().DirectDamage(10, {}, 0, AttackType::Other, "");
    Step(6);
    EXPECT_EQ(Mecha().HP() == Mecha().MaxHp(), on);
  }
}

TEST_F(GMPanel, OnlineItAsksForTheTypedChapter) {
  int asked = 0;
  Holdings held;
  held.Listen<NetworkEvent>(
      [&](const NetworkEvent& request) { asked += request.type == NetworkEventType::BattleStart; });
  PlayerModel::SetIsNet(true);
  Menu().Input_ChapterId->SetText("1102");
  Menu().Btn_GoChapter->OnClick();
  PlayerModel::SetIsNet(false);
  Step();
  EXPECT_EQ(asked, 1);
  EXPECT_EQ(ChapterSystem::Instance().currentChapterId, 1102);
}

TEST_F(GMPanel, BuffsAndChipsAreGiven) {
  CallLuaSystem::Instance().Init();
  Menu().Btn_ShowPlayer->OnClick();
  Confirm("需要添加的Buffid", "2002");
  Panel->GetComponentsInChildren<UIGMBoxUnit>().at(6)->Btn_Confirm->OnClick();
  Step();
  EXPECT_THAT(BuffSystem::Instance().currentBuff, Contains(2002));
}

TEST_F(GMPanel, ASecondDamageMultiplierReplacesTheFirst) {
  const Ref<AIActor> monster = PlaceMonster({0, 0, 9}, Warden);
  const auto lossByOneHit = [&] {
    const float before = monster->BattleProperty.HP;
    monster->DirectDamage(10, {}, Mecha().ID, AttackType::Other, "");
    Step(6);
    return before - monster->BattleProperty.HP;
  };
  const float plain = lossByOneHit();
  ASSERT_GT(plain, 0);
  Menu().Btn_ShowPlayer->OnClick();
  for (const int rate : {2, 5}) {
    EXPECT_EQ(Confirm("玩家伤害倍率", ToString(rate)), ToString(rate));
    EXPECT_EQ(lossByOneHit(), plain * rate);
  }
  EventManager::QueueEvent(BattleClearEvent());
  Step();
  EXPECT_EQ(lossByOneHit(), plain) << "it ends with its battle";
}

TEST_F(GMPanel, WhatIsTypedDoesNotSteerTheMecha) {
  PlayerCtrlKeyboard keyboard(Mecha().Joystick);
  const std::pair<bool, bool> cases[] = {{true, true}, {false, true}, {true, false}};
  for (const auto& [isFocused, isShown] : cases) {
    const bool isTyping = isFocused && isShown;
    Menu().Input_ChapterId->Owner().SetActive(isShown);
    Menu().Input_ChapterId->SetFocused(isFocused);
    InputFeed::KeyDown(KeyCode::D);
    Step();
    keyboard.Update();
    EXPECT_EQ(Mecha().Joystick->Direction() == Vector2::Zero, isTyping);
    InputFeed::KeyUp(KeyCode::D);
    Step();
    keyboard.Update();
  }
}

TEST_F(GMPanel, TheEnemyPageChangesTheBattle) {
  Menu().Btn_ShowEnemy->OnClick();
  Advance(0.5f);
  EXPECT_THAT(Layouts::TextFaults(Menu().enemyView->Owner()), IsEmpty());
  EXPECT_EQ(Confirm("下一个房间敌方血量", "300"), "300");
  Confirm("下一个房间敌方攻击", "50");
  const LevelOrderResData next = ChapterSystem::Instance().GetCurrentChapterLevelOrderData(2);
  EXPECT_EQ(next.monsterHpPercent, 300);
  EXPECT_EQ(next.monsterAtkPercent, 50);
  Confirm("跳关至", "4");
  Confirm("设置下一关", "77");
  Confirm("手柄死区", "0.25");
  EXPECT_EQ(Battle().GM_TargetIdx, 4);
  EXPECT_EQ(BattleUtils::MapMgr->customRoomId, 77);
  EXPECT_EQ(Mecha().Joystick->DeadZone, 0.25f);

  const Ref<UIGMBoxUnit> spawn = Panel->GetComponentsInChildren<UIGMBoxUnit>().at(2);
  spawn->Input_Pos_X->SetText("-2");
  spawn->Btn_Confirm->OnClick();
  ASSERT_EQ(Actors().MapIDtoEnemyActor.size(), 1u);
  const Ref<Actor> monster = Actors().MapIDtoEnemyActor.Values()[0];
  EXPECT_TRUE(monster->IsActiveAndEnabled());
  EXPECT_THAT(monster->GetTransform().Position(), IsNear({-2, 0, 12}, 0.2f));
}

TEST_F(DeveloperPanels, TheTerminalRunsWhatIsTypedAndRemembersIt) {
  SceneObject::Create("Pointer")->AddComponent<PointerDispatcher>();
  const auto terminal = Place<RuntimeTerminal>("Terminal");
  const auto press = [](std::vector<KeyCode> keys) {
    for (const KeyCode key : keys) InputFeed::KeyDown(key);
    for (const KeyCode key : keys) InputFeed::KeyUp(key);
    Step(2);
  };
  std::vector<std::string> heard;
  terminal->RegistCommand("say", [&](const std::vector<std::string>& words) { heard = words; });
  terminal->RegistCommand("clear", [](const std::vector<std::string>&) { ADD_FAILURE(); });
  terminal->ShowTerminal();
  terminal->Print("old");
  press({KeyCode::LeftControl, KeyCode::LeftAlt, KeyCode::T});
  for (const char* line : {"clear now", "  say  a b ", "", "Clear"}) {
    InputFeed::Text(line);
    press({KeyCode::Return});
  }
  EXPECT_THAT(heard, ElementsAre("a", "b"));
  EXPECT_EQ(terminal->LogText->GetText(), "Ashgrove Runtime Terminal\n<color=red>Unknown command Clear</color>\n");
  for (const char* shown : {"Clear", "", "  say  a b ", "clear now", "clear now"}) {
    press({KeyCode::UpArrow});
    EXPECT_EQ(terminal->CommandInput->GetText(), shown);
  }
  for (const char* shown : {"  say  a b ", "", "Clear", "", ""}) {
    press({KeyCode::DownArrow});
    EXPECT_EQ(terminal->CommandInput->GetText(), shown);
  }
}

TEST_F(DeveloperPanels, TheDebugViewSwitchesWhatItFoundFirst) {
  const auto avatar = [] {
    const Ref<SceneObject> object = SceneObject::Create("Avatar");
    object->AddComponent<Mark>()->type = MarkType::MainScenePlayer;
    return object;
  };
  const Ref<SceneObject> first = avatar(), last = avatar(), world = SceneObject::Create("World");
  const Ref<Light> light = SceneObject::Create("Lamp")->AddComponent<Light>();
  world->AddComponent<Prototype::MainViewObj>();
  world->SetActive(false);
  const auto view = Place<UIDebugView>("DebugView");
  view->Open();
  view->HideAll();
  view->HidePlayer();
  view->HideAllLight();
  EXPECT_TRUE(world->ActiveSelf());
  EXPECT_FALSE(first->ActiveSelf() || last->ActiveSelf() || light->IsActiveAndEnabled());
  const Ref<Light> later = SceneObject::Create("Later")->AddComponent<Light>();
  view->HideAll();
  view->HidePlayer();
  view->HideAllLight();
  EXPECT_FALSE(world->ActiveSelf() || first->ActiveSelf());
  EXPECT_TRUE(last->ActiveSelf() && light->IsActiveAndEnabled() && later->IsActiveAndEnabled());
}

TEST_F(DeveloperPanels, TheEffectPreviewerGoesRoundItsList) {
  Assets::LoadResource<EffectTestConfig>("Config/EffectTestConfig")->objData.at(0).scale = 0;
  Await(Scenes::Load("panels-effects")->Done);
  Step(2);
  const Ref<TeXiaoTest> previewer = Scenes::FindFirst<TeXiaoTest>();
  EXPECT_EQ(previewer->curObj->GetTransform().LocalScale(), Vector3::One);
  EXPECT_FALSE(previewer->playAgainBtn->Interactable());
  Advance(5.1f);
  EXPECT_EQ(previewer->curIndex, 2);  // each of the two plays of its start moves it on
  previewer->Play(-1);
  EXPECT_EQ(previewer->curText->GetText(), "当前: 2");
  previewer->Play(99);
  EXPECT_EQ(previewer->curIndex, 0);
  previewer->autoPlayBtn->OnClick();
  Advance(5.1f);
  EXPECT_EQ(previewer->pos->ChildCount(), 0);
  EXPECT_EQ(Profiler::Samples().at(0).Name, "EffectName");
  EXPECT_NEAR(Profiler::Samples().at(0).Frames, 510, 3);
}

TEST_F(DeveloperPanels, TheAvatarPreviewerFollowsItsControls) {
  Await(Scenes::Load("panels-avatar")->Done);
  Step(2);
  const Ref<AvatarTestUICtrl> controls = Scenes::FindFirst<AvatarTestUICtrl>();
  const Ref<AvatarTest> model = AvatarTestUICtrl::AvatarTestCtrl;
  controls->AnimationSpdScrollBar->SetValue(0.5f);
  controls->AnimationDropdown->SetIndex(1);
  controls->ObjRotateScrollBar->SetValue(0.75f);
  Advance(3);
  EXPECT_TRUE(model->ObjAnimation->IsPlaying("Mecha_Roll"));
  EXPECT_EQ(model->ObjAnimation->State("Mecha_Roll")->Speed(), 0.5f);
  EXPECT_THAT(model->Obj->GetTransform().Forward(), IsNear(Vector3::Right));
}

TEST_F(DeveloperPanels, ScratchComponentsReportToTheLog) {
  const Ref<TestUIView> list = SceneObject::Create("List")->AddComponent<TestUIView>();
  list->Root = list->GetTransform();
  list->obj = SceneObject::CreateTemplate("Cell");
  list->obj->AddComponent<TestItemView>();
  list->Refresh();
  list->Refresh();
  SceneObject::Create("Ray")->AddComponent<testRay>();
  Step(2);
  EXPECT_EQ(list->Root->GetChild(0).Owner().Name(), "Cell5");
  EXPECT_THAT(Logged.TakeInfos(), testing::IsSupersetOf({"【Test!】destory!!Cell4", "25", "5"}));
}

TEST_F(DeveloperPanels, ScratchComponentsFollowTheBusAndTheirParticles) {
  MonoEventManager::Instance();
  std::string hooks;
  LuaFunctionManager::I().OnDoSth2 = [&] { hooks += "2"; };
  LuaFunctionManager::I().OnDoSth3 = [&] { hooks += "3"; };
  const Ref<Test2> test = Staged(R"(
Components: [ParticleSystem: {Loop: false, Duration: 0.1, StartLifetime: 0.1, StopAction: Notify}, Test2])")
                              ->GetComponent<Test2>();
  test->ps = test->GetComponent<ParticleSystem>();
  Step();
  test->OnButtonClicked2();
  Advance(1);
  test->ps->Play();
  Advance(1);
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre("特效已播放"));
  EXPECT_THAT(Logged.TakeInfos(), AllOf(Contains("15!"), Contains(StartsWith("特效停止 is playing"))));
  test->Owner().DestroyNow();
  EXPECT_EQ(hooks, "23");
}

TEST_F(DeveloperPanels, ScratchComponentsTurnAndAnswerScripts) {
  const Ref<SceneObject> body = Staged("Children: [{Name: Head, Rotation: [0, 90, 0]}]");
  const Ref<TestRa> turner = SceneObject::Create("Turner")->AddComponent<TestRa>();
  turner->tar = ChildOf(body, "Head");
  const Ref<DefDataTest> lines = Staged("Components: [LineRenderer, DefDataTest]")->GetComponent<DefDataTest>();
  lines->line = {lines->GetComponent<LineRenderer>()};
  Advance(3);
  EXPECT_THAT(Logged.TakeInfos(), Contains("ssssss!!!SSSSS"));
  EXPECT_THAT(turner->tar->GetTransform().Forward(), IsNear(Vector3::Forward, 0.1f));
  EXPECT_THAT(lines->dirction, IsNear(Vector3::Right, 0.05f));
  EXPECT_EQ(lines->line[0]->EndWidth, 0.02f);

  EXPECT_EQ(EvaluateLua("(function() local it = Types.LuaTester(); it:OnLuaCall(); return it.Int_Tester end)()"), "1");
}

TEST_F(DeveloperPanels, OnlyWebPagesAreOpened) {
  for (const char* url : {"", "file:///etc/passwd", "--help"}) {
    EXPECT_FALSE(Browser::Open(url));
    EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr("is no web page")));
  }
  EXPECT_FALSE(Browser::Open("https://example.org"));
  EXPECT_THAT(Logged.TakeWarnings(), Contains(HasSubstr("there is no desktop")));
}
