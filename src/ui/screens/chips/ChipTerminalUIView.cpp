#include "ui/screens/chips/ChipTerminalUIView.h"

#include "data/design/DataManager.h"
#include "data/design/chips/ChipTables.h"
#include "data/design/settings/SettingTables.h"
#include "engine/base/types/Describe.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/text/Label.h"
#include "framework/game/extensions/Hierarchy.h"
#include "framework/game/values/Geometry.h"
#include "game/progress/equipment/ChipSystem.h"
#include "game/progress/properties/CombatEffectiveness.h"
#include "game/progress/reddots/StateCodeUpdateSystem.h"
#include "net/game/messages/equipment/BioChipMessages.h"
#include "ui/framework/screen/HudHelper.h"
#include "ui/framework/screen/Notices.h"
#include "ui/framework/tween/ExitObj.h"
#include "ui/screens/chips/UIChipItem.h"
#include "ui/widgets/popups/UIHelpWindowView.h"
#include "ui/widgets/upgrade/UpgradeEffects.h"

using namespace engine;
using ChipParts::PartOf;
using Vantrel::Data::LocalData;

namespace {

// The slot table's own number of the main slots.
constexpr int MainSlotRows = 1;

void NameAsSlot(UIChipItem& cell, std::string_view state, int slot) {
  cell.Owner().SetName(Format("{0}_MainSlot_{1}_{2}", cell.Owner().Name(), state, slot));
}

}  // namespace

void ChipTerminalUIView::Refresh(const Args& args) {
  HudView::Refresh(args);
  TerminalChipSlotDatas.clear();
  for (const auto& [slot, id] : ChipSystem::Instance().MapSlotLockData) {
    if (const Chip chip = RecordView::Current().Chips().ValueOr(id)) TerminalChipSlotDatas.push_back(chip);
    InitChipToTerminalSlot(Root_MainChip_List.at(slot), slot, id);
  }
  InitChipTotalProperty(Panel_ChipProperty, TerminalChipSlotDatas);
  InitChipTotalEffect(TerminalChipSlotDatas);
  StateCodeUpdate();
}

void ChipTerminalUIView::InitChipToTerminalSlot(Anchor pRoot_MainChip, int pIndex, int64_t pChipId) {
  const Chip chip = RecordView::Current().Chips().ValueOr(pChipId);
  const bool locked = !chip && pChipId == ChipSystem::LockedSlot;
  UIChipItem& cell = UIChipItem::Replace(Prefab_ChipItem, pRoot_MainChip);
  Widgets::SetActive(cell.Root_Fill, chip != nullptr);
  Widgets::SetActive(cell.Root_Empty, !chip && !locked);
  Widgets::SetActive(cell.Root_Lock, locked);
  if (chip) return ShowInstalled(cell, pIndex, chip);
  locked ? ShowLocked(cell, pIndex) : ShowEmpty(cell, pIndex);
}

void ChipTerminalUIView::ShowInstalled(UIChipItem& cell, int slot, const Chip& chip) {
  NameAsSlot(cell, "Install", slot);
  cell.Show(chip, ChipItemShowType::Terminal_Install, false, ChipSlotType::None, slot);
  cell.Action_SelectCall = {this, [this](int clicked) { mSlotIndex = clicked; }};
}

void ChipTerminalUIView::ShowEmpty(UIChipItem& cell, int slot) {
  const auto install = [this, slot] {
    mSlotIndex = slot;
    EventManager::QueueEvent(UIChipTerminalInstall());
  };
  PartOf<Button>(*cell.Root_Empty, "Btn_Install")->OnClick.Add({this, install});
  NameAsSlot(cell, "Empty", slot);
  cell.Show(nullptr, ChipItemShowType::Terminal_Empty, false, ChipSlotType::None, slot);
}

void ChipTerminalUIView::ShowLocked(UIChipItem& cell, int slot) {
  const int level = OrEmpty(LocalData().ChipSlotDatas->GetChipSlotData(MainSlotRows, slot + 1)).AccountLV;
  const auto explain = [this, level] { PopView->Show(Format("当前槽位{0}级解锁", level)); };
  PartOf<Label>(*cell.Root_Lock, "Text_UnLock")->SetText(Format("{0}级\n解锁", level));
  PartOf<Button>(*cell.Root_Lock, "Btn_Install")->OnClick.Add({this, explain});
  NameAsSlot(cell, "Lock", slot);
  cell.Show(nullptr, ChipItemShowType::Terminal_Lock, false, ChipSlotType::None, slot);
}

