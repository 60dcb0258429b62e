#include "ui/screens/chips/ChipCanvas.h"

#include "engine/base/types/Describe.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Toggle.h"
#include "framework/core/events/ConnectionEvents.h"
#include "framework/core/events/NetworkEvent.h"
#include "framework/core/events/UIUpdateEvent.h"
#include "framework/game/time/TimedCallbacks.h"
#include "game/progress/reddots/RedPointConst.h"
#include "game/progress/reddots/RedPointSystem.h"
#include "game/progress/reddots/StateCodeUpdateSystem.h"
#include "net/game/messages/equipment/BioChipMessages.h"
#include "ui/screens/chips/ChipDetailUIView.h"
#include "ui/screens/chips/ChipResultViews.h"
#include "ui/screens/chips/ChipTerminalUIView.h"
#include "ui/screens/chips/ChipUpgradeUIView.h"
#include "ui/screens/hub/UIMainCtrl.h"

using namespace engine;
using ChipParts::Chip;

namespace {

constexpr size_t PageCount = 4;

std::vector<std::pair<std::string, Ref<SceneObject>>> TabDots(const ChipCanvasView& view) {
  return {{RedPointConst::Chip_TerminalEntrance, view.RedDot_Btn_Terminal},
          {RedPointConst::Chip_ShapeEntrance, view.RedDot_Btn_Shape},
          {RedPointConst::Chip_UpgradeEntrance, view.RedDot_Btn_Upgrade},
          {RedPointConst::Chip_FeedBackEntrance, view.RedDot_Btn_FeedBack}};
}

}  // namespace

void ChipCanvasView::Refresh(const Args& args) {
  HudView::Refresh(args);
  Btn_Terminal->SetIsOn(true);
  for (const Ref<Toggle>& tab : {Btn_Shape, Btn_Upgrade, Btn_FeedBack}) tab->SetIsOn(false);
  chipTerminalUIView->Refresh({});
  StateCodeUpdate();
}

void ChipCanvasView::StateCodeUpdate() {
  StateCodeUpdateSystem::UpdateChipMainSlotAccessable();
  StateCodeUpdateSystem::UpdateMainSlotInstallable();
  StateCodeUpdateSystem::UpdateChipUpgradeable();
}

void ChipCanvasView::AddRedDotInvokeCall() {
  HudView::AddRedDotInvokeCall();
  for (const auto& [path, dot] : TabDots(*this)) RedPointSystem::Instance()->SetRedPointNodeCallBack(path, dot);
}

void ChipCanvasView::RemoveRedDotInvokeCall() {
  HudView::RemoveRedDotInvokeCall();
  const Ref<RedPointSystem> dots = RedPointSystem::Existing();
  if (!dots) return;
  for (const auto& [path, dot] : TabDots(*this)) dots->RemoveRedPointNodeCallBack(path);
}

void ChipCanvasView::OnClickOpenChipBag(const UIChipTerminalInstall&) { chipBagUIView->RefreshActive({}); }

void ChipCanvasView::OnClickOpenChipDetail(const UIChipDetailClick& e) {
  chipDetailUIView->RefreshActive({e.pChipData, e.pType});
}

void ChipCanvasView::UIUpdateEventHandler(const UIUpdateEvent& e) {
  if (e.type != UIEventType::oMasteryUpdate) return;
  chipTerminalUIView->Refresh({});
  chipTerminalUIView->PopRankUp();
}

void ChipCanvasCtrl::InitState() {
  P_MainCanvas = Scenes::Find("P_MainCanvas")->GetComponent<UIMainCtrl>();
  View = HudView.As<ChipCanvasView>();
  curPage = ChipUIPage::Terminal;
  if (pageDic.size() < PageCount) return;
  for (size_t page = 0; page < PageCount; ++page) {
    if (pageDic[page]) pageDic[page]->SetActive(page == static_cast<size_t>(curPage));
  }
}

