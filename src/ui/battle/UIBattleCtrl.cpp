#include "ui/battle/UIBattleCtrl.h"

#include "battle/actors/PlayerActor.h"
#include "battle/actors/gauges/ActorHpBar.h"
#include "battle/buffs/BuffSystem.h"
#include "battle/buffs/PlayerInsideGrowCtrl.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleMgr.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/weapons/skills/SkillSystem.h"
#include "engine/base/system/DateTime.h"
#include "engine/base/types/Describe.h"
#include "engine/preferences/Preferences.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Toggle.h"
#include "framework/core/events/battle/ActorEvents.h"
#include "framework/core/events/battle/ControlEvents.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "framework/core/events/battle/GrowthEvents.h"
#include "framework/game/account/GameSettings.h"
#include "framework/game/account/PlayerModel.h"
#include "framework/game/time/GameSpeed.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "ui/battle/BattleSettingsDlg.h"
#include "ui/battle/GuideWindows.h"
#include "ui/battle/UIBattleView.h"
#include "ui/battle/UICamerasetView.h"
#include "ui/battle/UIGetBuffView.h"
#include "ui/battle/UISkillView.h"
#include "ui/battle/readouts/UIHpBarCtrl.h"
#include "ui/framework/tween/ExitObj.h"

using namespace engine;
using BattleUtils::BattleMgr;
using Widgets::SetActive;

namespace {

std::string Today() { return DateTime::Now().ToString("yyyy-MM-dd"); }

bool IsTutorial() { return BattleMgr && BattleMgr->isGuideChapter; }

void ShowHpBarMarker() {
  const Ref<PlayerActor> player = GameHelper::Player();
  if (player && player->HpBar && player->HpBar->SliderSpine) player->HpBar->SliderSpine->SetActive(true);
}

}  // namespace

void UIBattleCtrl::OnWake() {
  HudBase::OnWake();
  View = HudView.As<UIBattleView>();
  BattleUtils::UIBattleCtrl = this;
}

void UIBattleCtrl::OnDestroy() {
  HudBase::OnDestroy();
  if (BattleUtils::UIBattleCtrl.Get() == this) BattleUtils::UIBattleCtrl = nullptr;
}

void UIBattleCtrl::InitState() {
  UpdateView(View);
  View->getBuffView->Load();
  InitPage();
}

void UIBattleCtrl::InitPage() {
  pages_.Reset(BattleUIPage::Battle);
  pages_.Add(BattleUIPage::Battle, battlePage);
  pages_.Add(BattleUIPage::GetBuff, levelupPage);
  pages_.Add(BattleUIPage::Pause, pausePage);
  pages_.Add(BattleUIPage::End, endPage);
  pages_.Add(BattleUIPage::Cameraset, camerasetPage);
  SetActive(battlePage, true);
  // Waking, it gives the camera the stored settings.
  SetActive(camerasetPage, true);
  for (const Ref<SceneObject>* page : {&pausePage, &levelupPage, &endPage, &camerasetPage}) SetActive(*page, false);
  View->HideTips();
  // The battle does not know its chapter's kind yet.
  const auto chapter = ChapterSystem::MapChapterIdToData.ValueOr(ChapterSystem::Instance().currentChapterId);
  if (chapter && chapter->chapterType == ChapterType::Guide) {
    SetActive(View->skillView, false);
    SetActive(View->spBar, false);
  }
  RefreshSkillIconPos();
  RefreshRushButton();
}

void UIBattleCtrl::RefreshSkillIconPos() {
  const bool isLeft = GameSettings::Instance()->GetBattleSkillIconPos() != 0;
  View->skillIcon->GetTransform().SetParent(isLeft ? View->skillNodeLeft : View->skillNodeRight, Keep::LocalPose);
  View->skillIcon->GetTransform().SetLocalPosition(Vector3::Zero);
}

void UIBattleCtrl::RefreshRushButton() { SetActive(View->rushNode, GameSettings::Instance()->GetBattleRushButtonOn()); }

