#include "ui/widgets/upgrade/UpgradeParts.h"

#include "engine/base/types/Describe.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/text/Label.h"
#include "framework/game/time/TimedCallbacks.h"
#include "ui/framework/screen/HudHelper.h"
#include "ui/framework/tween/ExitObj.h"
#include "ui/widgets/items/PropList.h"
#include "ui/widgets/items/RewardItemInfo.h"

using namespace engine;

void ErrorBoxView::ShowErrMsgDlg(const std::string& strErrMsg) {
  ExtensionMethods::OpenObjClickedClose(errMsgDlg);
  Widgets::SetText(errMsgText, strErrMsg);
  closing_.Release();
  closing_.Keep(GameHelper::Wait(1, {this, [this] { errMsgDlg->SetActive(false); }}));
}

bool ErrorBoxView::Allows(const std::string& refusal) {
  if (!refusal.empty()) ShowErrMsgDlg(refusal);
  return refusal.empty();
}

void ActionLook::Apply(const Ref<Button>& button, bool possible) const {
  const Ref<Sprite> rest = possible ? Off : Disable, pressed = possible ? On : Disable;
  HudHelper::SetSpriteState(button, rest, rest, pressed, pressed, Disable);
}

namespace UpgradeParts {
namespace {

// A holder has nothing but one cost's cell and line.
bool IsHolder(const Transform& parent) {
  return parent.ChildCount() <= 2 && parent.GetComponentsInChildren<RewardItemInfo>(Inactive::Include).size() == 1;
}

// With its holder, which would leave a gap.
void SetShown(const Ref<RewardItemInfo>& cell, bool shown) {
  const Transform& parent = *cell->GetTransform().Parent();
  cell->Owner().SetActive(shown);
  if (IsHolder(parent)) parent.Owner().SetActive(shown);
}

}  // namespace

void HideCost(const Ref<RewardItemInfo>& cell) { SetShown(cell, false); }

bool ShowCost(const Ref<RewardItemInfo>& cell, ItemCost cost) {
  const bool enough = RecordView::Current().ItemCount(cost.ItemId) >= cost.Count;
  SetShown(cell, true);
  cell->SetItem(cost.ItemId, cost.Count, false, false);
  enough ? cell->SetCountDefaultColor() : cell->SetCountNotEnoughColor();
  return enough;
}

bool ShowMaterial(const Ref<Label>& text, const Ref<RewardItemInfo>& cell, ItemCost cost) {
  text->GetTransform().Parent()->Owner().SetActive(cost.ItemId > 0);
  HideCost(cell);
  if (cost.ItemId <= 0) return true;
  text->SetText(Widgets::CostText(RecordView::Current().ItemCount(cost.ItemId), cost.Count, DarkRed));
  return ShowCost(cell, cost);
}

TextRow GainRow(int propType, float value, float gain, std::string_view gainFormat) {
  const PropText text(propType, value);
  return {text.Label, text.Value, "+" + PropText(propType, gain, gainFormat).Value};
}

void FillTextRows(const Ref<Transform>& list, const std::vector<TextRow>& rows) {
  Widgets::FillRows<SceneObject>(list, rows, [](SceneObject& row, const TextRow& texts) {
    for (int i = 0; const std::string& text : texts) {
      SceneObject& cell = row.GetTransform().GetChild(i++).Owner();
      cell.SetActive(!text.empty());
      if (const Ref<Label> label = cell.GetComponent<Label>()) label->SetText(text);
    }
  });
}

}  // namespace UpgradeParts

DESCRIBE(ErrorBoxView) {
  using V = ErrorBoxView;
  type.Inherits<HudView>().Fields<&V::errMsgDlg, &V::errMsgText>().Methods<&V::ShowErrMsgDlg>();
}
