#include "ui/screens/chapters/UIChapterRewardPageView.h"

#include "data/design/DataManager.h"
#include "data/design/chapters/ChapterTables.h"
#include "engine/base/types/Describe.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/ScrollView.h"
#include "engine/ui/controls/Toggle.h"
#include "framework/core/events/ScreenEvents.h"
#include "framework/game/time/TimedCallbacks.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "ui/framework/screen/Notices.h"
#include "ui/framework/tween/ExitObj.h"
#include "ui/screens/chapters/RewardTrack.h"
#include "ui/widgets/items/UIRewardView.h"

using namespace engine;
using Vantrel::Data::LocalData;
using Node = Shared<LevelNodeRewardData>;

void UIChapterRewardPageView::Refresh(const Args& args) {
  HudView::Refresh(args);
  wired_.Release();
  Owner().SetActive(true);
  Toggle_Normal->SetIsOn(true);
  InitNodeListData();
  FlushNodeList();
  InitButton();
}

void UIChapterRewardPageView::InitNodeListData() {
  LevelNodeList.clear();
  for (const auto& level : *LocalData().LevelOrderConfig) {
    const auto chapter = LocalData().ChapterConfig->GetInfo(level->ChapterId);
    if (!chapter || chapter->ChapterType != static_cast<int>(ChapterType::Main)) continue;
    if (level->Idx == 0 || !level->levelAchievementRewardGroup.empty())
      LevelNodeList.push_back(Share(LevelNodeRewardData{.orderData = level}));
  }
  std::ranges::sort(LevelNodeList, {},
                    [](const Node& node) { return std::pair(node->orderData->ChapterId, node->orderData->Idx); });
}

void UIChapterRewardPageView::FlushNodeList() {
  const int count = static_cast<int>(LevelNodeList.size());
  const auto rowAt = [&](int i) { return i >= 0 && i < count ? LevelNodeList[i]->orderData : nullptr; };
  std::optional<int> claimable;
  int next = 0;
  for (int i = 0; i < count; ++i) {
    LevelNodeRewardData& node = *LevelNodeList[i];
    node.Init(rowAt(i - 1), rowAt(i + 1));
    if (node.IsClaimable() && !claimable) claimable = i;
    if (node.IsNextTarget) next = i;
  }
  Target_idx = claimable.value_or(next);

  Widgets::FillRows<UIChapterRewardItem>(Root_Reward, Prefab_ChapterRewardItem, LevelNodeList,
                                         [this](UIChapterRewardItem& row, const Node& node) {
                                           row.Action_CallRefresh = On<&UIChapterRewardPageView::Redraw>(this);
                                           row.mRewardView = mRewardView;
                                           row.Show(node, Scroll_Reward);
                                         });
  wired_.Keep(GameHelper::Wait(RewardTrack::SettleTime, On<&UIChapterRewardPageView::GoToTarget>(this)));
}

void UIChapterRewardPageView::InitButton() {
  const bool any = std::ranges::any_of(LevelNodeList, [](const Node& node) { return node->IsClaimable(); });
  Widgets::SetActive(Btn_RecieveAll, any);
  Widgets::SetActive(Btn_RecieveAll_Lock, !any);
  wired_.OnClick(Btn_RecieveAll, On<&UIChapterRewardPageView::OnClickRecieveAllHandle>(this));
  wired_.OnClick(Btn_RecieveAll_Lock, [this] { warnView->Show("当前没有可以领取奖励"); });
  wired_.OnClick(Btn_Back, On<&UIChapterRewardPageView::Close>(this));
  wired_.OnToggle(Toggle_Hard, [this](bool on) { on ? GoToHardChapters() : GoToTarget(); });
}

void UIChapterRewardPageView::GoToTarget() { RewardTrack::ScrollToRow(Scroll_Reward, Target_idx); }

void UIChapterRewardPageView::GoToHardChapters() {
  const auto hard = ChapterSystem::Instance().GetChapterHardData();
  const auto first =
      std::ranges::find_if(LevelNodeList, [&](const Node& node) { return hard.Contains(node->orderData->ChapterId); });
  RewardTrack::ScrollToRow(Scroll_Reward, static_cast<int>(first - LevelNodeList.begin()));
}

void UIChapterRewardPageView::OnClickRecieveAllHandle() {
  EventManager::QueueEvent(RewardTrack::Claim(0, 0, true, On<&UIChapterRewardPageView::Redraw>(this), mRewardView));
}

void UIChapterRewardPageView::Close() {
  ExtensionMethods::ExitObj(Owner());
  EventManager::QueueEvent(ChapterWinCloseEvent());
}

DESCRIBE(UIChapterRewardPageView) {
  using V = UIChapterRewardPageView;
  type.Inherits<HudView>()
      .Fields<&V::Scroll_Reward, &V::Root_Reward, &V::Prefab_ChapterRewardItem, &V::Toggle_Normal, &V::Toggle_Hard,
              &V::Btn_RecieveAll, &V::Btn_RecieveAll_Lock, &V::Btn_Back, &V::warnView, &V::mRewardView>()
      .State<&V::LevelNodeList, &V::Target_idx>()
      .Methods<&V::InitNodeListData, &V::FlushNodeList, &V::InitButton, &V::GoToTarget, &V::OnClickRecieveAllHandle>();
}
