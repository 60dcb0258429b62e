#include "ui/screens/chips/ChipUpgradeUIView.h"

#include "data/design/DataManager.h"
#include "data/design/settings/SettingTables.h"
#include "engine/base/types/Describe.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Toggle.h"
#include "framework/game/extensions/Hierarchy.h"
#include "game/progress/RecordView.h"
#include "game/progress/reddots/StateCodeUpdateSystem.h"
#include "net/game/messages/equipment/BioChipMessages.h"
#include "ui/framework/tween/ExitObj.h"
#include "ui/screens/chips/ChipResultViews.h"
#include "ui/screens/chips/UIChipItem.h"
#include "ui/widgets/popups/UIHelpWindowView.h"

using namespace engine;
using ChipParts::Chip;

void ChipUpgradeUIView::Refresh(const Args& args) {
  HudView::Refresh(args);
  InitChipBag();
  Widgets::SetActive(chipUpgradeResultUIView, false);
  StateCodeUpdate();
  chipUpgradeDetailUIView->Action_RefreshUpgradeFull = On<&ChipUpgradeUIView::RefreshChipUpgradeFullHandler>(this);
}

void ChipUpgradeUIView::InitChipBag() {
  ExtensionMethods::DestroyChildren(Root_ChipBag);
  MapIdToChipItem.Clear();
  for (const auto& [id, chip] : RecordView::Current().Chips()) {
    if (chip) CreatChipItem(chip, ChipParts::WhereInstalled(*chip));
  }
  Widgets::SetActive(Root_NoChip, MapIdToChipItem.empty());
}

void ChipUpgradeUIView::CreatChipItem(Chip chip, ChipSlotType slottype) {
  UIChipItem& cell = UIChipItem::Add(Prefab_ChipItem, Root_ChipBag);
  cell.Owner().SetName(ToString(chip->Code));
  cell.Action_CallBackChipId = On<&ChipUpgradeUIView::SelectChip>(this);
  cell.Toggle_Select->SetGroup(ToggleGroup_Select);
  cell.Show(chip, ChipItemShowType::Upgrade, false, slottype);
  MapIdToChipItem.Set(chip->Id, cell);
}

void ChipUpgradeUIView::SelectChip(int64_t id) {
  const Chip chip = RecordView::Current().Chips().ValueOr(id);
  if (!chip) return;
  RefreshChipUpgradeFullHandler(chip);
  CurSelectId = id;
  MarkChip(id);
}

void ChipUpgradeUIView::MarkChip(int64_t id) const {
  if (const Ref<UIChipItem> cell = MapIdToChipItem.ValueOr(id)) cell->Toggle_Select->SetIsOn(true);
}

void ChipUpgradeUIView::RefreshChipUpgradeFullHandler(Chip chipData) {
  Ref<HudView> shown = chipUpgradeDetailUIView, closed = chipUpgradeFullUIView;
  if (ChipStep::IsAtTop(*chipData)) std::swap(shown, closed);
  ExtensionMethods::ExitObj(closed->Owner());
  shown->RefreshActive({chipData->Id});
}

void ChipUpgradeUIView::ClosePanels() {
  Widgets::SetActive(chipUpgradeDetailUIView, false);
  Widgets::SetActive(chipUpgradeFullUIView, false);
}

void ChipUpgradeUIView::StateCodeUpdate() { StateCodeUpdateSystem::UpdateChipUpgradeable(); }

void ChipUpgradeUIView::OpenHelpWindow() {
  const auto help = Vantrel::Data::LocalData().LocalizationConfig->GetInfo("assist_biochips_shenxing");
  helpWindowView->Show(help->MainHeading, UIHelpWindowType::Single, help->Content, false);
}

DESCRIBE(ChipUpgradeUIView) {
  using V = ChipUpgradeUIView;
  type.Inherits<HudView>()
      .Fields<&V::Prefab_ChipItem, &V::Root_NoChip, &V::Root_ChipBag, &V::ToggleGroup_Select, &V::Btn_Help,
              &V::helpWindowView, &V::chipUpgradeDetailUIView, &V::chipUpgradeFullUIView, &V::chipUpgradeResultUIView>()
      .State<&V::CurSelectId, &V::MapIdToChipItem>()
      .Methods<&V::InitChipBag, &V::SelectChip, &V::OpenHelpWindow>();
}