void ChipTerminalUIView::InitChipTotalProperty(Anchor pPanel_ChipProperty, const std::vector<Chip>& pChipData) {
  ChipParts::ShowSums(*pPanel_ChipProperty, pChipData);
  lastCE = std::exchange(curCE, GameDataHelper::CalcChipTerminalCE());
  Widgets::SetText(Text_ChipTotalRank, GameHelper::FloorHalfToInt(curCE));
}

void ChipTerminalUIView::InitChipTotalEffect(const std::vector<Chip>& pChipData) {
  ExtensionMethods::DestroyChildren(Root_ChipEffectDes);
  Widgets::SetActive(Root_NoEffect, pChipData.empty());
  for (const Chip& chip : pChipData) InitChipEffect(ChipParts::Place(Prefab_ChipDes, Root_ChipEffectDes), chip);
}

void ChipTerminalUIView::InitChipEffect(Object effect, Chip pChipData) {
  effect->SetActive(true);
  PartOf<Label>(effect->GetTransform(), "Text_EffectName")->SetText(ChipParts::RowOf(*pChipData).Name);
  PartOf<Label>(effect->GetTransform(), "Text_EffectDescribe")->SetText(HudHelper::GetChipDes(*pChipData));
}

void ChipTerminalUIView::StateCodeUpdate() { StateCodeUpdateSystem::UpdateMainSlotInstallable(); }

void ChipTerminalUIView::OpenHelpWindow() {
  const auto first = LocalData().LocalizationConfig->GetInfo("assist_biochips_zhongduan1");
  const auto second = LocalData().LocalizationConfig->GetInfo("assist_biochips_zhongduan2");
  const std::vector<HelpSection> sections = {{first->Subtitle, first->Content}, {second->Subtitle, second->Content}};
  helpWindowView->Show(first->MainHeading, UIHelpWindowType::Multi, sections, false);
}

void ChipTerminalUIView::PopRankUp() {
  if (curCE > lastCE) PropUpEffect::Show(propUpEffectPrefab, Root_EffectUp->Owner(), lastCE, curCE - lastCE);
}

void ChipBagUIView::Refresh(const Args& args) {
  HudView::Refresh(args);
  ExtensionMethods::DestroyChildren(Root_ChipItem);
  const auto& chips = RecordView::Current().Chips();
  Widgets::SetActive(Text_Empty, chips.empty());
  for (const auto& [id, chip] : chips) {
    if (chip) InitChipToBag(Root_ChipItem, chip, ChipParts::WhereInstalled(*chip));
  }
}

void ChipBagUIView::InitChipToBag(ChipParts::Anchor pRoot_ChipBag, ChipParts::Chip pChipData, ChipSlotType slotType) {
  UIChipItem& cell = UIChipItem::Add(Prefab_ChipItem, pRoot_ChipBag);
  cell.Owner().SetName(ToString(pChipData->Code));
  cell.Show(pChipData, ChipItemShowType::Bag, true, slotType);
}

void ChipBagUIView::OnClickBack() { ExtensionMethods::ExitObj(Owner()); }

DESCRIBE(ChipTerminalUIView) {
  using V = ChipTerminalUIView;
  type.Inherits<HudView>()
      .Fields<&V::Root_MainChip_List, &V::PopView, &V::helpWindowView, &V::Root_EffectUp, &V::Panel_ChipProperty,
              &V::Root_ChipEffectDes, &V::propUpEffectPrefab, &V::Prefab_ChipDes, &V::Prefab_ChipItem, &V::Btn_Help,
              &V::Btn_Back, &V::Text_ChipTotalRank, &V::Root_NoEffect>()
      .State<&V::mSlotIndex, &V::curCE, &V::lastCE, &V::TerminalChipSlotDatas>()
      .Methods<&V::OpenHelpWindow, &V::PopRankUp>();
}

DESCRIBE(ChipBagUIView) {
  using V = ChipBagUIView;
  type.Inherits<HudView>().Fields<&V::Text_Empty, &V::Prefab_ChipItem, &V::Root_ChipItem>().Methods<&V::OnClickBack>();
}