void UIBattleCtrl::AddListeners() {
  wired_.OnClick(View->pause, On<&UIBattleCtrl::OnPauseClicked>(this));
  wired_.OnClick(View->skillView->skillBt, On<&UIBattleCtrl::OnSkillClicked>(this));
  WirePausePage();
  WireOfferAndEnd();
  wired_.Listen(On<&UISkillView::OnRushEnableHandler>(View->skillView.Get()));
  wired_.Listen(On<&UIBattleCtrl::UpdateBossHpBarHandler>(this));
  wired_.Listen(On<&UIBattleCtrl::MonsterGroupDeadTriggerHandler>(this));
  wired_.Listen(On<&UIBattleCtrl::EnterRoomHandler>(this));
  wired_.Listen(On<&UIBattleView::OnCoinFlushHandle>(View.Get()));
}

void UIBattleCtrl::WirePausePage() {
  const UIBattlePauseView& page = *View->pauseView;
  wired_.OnClick(page.resume, On<&UIBattleCtrl::OnResumeClicked>(this));
  wired_.OnClick(page.giveup, On<&UIBattleCtrl::OnClickGiveUp>(this));
  wired_.OnClick(page.btnConfirmCancel, On<&UIBattleCtrl::OnClickConfirmCancel>(this));
  wired_.OnClick(page.btnConfirmOK, On<&UIBattleCtrl::OnClickConfirmOK>(this));
  wired_.OnClick(page.set, On<&UIBattleCtrl::OnSettingsClicked>(this));
  wired_.OnClick(page.dlgSettings->btnCameraSettings, On<&UIBattleCtrl::OnCamerasetClicked>(this));
  wired_.OnClick(View->camerasetView->back, On<&UIBattleCtrl::OnCamerasetBackClicked>(this));
}

void UIBattleCtrl::WireOfferAndEnd() {
  const UIGetBuffView& offer = *View->getBuffView;
  for (const BuffChoiceLayout* layout : {&offer.typeA, &offer.typeB}) {
    wired_.OnClick(layout->choices, On<&UIBattleCtrl::OnBuffChosen>(this));
    wired_.OnClick(layout->redraw, On<&UIBattleCtrl::OnRedrawClicked>(this));
  }
  wired_.OnClick(View->endView->result, On<&UIBattleCtrl::OnResultClicked>(this));
}

// The rush button's listeners are the scripts'.
void UIBattleCtrl::RemoveListeners() {
  if (View && View->btnRush) View->btnRush->OnClick.Clear();
}

bool UIBattleCtrl::TurnPage(BattleUIPage toPage, Callback<> complete) {
  if (isOnTurn || toPage == currentPage()) return false;
  isOnTurn = true;
  return pages_.Turn(toPage, {this, [this, complete] {
                                Guard([&] { complete(); });
                                isOnTurn = false;
                              }});
}

void UIBattleCtrl::OnPauseClicked() {
  if (PlayerInsideGrowCtrl::Instance().IsPlayerInBuffGet || isOnTurn || currentPage() != BattleUIPage::Battle) return;
  View->RefreshPauseBuff();
  GameHelper::GamePause();
  TurnPage(BattleUIPage::Pause, [] { Log::Info("按下暂停！"); });
}

void UIBattleCtrl::OnResumeClicked() {
  if (currentPage() == BattleUIPage::Pause && TurnPage(BattleUIPage::Battle)) GameHelper::GameResume();
}

void UIBattleCtrl::OnSkillClicked() {
  const Ref<PlayerActor> player = GameHelper::Player();
  if (!player || player->NegativeState == PlayerNegativeState::Silence ||
      player->NegativeState == PlayerNegativeState::AllAstrict)
    return;
  // The button's last look at the skill is a while ago, and its next one a while away.
  SkillSystem& skills = SkillSystem::Instance();
  if (!skills.IsAciveSkillReady() || !skills.ReleaseActiveSkill()) return;
  View->skillView->skillBt->SetInteractable(false);
  View->ShowSkillTip();
}

