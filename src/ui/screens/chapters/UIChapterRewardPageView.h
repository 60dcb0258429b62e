#pragma once
#include "ui/screens/chapters/UIChapterRewardItem.h"

class UIPopWarnView;

// The rewards for rooms reached, as one track over all main chapters. Its two tabs scroll along it.
class UIChapterRewardPageView : public HudView {
 public:
  engine::Ref<engine::ScrollView> Scroll_Reward;
  engine::Ref<engine::Transform> Root_Reward;
  engine::Ref<engine::SceneObject> Prefab_ChapterRewardItem;
  engine::Ref<engine::Toggle> Toggle_Normal, Toggle_Hard;
  engine::Ref<engine::Button> Btn_RecieveAll, Btn_RecieveAll_Lock, Btn_Back;
  engine::Ref<UIPopWarnView> warnView;
  engine::Ref<UIRewardView> mRewardView;

  std::vector<engine::Shared<LevelNodeRewardData>> LevelNodeList;
  int Target_idx = 0;  // the first row that can be claimed, or else the next to reach

  // Opens the page, and draws it anew.
  void Refresh(const engine::Args& args) override;
  void InitNodeListData();
  void FlushNodeList();
  void InitButton();
  void GoToTarget();
  void OnClickRecieveAllHandle();

 private:
  void Redraw() { Refresh({}); }
  void GoToHardChapters();
  void Close();

  DESCRIBED(UIChapterRewardPageView)
};
