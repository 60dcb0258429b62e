#include "ui/screens/armor/UIArmorLevelupView.h"

#include "data/helpers/TableLookups.h"
#include "engine/base/types/Describe.h"
#include "engine/render/textures/Sprite.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"
#include "framework/core/events/UIUpdateEvent.h"
#include "framework/game/effects/EffectOperations.h"
#include "game/progress/equipment/ArmorQueries.h"
#include "game/progress/equipment/EquippedQueries.h"
#include "game/progress/properties/CombatEffectiveness.h"
#include "net/game/messages/equipment/ArmorMessages.h"
#include "ui/widgets/armor/ArmorCells.h"
#include "ui/widgets/items/RewardItemInfo.h"
#include "ui/widgets/upgrade/DlgArmorTuningConfirm.h"
#include "ui/widgets/upgrade/UpItemAmountArea.h"

using namespace engine;
using namespace GameDataHelper;
using Internet::Data::EQUIP_TYPE;
using Internet::Data::QUALITY;
using Widgets::SetActive;

namespace {

constexpr int Gold = 1, BreakthroughMaterial = 122001, TuningMaterial = 222001;

bool CanUpgradeSlot(PartType part) { return CanArmorSlotUpgrade(static_cast<EQUIP_TYPE>(part)); }

}  // namespace

void UIArmorLevelupView::Init() {
  if (_currentTabNode) return;
  for (const Ref<ArmorItem>& cell : UIArmorItemArray) {
    wired_.OnClick(cell->btnClick, [this, cell] { OnCellClicked(cell->part); });
  }
  ShowTab(_currentTabNode = levelUpNode, _currentTabButton = btnBottomLevelUp, true);
}

void UIArmorLevelupView::OnStart() {
  SlotUpgradeView::OnStart();
  wired_.Listen(On<&UIArmorLevelupView::UIUpdateEventHandler>(this));
  OpenOnClick(btnHelpReform, helpDlgReform);
  OpenOnClick(btnHelpTuning, helpDlgTuning);
  wired_.OnClick(btnBottomLevelUp, [this] { SwitchTab(levelUpNode, btnBottomLevelUp); });
  wired_.OnClick(btnBottomReform, [this] { SwitchTab(reformNode, btnBottomReform); });
  wired_.OnClick(btnBottomTuning, [this] {
    if (AllowsTuningOf(_currentArmorId)) SwitchTab(tuningNode, btnBottomTuning);
  });
  for (const auto* cell : {&levelupCoin, &levelupMaterial, &reformMaterial, &tuningMaterial}) ExplainOnClick(*cell);
}

Shared<Internet::Data::Armor> UIArmorLevelupView::ArmorOf(int64_t armorId) {
  return RecordView::Current().Armors().ValueOr(armorId);
}

bool UIArmorLevelupView::AllowsTuningOf(int64_t armorId) {
  const Shared<Armor> armor = ArmorOf(armorId);
  return Allows(armor && armor->Quality <= QUALITY::GREEN ? "防具品质过低无法进行调校" : "");
}

void UIArmorLevelupView::OnCellClicked(PartType part) {
  const int64_t id = GetEquippedEquipIdByType(part);
  if (!ArmorOf(id)) return;  // the slot is empty
  if (_currentTabNode != tuningNode || AllowsTuningOf(id)) ArmorItemClickHandler(this, id);
}

int64_t UIArmorLevelupView::Neighbour(int step) const {
  const auto& cells = UIArmorItemArray;
  const auto current = std::ranges::find(cells, _currentArmorItem);
  if (current == cells.end()) return 0;
  for (ptrdiff_t at = current - cells.begin() + step; at >= 0 && at < std::ssize(cells); at += step) {
    const int64_t id = GetEquippedEquipIdByType(cells[at]->part);
    if (ArmorOf(id)) return id;
  }
  return 0;
}

void UIArmorLevelupView::Shift(int step) {
  if (const int64_t next = Neighbour(step)) ArmorItemClickHandler(this, next);
}

void UIArmorLevelupView::ShowArmorPicture(int64_t armorId) {
  Widgets::SetSprite(armorPicture, GameUIHelper::GetArmorIconBig(armorId));
}

void UIArmorLevelupView::RefreshArmorItems() {
  for (const Ref<ArmorItem>& cell : UIArmorItemArray) cell->UpdateEquippedArmorItem(cell->part);
}

Ref<ArmorItem> UIArmorLevelupView::GetArmorItem(int64_t armorId) const {
  const PartType part = EquipSystem::Instance().GetEquipResData(armorId).part;
  const auto cell = std::ranges::find(UIArmorItemArray, part, [](const Ref<ArmorItem>& item) { return item->part; });
  return cell != UIArmorItemArray.end() ? *cell : nullptr;
}

void UIArmorLevelupView::SelectArmorItemAndRefreshUI(int64_t armorId) {
  SelectArmorItem(armorId);
  RefreshUI();
}

void UIArmorLevelupView::SelectArmorItem(int64_t armorId) {
  const Ref<ArmorItem> cell = GetArmorItem(armorId);
  if (!cell) return;
  if (_currentArmorItem && _currentArmorItem != cell) _currentArmorItem->Unselect();
  cell->Select();
  _currentArmorItem = cell;
  _currentArmorId = armorId;
}

PartType UIArmorLevelupView::GetCurrentArmorType() const {
  return _currentArmorItem ? _currentArmorItem->part : PartType::None;
}

void UIArmorLevelupView::RefreshUI() {
  RefreshLeftRightButton();
  RefreshArmorItems();
  ShowArmorItemInfo(_currentArmorId);
  CheckCosts();
}