void ChipCanvasCtrl::AddListeners() {
  if (!View) return;
  ChipTerminalUIView& terminal = *View->chipTerminalUIView;
  ChipUpgradeUIView& upgrade = *View->chipUpgradeUIView;
  wired_.OnClick(terminal.Btn_Help, On<&ChipTerminalUIView::OpenHelpWindow>(&terminal));
  wired_.OnClick(upgrade.Btn_Help, On<&ChipUpgradeUIView::OpenHelpWindow>(&upgrade));
  wired_.OnClick(upgrade.chipUpgradeDetailUIView->Btn_Upgrade, On<&ChipCanvasCtrl::OnClickGoToUpgrade>(this));
  wired_.OnClick(upgrade.chipUpgradeDetailUIView->Btn_UpRank, On<&ChipCanvasCtrl::OnClickGoToUpgrade>(this));
  wired_.OnClick(terminal.Btn_Back, On<&ChipCanvasCtrl::OnClickBackToMain>(this));
  wired_.OnToggle(View->Btn_Terminal, [this](bool isOn) { OnClickGoTerminal(isOn); });
  wired_.OnToggle(View->Btn_Upgrade, On<&ChipCanvasCtrl::OnClickGoStar>(this));
  wired_.Listen(On<&ChipCanvasView::OnClickOpenChipBag>(&*View));
  wired_.Listen(On<&ChipCanvasView::OnClickOpenChipDetail>(&*View));
  wired_.Listen(On<&ChipCanvasView::UIUpdateEventHandler>(&*View));
  wired_.Listen<UpdateNetBagInfoEvent>([detail = upgrade.chipUpgradeDetailUIView](const UpdateNetBagInfoEvent&) {
    if (detail->IsActiveAndEnabled()) detail->CheckCosts();
  });
}

void ChipCanvasCtrl::OnClickBackToMain() { Shift(Root, P_MainCanvas->Root, nullptr); }

void ChipCanvasCtrl::OnClickGoTerminal(bool isOn, Callback<> callback) {
  if (!isOn || curPage == ChipUIPage::Terminal) return;
  View->chipTerminalUIView->Refresh({});
  TurnTo(ChipUIPage::Terminal, std::move(callback));
}

void ChipCanvasCtrl::OnClickGoStar(bool isOn) {
  if (!isOn || curPage == ChipUIPage::Upgrade) return;
  // A panel that was left open would show what the player owned then.
  View->chipUpgradeUIView->ClosePanels();
  View->chipUpgradeUIView->Refresh({});
  TurnTo(ChipUIPage::Upgrade);
}

void ChipCanvasCtrl::OnClickGoStarDetail() {
  if (curPage == ChipUIPage::Upgrade) return;
  OnClickGoStar(true);
  View->chipUpgradeUIView->SelectChip(View->chipUpgradeUIView->CurSelectId);
}

void ChipCanvasCtrl::TurnTo(ChipUIPage page, Callback<> complete) {
  const ChipUIPage from = std::exchange(curPage, page);
  ShiftNoFadeOut(pageDic.at(static_cast<size_t>(from)), pageDic.at(static_cast<size_t>(page)), std::move(complete));
}

void ChipCanvasCtrl::OnClickGoToUpgrade() {
  NetworkEvent request(NetworkEventType::UpgradeBipChip);
  const int64_t id = request.longParam1 = View->chipUpgradeUIView->CurSelectId;
  // The model calls back before it has put the new record into the bag.
  const auto answered = [this, id](bool isRankUp, Chip before) {
    wired_.Keep(GameHelper::WaitFrame(1, [=, this] { ShowUpgraded(id, isRankUp, before); }));
  };
  request.afterNetWaitChipRankUp = {this, answered};
  EventManager::QueueEvent(std::move(request));
}

void ChipCanvasCtrl::ShowUpgraded(int64_t id, bool isRankUp, const Chip& before) {
  if (curPage == ChipUIPage::UpgradeResult) return;
  ChipUpgradeUIView& upgrade = *View->chipUpgradeUIView;
  ChipUpgradeDetailUIView& detail = *upgrade.chipUpgradeDetailUIView;
  const int64_t selected = upgrade.CurSelectId;
  upgrade.Refresh({});
  upgrade.MarkChip(selected);
  if (id != selected) return detail.Show(selected, nullptr, false);  // the player may no longer have its price
  detail.Show(id, before, true);
  if (!isRankUp) return detail.PopRankUp();
  detail.rankUpView->Show(id, before);
  detail.rankUpView->PopRankUp();
}

DESCRIBE(ChipCanvasView) {
  using V = ChipCanvasView;
  type.Inherits<HudView>()
      .Fields<&V::chipTerminalUIView, &V::chipUpgradeUIView, &V::chipBagUIView, &V::chipDetailUIView, &V::Btn_Terminal,
              &V::Btn_Shape, &V::Btn_Upgrade, &V::Btn_FeedBack, &V::RedDot_Btn_Terminal, &V::RedDot_Btn_Shape,
              &V::RedDot_Btn_Upgrade, &V::RedDot_Btn_FeedBack>();
}

DESCRIBE(ChipCanvasCtrl) {
  using C = ChipCanvasCtrl;
  type.Inherits<HudBase>()
      .Fields<&C::pageDic>()
      .State<&C::View, &C::P_MainCanvas, &C::curPage>()
      .Methods<&C::OnClickBackToMain, &C::OnClickGoStar, &C::OnClickGoStarDetail, &C::OnClickGoToUpgrade>();
  type.Methods<&C::OnClickGoTerminal>().Defaults({nullptr});
}
