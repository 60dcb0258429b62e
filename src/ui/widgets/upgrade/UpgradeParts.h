#pragma once
// What the upgrade screens and their dialogs have in common.
#include "game/progress/equipment/UpgradeRules.h"
#include "ui/framework/screen/HudView.h"

class RewardItemInfo;

// The base of views that show a refusal in a toast of their own.
class ErrorBoxView : public HudView {
 public:
  engine::Ref<engine::SceneObject> errMsgDlg;
  engine::Ref<engine::Label> errMsgText;

  // Until a click on it, or a second after the last message.
  void ShowErrMsgDlg(const std::string& strErrMsg);
  // True when there is no refusal; else it is shown.
  bool Allows(const std::string& refusal);

 private:
  Holdings closing_;

  DESCRIBED(ErrorBoxView)
};

// The pictures of an action's button, which takes clicks whether or not the action is possible.
struct ActionLook {
  engine::Ref<engine::Sprite> On, Off, Disable;

  void Apply(const engine::Ref<engine::Button>& button, bool possible) const;
};

namespace UpgradeParts {

using TextRow = std::vector<std::string>;

// The two reds of the screens: of gold and level-up materials, and of all else.
inline constexpr std::string_view BrightRed = "#FF0000", DarkRed = "#DC2525";

// Shows the cell with that cost, and tells whether the player has enough.
bool ShowCost(const engine::Ref<RewardItemInfo>& cell, ItemCost cost);
void HideCost(const engine::Ref<RewardItemInfo>& cell);
// A material's line, which is the label's parent, and its cell; both are hidden for a cost without an item. False when
// the player has too little.
bool ShowMaterial(const engine::Ref<engine::Label>& text, const engine::Ref<RewardItemInfo>& cell, ItemCost cost);

// A property's name, its value and "+gain". A percent property's gain has two decimals whatever the format says.
TextRow GainRow(int propType, float value, float gain, std::string_view gainFormat = "0.#");
// A copy of the list's first child for each row, whose texts go to its children in order. An empty one hides its child.
void FillTextRows(const engine::Ref<engine::Transform>& list, const std::vector<TextRow>& rows);

}  // namespace UpgradeParts
