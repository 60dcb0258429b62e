#pragma once
#include "ui/widgets/upgrade/SlotUpgradeView.h"

class WeaponStarTextItem;
struct UIUpdateEvent;

// The page on which the weapon slot gains levels and a weapon stars. Its WeaponLevelupActor chooses the weapon and
// sends the requests.
class UIWeaponLevelupView : public SlotUpgradeView {
 public:
  Button btnStarUp, btnBottomStarUp, btnHelpStarUp, btnDetail;
  Object starUpNode, helpDlgStarUp, starDetailDlg, starUpSuccessDlg;
  Label weaponName;
  Sprite spUpgradeOn, spUpgradeOff, spUpgradeDisable;
  Sprite spStarUpOn, spStarUpOff, spStarUpDisable;
  engine::Ref<RewardItemInfo> itemInfoCoin, itemInfoMaterial;
  engine::Ref<WeaponStarTextItem> starTextNow, starTextNext;
  engine::Ref<engine::Image> imageStarUpto, redDocStarUp;
  engine::Ref<engine::Transform> starProgress;   // of StarProgressItem
  engine::Ref<engine::Transform> propListStar;   // name, value, gain
  engine::Ref<engine::Transform> skillListStar;  // type, level, next level
  Object starUpReqLevelNode;
  Object starUpReqMaterialNode;  // its child 2 is hidden at the last star
  Label starUpReqLevelText, starUpReqMaterialText;
  engine::Ref<engine::Image> starUpReqMaterialIconFrame, starUpReqMaterialIcon;

  void SetCurrentWeaponDataAndRefreshUI(int64_t weaponId);
  void RefreshUI();
  // Shows the refusal when there is one, and else remembers the weapon as it is for the result's dialog.
  bool CheckDoStarUp();
  void AutoSwitchTab();
  void SwitchToLevelUp() { Switch(false); }
  void SwitchToStarUp() { Switch(true); }
  void EnableLevelupButton(bool isEnable);

 protected:
  void OnEnable() override;
  void OnStart() override;
  void CheckCosts() override;

 private:
  using Weapon = Internet::Data::Weapon;

  const Weapon& Current() const;
  void Switch(bool toStars);
  void ShowWeaponInfo(const Weapon& weapon);
  void ShowNextStar(const Weapon& weapon, const UpgradeRules::StarRow& next);
  void CheckLevelUpCondition();
  void CheckStarUpCondition(const Weapon& weapon, const UpgradeRules::StarRow& next);
  bool ShowStarMaterial(const Weapon& weapon, const UpgradeRules::StarRow& next);
  void CheckBottomBtnRedDot();
  void OpenStarDetails();
  void UIUpdateEventHandler(const UIUpdateEvent& e);

  int64_t _currentWeaponId = 0;
  std::map<int64_t, engine::Shared<Weapon>> before_;  // the weapons whose next star was asked for
  std::string _checkStarUpErrMsg;

  DESCRIBED(UIWeaponLevelupView)
};
