#include "ui/screens/chips/UIChipItem.h"

#include "data/config/GameBaseData.h"
#include "data/config/StaticDataUtils.h"
#include "data/design/chips/ChipRows.h"
#include "engine/base/types/Describe.h"
#include "engine/render/textures/Sprite.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Toggle.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/pointer/PointerRaycaster.h"
#include "engine/ui/text/Label.h"
#include "framework/game/extensions/Hierarchy.h"
#include "game/progress/reddots/RedPointConst.h"
#include "game/progress/reddots/RedPointSystem.h"
#include "net/game/messages/equipment/BioChipMessages.h"
#include "ui/framework/tween/UIDotweenEditor.h"

using namespace engine;
using ChipParts::Quality;
using enum ChipItemShowType;

UIChipItem& UIChipItem::Add(const Object& prefab, const ChipParts::Anchor& root) {
  return *ChipParts::Place(prefab, root)->GetComponent<UIChipItem>();
}

UIChipItem& UIChipItem::Replace(const Object& prefab, const ChipParts::Anchor& root) {
  ExtensionMethods::DestroyChildren(root);
  return Add(prefab, root);
}

void UIChipItem::Refresh(const Args& args) {
  const Args defaults{Value(), None, false, ChipSlotType::None, 1, false};
  Args all = args;
  for (size_t i = all.size(); i < defaults.size(); ++i) all.push_back(defaults[i]);
  Unpack(all, &UIChipItem::Show);
}

void UIChipItem::Show(Chip chip, ChipItemShowType showType, bool isBagItem, ChipSlotType installed, int index,
                      bool lastStarShines) {
  HudView::Refresh({});
  chipData = std::move(chip);
  chipItemSlot = showType;
  IsBagItem = isBagItem;
  slotType = installed;
  Index = index;
  IsNeedLastStarVfx = lastStarShines;
  InitChipItem(chipData, Index, IsBagItem, slotType);
  SetDotweenType("Normal");
}

void UIChipItem::InitChipItem(Chip chip, int pIndex, bool isBagItem, ChipSlotType installed) {
  if (!chip) return;
  ExtensionMethods::DestroyChildren(Root_Effect);
  asset = ChipParts::EffectsOf(chip->Quality);
  Widgets::SetActive(Root_Fill, true);
  Widgets::SetActive(Root_Empty, false);
  Widgets::SetActive(Root_Lock, false);
  ChipParts::ShowFrame(Img_RankBg, chip->Quality);
  ChipParts::ShowStarBack(Img_StarBg, chip->Quality);
  ChipParts::ShowIcon(Img_Icon, *chip);
  ShowStars(chip->StarNum);
  ShowSlotType(chipItemSlot == Terminal_Install ? ChipSlotType::None : installed);

  const std::string& name = ChipParts::RowOf(*chip).Name;
  Widgets::SetActive(Text_Name, isBagItem || chipItemSlot == Upgrade);
  Widgets::SetText(Text_Name, chipItemSlot == Upgrade ? "<color=#FFFFFF>" + name + "</color>" : name);

  if (chipItemSlot == Terminal_Install) {
    wired_.OnClick(Btn_ClickChip, [this, chip, pIndex] {
      Action_SelectCall(pIndex);
      EventManager::QueueEvent(UIChipDetailClick(chip, Terminal_Install));
    });
  } else if (chipItemSlot == Bag) {
    wired_.OnClick(Btn_ClickChip, [chip] { EventManager::QueueEvent(UIChipDetailClick(chip, Bag)); });
  } else if (chipItemSlot == Upgrade) {
    wired_.OnClick(Btn_ClickChip, [this, id = chip->Id] { Action_CallBackChipId(id); });
  } else {
    // A cell that does nothing lets the click through to what it lies on.
    Widgets::SetActive(Btn_ClickChip, false);
  }
  if (chipItemSlot == Gacha || chipItemSlot == GachaNoEffect) DrawOverDialogs();
  if (chipItemSlot == Gacha) PlayDrawEffect(chip->Quality);
}

void UIChipItem::ShowStars(int count) {
  ChipParts::ShowStars(Prefab_ChipStar, Root_Star, count - 1);
  if (count > 0) ChipParts::Place(IsNeedLastStarVfx ? Prefab_ChipStarVfx : Prefab_ChipStar, Root_Star);
}

void UIChipItem::ShowSlotType(ChipSlotType installed) {
  Widgets::SetActive(Img_Type, installed != ChipSlotType::None);
  Widgets::SetSprite(Img_Type, StaticDataUtils::Instance()->GameBaseData->GetChipSlotTypeSprite(installed));
}

void UIChipItem::DrawOverDialogs() {
  const Ref<Canvas> canvas = Owner().GetOrAddComponent<Canvas>();
  canvas->SetOverridesSorting(true);
  canvas->SortingLayer = SortingLayer::Named("EffectUISort");
  canvas->SortingOrder = 2;
  Owner().GetOrAddComponent<PointerRaycaster>();
}