void UIBattleCtrl::OnClickGiveUp() {
  if (Preferences::GetString(NO_CONFIRM_KEY) == Today()) return;
  View->pauseView->toggleNoConfirm->SetIsOn(false);
  SetActive(View->pauseView->dlgConfirm, true);
}

void UIBattleCtrl::OnClickConfirmOK() {
  if (View->pauseView->toggleNoConfirm->IsOn()) {
    Preferences::SetString(NO_CONFIRM_KEY, Today());
    Preferences::Save();
  }
  SetActive(View->pauseView->dlgConfirm, false);
}

void UIBattleCtrl::OnClickConfirmCancel() { SetActive(View->pauseView->dlgConfirm, false); }

void UIBattleCtrl::OnSettingsClicked() {
  BattleSettingsDlg& dialog = *View->pauseView->dlgSettings;
  ExtensionMethods::OpenObjClickedClose(dialog.Owner());
  dialog.UpdateData();
}

void UIBattleCtrl::OnBuffChosen(int index) {
  const int id = PlayerInsideGrowCtrl::Instance().SelectableBuffs.at(index);
  if (!TurnPage(BattleUIPage::Battle, {this, [this, id] { View->ShowBuffTip(id); }})) return;
  Buff2PickId = id;
  reset = false;
  EventManager::QueueEvent(UISelectBuffEvent(index, currentBuffUIEventType));
  EventManager::QueueEvent(UIBuffGetEvent());
  if (currentBuffUIEventType == UIEventType::iLvUp) return;
  BuffSystem::Instance().InvokeChatEvent();
  BuffSystem::Instance().InvokeBusinessEvent(false);
}

// Once an offer. The server takes no pick but one of its own draw.
void UIBattleCtrl::OnRedrawClicked() {
  if (PlayerModel::IsNet() || std::exchange(reset, true)) return;
  PlayerInsideGrowCtrl::Instance().GetGrowBuffDecision();
  View->getBuffView->ShowOffer(false);
}

void UIBattleCtrl::OnResultClicked() {
  View->endView->result->SetInteractable(false);
  BattleMgr->BattleWin();
  GameHelper::EndAllPauses();
  ExitTo("S_Main");
}

void UIBattleCtrl::UpdateBossHpBarHandler(const UpdateBossHpBarEvent& event) {
  View->bossBar->GetComponent<UIHpBarCtrl>()->UpdateHp(event.curHp, event.curMaxHp);
}

void UIBattleCtrl::MonsterGroupDeadTriggerHandler(const MonsterGroupDeadTriggerEvent&) {
  SetActive(View->powerSkillGuideTip, true);
}

void UIBattleCtrl::EnterRoomHandler(const EnterRoomEvent&) {
  if (!IsTutorial()) return;
  switch (BattleMgr->CurRoundNum) {
    case 1:
      return SetActive(View->PlotGuideTip_1, true);
    case 2:
      return SetActive(View->PlotGuideTip_2, true);
    case 3:
      return ShowHpBarMarker();
    case 4:
      return SetActive(View->powerSkillGuideWin, true);
  }
}

DESCRIBE(UIBattleCtrl) {
  using C = UIBattleCtrl;
  type.Inherits<HudBase>()
      .Fields<&C::pausePage, &C::battlePage, &C::endPage, &C::levelupPage, &C::camerasetPage>()
      .State<&C::View, &C::currentBuffUIEventType, &C::Buff2PickId, &C::reset, &C::isOnTurn, &C::NO_CONFIRM_KEY>()
      .Properties<&C::currentPage, &C::MapPageToObj>()
      .Methods<&C::OnPauseClicked, &C::OnResumeClicked, &C::OnSkillClicked, &C::RefreshSkillIconPos,
               &C::RefreshRushButton>();
  type.Methods<&C::TurnPage>().Defaults({nullptr});
}
