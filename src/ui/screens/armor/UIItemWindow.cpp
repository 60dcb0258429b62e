#include "ui/screens/armor/UIItemWindow.h"

#include "data/design/DataManager.h"
#include "data/design/items/ItemTables.h"
#include "engine/base/types/Describe.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Toggle.h"
#include "engine/ui/text/Label.h"
#include "framework/core/events/ConnectionEvents.h"
#include "framework/core/events/UIUpdateEvent.h"
#include "framework/game/values/Cells.h"
#include "game/progress/reddots/StateCodeUpdateSystem.h"
#include "net/game/messages/equipment/BagMessages.h"
#include "net/game/messages/player/PlayerInfo.h"
#include "ui/framework/controls/ToggleSelectBt.h"
#include "ui/framework/tween/ExitObj.h"
#include "ui/screens/armor/ArmorGrid.h"
#include "ui/screens/armor/UIArmorDecomposeWindow.h"
#include "ui/widgets/armor/ArmorCells.h"
#include "ui/widgets/armor/ArmorDetailsInfo.h"
#include "ui/widgets/items/ItemIconInfo.h"
#include "ui/widgets/upgrade/StarDialogs.h"

using namespace engine;
using ExtensionMethods::OpenObjClickedClose;
using Internet::Data::Armor;
using Vantrel::Data::Model::ItemData;

void UIItemWindow::Init() {
  wired_.Listen(On<&UIItemWindow::UIUpdateEventHandler>(this));
  wired_.Listen<UpdateNetBagInfoEvent>([this](const UpdateNetBagInfoEvent&) {
    if (IsActiveAndEnabled()) ListItems();
  });
  wired_.OnClick(btnDecompose, On<&UIItemWindow::OpenDecomposition>(this));
}

void UIItemWindow::Refresh(const Args& args) {
  HudView::Refresh(args);
  StateCodeUpdate();
}

void UIItemWindow::StateCodeUpdate() { StateCodeUpdateSystem::UpdatePlayerBagItemUseable(); }

void UIItemWindow::OnSelected(ItemIconType type) {
  SetTogglePos();
  SetItems(type);
  StateCodeUpdate();
}

void UIItemWindow::SetTogglePos() {
  const ToggleSelectBt& tabs = *GetComponent<ToggleSelectBt>();
  for (const ToggleSelect& tab : tabs.toggleSelects) {
    tab.toggle->GetTransform().SetParent(tab.toggle == tabs.Current ? activeTab : inactiveTab, Keep::LocalPose);
  }
  tabs.Current->SetIsOnWithoutNotice(true);
}

void UIItemWindow::SetItems(ItemIconType type) {
  OpenObjClickedClose(Owner());
  shown_ = type;
  Widgets::SetActive(item_fragmentNode, type != ItemIconType::Armor);
  Widgets::SetActive(armorNode, type == ItemIconType::Armor);
  ListItems();
}

void UIItemWindow::ListItems() {
  if (shown_ == ItemIconType::Other) SetTypeItem(TypeOther, "暂无道具");
  if (shown_ == ItemIconType::Chip) SetTypeItem(TypeChip, "暂无碎片");
  if (shown_ == ItemIconType::Armor) SetTypeArmor();
}

void UIItemWindow::SetTypeItem(const std::string& typeText, const std::string& nothing) {
  std::vector<Shared<ItemData>> items = Vantrel::Data::LocalData().ItemConfig->GetItemsByType(
      OrEmpty(OrEmpty(RecordView::Current()->PlayerBag).Items), typeText);
  std::ranges::sort(items, {}, [](const Shared<ItemData>& item) {
    return std::pair(-static_cast<int>(GameHelper::GetItemQuality(item->ItemQuality)), item->ItemID);
  });
  ShowNothing(items.empty(), nothing);
  ArmorGrid::FillCells<ItemIconInfo>(list, items, [this](ItemIconInfo& cell, Shared<ItemData> item) {
    cell.Owner().SetName(ToString(item->ItemID));
    cell.SetItem(item, RecordView::Current().ItemCount(item->ItemID));
    cell.Refresh({true});
    cell.bt->OnClick.Add({this, [this, item] { ItemDetailsAction(item); }});
  });
}

void UIItemWindow::SetTypeArmor() {
  ArmorGrid::Armors armors = ArmorGrid::Sorted();
  std::ranges::stable_partition(armors, [](const Shared<Armor>& armor) { return armor->IsEquiped; });
  ShowNothing(armors.empty(), "暂无防具");
  ArmorGrid::FillCells<ArmorIconItemInBag>(listArmor, armors, [this](ArmorIconItemInBag& cell, Shared<Armor> armor) {
    cell.SetArmor(*armor);
    cell.bt->OnClick.Add({this, [this, id = armor->Id] { ArmorDetailsAction(id); }});
  });
  btnDecompose->SetInteractable(
      std::ranges::any_of(armors, [](const Shared<Armor>& armor) { return !ArmorGrid::IsWorn(*armor); }));
}

void UIItemWindow::ShowNothing(bool isEmpty, const std::string& text) {
  Widgets::SetActive(textNothing, isEmpty);
  Widgets::SetText(textNothing, text);
}

void UIItemWindow::ItemDetailsAction(Shared<ItemData> item) {
  OpenObjClickedClose(details);
  details->GetComponentInChildren<ItemIconInfo>()->SetItemDetails(item, RecordView::Current().ItemCount(item->ItemID));
}

void UIItemWindow::ArmorDetailsAction(int64_t armorId) {
  OpenObjClickedClose(armorDetail->GetTransform().Parent()->Owner());
  armorDetail->Set(armorId);
}

void UIItemWindow::OpenDecomposition() {
  armorDecomposeWindow->Owner().SetActive(true);
  armorDecomposeWindow->parent = Owner();
  armorDecomposeWindow->InitUI(true);
  Owner().SetActive(false);
}

void UIItemWindow::UIUpdateEventHandler(const UIUpdateEvent& e) {
  using enum UIEventType;
  const bool isUse = e.type == OnUsingWeaponFragment || e.type == OnUsingChipFragment || e.type == OnUsingEnergyItem;
  if (isUse && e.errCode != 0) return ShowErrMsgDlg(e.errMsg);
  if (e.type == OnUsingWeaponFragment) {
    OpenObjClickedClose(newWeaponDlg->Owner());
    newWeaponDlg->UpdateData(*e.weapon);
    SetItems(ItemIconType::Chip);
  } else if (!IsActiveAndEnabled()) {
    return;  // filling a tab would open it
  } else if (e.type == OnUsingBoxItem || e.type == OnUsingEnergyItem) {
    GetComponent<ToggleSelectBt>()->Select(0, true);
  } else if (e.type == getRewardItem) {
    // The other uses tell only what they gave.
    OnSelected(shown_);
  }
}

DESCRIBE(UIItemWindow) {
  using V = UIItemWindow;
  type.Inherits<ErrorBoxView>()
      .Fields<&V::list, &V::listArmor, &V::item_fragmentNode, &V::armorNode, &V::details, &V::activeTab,
              &V::inactiveTab, &V::newWeaponDlg, &V::textNothing, &V::armorDetail, &V::btnDecompose,
              &V::armorDecomposeWindow>()
      .Methods<&V::OnItemSelected, &V::OnChipSelected, &V::OnArmorSelected, &V::SetItems, &V::ItemDetailsAction,
               &V::ArmorDetailsAction>();
}
