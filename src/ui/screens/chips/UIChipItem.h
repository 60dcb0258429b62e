#pragma once
#include "framework/core/events/ScreenEvents.h"
#include "ui/framework/screen/HudView.h"
#include "ui/screens/chips/ChipParts.h"

class IRedDotNotification;
class RedPointNode;

// The one cell of a chip. Its show type decides what it shows and what a click does. A cell is filled once: pages make
// new ones.
class UIChipItem : public HudView {
 public:
  using Chip = ChipParts::Chip;
  using Object = ChipParts::Object;

  engine::Ref<engine::Toggle> Toggle_Select;
  Object RedDot, Prefab_ChipStar, Prefab_ChipStarVfx;
  engine::Ref<engine::Transform> Root_Effect, Root_Fill, Root_Lock, Root_Empty, Root_Star;
  engine::Ref<engine::Label> Text_Name;
  engine::Ref<engine::Image> Img_RankBg, Img_StarBg, Img_Icon, Img_Type;
  engine::Ref<engine::Button> Btn_ClickChip;
  std::vector<Object> MapQuailtyEffect;  // of a draw, from blue on

  engine::Callback<int> Action_SelectCall;          // a click on the terminal, with the slot
  engine::Callback<int64_t> Action_CallBackChipId;  // a click in the upgrade page's list

  Chip chipData;  // none in an empty or locked slot
  ChipItemShowType chipItemSlot = ChipItemShowType::None;
  bool IsBagItem = false;  // shows its name and where it is installed
  ChipSlotType slotType = ChipSlotType::None;
  int Index = 1;  // of its slot
  bool IsNeedLastStarVfx = false;
  UIChipQualityAsset asset;

  // A shown cell under the anchor, beside those that are there or in their place.
  static UIChipItem& Add(const Object& prefab, const ChipParts::Anchor& root);
  static UIChipItem& Replace(const Object& prefab, const ChipParts::Anchor& root);

  // Without a chip the cell keeps its look.
  void Show(Chip chip, ChipItemShowType showType = ChipItemShowType::None, bool isBagItem = false,
            ChipSlotType installed = ChipSlotType::None, int index = 1, bool lastStarShines = false);
  void Refresh(const engine::Args& args) override;
  void InitChipItem(Chip pChipData, int pIndex, bool isBagItem, ChipSlotType installed);
  // Enables the tweens of that name, "Normal" or "Supply", and no others.
  void SetDotweenType(const std::string& Name);

  void AddRedDotInvokeCall() override;
  void RemoveRedDotInvokeCall() override;
  void OnChipDetailRedDotFlushHandler(engine::Shared<RedPointNode> node, engine::Shared<IRedDotNotification>);

 private:
  using Node = engine::Shared<RedPointNode>;
  using Notification = engine::Shared<IRedDotNotification>;

  void ShowStars(int count);
  void ShowSlotType(ChipSlotType installed);
  void DrawOverDialogs();
  void PlayDrawEffect(ChipParts::Quality quality);

  std::vector<std::pair<std::string, engine::Callback<Node, Notification>>> RedDotHandlers();
  void OnChipTerminalSlotEmptyRedDotFlushHandler(Node node, Notification notification);
  void OnChipTerminalSlotInstallRedDotFlushHandler(Node node, Notification notification);
  void OnChipUpgradeItemRedDotFlushHandler(Node node, Notification notification);
  template <class Key>
  void FlushRedDot(ChipItemShowType concerned, Key key, const RedPointNode& node, const Notification& notification);

  DESCRIBED(UIChipItem)
};

// A chip's icon in its frame.
class UIChipPuzzleItem : public HudView {
 public:
  engine::Ref<engine::Image> Icon, RankBg;

  ChipParts::Chip chipData;

  void Show(ChipParts::Chip chip);
  void Refresh(const engine::Args& args) override;

  DESCRIBED(UIChipPuzzleItem)
};
