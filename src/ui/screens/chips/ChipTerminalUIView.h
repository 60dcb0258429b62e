#pragma once
#include "ui/framework/screen/HudView.h"
#include "ui/screens/chips/ChipParts.h"

class UIChipItem;
class UIHelpWindowView;
class UIPopWarnView;

// The five main slots, and what their chips add up to.
class ChipTerminalUIView : public HudView {
 public:
  using Anchor = ChipParts::Anchor;
  using Chip = ChipParts::Chip;
  using Object = ChipParts::Object;

  std::vector<Anchor> Root_MainChip_List;  // by slot
  engine::Ref<UIPopWarnView> PopView;
  engine::Ref<UIHelpWindowView> helpWindowView;
  Anchor Root_EffectUp, Panel_ChipProperty, Root_ChipEffectDes;
  Object propUpEffectPrefab, Prefab_ChipDes, Prefab_ChipItem;
  engine::Ref<engine::Button> Btn_Help, Btn_Back;  // the controller wires them
  engine::Ref<engine::Label> Text_ChipTotalRank;
  Object Root_NoEffect;

  int mSlotIndex = 1;           // where the next chip goes
  float curCE = 0, lastCE = 0;  // of the last two refreshes
  std::vector<Chip> TerminalChipSlotDatas;

  void Refresh(const engine::Args& args) override;
  void InitChipToTerminalSlot(Anchor pRoot_MainChip, int pIndex, int64_t pChipId);
  void InitChipTotalProperty(Anchor pPanel_ChipProperty, const std::vector<Chip>& pChipData);
  void InitChipTotalEffect(const std::vector<Chip>& pChipData);
  void InitChipEffect(Object effect, Chip pChipData);
  void StateCodeUpdate() override;
  void OpenHelpWindow();
  // The gain label, when the last refresh has raised the combat effectiveness.
  void PopRankUp();

 private:
  void ShowInstalled(UIChipItem& cell, int slot, const Chip& chip);
  void ShowEmpty(UIChipItem& cell, int slot);
  void ShowLocked(UIChipItem& cell, int slot);

  DESCRIBED(ChipTerminalUIView)
};

// All the player's chips, to pick one for the terminal.
class ChipBagUIView : public HudView {
 public:
  ChipParts::Object Text_Empty, Prefab_ChipItem;
  ChipParts::Anchor Root_ChipItem;

  void Refresh(const engine::Args& args) override;
  void InitChipToBag(ChipParts::Anchor pRoot_ChipBag, ChipParts::Chip pChipData, ChipSlotType slotType);
  void OnClickBack();

  DESCRIBED(ChipBagUIView)
};
