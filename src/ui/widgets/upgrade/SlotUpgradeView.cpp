#include "ui/widgets/upgrade/SlotUpgradeView.h"

#include "data/design/DataManager.h"
#include "data/design/equipment/WeaponTables.h"
#include "engine/base/types/Describe.h"
#include "engine/render/textures/Sprite.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"
#include "framework/core/events/ConnectionEvents.h"
#include "framework/core/events/NetworkEvent.h"
#include "net/game/messages/player/PlayerMessages.h"
#include "ui/framework/tween/ExitObj.h"
#include "ui/widgets/items/ItemDetailWindow.h"
#include "ui/widgets/items/PropList.h"
#include "ui/widgets/items/RewardItemInfo.h"
#include "ui/widgets/upgrade/UpgradeEffects.h"

using namespace engine;
using namespace UpgradeParts;
using Internet::Data::EQUIP_TYPE;
using Widgets::SetActive;
using Widgets::SetText;

namespace {

int LevelCap() { return 2 * RecordView::Current().Level(); }
int LastLevel() { return static_cast<int>(Vantrel::Data::LocalData().WeaponUpConfig->Count()); }

// A price has gold first, and a material only at a breakthrough.
bool IsBreakthrough(const std::optional<UpgradePrice>& price) { return price && price->Items.size() > 1; }

std::string HeldAgainst(ItemCost cost) {
  return Widgets::CostText(RecordView::Current().ItemCount(cost.ItemId), cost.Count, BrightRed);
}

}  // namespace

void SlotUpgradeView::OnStart() {
  ErrorBoxView::OnStart();
  wired_.Listen<UpdateNetBagInfoEvent>([this](const UpdateNetBagInfoEvent&) {
    if (IsActiveAndEnabled()) CheckCosts();
  });
  OpenOnClick(btnHelpLevelUp, helpDlgLevelUp);
}

void SlotUpgradeView::OpenOnClick(const Button& button, const Object& popup) {
  wired_.OnClick(button, [popup] { ExtensionMethods::OpenObjClickedClose(popup); });
}

void SlotUpgradeView::ExplainOnClick(const Ref<RewardItemInfo>& cell) {
  const auto explain = [this](Ref<RewardItemInfo>, RewardItemClickData item) {
    ExtensionMethods::OpenObjClickedClose(itemDetail->Owner());
    itemDetail->UpdateItem(item.itemCode);
  };
  if (Widgets::IsSet(cell)) cell->clickHandler.Add({this, explain});
}

void SlotUpgradeView::ShowTab(const Object& page, const Button& tab, bool shown) {
  page->SetActive(shown);
  tab->SetChosen(shown);
}

void SlotUpgradeView::ShowSlot(EQUIP_TYPE slot, const UpgradeRules::Props& mainProps, float effectiveness,
                               std::string_view gainFormat) {
  const RecordView::SlotLevels levels = PropList::LevelsOf(slot);
  shownCE_ = effectiveness;
  SetText(textCE, Format("{0:F0}", effectiveness));
  SetText(levelText, Format("Lv:{0}", levels.Level));
  SetText(textLevelLimit, Format("等级：{0}/{1}", levels.Level, std::min(LevelCap(), LastLevel())));
  SetText(textCurrentLevel, Format("等级{0}", levels.Level));

  const std::optional<UpgradePrice> price = UpgradeRules::Current().SlotPrice(slot);
  const bool breaksThrough = IsBreakthrough(price);
  SetText(textNextLevel, price ? ToString(levels.Level + 1) : "");
  SetActive(imageLevelUpto, price.has_value());
  std::vector<TextRow> rows;
  for (const auto& prop : mainProps) {
    const float gain = prop->UpgradeValue + (breaksThrough ? prop->BreakthroughValue : 0);
    rows.push_back(GainRow(prop->PropType, PropList::ValueAt(*prop, levels), gain, gainFormat));
    if (!price) rows.back().back().clear();
  }
  FillTextRows(propList, rows);
}

