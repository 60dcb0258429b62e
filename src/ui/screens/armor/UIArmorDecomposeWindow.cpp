#include "ui/screens/armor/UIArmorDecomposeWindow.h"

#include "engine/base/system/DateTime.h"
#include "engine/base/types/Describe.h"
#include "engine/preferences/Preferences.h"
#include "engine/render/textures/Sprite.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Toggle.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"
#include "framework/core/events/ConnectionEvents.h"
#include "framework/core/events/NetworkEvent.h"
#include "framework/core/events/UIUpdateEvent.h"
#include "framework/game/time/TimedCallbacks.h"
#include "game/progress/equipment/ArmorQueries.h"
#include "net/game/messages/equipment/BagMessages.h"
#include "ui/framework/controls/DropDown.h"
#include "ui/framework/controls/ToggleSelectBt.h"
#include "ui/framework/tween/ExitObj.h"
#include "ui/widgets/armor/ArmorCells.h"
#include "ui/widgets/items/RewardItemInfo.h"
#include "ui/widgets/items/UIRewardView.h"

using namespace engine;
using Internet::Data::Armor;
using Widgets::SetActive;

namespace {

constexpr int ReformMaterial = 222001;
constexpr int ArmorTab = 2;
constexpr int NoFilter = -1;

std::string Today() { return DateTime::Now().ToString("yyyy-MM-dd"); }

void AddHeader(DropDownEx& menu, const std::string& title) {
  Label& header = *menu.AddMenuItemText(NoFilter, title)->textMenuItem;
  header.SetFontSize(46);
  header.SetColor(Color::White);
  header.SetOutlineColor(Color::FromBytes(2, 117, 176));
  header.SetOutlineWidth(2);
  menu.SetNoSelectLabel(title);
}

}  // namespace

void UIArmorDecomposeWindow::OnWake() {
  ErrorBoxView::OnWake();
  AddHeader(*dropDownGrade, "品阶选择");
  for (int grade = 1; grade <= GameDataHelper::GetMaxArmorGrade(); ++grade) {
    dropDownGrade->AddMenuItemText(grade, Format("{0}阶以下", grade));
  }
  AddHeader(*dropDownQuality, "品质选择");
  for (int i = 0; i < std::ssize(listQualityFilterMenuImage); ++i) {
    dropDownQuality->AddMenuItemImage(i + 1, listQualityFilterMenuImage[i], listQualityFilterLabel.at(i));
  }
  for (const Ref<DropDownEx>& menu : {dropDownGrade, dropDownQuality}) {
    wired_.OnEvent(menu, &DropDown::onValueChanged, [this](int) {
      DoFilterSelect();
      RefreshSelectedInfo();
    });
  }
}

void UIArmorDecomposeWindow::OnStart() {
  using T = UIArmorDecomposeWindow;
  wired_.Listen(On<&T::UIUpdateEventHandler>(this));
  wired_.Listen<UpdateNetBagInfoEvent>([this](const UpdateNetBagInfoEvent&) {
    const auto& owned = RecordView::Current().Armors();
    const auto isGone = [&](const Shared<Armor>& armor) { return !owned.Contains(armor->Id); };
    if (IsActiveAndEnabled() && std::ranges::any_of(spare_, isGone)) RenewList(false);
  });
  wired_.OnClick(btnBack, On<&T::GoBack>(this));
  wired_.OnClick(btnHelp, [this] { ExtensionMethods::OpenObjClickedClose(dlgHelp); });
  wired_.OnClick(btnDecompose, On<&T::AskToDecompose>(this));
  wired_.OnClick(btnConfirmCancel, [this] { SetActive(dlgConfirm, false); });
  wired_.OnClick(btnConfirmOK, On<&T::Confirm>(this));
}

void UIArmorDecomposeWindow::InitUI(bool bResetDropDown) {
  if (bResetDropDown) {
    dropDownGrade->Select(NoFilter);
    dropDownQuality->Select(NoFilter);
  }
  spare_ = ArmorGrid::Sorted();
  std::erase_if(spare_, [](const Shared<Armor>& armor) { return ArmorGrid::IsWorn(*armor); });
  SetActive(mainNode, !spare_.empty());
  SetActive(textNothing, spare_.empty());
  DoFilterSelect();
  ArmorGrid::FillCells<ArmorIconItemInBag>(listArmor, spare_, [this](ArmorIconItemInBag& cell, Shared<Armor> armor) {
    cell.SetArmor(*armor);
    cell.SetSelected(selected_.contains(armor->Id));
    cell.bt->OnClick.Add({this, [this, &cell] { OnClickArmorItem(&cell); }});
  });
  RefreshSelectedInfo();
}

void UIArmorDecomposeWindow::RenewList(bool bResetDropDown) {
  const std::set<int64_t> ticked = selected_;
  InitUI(bResetDropDown);
  selected_ = ticked;
  MarkSelected();
  RefreshSelectedInfo();
}

