#include "battle/actors/FloatingJoystick.h"
#include "battle/actors/gauges/CdCtrl.h"
#include "battle/actors/gauges/SpCtrl.h"
#include "battle/buffs/BuffSystem.h"
#include "battle/buffs/PlayerInsideGrowCtrl.h"
#include "battle/flow/camera/CameraLineCtrl.h"
#include "battle/flow/camera/CameraShake.h"
#include "battle/weapons/skills/SkillSystem.h"
#include "engine/assets/Assets.h"
#include "engine/preferences/Preferences.h"
#include "engine/render/textures/Sprite.h"
#include "engine/scene/Instantiate.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/controls/Toggle.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/layout/GridLayout.h"
#include "framework/core/events/GuideEvents.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "framework/core/events/battle/GrowthEvents.h"
#include "framework/core/events/battle/WeaponEvents.h"
#include "framework/game/account/GameSettings.h"
#include "framework/game/account/SaveFlags.h"
#include "framework/game/audio/AudioSystem.h"
#include "framework/game/resources/Resources.h"
#include "framework/game/time/GameSpeed.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "support/Layouts.h"
#include "ui/battle/BattleSettingsDlg.h"
#include "ui/battle/BuffCells.h"
#include "ui/battle/GuideWindows.h"
#include "ui/battle/HudTest.h"
#include "ui/battle/UIBattleWaveView.h"
#include "ui/battle/UICamerasetView.h"
#include "ui/battle/UIGetBuffView.h"
#include "ui/battle/UISkillView.h"
#include "ui/framework/overlay/AsyncSceneLoader.h"
#include "ui/framework/overlay/UILoadingView.h"

using namespace engine;
using GameHelper::IsGamePause;
using testing::Contains, testing::ElementsAre, testing::FloatNear, testing::IsEmpty, testing::Not;

