#pragma once
#include "ui/widgets/upgrade/UpgradeParts.h"

class ItemDetailWindow;
class TaskTabDay;
class TaskTabMain;
class TaskTabWeek;
class UIRewardView;
struct UIUpdateEvent;

// The page of the daily, weekly and main tasks. It ignores answers while it is hidden.
class UITaskView : public ErrorBoxView {
 public:
  engine::Ref<engine::Button> btnBack;  // the hub wires it
  engine::Ref<engine::Toggle> btnDay, btnWeek, btnAchievement;
  engine::Ref<TaskTabDay> tabDay;
  engine::Ref<TaskTabWeek> tabWeek;
  engine::Ref<TaskTabMain> tabMain;
  engine::Ref<engine::SceneObject> RedDot_Day, RedDot_Week, RedDot_Main;
  engine::Ref<UIRewardView> dlgReward;
  engine::Ref<ItemDetailWindow> itemDetail;

  void Init() override;
  void RefreshUI();
  // To the daily tab, and the top of every list.
  void ResetUI();

 private:
  void BindRedDot(const std::string& path, const engine::Ref<engine::SceneObject>& dot);
  void UIUpdateEventHandler(const UIUpdateEvent& e);
  void OnTaskClaimed(const UIUpdateEvent& e);
  void OnBoxOpened(const UIUpdateEvent& e);
  void ShowNextMainStep(const UIUpdateEvent& e);

  DESCRIBED(UITaskView)
};
