#pragma once
#include "engine/base/Dictionary.h"
#include "engine/base/system/DateTime.h"
#include "ui/framework/screen/HudView.h"

namespace Internet::Data {
struct ItemAddInfo;
}
class UIHelpWindowView;
class UIPopWarnView;

// The window of the two idle rewards: what gathers by the minute, and the stamina that came back beyond the cap. The
// furthest main chapter sets the rate of the one and the least amount of the other.
class UIOverflowView : public HudView {
 public:
  using Button = engine::Ref<engine::Button>;
  using Label = engine::Ref<engine::Label>;
  using Gains = engine::Shared<Internet::Data::ItemAddInfo>;

  engine::Ref<engine::SceneObject> Prefab_RewardItem;    // with a label "Text_Reward_Count"
  engine::Ref<engine::SceneObject> Prefab_OverflowItem;  // with "Img_Icon" and "Text_EarningDes"
  engine::Ref<engine::SceneObject> Effect_Obj;           // the coins that fly
  engine::Ref<UIHelpWindowView> Panel_Help;              // may be absent
  engine::Ref<UIPopWarnView> mWarnView;
  engine::Ref<engine::Transform> Root_Earning, Root_Reward, Root_TargetEffectEnd;
  engine::Ref<engine::Slider> Slider_Energy;
  Button Btn_RecieveTime, Btn_RecieveTimeLock, Btn_RecieveEnergy, Btn_RecieveEnergyLock;
  Button Btn_Help_Time, Btn_Help_Energy, Btn_Back;
  Label Text_Time, Text_EnergyOverflow;

  bool IsTimeLock = false, IsEnergyLock = false;

  // Also opens it.
  void Refresh(const engine::Args& args) override;
  void InitButtonListener();
  void InitTimeRewardList();
  void InitEnergyRewardList();
  // The time reward is locked until the first tick, a second later.
  void InitTimer();
  void TickCallFlushUI(engine::TimeSpan elapsed);
  // Gives the cell's label for the amount.
  Label CreatRewardItem(int id, int count);
  void CreatEarnItem(int ItemId, int earnValue, bool IsEmpty);
  void DoCoinGetEffect();

  void OnClickRecieveTimeReward();
  void OnClickRecieveStaminaReward();
  void ShowRewardPage(Gains info);
  // After the coins' flight.
  void ShowRewardPageNoPop(Gains info);
  void OnClickOpenHelpTime() { OpenHelp("assist_chapter_shichang"); }
  void OnClickOpenHelpEnergy() { OpenHelp("assist_chapter_leijitili"); }
  void OnClickBack();

 protected:
  void OnDisable() override { timer_.Release(); }

 private:
  void ShowRewards();
  void LockTime(bool locked);
  void OpenHelp(const std::string& key);

  std::optional<engine::Vector3> Vector_EffectStart;
  engine::Dictionary<int, Label> MapCountToText;  // by the amount of a minute
  Holdings timer_;

  DESCRIBED(UIOverflowView)
};
