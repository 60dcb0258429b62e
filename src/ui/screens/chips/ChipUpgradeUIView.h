#pragma once
#include "engine/base/Dictionary.h"
#include "ui/screens/chips/ChipUpgradePanels.h"

namespace engine {
class ToggleGroup;
}
class UIChipItem;
class UIHelpWindowView;

// The upgrade page: all the player's chips, and a panel for the one that is selected.
class ChipUpgradeUIView : public HudView {
 public:
  ChipParts::Object Prefab_ChipItem, Root_NoChip;
  ChipParts::Anchor Root_ChipBag;
  engine::Ref<engine::ToggleGroup> ToggleGroup_Select;
  engine::Ref<engine::Button> Btn_Help;  // the controller wires it
  engine::Ref<UIHelpWindowView> helpWindowView;
  engine::Ref<ChipUpgradeDetailUIView> chipUpgradeDetailUIView;
  engine::Ref<ChipUpgradeFullUIView> chipUpgradeFullUIView;
  engine::Ref<ChipUpgradeResultUIView> chipUpgradeResultUIView;

  int64_t CurSelectId = BagChipView::NoChip;  // it outlives a refresh, but the cell's mark does not
  engine::Dictionary<int64_t, engine::Ref<UIChipItem>> MapIdToChipItem;

  void Refresh(const engine::Args& args) override;
  void InitChipBag();
  void CreatChipItem(ChipParts::Chip chip, ChipSlotType slottype);
  // An id that the bag lacks does nothing.
  void SelectChip(int64_t id);
  void MarkChip(int64_t id) const;
  // Shows the panel that suits the chip.
  void RefreshChipUpgradeFullHandler(ChipParts::Chip chipData);
  void ClosePanels();
  void StateCodeUpdate() override;
  void OpenHelpWindow();

  DESCRIBED(ChipUpgradeUIView)
};
