#include "ui/screens/tasks/UISignView.h"

#include "data/design/DataManager.h"
#include "data/design/equipment/WeaponRows.h"
#include "data/design/items/ItemTables.h"
#include "data/design/progress/TaskTables.h"
#include "engine/base/types/Describe.h"
#include "engine/render/textures/Sprite.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/ScrollView.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"
#include "framework/core/events/NetworkEvent.h"
#include "framework/core/events/UIUpdateEvent.h"
#include "framework/game/time/CoroutineSystem.h"
#include "framework/game/time/TimedCallbacks.h"
#include "net/game/messages/player/PlayerInfo.h"
#include "ui/framework/screen/HudHelper.h"
#include "ui/framework/tween/ExitObj.h"
#include "ui/screens/tasks/RewardBoxes.h"
#include "ui/widgets/items/ItemDetailWindow.h"
#include "ui/widgets/items/RewardItemInfo.h"
#include "ui/widgets/items/UIRewardView.h"
#include "ui/widgets/popups/HudPopHelper.h"

using namespace engine;
using namespace Internet::Data;
using Vantrel::Data::LocalData;
using Vantrel::Data::Model::SignRewardData;

namespace {

constexpr float BoxRewardDelay = 0.5f, DayRewardDelay = 1, RedrawDelay = 1.5f;

const SignState& Signing() { return OrEmpty(RecordView::Current()->SignState); }

}  // namespace

bool SignRewardItem::UpdateData(const SignRewardData& data) {
  const std::vector<LocalDropItemData> rewards = GameDataHelper::GetLocalDropItemFromString(data.DayReward);
  if (!Owner().ActiveInHierarchy() || rewards.empty()) return false;
  const LocalDropItemData& reward = rewards.front();
  if (reward.armor) {
    itemInfo->SetArmor(reward.armor, false);
  } else if (reward.item) {
    itemInfo->SetItem(*reward.item, reward.num, false, false);
  } else if (reward.weapon) {
    itemInfo->SetWeapon(*reward.weapon, reward.num, false);
  }

  const bool isSigned = Signing().DayCount >= data.day;
  Widgets::SetText(textDayNum, data.day);
  Widgets::SetActive(imageRewardedMaskNoEffect, isSigned);
  Widgets::SetActive(effect, data.day == Signing().DayCount + 1 && !Signing().Signed);
  wired_.Release();
  if (!isSigned) wired_.OnClick(btnClick, [this, reward] { clickHandler(this, reward); });
  return true;
}

void SignRewardItem::ShowSignEffect() {
  Widgets::SetActive(effect, false);
  Widgets::SetActive(imageRewardedMask, true);
}

void UISignView::Init() {
  wired_.Listen(On<&UISignView::UIUpdateEventHandler>(this));
  wired_.OnClick(btnSign, On<&UISignView::OnClickSign>(this));
}

void UISignView::RefreshUI(bool bRefreshSignItems) {
  const auto boxes = LocalData().signRewardConfig->GetSignRewardBoxData(Signing().CycleSeq);
  for (size_t i = 0; i < std::min(boxes.size(), rewardBoxes.size()); ++i)
    rewardBoxes[i]->UpdateData(*boxes[i], static_cast<int>(i));
  RewardParts::ShowShare(progressBar, Signing().DayCount, Signing().MaxDayCount);
  Widgets::SetSprite(imageProgressHead, Signing().DayCount < 1 ? spProgressHeadGray : spProgressHead);
  if (bRefreshSignItems) ShowDays();
  ShowSignButton();
}

void UISignView::ShowDays() {
  const auto& days = LocalData().signRewardConfig->GetSignRewardData(Signing().CycleSeq);
  Widgets::FillRows<SignRewardItem>(content, days, [this](SignRewardItem& cell, const Shared<SignRewardData>& row) {
    cell.UpdateData(*row);
    cell.clickHandler = On<&UISignView::ShowDetails>(this);
    if (row->day == Signing().DayCount + 1) _currentSignRewardItem = cell;
  });
  scrollRect->SetNormalizedPosition({0, 1});
}

void UISignView::ShowSignButton() {
  btnSign->SetInteractable(!Signing().Signed);
  HudHelper::SetSprite(btnSign, Signing().Signed ? spBtnSignDisable : spBtnSign);
}

void UISignView::ShowDetails(Ref<SignRewardItem>, LocalDropItemData reward) {
  if (reward.armor) return HudPopHelper::Instance()->PopArmorPreview(reward.armor);
  if (!reward.item && !reward.weapon) return;
  ExtensionMethods::OpenObjClickedClose(itemDetail->Owner());
  reward.item ? itemDetail->UpdateItem(reward.item->ItemID) : itemDetail->UpdateWeapon(reward.weapon->Id);
}

void UISignView::OnClickSign() { EventManager::QueueEvent(NetworkEvent(NetworkEventType::Sign)); }

void UISignView::UIUpdateEventHandler(const UIUpdateEvent& e) {
  using enum UIEventType;
  if (!Owner().ActiveSelf() || !(e.type == OnSign || e.type == OnSignBoxReward || e.type == OnSignStateUpdate)) return;
  if (e.errCode != 0) return ShowErrMsgDlg(e.errMsg);
  if (e.type == OnSignStateUpdate) return RefreshUI(true);
  if (e.type == OnSignBoxReward) return OnBoxOpened(e);
  // Not a routine of this object: the reward is shown even if the page is left.
  wired_.Keep(CoroutineSystem::Instance()->StartRoutine(CelebrateDay(e.itemAddInfo)));
}

Routine UISignView::CelebrateDay(Shared<ItemAddInfo> gains) {
  ShowSignButton();
  if (_currentSignRewardItem) _currentSignRewardItem->ShowSignEffect();
  co_await Seconds(DayRewardDelay);
  if (const auto received = UIRewardView::AsReceived(OrEmpty(gains)); !received.Weapons->empty()) {
    RefreshUI(true);  // first, since the weapon's page hides this one
    HudPopHelper::Instance()->PopWeaponRewardPgae(received.Weapons->front(), nullptr);
    co_return;
  }
  dlgReward->Show(gains);
  co_await Seconds(RedrawDelay);
  RefreshUI(true);
}

void UISignView::OnBoxOpened(const UIUpdateEvent& e) {
  if (e.goParam1) e.goParam1->GetComponent<SignRewardBox>()->PlayOpenEffect();
  wired_.Keep(GameHelper::Wait(BoxRewardDelay, [this, gains = e.itemAddInfo] {
    RefreshUI(true);
    dlgReward->Show(gains);
  }));
}

DESCRIBE(SignRewardItem) {
  using T = SignRewardItem;
  type.Inherits<Component>()
      .Fields<&T::itemInfo, &T::textDayNum, &T::imageRewardedMask, &T::imageRewardedMaskNoEffect, &T::btnClick,
              &T::effect>()
      .Methods<&T::UpdateData, &T::ShowSignEffect>();
}

DESCRIBE(UISignView) {
  using V = UISignView;
  type.Inherits<ErrorBoxView>()
      .Fields<&V::btnBack, &V::btnSign, &V::spBtnSign, &V::spBtnSignDisable, &V::content, &V::scrollRect,
              &V::rewardBoxes, &V::progressBar, &V::imageProgressHead, &V::spProgressHead, &V::spProgressHeadGray,
              &V::dlgReward, &V::itemDetail>()
      .Methods<&V::RefreshUI, &V::OnClickSign>();
}
