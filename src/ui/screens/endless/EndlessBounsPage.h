#pragma once
// The endless mode's rewards: those for levels reached, and those of the weekly board.
#include "ui/screens/endless/EndlessMainPage.h"

namespace engine {
class ScrollView;
}
class ToggleSelectBt;
class UIRewardView;

// The track of levels with a reward, the highest first. It is drawn whenever it is enabled.
class EndlessBonusLevelInfo : public HudView {
 public:
  engine::Ref<engine::Button> get;
  engine::Ref<engine::ScrollView> Scroll;
  engine::Ref<engine::Transform> barGroup;
  engine::Ref<UIRewardView> mRewardView;

  int Target_Idx = 0;  // the row of the lowest level that can be claimed, or else of the next to reach

  void Set();
  static bool HasAcessableEndlessReward();
  void GoToTarget();
  void OnClickRecieveAll();
  void StateCodeUpdate() override { Challenges::UpdateStateCodes(); }

 protected:
  void OnEnable() override { Set(); }

  DESCRIBED(EndlessBonusLevelInfo)
};

class EndlessBonusOrderInfo : public HudView {
 public:
  engine::Ref<engine::Transform> rankGroup;

  void Set();

 protected:
  void OnWake() override;

  DESCRIBED(EndlessBonusOrderInfo)
};

// It opens on the first tab. Its layout binds the tabs, and EndlessView wires the way back.
class EndlessBounsPage : public EndlessDottedPage {
 public:
  engine::Ref<ToggleSelectBt> toggles;
  engine::Ref<engine::Button> back;
  engine::Ref<engine::SceneObject> level, order, Img_RedDot_RewardLevel;

  void OnLevelSelected();
  void OnOrderSelected();

 protected:
  void OnEnable() override;

 private:
  const std::string& DotPath() const override;
  engine::Ref<engine::SceneObject> Dot() const override { return Img_RedDot_RewardLevel; }
  void SelectFirstTab();

  DESCRIBED(EndlessBounsPage)
};
