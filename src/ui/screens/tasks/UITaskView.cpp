#include "ui/screens/tasks/UITaskView.h"

#include "engine/base/types/Describe.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Toggle.h"
#include "framework/core/events/UIUpdateEvent.h"
#include "framework/game/time/TimedCallbacks.h"
#include "game/progress/equipment/SupplyQueries.h"
#include "game/progress/reddots/RedPointConst.h"
#include "game/progress/reddots/RedPointSystem.h"
#include "game/progress/reddots/RewardDots.h"
#include "ui/screens/tasks/RewardBoxes.h"
#include "ui/screens/tasks/TaskBoards.h"
#include "ui/screens/tasks/TaskTabs.h"
#include "ui/widgets/items/ItemDetailWindow.h"
#include "ui/widgets/items/UIRewardView.h"

using namespace engine;

namespace {

constexpr float ClaimDelay = 0.5f;

void UpdateRedDots() {
  GameUIHelper::TaskDayReddotStateUpdate();
  GameUIHelper::TaskWeekReddotStateUpdate();
  GameUIHelper::TaskMainReddotStateUpdate();
}

}  // namespace

void UITaskView::Init() {
  wired_.Listen(On<&UITaskView::UIUpdateEventHandler>(this));
  BindRedDot(RedPointConst::Main_Task_TaskDay, RedDot_Day);
  BindRedDot(RedPointConst::Main_Task_TaskWeek, RedDot_Week);
  BindRedDot(RedPointConst::Main_Task_TaskMain, RedDot_Main);
  UpdateRedDots();  // the hub's first refresh has come before this
  wired_.OnToggle(btnDay, [this](bool on) { Widgets::SetActive(tabDay, on); });
  wired_.OnToggle(btnWeek, [this](bool on) { Widgets::SetActive(tabWeek, on); });
  wired_.OnToggle(btnAchievement, [this](bool on) { Widgets::SetActive(tabMain, on); });
}

void UITaskView::BindRedDot(const std::string& path, const Ref<SceneObject>& dot) {
  RedPointSystem::Instance()->SetRedPointNodeCallBack(path, dot);
  wired_.OnRelease([path] {
    if (const Ref<RedPointSystem> tree = RedPointSystem::Existing()) tree->RemoveRedPointNodeCallBack(path);
  });
}

void UITaskView::RefreshUI() {
  tabDay->Refresh();
  tabWeek->Refresh();
  tabMain->Refresh();
  UpdateRedDots();
}

void UITaskView::ResetUI() {
  btnDay->SetIsOn(true);
  tabDay->ResetScroll();
  tabWeek->ResetScroll();
  tabMain->ResetScroll();
}

void UITaskView::UIUpdateEventHandler(const UIUpdateEvent& e) {
  using enum UIEventType;
  const bool isPush = e.type == OnMissionUpdate || e.type == OnMissionStateUpdate;
  if (!Owner().ActiveSelf() || !(isPush || e.type == OnGetMissionReward || e.type == OnGetMissionIntegral)) return;
  if (e.errCode != 0) return ShowErrMsgDlg(e.errMsg);
  if (isPush) return RefreshUI();
  e.type == OnGetMissionReward ? OnTaskClaimed(e) : OnBoxOpened(e);
}

void UITaskView::OnTaskClaimed(const UIUpdateEvent& e) {
  e.missionType == Internet::Data::MISSION_TYPE::MAIN ? ShowNextMainStep(e) : RefreshUI();
  wired_.Keep(GameHelper::Wait(ClaimDelay, [this, gains = e.itemAddInfo] { dlgReward->Show(gains); }));
}

void UITaskView::ShowNextMainStep(const UIUpdateEvent& e) {
  tabMain->RefreshUpArea();
  const auto next = GameDataHelper::GetNextMainTask(e.longParam1);
  if (!next) return tabMain->RefreshTaskBoardList();
  if (e.goParam1) e.goParam1->GetComponent<TaskItemBoard>()->UpdateData(next, itemDetail);
}

void UITaskView::OnBoxOpened(const UIUpdateEvent& e) {
  if (e.goParam1) e.goParam1->GetComponent<TaskBoxPoint>()->PlayOpenEffect();
  wired_.Keep(GameHelper::Wait(ClaimDelay, [this, gains = e.itemAddInfo] {
    RefreshUI();
    dlgReward->Show(gains);
  }));
}

DESCRIBE(UITaskView) {
  using V = UITaskView;
  type.Inherits<ErrorBoxView>()
      .Fields<&V::btnBack, &V::btnDay, &V::btnWeek, &V::btnAchievement, &V::tabDay, &V::tabWeek, &V::tabMain,
              &V::RedDot_Day, &V::RedDot_Week, &V::RedDot_Main, &V::dlgReward, &V::itemDetail>()
      .Methods<&V::RefreshUI, &V::ResetUI>();
}
