#pragma once
#include "framework/core/events/ScreenEvents.h"
#include "ui/framework/screen/HudView.h"
#include "ui/screens/chips/ChipParts.h"

class ChipBagUIView;
class ChipTerminalUIView;

// One chip in full. From the bag it can be installed, and from the terminal changed for another.
class ChipDetailUIView : public HudView {
 public:
  using Anchor = ChipParts::Anchor;
  using Object = ChipParts::Object;

  engine::Ref<ChipTerminalUIView> chipTerminalUIView;
  engine::Ref<ChipBagUIView> chipBagUIView;
  Anchor Root_ShowChip, Panel_ChipProperty, Panel_StarUpEffect;
  engine::Ref<engine::Image> Img_Quality, Img_RankBg;
  Object Prefab_ChipItem;
  Object Prefab_CurEffect, Prefab_UpEffect, Prefab_DownEffect;  // a rank's row, by LockType
  Object Img_Bottom;                                            // says that it is installed already
  engine::Ref<engine::Label> Text_ChipName, Text_ChipRank, Text_Effect;
  engine::Ref<engine::Button> Btn_Install, Btn_Switch;

  ChipParts::Chip CurChip;
  ChipItemShowType showType = ChipItemShowType::None;  // of the cell that was clicked
  ChipSlotType slotType = ChipSlotType::None;

  // Without a chip nothing changes.
  void Show(ChipParts::Chip chip, ChipItemShowType from);
  void Refresh(const engine::Args& args) override { Unpack(args, &ChipDetailUIView::Show); }
  void InitButtonListener();
  void InitChipTotalProperty(Anchor pPanel_ChipProperty, ChipParts::Chip pChipData);
  void InitChipInfo();
  void InitChipEffectPreview();
  // LockType 0 is the chip's own rank, and 1 one that it has yet to reach.
  void CreatEffectDes(Anchor Root_Effect, int LockType, int Rank);
  void OnClickBack();

 private:
  void Install();
  void Switch();

  DESCRIBED(ChipDetailUIView)
};
