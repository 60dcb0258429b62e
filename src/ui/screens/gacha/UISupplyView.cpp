#include "ui/screens/gacha/UISupplyView.h"

#include "data/design/DataManager.h"
#include "data/design/equipment/ArmorTables.h"
#include "data/design/items/SupplyTables.h"
#include "data/player/PlayerData.h"
#include "engine/base/text/Parse.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"
#include "engine/render/textures/Sprite.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"
#include "framework/core/events/ConnectionEvents.h"
#include "framework/core/events/NetworkEvent.h"
#include "framework/core/events/UIUpdateEvent.h"
#include "game/progress/equipment/SupplyQueries.h"
#include "net/game/messages/player/PlayerInfo.h"
#include "ui/framework/screen/HudHelper.h"
#include "ui/screens/gacha/Draws.h"
#include "ui/screens/gacha/SupplyResultDlgs.h"
#include "ui/widgets/items/Countdown.h"

using namespace engine;
using namespace Internet::Data;
using Vantrel::Data::LocalData;
using Widgets::SetActive;
using Widgets::SetText;

namespace {

int FreeDraws(GACHA_POOL_TYPE pool) {
  return OrEmpty(OrEmpty(RecordView::Current()->PlayerGacha).ValidFreeGachaSpinCount).ValueOr(pool);
}

int HighestLevelNeeded() {
  int highest = 0;
  for (const auto& row :
       LocalData().LotteryPreviewConfig->GetLotteryPreviewDatas(static_cast<int>(SupplyType::Armor))) {
    for (const std::string& id : Text::Split(row->EquipID, "|"))
      highest = std::max(highest, OrEmpty(LocalData().ArmorConfig->GetInfo(Parse<int>(id))).LevelReq);
  }
  return highest;
}

}  // namespace

void UISupplyView::Init() {
  wired_.Listen<UpdateNetBagInfoEvent>([this](const UpdateNetBagInfoEvent&) { UpdateUpGroup(); });
  OnBtnArmorSupplyClicked();
  wired_.OnClick(btnHelp, [this] { probabilityView->RefreshActive({type}); });
  wired_.OnClick(btnSupplyOnce, On<&UISupplyView::DrawOnce>(this));
  wired_.OnClick(btnSupply5, [this] { DrawForVouchers(GetCurrentGachaType(), Pattern::MUTIL); });
  wired_.OnClick(dlgResult1->btnGacha1Again, [this] { DrawForVouchers(dlgResult1->gachaType, Pattern::SINGLE); });
  wired_.OnClick(dlgResult5->btnGacha5Again, [this] { DrawForVouchers(dlgResult5->gachaType, Pattern::MUTIL); });
  wired_.OnClick(btnNoticeOK, On<&UISupplyView::DrawForDiamonds>(this));
  wired_.OnClick(btnNoticeCancel, [this] { SetActive(dlgNotice, false); });
}

void UISupplyView::OnFrame() { SetText(textCountDownTime, Countdown::ClockText(Countdown::ToNextDay())); }

void UISupplyView::RefreshUI() {
  if (!_currentTabNode) return;
  UpdateUpGroup();
  SetActive(supplyBoxTitleNode, GetCurrentGachaType() == Pool::ARMOR);
  SetText(textSupplyBoxTitle, GameDataHelper::GetGachaArmorBoxTitle());
  const int needed = HighestLevelNeeded();
  SetText(textNeededLevel, Format("部分护甲要求{0}级", needed));
  SetActive(textNeededLevel, needed > PlayerData::LocalLevel());
  ShowPrice(Pattern::SINGLE, imageVoucher1, textVoucherNum1);
  ShowPrice(Pattern::MUTIL, imageVoucher5, textVoucherNum5);

  const bool isFree = GetFreeGachaCount() > 0;
  SetActive(freeMark, isFree);
  SetActive(countDownNode, !isFree);
  SetActive(imageVoucher1, !isFree);
  SetActive(textVoucherNum1, !isFree);
  HudHelper::SetSprite(btnSupplyOnce, isFree ? spBtnSupplyFreeOff : spBtnSupply1Off);
  RefreshReddot();
}

void UISupplyView::UpdateUpGroup() {
  SetText(textChipVoucherNum, GameDataHelper::GetOwnVoucherNum(Pool::BIOCHIP));
  SetText(textWeaponVoucherNum, GameDataHelper::GetOwnVoucherNum(Pool::WEAPON));
  SetText(textArmorVoucherNum, GameDataHelper::GetOwnVoucherNum(Pool::ARMOR));
  SetText(textDiamondNum, RecordView::Current().ItemCount(static_cast<int>(ITEM_TYPE::DIAMOND)));
}

void UISupplyView::RefreshReddot() {
  SetActive(reddotArmor, FreeDraws(Pool::ARMOR) > 0);
  SetActive(reddotChip, FreeDraws(Pool::BIOCHIP) > 0);
}

void UISupplyView::ShowPrice(Pattern pattern, const Ref<Image>& voucher, const Label& price) const {
  const DrawCost cost(GetCurrentGachaType(), pattern);
  Widgets::SetSprite(voucher, GameDataHelper::GetVoucherSprite(cost.VoucherId));
  SetText(price, cost.Needed);
  price->SetColor(cost.IsCovered() ? Color::White : colorVoucherNotEnough);
}