namespace {

class BattleCanvas : public HudTest {
 protected:
  static PlayerInsideGrowCtrl& Growth() { return PlayerInsideGrowCtrl::Instance(); }
  static GameSettings& Settings() { return *GameSettings::Instance(); }
  static std::vector<int> SomeBuffs(size_t count) {
    std::vector<int> ids;
    for (const auto& [id, icon] : View().getBuffView->SkillIcons) ids.push_back(id);
    ids.resize(count);
    return ids;
  }
  static BattleSettingsDlg& OpenSettings() {
    Use(*View().pause);
    Use(*PausePage().set);
    return *PausePage().dlgSettings;
  }
  static void EnterTutorialRoom(int room) {
    Battle().isGuideChapter = true;
    Battle().CurRoundNum = room;
    Send(EnterRoomEvent());
    Step(2);
  }
};

TEST_F(BattleCanvas, TheLayoutSetsItsWidgetsAndItsTextsFit) {
  EXPECT_THAT(
      Layouts::UnsetReferences(
          "UI/Battle/BattleCanvas.prefab",
          {"UIHpBarCtrl.wholeShieldBar", "UIHpBarCtrl.shieldBar", "UIHpBarCtrl.bottomImage", "UIHpBarCtrl.blue1Sprite",
           "UIHpBarCtrl.blue2Sprite", "UIHpBarCtrl.blue3Sprite", "UIHpBarCtrl.blue4Sprite",
           "UIHpBarCtrl.shieldNumberGroup", "UIHpBarCtrl.stateImg", "LuaBehaviour.presets", "LuaBehaviour.viewmodel",
           "SeeThrough.GivesWayTo"}),
      IsEmpty());
  EXPECT_THAT(Layouts::TextFaults(*Hud().battlePage), IsEmpty());
  for (const Ref<UIGuideTip>& tip : Hud().GetComponentsInChildren<UIGuideTip>(Inactive::Include)) {
    tip->Owner().SetActive(true);
    Advance(0.3f);
    EXPECT_THAT(Layouts::TextFaults(tip->Owner()), IsEmpty());
  }
  BuffSystem::Instance().currentBuff = SomeBuffs(6);
  Use(*View().pause);
  EXPECT_THAT(Layouts::TextFaults(*Hud().pausePage), IsEmpty());
  BuffSystem::Instance().currentBuff.clear();
}

TEST_F(BattleCanvas, TheStickTakesEveryPressBesideTheButtons) {
  View().PlotGuideTip_1->Owner().SetActive(true);
  Advance(0.3f);
  for (const Vector2 pixel : {Pointing::PixelOf(*View().PlotGuideTip_1), Pointing::PixelOf(*View().coin)}) {
    Pointing::Press(pixel);
    Pointing::MoveTo(pixel + Vector2{-200, 0});
    EXPECT_THAT(Mecha().Joystick->Horizontal(), FloatNear(-1, 0.01f));
    Pointing::Release();
  }
}

TEST_F(BattleCanvas, TheSkillButtonStandsOnItsNodeWhereverItWasLaidOut) {
  View().skillIcon->GetTransform().SetLocalPosition({30, 0, 0});
  Hud().RefreshSkillIconPos();
  EXPECT_THAT(View().skillIcon->GetTransform().LocalPosition(), IsNear(Vector3::Zero));
}

TEST_F(BattleCanvas, ATutorialHasNoActiveSkill) {
  ChapterSystem::MapChapterIdToData.At(1101)->chapterType = ChapterType::Guide;
  Battle().BattleClear();
  Enter();
  Advance(0.4f);
  EXPECT_FALSE(IsShown(*View().skillView) || View().spBar->ActiveInHierarchy());
}

TEST_F(BattleCanvas, HastyPausesAndResumesKeepTheCountRight) {
  Pointing::Click(*View().pause);
  EXPECT_TRUE(IsGamePause());
  Advance(0.35f);
  ASSERT_TRUE(IsShown(*PausePage().resume) && Hud().isOnTurn);
  Pointing::Click(*PausePage().resume);
  Advance(TurnSeconds);
  EXPECT_TRUE(IsGamePause());
  EXPECT_EQ(Hud().currentPage(), BattleUIPage::Pause);

  Pointing::Click(*PausePage().resume);
  Advance(0.35f);
  ASSERT_TRUE(IsShown(*View().pause) && Hud().isOnTurn);
  Use(*View().pause);
  EXPECT_FALSE(IsGamePause());
  EXPECT_FALSE(IsShown(PausePage()));

  Growth().IsPlayerInBuffGet = true;
  Use(*View().pause);
  EXPECT_FALSE(IsGamePause());
}

TEST_F(BattleCanvas, GivingUpAsksUnlessItWasToldNotToToday) {
  Use(*View().pause);
  const auto asks = [] {
    Use(*PausePage().giveup);
    return PausePage().dlgConfirm->ActiveSelf();
  };
  ASSERT_TRUE(asks());
  Use(*PausePage().toggleNoConfirm);
  Use(*PausePage().btnConfirmCancel);
  ASSERT_TRUE(asks());
  EXPECT_FALSE(PausePage().toggleNoConfirm->IsOn());
  Use(*PausePage().toggleNoConfirm);
  Use(*PausePage().btnConfirmOK);
  EXPECT_FALSE(asks());
  Preferences::SetString(UIBattleCtrl::NO_CONFIRM_KEY, "2001-01-01");
  EXPECT_TRUE(asks());
}

TEST_F(BattleCanvas, ThePausePageListsTheHeldBuffsAndTellsOfOneThatIsHeldDown) {
  const auto cells = [] { return PausePage().buff->GetComponentsInChildren<UIBattleBuffIconView>(); };
  const std::vector<int> held = BuffSystem::Instance().currentBuff = SomeBuffs(4);
  Use(*View().pause);
  ASSERT_EQ(cells().size(), 4u);
  EXPECT_EQ(cells()[2]->GetComponentInChildren<Label>()->GetText(), Growth().GetGrowBuffName(held[2]));

  const UIBattleBuffTipView& tip = *PausePage().buffTipView;
  for (const auto& [index, x] : {std::pair{0, -500.0f}, {3, 90.0f}}) {
    Pointing::Press(Pointing::PixelOf(*cells()[index]));
    EXPECT_TRUE(IsShown(tip));
    EXPECT_EQ(tip.descText->GetText(), Growth().GetGrowBuffDescribe(held[index]));
    EXPECT_FLOAT_EQ(tip.GetTransform().LocalPosition().x, x);
    Pointing::Release();
    EXPECT_FALSE(IsShown(tip));
  }
  Pointing::Press(Pointing::PixelOf(*cells()[0]));
  View().RefreshPauseBuff();
  EXPECT_FALSE(IsShown(tip)) << "its cell is gone, and hears of no release";
  Pointing::Release();

  Use(*PausePage().resume);
  BuffSystem::Instance().currentBuff.clear();
  Use(*View().pause);
  EXPECT_THAT(cells(), IsEmpty());
}

TEST_F(BattleCanvas, TheSoundPreviewComesOnceAfterTheLastDragThoughTheGameIsPaused) {
  AudioSystem::Instance()->Init();
  const Slider& slider = *OpenSettings().sliderSound;
  Logged.TakeInfos();
  for (const float to : {0.3f, 0.6f}) {
    Pointing::Drag(Pointing::PixelOf(slider), Pointing::PixelOf(slider, {to, 0.5f}));
    Advance(0.7f);
  }
  EXPECT_THAT(Logged.TakeInfos(), Not(Contains("音效播放完毕")));
  Advance(2);
  EXPECT_THAT(Logged.TakeInfos(), Contains("音效播放完毕").Times(1));
  EXPECT_NEAR(Settings().GetSEVolume(), 0.6f, 0.05f);
}

TEST_F(BattleCanvas, ThePlaySettingsChangeTheControlsAtOnce) {
  BattleSettingsDlg& settings = OpenSettings();
  Use(*settings.btnPlaySettings);
  BattlePlaySettingsDlg& play = *settings.dlgPlaySettings->GetComponent<BattlePlaySettingsDlg>();
  EXPECT_EQ(play.textRushRatio->GetText(), "100%");
  Pointing::Drag(*play.sliderRush, {400, 0});
  EXPECT_EQ(play.textRushRatio->GetText(), "200%");
  EXPECT_EQ(Settings().GetBattleRushSensitivity(), 2);

  EXPECT_FALSE(View().rushNode->ActiveSelf());
  Use(*play.toggleRushBtnOn);
  EXPECT_TRUE(View().rushNode->ActiveSelf());
  const Color chosen = play.textRight->GetColor(), other = play.textLeft->GetColor();
  Use(*play.toggleSkillIconLeft);
  EXPECT_THAT(View().skillIcon->GetTransform().Position(), IsNear(View().skillNodeLeft->Position(), 0.01f));
  EXPECT_EQ(play.textLeft->GetColor(), chosen);
  EXPECT_EQ(play.textRight->GetColor(), other);
}

TEST_F(BattleCanvas, TheCameraPageMovesTheCameraAndTheNextBattleRemembers) {
  const auto rig = [] { return Scenes::FindFirst<CameraLineCtrl>(); };
  const auto openPage = []() -> UICamerasetView& {
    Use(*OpenSettings().btnCameraSettings);
    return *View().camerasetView;
  };
  UICamerasetView& page = openPage();
  Pointing::Drag(*page.cameraD, {400, 0});
  EXPECT_EQ(rig()->mCameraDistance, page.heightSection.y);
  EXPECT_FLOAT_EQ(rig()->CameraRx, page.defaultR);
  EXPECT_EQ(Settings().GetBattleCameraD(), 1);
  Pointing::Drag(*page.GetComponentsInChildren<Slider>().back(), {400, 0});
  EXPECT_FLOAT_EQ(Scenes::FindFirst<CameraShake>()->maxOffset, 6);
  Pointing::Drag(*page.cameraR, {400, 0});
  Use(*page.back);
  EXPECT_EQ(Hud().currentPage(), BattleUIPage::Pause);
  Hud().OnResumeClicked();
  EXPECT_FALSE(IsGamePause());

  Battle().BattleClear();
  Enter();
  Advance(0.4f);
  EXPECT_EQ(rig()->mCameraDistance, View().camerasetView->heightSection.y);
  EXPECT_FLOAT_EQ(Scenes::FindFirst<CameraShake>()->maxOffset, 6);
  Send(FSMBattleStateChangeEvent(FSMBattleState::LevelLoadEnd, FSMBattleState::LevelLoadBegin));
  EXPECT_EQ(rig()->CameraRx, View().camerasetView->rotationSection.y) << "only the first room had it";
  Use(*openPage().reset);
  EXPECT_FLOAT_EQ(rig()->mCameraDistance, View().camerasetView->defaultD);
  EXPECT_FLOAT_EQ(Scenes::FindFirst<CameraShake>()->maxOffset, 3);
}

TEST_F(BattleCanvas, TheSkillButtonFollowsSpAndCooldown) {
  const UISkillView& skill = *View().skillView;
  const Slider& ring = *View().spBar->GetComponent<Slider>();
  SpCtrl& store = *Mecha().SpCtrl;
  const auto gain = [&](float sp) {
    store.AddSp(FloatType::value, sp);
    Send(GetEnergyBlockEvent(sp));
    Advance(0.2f);
  };
  const float cost = SkillSystem::Instance().currentActiveSkillSp;
  ASSERT_GT(cost, 0);
  const SkillRes looks{1011, GameHelper::LoadIconSprite("Icon_Skill_101"),
                       GameHelper::LoadIconSprite("Name_Skill_101")};
  SkillSystem::Instance().PlayerSkillRes.Set(SkillType::ActiveSkill, looks);
  Dummy({0, 0, 9});
  gain(-store.CurSp());
  EXPECT_TRUE(IsShown(*skill.lockBt) && skill.spRed->ActiveSelf() && !skill.Vfx_Complete_skill->ActiveSelf());
  EXPECT_FALSE(skill.skillBt->Interactable());
  EXPECT_EQ(skill.icon->GetSprite(), looks.skillIcon);

  gain(store.MaxSp());
  EXPECT_EQ(ring.GetValue(), 1);
  EXPECT_EQ(View().spBar->GetComponent<UISpBarCtrl>()->spText->GetText(), ToString(RoundHalfEven(store.MaxSp())));
  EXPECT_TRUE(!IsShown(*skill.lockBt) && skill.spBlue->ActiveSelf() && skill.Vfx_Complete_skill->ActiveSelf());
  Mecha().NegativeState = PlayerNegativeState::AllAstrict;
  Use(*skill.skillBt);
  EXPECT_EQ(store.CurSp(), store.MaxSp());

  Mecha().NegativeState = PlayerNegativeState::Normal;
  Pointing::Click(*skill.skillBt);
  EXPECT_FALSE(skill.skillBt->Interactable()) << "a second press would cast again";
  Advance(TurnSeconds);
  EXPECT_FLOAT_EQ(ring.GetValue(), 1 - cost / store.MaxSp());
  EXPECT_TRUE(skill.maskObj->ActiveSelf() && !skill.skillBt->Interactable());
  EXPECT_TRUE(View().skillTip->ActiveSelf());
  Advance(1);
  EXPECT_FALSE(View().skillTip->ActiveSelf());
  CdCtrl& cooldown = *Mecha().SkillCdCtrl;
  View().skillView->SetCdState();
  EXPECT_EQ(skill.dTime->GetText(), Format("{0:F1}s", *cooldown.lastCd()));
  EXPECT_FLOAT_EQ(skill.circle->FillAmount(), *cooldown.lastCd() / *cooldown.BaseCd());

  SkillSystem::Instance().SkillEnd();
  Logged.TakeErrors();
  skill.skillBt->OnClick();
  EXPECT_THAT(Logged.TakeErrors(), IsEmpty()) << "the battle has ended since the button's last look";
}

TEST_F(BattleCanvas, TheSkillButtonIsWholeBeforeARoomOpens) {
  const UISkillView& skill = *View().skillView;
  GameHelper::GamePause();
  for (const Ref<SceneObject>& cost : {skill.spBlue, skill.spRed}) cost->SetActive(false);
  Send(EnterRoomEvent());
  EXPECT_TRUE(skill.spBlue->ActiveSelf() || skill.spRed->ActiveSelf());
}

TEST_F(BattleCanvas, TheCountdownSurvivesItsOwnFadeAndAlwaysLeaves) {
  UIBattleWaveView& wave = *UIBattleWaveView::battleWaveInstance;
  wave.ShowWaveTip(12);
  Step();
  EXPECT_EQ(wave.currentShowNumber, 11);
  EXPECT_TRUE(IsShown(*wave.numberIconA));
  Advance(2.5f);
  EXPECT_FALSE(IsShown(*wave.numberIconA));
  EXPECT_EQ(wave.numberIconB->GetSprite(), wave.numberSprites[9]);

  wave.ShowWaveTip(0);
  Step(3);
  wave.ShowWaveTip(1);
  Advance(0.6f);
  EXPECT_TRUE(IsShown(wave));
  Advance(1);
  EXPECT_FALSE(IsShown(wave));
  wave.ShowWaveTip(0);
  Advance(0.5f);
  EXPECT_FALSE(IsShown(wave));
}

TEST_F(BattleCanvas, ATipClosesInTimeOrAtTheDoor) {
  EnterTutorialRoom(1);
  ASSERT_TRUE(IsShown(*View().PlotGuideTip_1));
  Send(PlayerEnterDoorEvent());
  Advance(0.3f);
  EXPECT_FALSE(IsShown(*View().PlotGuideTip_1));

  Send(MonsterGroupDeadTriggerEvent());
  Advance(View().powerSkillGuideTip->lifeTime - 0.2f);
  EXPECT_TRUE(IsShown(*View().powerSkillGuideTip));
  Advance(0.6f);
  EXPECT_FALSE(IsShown(*View().powerSkillGuideTip));
}

TEST_F(BattleCanvas, AClickEndsThePowerGuideForGood) {
  EnterTutorialRoom(4);
  Advance(0.5f);
  EXPECT_TRUE(IsGamePause());
  const Ref<Transform> tip = Hud().GetTransform().Find("Root/powerRingGuide");
  EXPECT_THAT(Layouts::TextFaults(tip->Owner()), IsEmpty());
  Pointing::Click(Vector2{500, 900});
  Step(2);
  EXPECT_FALSE(IsGamePause() || IsShown(*tip));
  EXPECT_TRUE(GameHelper::GetGuideStateById(204));
}

TEST_F(BattleCanvas, ThePowerGuideReleasesExactlyThePauseThatItTook) {
  SceneObject& window = View().powerSkillGuideWin->Owner();
  const auto reopen = [&] {
    window.SetActive(false);
    window.SetActive(true);
  };
  EnterTutorialRoom(4);
  Send(EndUIGuide(7));
  EXPECT_TRUE(IsGamePause() && View().powerSkillGuideWin->ins);

  GameHelper::GamePause();
  Send(EndUIGuide(204));
  Send(EndUIGuide(204));
  GameHelper::SendGuidePass(204);
  ASSERT_TRUE(GameHelper::GetGuideStateById(204));
  reopen();
  EXPECT_TRUE(IsGamePause());
  EXPECT_FALSE(View().powerSkillGuideWin->ins);
  GameHelper::GameResume();
  EXPECT_FALSE(IsGamePause());

  View().powerSkillGuideWin->GuideId = 205;
  reopen();
  EXPECT_TRUE(IsGamePause());
  window.DestroyNow();
  EXPECT_FALSE(IsGamePause());
}

TEST_F(BattleCanvas, ThePlainOfferPageHoldsTheGameUntilAPick) {
  Growth().End();
  std::vector<int> picks;
  Holdings held;
  held.Listen<UISelectBuffEvent>([&](const UISelectBuffEvent& pick) { picks.push_back(pick.idx); });
  Growth().SelectableBuffs = SomeBuffs(2);
  Hud().TurnPage(BattleUIPage::GetBuff);
  Advance(TurnSeconds);
  const UIGetBuffView& page = *View().getBuffView;
  EXPECT_TRUE(IsGamePause());
  EXPECT_FALSE(IsShown(*page.typeB.choices[2]));

  Use(*page.typeB.redraw);
  Use(*page.openNDAButton);
  EXPECT_FALSE(IsShown(*page.typeA.redraw));
  EXPECT_THAT(Layouts::TextFaults(page.Owner()), IsEmpty());
  Use(*page.typeA.choices[2]);
  EXPECT_THAT(picks, ElementsAre(2));
  EXPECT_FALSE(IsGamePause() || Growth().IsPlayerInBuffGet);
  EXPECT_EQ(View().buffName->GetText(), Growth().GetGrowBuffName(Growth().SelectableBuffs[2]));
}

TEST_F(BattleCanvas, TheTutorialExplainsItsOffersUntilItsWindowIsClicked) {
  Battle().isGuideChapter = true;
  Growth().SelectableBuffs = SomeBuffs(3);
  Hud().TurnPage(BattleUIPage::GetBuff);
  Advance(TurnSeconds);
  const UIBuffGuideWin& guide = *View().buffGuideView;
  ASSERT_TRUE(IsShown(guide));
  EXPECT_THAT(Layouts::TextFaults(guide.Owner()), IsEmpty());
  Advance(0.5f);  // until it can have been read
  Pointing::Click(Pointing::PixelOf(guide, {0.5f, 0.1f}));
  Advance(TurnSeconds);
  EXPECT_FALSE(IsShown(guide));
  EXPECT_TRUE(IsGamePause());
}

TEST_F(BattleCanvas, ThePlainEndPageLeadsToTheHub) {
  const auto curtain = Assets::Load<SceneObject>("Assets/_Assets_HotFix/Prefab/UISystem/LoadingView.prefab");
  const Ref<UILoadingView> view = Instantiate(curtain)->GetComponent<UILoadingView>();
  view->Owner().KeepAcrossScenes();
  AsyncSceneLoader::Instance()->SetLoadView(view);
  Hud().TurnPage(BattleUIPage::End);
  Advance(TurnSeconds);
  EXPECT_EQ(View().endView->progress->GetText(), "1/6");
  EXPECT_THAT(Layouts::TextFaults(*Hud().endPage), IsEmpty());
  GameHelper::GamePause();
  Use(*View().endView->result);
  EXPECT_FALSE(IsGamePause());
  EXPECT_TRUE(PlayUntil([] { return Scenes::Active().Name() == "S_Main"; }));
}

TEST_F(BattleCanvas, ACyclerShowsOneChildAfterTheOther) {
  const Ref<SceneObject> cycler = SceneObject::Create("Cycler");
  for (const char* name : {"a", "b", "c"}) SceneObject::Create(name, cycler->GetTransform());
  cycler->AddComponent<UIChildUnitChangeAvtive>();
  std::string seen;
  for (int i = 0; i < 4; ++i, Advance(0.24f)) {
    for (const Ref<Transform>& child : cycler->GetTransform().Children()) {
      if (IsShown(*child)) seen += child->Owner().Name();
    }
  }
  EXPECT_EQ(seen, "abca");
}

}  // namespace
