#include "ui/screens/equipment/UIMasteryView.h"

#include "data/player/PlayerData.h"
#include "engine/base/types/Describe.h"
#include "engine/render/textures/Sprite.h"
#include "engine/scene/Instantiate.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Toggle.h"
#include "engine/ui/graphics/Image.h"
#include "framework/core/events/NetworkEvent.h"
#include "framework/game/account/PlayerModel.h"
#include "ui/framework/screen/HudHelper.h"
#include "ui/framework/tween/ExitObj.h"
#include "ui/screens/equipment/UIEquipView.h"

using namespace engine;
using ExtensionMethods::OpenObjClickedClose;
using Widgets::SetActive;

namespace {

MasterySystem& Masteries() { return MasterySystem::Instance(); }

// False offline, where the caller makes the change itself.
bool AskServer(NetworkEventType kind, int64_t id, int slot = 0) {
  if (!PlayerModel::IsNet()) return false;
  NetworkEvent request(kind);
  request.longParam1 = id;
  request.slotNum = slot;
  EventManager::QueueEvent(std::move(request));
  return true;
}

}  // namespace

void UIMasteryView::Init() {
  for (const Ref<MasteryIconItem>& slot : characterMastery) {
    wired_.OnClick(slot->iconData.button, [this, slot] { OpenEquippedMasteryInfo(slot->iconData.id); });
  }
  HudHelper::SetIdxOn(masteryType, 0);
  for (const Ref<Toggle>& tab : masteryType->GetComponentsInChildren<Toggle>()) {
    wired_.OnToggle(tab, [this, index = tab->GetTransform().SiblingIndex()](bool isOn) {
      if (isOn) RefreshBagMastery(filter_ = index == 0 ? MasteryType::All : MasteryType{index});
    });
  }
  for (const Object* popup : {&masteryInfoObj, &maskbgObj, &masterySelectObj, &itemsbgObj}) SetActive(*popup, false);
}

void UIMasteryView::Refresh(const Args& args) {
  HudView::Refresh(args);
  RefreshPlayerMastery();
  RefreshBagMastery(filter_);
}

void UIMasteryView::RefreshPlayerMastery() {
  const int level = PlayerData::LocalLevel();
  for (size_t i = 0; const MasterySlot& slot : Masteries().CurrentEquipped) {
    MasteryIconItem& cell = *characterMastery.at(i);
    const bool isOpen = level >= slot.Key, isTaken = isOpen && slot.Value >= 0;
    cell.iconData.id = slot.Value;
    isTaken ? ShowMastery(cell, slot.Value)
            : cell.SetNull(charQualitySprite.at(0), isOpen ? charMaskSprite.at(1) : nullptr);
    if (!isOpen) cell.SetLock(level, slot.Key);
    characterMaskItem.at(i++)->SetActive(isTaken);
  }
}

void UIMasteryView::RefreshBagMastery(MasteryType type) {
  std::vector<int64_t> ids;
  for (const auto& [id, code] : Masteries().CurrentBag) {
    if (type == MasteryType::All || type == Masteries().GetMasteryResData(id, 1).type) ids.push_back(id);
  }
  Widgets::FillRows<MasteryIconItem>(masteryBag, ids, [this](MasteryIconItem& cell, int64_t id) {
    ShowMastery(cell, id);
    cell.iconData.button->OnClick.Add({this, [this, id] { isPicking_ ? ClickedBagItem(id) : OpenBagItemInfo(id); }});
  });
}

void UIMasteryView::ShowMastery(MasteryIconItem& cell, int64_t id) const {
  const MasteryLvData mastery = Masteries().GetMasteryResData(id, 1);
  cell.iconData.id = id;
  cell.Set(mastery.icon, FrameOf(mastery), TypeIconOf(mastery), mastery.lv);
}

Ref<Sprite> UIMasteryView::FrameOf(const MasteryLvData& mastery) const {
  return charQualitySprite.at(static_cast<size_t>(mastery.quality) - 1);
}

Ref<Sprite> UIMasteryView::TypeIconOf(const MasteryLvData& mastery) const {
  return charTypeSprite.at(static_cast<size_t>(mastery.type) - 1);
}

void UIMasteryView::OpenEquippedMasteryInfo(int64_t id) {
  if (id >= 0) return OpenBoard(id, MasteryButtonType::Remove);
  OpenObjClickedClose(itemsbgObj, nullptr, {this, [this] { isPicking_ = false; }});
  isPicking_ = true;
}