void UIArmorDecomposeWindow::DoFilterSelect() {
  const int grade = dropDownGrade->GetSelectedIndex(), quality = dropDownQuality->GetSelectedIndex();
  const size_t room = grade == NoFilter && quality == NoFilter ? 0 : MAX_DECOMPOSE_NUM;
  selected_.clear();
  for (const Shared<Armor>& armor : spare_) {
    const bool passes = (grade == NoFilter || armor->Grade <= grade) &&
                        (quality == NoFilter || static_cast<int>(armor->Quality) <= quality + 1);
    if (passes && selected_.size() < room) selected_.insert(armor->Id);
  }
  MarkSelected();
}

void UIArmorDecomposeWindow::MarkSelected() {
  for (const Ref<ArmorIconItemInBag>& cell : listArmor->GetComponentsInChildren<ArmorIconItemInBag>()) {
    cell->SetSelected(selected_.contains(cell->armorId));
  }
}

ArmorGrid::Armors UIArmorDecomposeWindow::Selected() const {
  ArmorGrid::Armors armors;
  for (const Shared<Armor>& listed : spare_) {
    if (!selected_.contains(listed->Id)) continue;
    if (const Shared<Armor> armor = RecordView::Current().Armors().ValueOr(listed->Id)) armors.push_back(armor);
  }
  return armors;
}

void UIArmorDecomposeWindow::OnClickArmorItem(Ref<ArmorIconItemInBag> armorItem) {
  if (!armorItem->isSelected && std::ssize(Selected()) >= MAX_DECOMPOSE_NUM) {
    return ShowErrMsgDlg("本次分解数量已达上限");
  }
  armorItem->ToggleSelected();
  if (!selected_.erase(armorItem->armorId)) selected_.insert(armorItem->armorId);
  RefreshSelectedInfo();
}

void UIArmorDecomposeWindow::RefreshSelectedInfo() {
  const ArmorGrid::Armors selected = Selected();
  int gain = 0, returned = 0;
  for (const Shared<Armor>& armor : selected) {
    const ItemCost yield =
        GameDataHelper::GetArmorDecomposeItemNum(armor->Grade, static_cast<int>(armor->InitialQuality));
    if (yield.ItemId <= 0) continue;
    gain += yield.Count;
    returned += OrEmpty(armor->RemoldItems).ValueOr(yield.ItemId);
  }
  Widgets::SetText(textSelectedNum, Format("{0}/{1}", selected.size(), MAX_DECOMPOSE_NUM));
  btnDecompose->SetInteractable(!selected.empty());
  SetActive(textNoSelectPrompt, selected.empty());
  SetActive(gainNode, !selected.empty());
  SetActive(returnNode, returned >= 1);
  gainInfo->SetItem(ReformMaterial, gain);
  returnInfo->SetItem(ReformMaterial, returned);
}

void UIArmorDecomposeWindow::AskToDecompose() {
  if (Preferences::GetString(NO_CONFIRM_KEY) == Today()) return DoDecompose();
  toggleNoConfirm->SetIsOn(false);
  SetActive(dlgConfirm, true);
}

void UIArmorDecomposeWindow::Confirm() {
  if (toggleNoConfirm->IsOn()) {
    Preferences::SetString(NO_CONFIRM_KEY, Today());
    Preferences::Save();
  }
  SetActive(dlgConfirm, false);
  DoDecompose();
}

void UIArmorDecomposeWindow::DoDecompose() {
  NetworkEvent request(NetworkEventType::DecomposeArmor);
  for (const Shared<Armor>& armor : Selected()) request.listLong.Ensure().push_back(armor->Id);
  if (!request.listLong) return InitUI(false);
  EventManager::QueueEvent(std::move(request));
}

void UIArmorDecomposeWindow::UIUpdateEventHandler(const UIUpdateEvent& e) {
  if (e.type != UIEventType::OnDecomposeArmor) return;
  if (e.errCode != 0) return ShowErrMsgDlg(e.errMsg);
  RenewList(true);
  GameHelper::Wait(0.5f, {this, [this, gains = e.itemAddInfo] { dlgReward->Refresh({gains}); }});
}

void UIArmorDecomposeWindow::GoBack() {
  Owner().SetActive(false);
  ExtensionMethods::OpenObjClickedClose(parent);
  parent->GetComponent<ToggleSelectBt>()->Select(ArmorTab, true);
}

DESCRIBE(UIArmorDecomposeWindow) {
  using V = UIArmorDecomposeWindow;
  type.Inherits<ErrorBoxView>()
      .Fields<&V::btnBack, &V::btnDecompose, &V::btnHelp, &V::btnConfirmCancel, &V::btnConfirmOK, &V::listArmor,
              &V::textSelectedNum, &V::textNoSelectPrompt, &V::textNothing, &V::dropDownGrade, &V::dropDownQuality,
              &V::listQualityFilterMenuImage, &V::listQualityFilterLabel, &V::mainNode, &V::gainNode, &V::returnNode,
              &V::dlgHelp, &V::dlgConfirm, &V::gainInfo, &V::returnInfo, &V::dlgReward, &V::toggleNoConfirm>()
      .State<&V::parent>()
      .Methods<&V::InitUI, &V::DoFilterSelect, &V::RefreshSelectedInfo, &V::OnClickArmorItem, &V::DoDecompose>();
}
