#pragma once
#include "ui/widgets/upgrade/UpgradeParts.h"

class ItemDetailWindow;

// The base of the weapon's and the armors' upgrade page, with the tab that they share: the level of the piece's slot.
class SlotUpgradeView : public ErrorBoxView {
 public:
  using Button = engine::Ref<engine::Button>;
  using Label = engine::Ref<engine::Label>;
  using Object = engine::Ref<engine::SceneObject>;
  using Sprite = engine::Ref<engine::Sprite>;

  Button btnBack;                                  // the hub wires this one,
  Button btnShiftLeft, btnShiftRight, btnLevelUp;  // and the page's actor these
  Button btnBottomLevelUp, btnHelpLevelUp;
  Object levelUpNode, helpDlgLevelUp;
  engine::Ref<engine::Image> redDotLevelUp, imageLevelUpto;  // the latter leads to the next level
  Label levelText, textCE, textLevelLimit, textCurrentLevel, textNextLevel;
  engine::Ref<engine::Transform> propList;  // name, value, gain
  Object nodePrompt, nodeCoinCondition, nodeItemCondition;
  Label textPrompt, textCoinCondition, textItemCondition;
  Label textLevelUp;  // on its button
  Sprite spBreakOn, spBreakOff, spBreakDisable;
  Object propUpEffectNode, propUpEffectPrefab, levelUpEffect;
  engine::Ref<ItemDetailWindow> itemDetail;

  // Shows the refusal when there is one.
  bool CheckDoLevelUp() { return Allows(_checkLevelUpErrMsg); }
  // Asks the server, unless the check refuses.
  void RequestLevelUp(Internet::Data::EQUIP_TYPE slot);
  // In the place of the costs.
  void ShowPromptText(const std::string& promptText);
  // 0 shows neither line, 1 the gold, 2 the material too.
  void ShowLevelUpConditionText(int type, const std::string& coinConditionText, const std::string& itemConditionText);

 protected:
  void OnStart() override;
  // Whether each step can be paid. The bag may change at any time, also after the answer to what it paid for.
  virtual void CheckCosts() = 0;

  void OpenOnClick(const Button& button, const Object& popup);
  void ExplainOnClick(const engine::Ref<RewardItemInfo>& cell);
  void ShowTab(const Object& page, const Button& tab, bool shown);
  void ShowSlot(Internet::Data::EQUIP_TYPE slot, const UpgradeRules::Props& mainProps, float effectiveness,
                std::string_view gainFormat);
  void CheckSlot(Internet::Data::EQUIP_TYPE slot, const ActionLook& plainLook, const engine::Ref<RewardItemInfo>& coin,
                 const engine::Ref<RewardItemInfo>& material);
  // Against the value that was shown last, so before the page is redrawn.
  void ShowGain(float effectiveness);

  std::string _checkLevelUpErrMsg;  // empty when the step may be asked for
  bool _isLevelupBreak = false;
  float shownCE_ = 0;

  DESCRIBED(SlotUpgradeView)
};