void SlotUpgradeView::CheckSlot(EQUIP_TYPE slot, const ActionLook& plainLook, const Ref<RewardItemInfo>& coin,
                                const Ref<RewardItemInfo>& material) {
  const std::optional<UpgradePrice> price = UpgradeRules::Current().SlotPrice(slot);
  std::string& refusal = _checkLevelUpErrMsg;
  refusal.clear();
  _isLevelupBreak = IsBreakthrough(price);
  HideCost(coin);
  HideCost(material);
  if (price) {
    if (!ShowCost(coin, price->Items.front())) refusal = "金币不足";
    if (_isLevelupBreak && !ShowCost(material, price->Items.back())) refusal = "突破材料不足";
    ShowLevelUpConditionText(_isLevelupBreak ? 2 : 1, HeldAgainst(price->Items.front()),
                             HeldAgainst(price->Items.back()));
  }
  if (!price || PropList::LevelsOf(slot).Level >= LevelCap()) {
    refusal = price ? "槽位等级不能超过角色等级的2倍" : "槽位等级已满级";
    ShowPromptText(refusal);
  }
  const ActionLook look = _isLevelupBreak ? ActionLook{spBreakOn, spBreakOff, spBreakDisable} : plainLook;
  look.Apply(btnLevelUp, refusal.empty());
  SetText(textLevelUp, _isLevelupBreak ? "突破" : "升级");
}

void SlotUpgradeView::RequestLevelUp(EQUIP_TYPE slot) {
  if (!CheckDoLevelUp()) return;
  NetworkEvent request(NetworkEventType::UpgradeSlot);
  request.part = static_cast<PartType>(slot);
  request.boolParam1 = _isLevelupBreak;
  EventManager::QueueEvent(std::move(request));
}

void SlotUpgradeView::ShowPromptText(const std::string& promptText) {
  if (!promptText.empty()) SetText(textPrompt, promptText);
  SetActive(textPrompt, true);
  ShowLevelUpConditionText(0, "", "");
}

void SlotUpgradeView::ShowLevelUpConditionText(int type, const std::string& coinConditionText,
                                               const std::string& itemConditionText) {
  SetActive(nodeCoinCondition, type >= 1);
  SetActive(nodeItemCondition, type >= 2);
  if (type < 1) return;
  SetActive(textPrompt, false);
  SetText(textCoinCondition, coinConditionText);
  SetText(textItemCondition, itemConditionText);
}

void SlotUpgradeView::ShowGain(float effectiveness) {
  const float gain = effectiveness - shownCE_;
  if (gain >= 0.5f) PropUpEffect::Show(propUpEffectPrefab, propUpEffectNode, shownCE_, gain);
}

DESCRIBE(SlotUpgradeView) {
  using V = SlotUpgradeView;
  type.Inherits<ErrorBoxView>()
      .Fields<&V::btnBack, &V::btnShiftLeft, &V::btnShiftRight, &V::btnLevelUp, &V::btnBottomLevelUp,
              &V::btnHelpLevelUp, &V::levelUpNode, &V::helpDlgLevelUp, &V::redDotLevelUp, &V::levelText, &V::textCE,
              &V::textLevelLimit, &V::textCurrentLevel, &V::imageLevelUpto, &V::textNextLevel, &V::propList>()
      .Fields<&V::nodePrompt, &V::nodeCoinCondition, &V::nodeItemCondition, &V::textPrompt, &V::textCoinCondition,
              &V::textItemCondition, &V::textLevelUp, &V::spBreakOn, &V::spBreakOff, &V::spBreakDisable,
              &V::propUpEffectNode, &V::propUpEffectPrefab, &V::levelUpEffect, &V::itemDetail>()
      .Methods<&V::CheckDoLevelUp, &V::ShowPromptText, &V::ShowLevelUpConditionText>();
}
