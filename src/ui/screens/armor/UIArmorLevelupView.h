#pragma once
#include "battle/core/EquipEnums.h"
#include "ui/widgets/upgrade/SlotUpgradeView.h"

class ArmorItem;
class ArmorReformProgress;
class DlgArmorTuningConfirm;
class UpItemAmountArea;
struct UIUpdateEvent;
namespace Internet::Data {
struct ArmorTuningProp;
}

// The page on which the four worn armors are improved: their slots' levels, reform, and tuning. Its ArmorLevelupActor
// chooses the armor and sends the requests.
class UIArmorLevelupView : public SlotUpgradeView {
 public:
  using Armor = Internet::Data::Armor;

  std::vector<engine::Ref<ArmorItem>> UIArmorItemArray;  // from left to right
  Button btnReform, btnTuning, btnBottomReform, btnBottomTuning, btnHelpReform, btnHelpTuning;
  Object reformNode, tuningNode, helpDlgReform, helpDlgTuning, reformEffect;
  engine::Ref<engine::Image> armorPicture, imageEvaluateBg, redDotReform;
  std::vector<Sprite> spEvaluateBgs;  // by quality
  Label armorName, textReformItemCondition, textTuningItemCondition;
  engine::Ref<engine::Transform> reformMainPropList, reformSubPropList;  // name, value, gain
  engine::Ref<engine::Transform> tuningPropList;                         // name, value
  engine::Ref<ArmorReformProgress> reformProgress;
  Sprite spLevelUpOn, spLevelUpOff, spLevelUpDisable;
  Sprite spReformOn, spReformOff, spReformDisable;
  Sprite spTuningOn, spTuningOff, spTuningDisable;
  engine::Ref<RewardItemInfo> levelupCoin, levelupMaterial, reformMaterial, tuningMaterial;
  engine::Ref<DlgArmorTuningConfirm> dlgTuningConfirm;
  engine::Ref<UpItemAmountArea> upItemArea;
  // Hears which armor the player wants to see.
  engine::Callback<engine::Ref<UIArmorLevelupView>, int64_t> ArmorItemClickHandler;

  // The hub calls it, and the view does not call it again when it starts.
  void Init() override;

  void ShowArmorPicture(int64_t armorId);
  void RefreshArmorItems();
  void SelectArmorItemAndRefreshUI(int64_t armorId);
  void SelectArmorItem(int64_t armorId);
  void RefreshUI();
  int64_t GetCurrentArmorId() const { return _currentArmorId; }
  PartType GetCurrentArmorType() const;
  void ShiftLeft() { Shift(-1); }
  void ShiftRight() { Shift(1); }

  void SwitchTab(Object page, Button tab);
  // To where something can be done, the level first.
  void AutoSwitchTab();
  void RefreshLeftRightButton();
  void RefreshArmorItemsReddot();
  void CheckBottomBtnReddot();
  void RefreshUpItemArea();
  // That of the current armor, if its answer came while the page was hidden or showed another one.
  void ShowUnseenTuning();

  // Each shows the refusal when there is one.
  bool CheckDoReform() { return Allows(_checkReformErrMsg); }
  bool CheckDoTuning() { return Allows(_checkTuningErrMsg); }
  void EnableUpgradeButton(bool isEnable);
  void UIUpdateEventHandler(const UIUpdateEvent& e);

  // UIArmorLevelupViewPanels.cpp
  void ShowArmorItemInfo(int64_t armorId);
  void CheckLevelUpCondition();
  void CheckReformCondition();
  void CheckTuningCondition();
  void SwitchReformButtonSprite(bool isEnable);
  void SwitchTuningButtonSprite(bool isEnable);

 protected:
  void OnStart() override;
  void CheckCosts() override;

 private:
  // None when the bag lacks it.
  static engine::Shared<Armor> ArmorOf(int64_t armorId);
  engine::Ref<ArmorItem> GetArmorItem(int64_t armorId) const;
  bool AllowsTuningOf(int64_t armorId);
  void OnCellClicked(PartType part);
  // The next worn armor to that side, past empty slots; 0 for none.
  int64_t Neighbour(int step) const;
  void Shift(int step);
  void ShowReform(const Armor& armor);

  int64_t _currentArmorId = 0;
  engine::Ref<ArmorItem> _currentArmorItem;
  Object _currentTabNode;
  Button _currentTabButton;
  std::string _checkReformErrMsg, _checkTuningErrMsg;
  engine::Shared<Internet::Data::ArmorTuningProp> unseenTuning_;

  DESCRIBED(UIArmorLevelupView)
};
