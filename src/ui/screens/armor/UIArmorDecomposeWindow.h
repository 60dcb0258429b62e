#pragma once
#include <set>

#include "ui/screens/armor/ArmorGrid.h"
#include "ui/widgets/upgrade/UpgradeParts.h"

class ArmorIconItemInBag;
class DropDownEx;
class UIRewardView;
struct UIUpdateEvent;

// Breaks spare armors up for material. Two filters choose them, and so does a click.
class UIArmorDecomposeWindow : public ErrorBoxView {
 public:
  using Button = engine::Ref<engine::Button>;
  using Object = engine::Ref<engine::SceneObject>;

  static constexpr int MAX_DECOMPOSE_NUM = 50;
  // The device's preference with the day on which the player is not to be asked again.
  static constexpr std::string_view NO_CONFIRM_KEY = "_decomposeNoConfirm";

  Object parent;  // the bag, to which it returns
  Button btnBack, btnDecompose, btnHelp, btnConfirmCancel, btnConfirmOK;
  engine::Ref<engine::Transform> listArmor;
  engine::Ref<engine::Label> textSelectedNum, textNoSelectPrompt, textNothing;
  engine::Ref<DropDownEx> dropDownGrade, dropDownQuality;
  std::vector<engine::Ref<engine::Sprite>> listQualityFilterMenuImage;  // from green on
  std::vector<std::string> listQualityFilterLabel;
  Object mainNode, gainNode, returnNode, dlgHelp, dlgConfirm;
  engine::Ref<RewardItemInfo> gainInfo, returnInfo;
  engine::Ref<UIRewardView> dlgReward;
  engine::Ref<engine::Toggle> toggleNoConfirm;

  void InitUI(bool bResetDropDown);
  void DoFilterSelect();
  void RefreshSelectedInfo();
  void OnClickArmorItem(engine::Ref<ArmorIconItemInBag> armorItem);
  void DoDecompose();
  void UIUpdateEventHandler(const UIUpdateEvent& e);

 protected:
  void OnWake() override;
  void OnStart() override;

 private:
  // Those that are still in the bag, in the list's order.
  ArmorGrid::Armors Selected() const;
  void RenewList(bool bResetDropDown);  // what was ticked stays so
  void MarkSelected();
  void AskToDecompose();
  void Confirm();
  void GoBack();

  ArmorGrid::Armors spare_;  // in the list's order; not all have a cell yet
  std::set<int64_t> selected_;

  DESCRIBED(UIArmorDecomposeWindow)
};