void UIArmorLevelupView::CheckCosts() {
  RefreshArmorItemsReddot();
  CheckLevelUpCondition();
  CheckReformCondition();
  CheckTuningCondition();
  CheckBottomBtnReddot();
}

void UIArmorLevelupView::SwitchTab(Object page, Button tab) {
  if (_currentTabNode) ShowTab(_currentTabNode, _currentTabButton, false);
  ShowTab(_currentTabNode = page, _currentTabButton = tab, true);
  RefreshArmorItemsReddot();
  RefreshUpItemArea();
}

void UIArmorLevelupView::AutoSwitchTab() {
  const bool reforms = CanArmorReform(_currentArmorId) && !CanUpgradeSlot(GetCurrentArmorType());
  SwitchTab(reforms ? reformNode : levelUpNode, reforms ? btnBottomReform : btnBottomLevelUp);
}

void UIArmorLevelupView::RefreshLeftRightButton() {
  SetActive(btnShiftLeft, Neighbour(-1) != 0);
  SetActive(btnShiftRight, Neighbour(1) != 0);
}

void UIArmorLevelupView::RefreshArmorItemsReddot() {
  for (const Ref<ArmorItem>& cell : UIArmorItemArray) {
    cell->ShowReddot(_currentTabNode == levelUpNode ? CanUpgradeSlot(cell->part)
                                                    : _currentTabNode == reformNode && CanArmorReform(cell->Id));
  }
}

void UIArmorLevelupView::CheckBottomBtnReddot() {
  bool upgrade = false, reform = false;
  for (const auto& [part, id] : EquipSystem::Instance().CurrentEquipped) {
    if (part == PartType::Weapon) continue;
    upgrade |= CanUpgradeSlot(part);
    reform |= CanArmorReform(id);
  }
  SetActive(redDotLevelUp, upgrade);
  SetActive(redDotReform, reform);
}

void UIArmorLevelupView::RefreshUpItemArea() {
  upItemArea->SetItems(_currentTabNode == levelUpNode ? std::vector{Gold, BreakthroughMaterial}
                                                      : std::vector{TuningMaterial});
}

void UIArmorLevelupView::ShowUnseenTuning() {
  if (!unseenTuning_ || unseenTuning_->Id != _currentArmorId) return;
  SetActive(dlgTuningConfirm, true);
  dlgTuningConfirm->UpdateData(*std::exchange(unseenTuning_, nullptr));
}

void UIArmorLevelupView::EnableUpgradeButton(bool isEnable) { btnLevelUp->SetInteractable(isEnable); }

void UIArmorLevelupView::UIUpdateEventHandler(const UIUpdateEvent& e) {
  using enum UIEventType;
  const bool improves = e.type == OnUpgradeSlot || e.type == OnArmorReform || e.type == OnArmorTuningConfirm;
  // The server keeps a tuning until the next one or a reform.
  if (e.errCode == 0 && (e.type == OnArmorTuning || e.type == OnArmorReform)) unseenTuning_ = e.armorTuningProp;
  if (!IsActiveAndEnabled() || (!improves && e.type != OnArmorTuning)) return;
  if (e.type == OnArmorTuning && e.errCode != 0) dlgTuningConfirm->EndRolling(e.errCode);
  if (e.errCode != 0) return ShowErrMsgDlg(e.errMsg);

  if (const Shared<Armor> armor = ArmorOf(_currentArmorId); armor && improves) ShowGain(CalcArmorCE(*armor));
  if (e.type == OnUpgradeSlot) ExtensionMethods::StartAllEffect(levelUpEffect);
  if (e.type == OnArmorReform) ExtensionMethods::StartAllEffect(reformEffect);
  RefreshUI();
  if (e.type == OnArmorTuningConfirm) SetActive(dlgTuningConfirm, false);
  if (e.type == OnArmorTuning) {
    if (e.armorTuningProp->Id != _currentArmorId) ArmorItemClickHandler(this, e.armorTuningProp->Id);
    ShowUnseenTuning();
  }
}

DESCRIBE(UIArmorLevelupView) {
  using V = UIArmorLevelupView;
  type.Inherits<SlotUpgradeView>()
      .Fields<&V::UIArmorItemArray, &V::btnReform, &V::btnTuning, &V::btnBottomReform, &V::btnBottomTuning,
              &V::btnHelpReform, &V::btnHelpTuning, &V::reformNode, &V::tuningNode, &V::helpDlgReform,
              &V::helpDlgTuning, &V::reformEffect, &V::armorPicture, &V::imageEvaluateBg, &V::redDotReform,
              &V::spEvaluateBgs, &V::armorName, &V::textReformItemCondition, &V::textTuningItemCondition>()
      .Fields<&V::reformMainPropList, &V::reformSubPropList, &V::tuningPropList, &V::reformProgress, &V::spLevelUpOn,
              &V::spLevelUpOff, &V::spLevelUpDisable, &V::spReformOn, &V::spReformOff, &V::spReformDisable,
              &V::spTuningOn, &V::spTuningOff, &V::spTuningDisable, &V::levelupCoin, &V::levelupMaterial,
              &V::reformMaterial, &V::tuningMaterial, &V::dlgTuningConfirm, &V::upItemArea>()
      .Methods<&V::ShowArmorPicture, &V::RefreshArmorItems, &V::SelectArmorItemAndRefreshUI, &V::SelectArmorItem,
               &V::RefreshUI, &V::GetCurrentArmorId, &V::GetCurrentArmorType, &V::ShiftLeft, &V::ShiftRight,
               &V::SwitchTab, &V::AutoSwitchTab, &V::CheckDoReform, &V::CheckDoTuning, &V::EnableUpgradeButton>();
}