void UIChipItem::PlayDrawEffect(Quality quality) {
  const int index = static_cast<int>(quality) - static_cast<int>(Quality::BLUE);
  if (index >= 0 && index < std::ssize(MapQuailtyEffect)) ChipParts::Place(MapQuailtyEffect[index], Root_Effect);
}

void UIChipItem::SetDotweenType(const std::string& Name) {
  for (const Ref<UIDotweenEditor>& editor : Owner().GetComponents<UIDotweenEditor>()) {
    editor->SetEnabled(editor->EditorName == Name);
  }
}

auto UIChipItem::RedDotHandlers() -> std::vector<std::pair<std::string, Callback<Node, Notification>>> {
  using V = UIChipItem;
  return {{RedPointConst::ChipUpgrade_ChipBag_ChipItem, On<&V::OnChipUpgradeItemRedDotFlushHandler>(this)},
          {RedPointConst::ChipTerminal_MainSlot_Empty, On<&V::OnChipTerminalSlotEmptyRedDotFlushHandler>(this)},
          {RedPointConst::ChipTerminal_MainSlot_Install, On<&V::OnChipTerminalSlotInstallRedDotFlushHandler>(this)}};
}

void UIChipItem::AddRedDotInvokeCall() {
  HudView::AddRedDotInvokeCall();
  for (const auto& [path, handler] : RedDotHandlers())
    RedPointSystem::Instance()->SetRedPointNodeCallBack(path, handler);
}

void UIChipItem::RemoveRedDotInvokeCall() {
  HudView::RemoveRedDotInvokeCall();
  const Ref<RedPointSystem> dots = RedPointSystem::Existing();
  if (!dots) return;
  for (const auto& [path, handler] : RedDotHandlers()) dots->RemoveRedPointNodeCallBack(path, handler);
}

template <class Key>
void UIChipItem::FlushRedDot(ChipItemShowType concerned, Key key, const RedPointNode& node,
                             const Notification& notification) {
  if (chipItemSlot != concerned || !RedDot) return;
  const Optional<Args> body = notification ? notification->Body() : Optional<Args>();
  const auto* keys = body && !body->empty() ? body->front().template Find<std::vector<Key>>() : nullptr;
  if (!keys) return Log::Info("【红点刷新打印】 ：  当前注册的红点{0}中传递的消息Body为空！", node.NodeName());
  RedDot->SetActive(node.pointNum > 0 && std::ranges::count(*keys, key) > 0);
}

void UIChipItem::OnChipTerminalSlotEmptyRedDotFlushHandler(Node node, Notification notification) {
  FlushRedDot(Terminal_Empty, Index, *node, notification);
}

void UIChipItem::OnChipTerminalSlotInstallRedDotFlushHandler(Node node, Notification notification) {
  FlushRedDot(Terminal_Install, Index, *node, notification);
}

void UIChipItem::OnChipUpgradeItemRedDotFlushHandler(Node node, Notification notification) {
  if (chipData) FlushRedDot(Upgrade, chipData->Id, *node, notification);
}

void UIChipItem::OnChipDetailRedDotFlushHandler(Node node, Notification) {
  if (chipItemSlot == Detail && RedDot) RedPointSystem::Instance()->FlushRedDotByCount(node, RedDot);
}

void UIChipPuzzleItem::Refresh(const Args& args) {
  HudView::Refresh(args);
  Show(args.empty() ? nullptr : args[0].TryAs<ChipParts::Chip>().value_or(nullptr));
}

void UIChipPuzzleItem::Show(ChipParts::Chip chip) {
  chipData = std::move(chip);
  if (!chipData) return;
  ChipParts::ShowIcon(Icon, *chipData);
  ChipParts::ShowFrame(RankBg, chipData->Quality);
}

DESCRIBE(UIChipItem) {
  using V = UIChipItem;
  type.Inherits<HudView>()
      .Fields<&V::Toggle_Select, &V::RedDot, &V::Prefab_ChipStar, &V::Prefab_ChipStarVfx, &V::Root_Effect,
              &V::Root_Fill, &V::Root_Lock, &V::Root_Empty, &V::Root_Star, &V::Text_Name, &V::Img_RankBg,
              &V::Img_StarBg, &V::Img_Icon, &V::Img_Type, &V::Btn_ClickChip, &V::MapQuailtyEffect>()
      .State<&V::chipData, &V::chipItemSlot, &V::IsBagItem, &V::slotType, &V::Index, &V::IsNeedLastStarVfx, &V::asset>()
      .Methods<&V::InitChipItem, &V::SetDotweenType, &V::OnChipDetailRedDotFlushHandler>();
}

DESCRIBE(UIChipPuzzleItem) {
  using V = UIChipPuzzleItem;
  type.Inherits<HudView>().Fields<&V::Icon, &V::RankBg>().State<&V::chipData>();
}