void UIMasteryView::ClickedBagItem(int64_t id) {
  isPicking_ = false;
  OnClickedInstallMastery(id);
  SetActive(itemsbgObj, false);
}

MasteryButtonType UIMasteryView::CheckButtonType(int64_t id) {
  if (std::ranges::count(Masteries().CurrentEquipped, id, &MasterySlot::Value) > 0) return MasteryButtonType::Remove;
  const bool hasRoom = !Masteries().IsMasteryClashedWithEquipped(id) && Masteries().IsHaveUnlockedNullEquipped();
  return hasRoom ? MasteryButtonType::Install : MasteryButtonType::Replace;
}

void UIMasteryView::OpenBoard(int64_t id, MasteryButtonType buttonType) {
  OpenObjClickedClose(masteryInfoObj);
  SetBoardInfo(masteryInfo, id, buttonType);
  board_.Release();
  board_.OnClick(masteryInfo->installReplace, [this, id, buttonType] {
    SetActive(masteryInfoObj, false);
    if (buttonType == MasteryButtonType::Install) OnClickedInstallMastery(id);
    if (buttonType == MasteryButtonType::Replace) OnClickedReplaceMastery(id);
    if (buttonType == MasteryButtonType::Remove) OnClickRemoveMastery(id);
  });
}

void UIMasteryView::SetBoardInfo(Ref<MasteryInfoBoard> board, int64_t id, MasteryButtonType buttonType) const {
  const MasteryLvData mastery = Masteries().GetMasteryResData(id, 1);
  board->SetBase(TypeIconOf(mastery), mastery.icon, FrameOf(mastery), mastery.name, mastery.lv,
                 GetQualityText(mastery.quality), mastery.description, "x666", "x666", buttonType);
}

std::string UIMasteryView::GetQualityText(MasteryQuality q) {
  return UIEquipView::GetQualityText(static_cast<EquipQuality>(q));
}

void UIMasteryView::OnClickedInstallMastery(int64_t id) {
  if (AskServer(NetworkEventType::LoadBioChip, id)) return;
  Masteries().Install(id);
  Refresh({});
}

void UIMasteryView::OnClickRemoveMastery(int64_t id) {
  if (AskServer(NetworkEventType::UnloadBioChip, id)) return;
  Masteries().Remove(id);
  Refresh({});
}

void UIMasteryView::OnClickedReplaceMastery(int64_t id) {
  SetActive(maskbgObj, true);
  const Object picker = Instantiate(masterySelectObj, masterySelectObj->GetTransform().Parent());
  picker->SetActive(true);
  const std::vector<int> sameType = Masteries().GetSameTypeMasteryPos(id);
  for (const Ref<Image>& place : picker->GetComponentsInChildren<Image>()) {
    const int slot = place->GetTransform().SiblingIndex();
    if (!sameType.empty() && std::ranges::count(sameType, slot) == 0) {
      characterMaskItem.at(slot)->SetActive(false);
      place->SetEnabled(false);
      continue;
    }
    const auto pick = [this, picker, slot, id] {
      picker->Destroy();
      SetActive(maskbgObj, false);
      ReplaceInSlot(slot, id);
    };
    place->Owner().GetOrAddComponent<Button>()->OnClick.Add({this, pick});
  }
}

void UIMasteryView::ReplaceInSlot(int slot, int64_t id) {
  if (AskServer(NetworkEventType::ReplaceBioChip, id, slot)) return;
  Masteries().Reset(slot, id);
  Refresh({});
}

DESCRIBE(UIMasteryView) {
  using V = UIMasteryView;
  type.Inherits<HudView>()
      .Fields<&V::characterMastery, &V::characterMaskItem, &V::masteryBag, &V::masteryType, &V::masteryInfoObj,
              &V::maskbgObj, &V::masterySelectObj, &V::itemsbgObj, &V::masteryInfo, &V::charQualitySprite,
              &V::charTypeSprite, &V::charMaskSprite>()
      .Methods<&V::RefreshPlayerMastery, &V::RefreshBagMastery, &V::OpenEquippedMasteryInfo, &V::OpenBagItemInfo,
               &V::OnClickedInstallMastery, &V::OnClickedReplaceMastery, &V::OnClickRemoveMastery>();
}
