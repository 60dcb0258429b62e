#include "tools/panels/UIGMCanvasView.h"

#include "battle/flow/queries/BattleQueries.h"
#include "content/services/QualityManager.h"
#include "data/helpers/TimeHelper.h"
#include "engine/base/text/Parse.h"
#include "engine/base/types/Describe.h"
#include "engine/render/Graphics.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Toggle.h"
#include "engine/ui/controls/entry/Dropdown.h"
#include "engine/ui/controls/entry/TextInput.h"
#include "engine/ui/text/Label.h"
#include "framework/core/events/GuideEvents.h"
#include "framework/core/events/NetworkEvent.h"
#include "framework/game/account/PlayerModel.h"
#include "framework/game/config/DeveloperConfig.h"
#include "framework/game/time/TickTimer.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "tools/panels/UIGMEnemy.h"
#include "tools/panels/UIGMPlayerPropertyView.h"
#include "ui/framework/overlay/SceneLoader.h"
#include "ui/framework/tween/ExitObj.h"

using namespace engine;
using ExtensionMethods::ExitObj;

void UIGMMainView::OnWake() {
  wired_.OnClick(Btn_ShowPlayer, On<&UIGMMainView::OnClickShowPlayer>(this));
  wired_.OnClick(Btn_ShowEnemy, On<&UIGMMainView::OnClickShowEnemy>(this));
  wired_.OnClick(Btn_GoChapter, On<&UIGMMainView::OnClickGoChapter>(this));
  wired_.OnClick(playerView->Btn_Close, On<&UIGMMainView::OnPlayerBack>(this));
  wired_.OnClick(enemyView->Btn_Close, On<&UIGMMainView::OnEnemyBack>(this));
}

void UIGMMainView::Refresh() {
  Owner().SetActive(true);
  playerView->Owner().SetActive(false);
  enemyView->Owner().SetActive(false);
}

void UIGMMainView::OnClickShowPlayer() {
  if (!GameHelper::Player()) return;
  playerView->Refresh();
  ExitObj(Owner());
}

void UIGMMainView::OnClickShowEnemy() {
  if (!GameHelper::Player()) return;
  enemyView->Refresh();
  ExitObj(Owner());
}

void UIGMMainView::OnPlayerBack() {
  ExitObj(playerView->Owner());
  Refresh();
}

void UIGMMainView::OnEnemyBack() {
  ExitObj(enemyView->Owner());
  Refresh();
}

void UIGMMainView::OnClickGoChapter() {
  const int chapterId = Parse<int>(Input_ChapterId->GetText());
  if (PlayerModel::IsNet()) {
    ChapterSystem::Instance().currentChapterId = chapterId;
    EventManager::QueueEvent(NetworkEvent(NetworkEventType::BattleStart));
  } else {
    SceneLoader::Load("S_DemoBattle");
    Refresh();
  }
}

void UIGMCanvasView::Init() {
  Owner().KeepAcrossScenes();
  wired_.Release();
  wired_.OnClick(Btn_CallGm, On<&UIGMCanvasView::OnClickShowGM>(this));
  wired_.OnClick(Btn_ConfirmQualityChange, On<&UIGMCanvasView::ConfirmQuality>(this));
  wired_.OnToggle(guideToggle, [](bool on) { EventManager::QueueEvent(IfGuideInGame(on)); });
  wired_.OnClick(skipGuideBtn, [] { EventManager::QueueEvent(EndUIGuide(0)); });
  if (Btn_Auth && Input_Auth) wired_.OnClick(Btn_Auth, On<&UIGMCanvasView::Auth>(this));
  const auto timer = TimeHelper::TimerUtility().Tick(-1, 1, On<&UIGMCanvasView::ShowServerTime>(this));
  wired_.OnRelease([timer] { timer->ShutDownTick(); });
  Panel_Menu->SetActive(false);
  InitQualitySetting();
  Auth();
}

void UIGMCanvasView::Auth() {
  const std::string code = DeveloperConfig::CurrentAccessCode();
  if (code.empty() || !Input_Auth || Input_Auth->GetText() != code) return;
  Panel_Menu->SetActive(true);
  MainView->Refresh();
}

void UIGMCanvasView::InitQualitySetting() {
  if (PPSettingNames.empty()) return;
  for (const QualityPPSetting& row : std::exchange(m_PPSettings, {})) row.Destory();
  for (const std::string& name : PPSettingNames)
    m_PPSettings.emplace_back(QualityPPSetting{name}).Creat(Prefab_PPSettings, Root_PPSettings);
}

void UIGMCanvasView::OnClickShowGM() {
  IsShow ? ExitObj(Root) : Root->SetActive(true);
  IsShow = !IsShow;
}

void UIGMCanvasView::ConfirmQuality() {
  const auto quality = Morrowgate::basic::Quality::QualityManager::Instance();
  for (const QualityPPSetting& row : m_PPSettings)
    row.Toggle_IsOn->IsOn() ? quality->AddPPOption(row.Name) : quality->RemovePPOption(row.Name);
  quality->UpdateAllPPQualityCtrl();
  Graphics::SetQualityLevel(Dropdown_Quality->Index());
}

void UIGMCanvasView::ShowServerTime() {
  const DateTime now = GameHelper::TimeHelper.StampToDateTime(GameHelper::TimeHelper.GetCurrentSvrTimeSpan());
  svrTime->SetText(Format("服务器时间：{0}-{1}-{2} {3}:{4}:{5}", now.Year(), now.Month(), now.Day(), now.Hour(),
                          now.Minute(), now.Second()));
}

DESCRIBE(UIGMMainView) {
  using T = UIGMMainView;
  type.Inherits<Component>()
      .Fields<&T::playerView, &T::enemyView, &T::Btn_ShowPlayer, &T::Btn_ShowEnemy, &T::Btn_GoChapter,
              &T::Input_ChapterId>()
      .State<&T::IsShow>()
      .Methods<&T::Refresh, &T::OnClickShowPlayer, &T::OnClickShowEnemy, &T::OnPlayerBack, &T::OnEnemyBack,
               &T::OnClickGoChapter>();
}

DESCRIBE(UIGMCanvasView) {
  using T = UIGMCanvasView;
  type.Inherits<Component>()
      .Fields<&T::MainView, &T::Btn_CallGm, &T::Root, &T::Btn_Auth, &T::Input_Auth, &T::guideToggle, &T::skipGuideBtn,
              &T::Panel_Menu, &T::Prefab_PPSettings, &T::Root_PPSettings, &T::Dropdown_Quality,
              &T::Btn_ConfirmQualityChange, &T::PPSettingNames, &T::svrTime>()
      .State<&T::IsShow>()
      .Methods<&T::Init, &T::Auth, &T::InitQualitySetting, &T::OnClickShowGM>();
}