void UISupplyView::SwitchTab(Object toNode, Button toTabBtn) {
  if (_currentTabNode) _currentTabNode->SetActive(false);
  if (_currentTabButton) _currentTabButton->SetChosen(false);
  _currentTabNode = toNode;
  _currentTabButton = toTabBtn;
  toNode->SetActive(true);
  toTabBtn->SetChosen(true);
  RefreshUI();
}

void UISupplyView::OnBtnArmorSupplyClicked() {
  type = SupplyType::Armor;
  SwitchTab(armorNode, btnArmorSupply);
}

void UISupplyView::OnBtnChipSupplyClicked() {
  type = SupplyType::Chip;
  SwitchTab(chipNode, btnChipSupply);
}

GACHA_POOL_TYPE UISupplyView::GetCurrentGachaType() const {
  return _currentTabNode == armorNode ? Pool::ARMOR : _currentTabNode == chipNode ? Pool::BIOCHIP : Pool{};
}

int UISupplyView::GetOwnVoucherNum() const { return GameDataHelper::GetOwnVoucherNum(GetCurrentGachaType()); }

int UISupplyView::GetFreeGachaCount() const { return FreeDraws(GetCurrentGachaType()); }

void UISupplyView::DrawOnce() {
  if (GetFreeGachaCount() < 1) return DrawForVouchers(GetCurrentGachaType(), Pattern::SINGLE);
  EventManager::QueueEvent(NetworkEvent::Gacha(GetCurrentGachaType(), Pattern::SINGLE, false));
}

void UISupplyView::DrawForVouchers(Pool pool, Pattern pattern) {
  const DrawCost cost(pool, pattern);
  if (cost.IsCovered()) {
    EventManager::QueueEvent(NetworkEvent::Gacha(pool, pattern, false));
    return;
  }
  _payGachaType = pool;
  _payGachaPattern = pattern;
  const int missing = cost.Needed - cost.Owned;
  SetActive(dlgNotice, true);
  SetText(textNotice,
          Format("当前补给券不足，可以用{0}钻石购买{1} 张补给券。", cost.DiamondsForVoucher * missing, missing));
}

void UISupplyView::DrawForDiamonds() {
  SetActive(dlgNotice, false);
  EventManager::QueueEvent(NetworkEvent::Gacha(_payGachaType, _payGachaPattern, true));
}

void UISupplyView::ShowGachaUI(bool show) {
  SetActive(GachaUINode, show);
  SetActive(downBoxGroup, show);
}

void UISupplyView::HideGachaResult() {
  SetActive(dlgNotice, false);  // its price may be that from before the draw
  SetActive(dlgResult1, false);
  SetActive(dlgResult5, false);
}

void UISupplyView::UIUpdateEventHandler(const UIUpdateEvent& e) {
  if (e.type != UIEventType::OnGacha) return;
  ShowGachaUI(true);
  if (e.errCode != 0) return ShowErrMsgDlg(e.errMsg);
  RefreshUI();
  const int draws = GameDataHelper::GetGachaResultCount(OrEmpty(e.gachaSpinResp));
  if (draws > 1) {
    SetActive(dlgResult5, true);
    dlgResult5->UpdateData(*e.gachaSpinResp);
  } else if (draws == 1) {
    SetActive(dlgResult1, true);
    SetActive(dlgResult1->btnBack, true);
    dlgResult1->UpdateData(*e.gachaSpinResp);
  }
}

DESCRIBE(UISupplyView) {
  using V = UISupplyView;
  type.Inherits<ErrorBoxView>()
      .Fields<&V::GachaUINode, &V::downBoxGroup, &V::armorNode, &V::chipNode, &V::btnArmorSupply, &V::btnChipSupply,
              &V::reddotArmor, &V::reddotChip, &V::supplyBoxTitleNode, &V::textSupplyBoxTitle, &V::textNeededLevel,
              &V::textChipVoucherNum, &V::textWeaponVoucherNum, &V::textArmorVoucherNum, &V::textDiamondNum>()
      .Fields<&V::btnSupplyOnce, &V::btnSupply5, &V::spBtnSupplyFreeOff, &V::spBtnSupply1Off, &V::imageVoucher1,
              &V::imageVoucher5, &V::textVoucherNum1, &V::textVoucherNum5, &V::colorVoucherNotEnough, &V::freeMark,
              &V::countDownNode, &V::textCountDownTime>()
      .Fields<&V::btnHelp, &V::probabilityView, &V::dlgNotice, &V::textNotice, &V::btnNoticeCancel, &V::btnNoticeOK,
              &V::dlgCancelPlayingGachaEffect, &V::btnSkipEffect, &V::dlgResult1, &V::dlgResult5>()
      .State<&V::type>()
      .Methods<&V::RefreshUI, &V::UpdateUpGroup, &V::RefreshReddot, &V::SwitchTab, &V::OnBtnArmorSupplyClicked,
               &V::OnBtnChipSupplyClicked, &V::GetCurrentGachaType, &V::GetOwnVoucherNum, &V::GetFreeGachaCount,
               &V::ShowGachaUI, &V::HideGachaResult, &V::UIUpdateEventHandler>();
}
