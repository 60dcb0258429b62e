#pragma once
// The challenge page: the list of groups, and the list of a group's instances. In both, open cards come before locked
// ones.
#include "ui/screens/chapters/ChallengeParts.h"

namespace engine {
class ScrollView;
}
struct ChallengeGroupResData;
struct UIUpdateEvent;

// A group's card. A click leads on whether or not it is locked.
class UIChallengeCardItemView : public ChallengeCardView {
 public:
  engine::Ref<engine::Image> Img_ChallengeCard, Btn_Lock;
  engine::Ref<engine::Button> Btn_ChallengeCard;
  engine::Ref<engine::SceneObject> Panel_Endless;
  engine::Ref<engine::Label> Text_Name, Text_Describe, Text_Rank, Text_Time, Text_UnlockLv;

  engine::Shared<ChallengeGroupResData> resdata;
  engine::Callback<int> Action_EnterChallengeGroup;
  engine::Callback<> Action_EnterEndless;

  void Show(engine::Shared<ChallengeGroupResData> group, int index);
  void Refresh(const engine::Args& args) override { Unpack(args, &UIChallengeCardItemView::Show); }

 private:
  void OnUpdate(const UIUpdateEvent& event);
  void OnClicked();

  DESCRIBED(UIChallengeCardItemView)
};

class UIChallengeSecondView : public HudView {
 public:
  engine::Ref<engine::ScrollView> Scroll_ChallengeGroup;
  engine::Ref<engine::Transform> Root_ChallengeGroup;
  engine::Ref<engine::SceneObject> Prefab_ChallengeGroup;
  engine::Ref<engine::Button> Btn_CloseTab, Btn_Help;  // the hub wires both

  int mCurChallengeGroupId = 0;
  engine::Dictionary<int, engine::Ref<engine::SceneObject>> mDicCards;  // by instance id

  void Show(int groupId);
  void Refresh(const engine::Args& args) override { Unpack(args, &UIChallengeSecondView::Show); }
  void StateCodeUpdate() override { Challenges::UpdateStateCodes(); }
  // Scrolls that card towards the top.
  void OnClickGoToCard(int InstanceId);
  void OnClickShowHelp();

  DESCRIBED(UIChallengeSecondView)
};

class UIChallengeView : public HudView {
 public:
  engine::Ref<engine::ScrollView> Scroll_ChallengeView;
  engine::Ref<engine::Transform> Root_ChallengeCard;
  engine::Ref<engine::SceneObject> Prefab_ChallengeCard;
  engine::Ref<::UIChallengeSecondView> UIChallengeSecondView;
  engine::Ref<engine::SceneObject> nightmareLock;
  engine::Ref<engine::Label> nightmareCondition;

  // The hub gives both.
  engine::Callback<int> Action_EnterChallengeGroup;
  engine::Callback<> Action_EnterEndless;

  void Refresh(const engine::Args& args) override;
  void StateCodeUpdate() override { Challenges::UpdateStateCodes(); }
  void InitChallengeCardScroll();
  void RefreshChallengeSecond(int id) { UIChallengeSecondView->Refresh({id}); }

 private:
  void ShowNightmareLock();

  DESCRIBED(UIChallengeView)
};
