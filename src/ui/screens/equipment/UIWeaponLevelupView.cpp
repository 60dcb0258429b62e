#include "ui/screens/equipment/UIWeaponLevelupView.h"

#include "engine/base/types/Describe.h"
#include "engine/render/textures/Sprite.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"
#include "framework/core/events/GuideEvents.h"
#include "framework/core/events/UIUpdateEvent.h"
#include "framework/game/effects/EffectOperations.h"
#include "game/progress/equipment/WeaponQueries.h"
#include "game/progress/properties/CombatEffectiveness.h"
#include "net/game/messages/equipment/WeaponMessages.h"
#include "ui/framework/tween/ExitObj.h"
#include "ui/widgets/items/ItemLooks.h"
#include "ui/widgets/items/RewardItemInfo.h"
#include "ui/widgets/upgrade/StarDialogs.h"
#include "ui/widgets/weapons/WeaponDetailsInfo.h"

using namespace engine;
using namespace GameDataHelper;
using namespace UpgradeParts;
using Internet::Data::EQUIP_TYPE;
using Widgets::SetActive;

namespace {

constexpr int GuideStep = 8;

std::vector<TextRow> StarRows(const Internet::Data::Weapon& weapon, const UpgradeRules::StarRow& next) {
  const auto& step = OrEmpty(next);
  const float lifts[] = {step.mainPropsLift1, step.mainPropsLift2, step.mainPropsLift3, step.mainPropsLift4,
                         step.mainPropsLift5};
  const RecordView::SlotLevels slot{PropList::LevelsOf(EQUIP_TYPE::WEAPON).Level, 0};
  std::vector<TextRow> rows;
  for (const auto& prop : OrEmpty(weapon.MainProps)) {
    const float lift = rows.size() < std::size(lifts) ? lifts[rows.size()] : 0;
    const float gain = (lift - prop->UpgradeValue) * static_cast<float>(slot.Level - 1);
    rows.push_back(GainRow(prop->PropType, PropList::ValueAt(*prop, slot), gain));
    if (!next) rows.back().back().clear();
  }
  return rows;
}

}  // namespace

void UIWeaponLevelupView::OnEnable() { EventManager::QueueEvent(ShowMainSceneGuide(GuideStep, true, nullptr)); }

void UIWeaponLevelupView::OnStart() {
  using V = UIWeaponLevelupView;
  SlotUpgradeView::OnStart();
  wired_.Listen(On<&V::UIUpdateEventHandler>(this));
  wired_.OnClick(btnBottomLevelUp, On<&V::SwitchToLevelUp>(this));
  wired_.OnClick(btnBottomStarUp, On<&V::SwitchToStarUp>(this));
  wired_.OnClick(btnDetail, On<&V::OpenStarDetails>(this));
  OpenOnClick(btnHelpStarUp, helpDlgStarUp);
  ExplainOnClick(itemInfoCoin);
  ExplainOnClick(itemInfoMaterial);
}

const Internet::Data::Weapon& UIWeaponLevelupView::Current() const {
  return *RecordView::Current().Weapons().At(_currentWeaponId);
}

void UIWeaponLevelupView::SetCurrentWeaponDataAndRefreshUI(int64_t weaponId) {
  _currentWeaponId = weaponId;
  RefreshUI();
}

void UIWeaponLevelupView::RefreshUI() {
  const Weapon& weapon = Current();
  const UpgradeRules::StarRow next = GetNextLevelWeaponStarData(weapon.Code, weapon.StarLevel, weapon.StarLevel);
  ShowWeaponInfo(weapon);
  ShowNextStar(weapon, next);
  CheckCosts();
}

void UIWeaponLevelupView::CheckCosts() {
  const Weapon& weapon = Current();
  CheckLevelUpCondition();
  CheckStarUpCondition(weapon, GetNextLevelWeaponStarData(weapon.Code, weapon.StarLevel, weapon.StarLevel));
  CheckBottomBtnRedDot();
}

void UIWeaponLevelupView::ShowWeaponInfo(const Weapon& weapon) {
  Widgets::SetText(weaponName, *weapon.Name);
  ShowSlot(EQUIP_TYPE::WEAPON, OrEmpty(weapon.MainProps), CalcWeaponCE(weapon), "F1");
  starTextNow->UpdateData(weapon.StarLevel, weapon.StarLevel);
  std::vector<bool> pips;
  for (int i = 0; i < GetLevelNumOfWeaponStar(weapon.StarLevel); ++i) pips.push_back(weapon.StarLevel >= i);
  Widgets::FillRows<StarProgressItem>(starProgress, pips, [](StarProgressItem& pip, bool on) { pip.UpdateStatus(on); });
}

void UIWeaponLevelupView::ShowNextStar(const Weapon& weapon, const UpgradeRules::StarRow& next) {
  SetActive(starTextNext, next != nullptr);
  SetActive(imageStarUpto, next != nullptr);
  if (next) starTextNext->UpdateData(next->star, next->starLevel);
  const StarNews news(next);
  std::vector<TextRow> rows = StarRows(weapon, next);
  if (news.NewProp) rows.push_back(news.NewPropRow());
  FillTextRows(propListStar, rows);
  FillTextRows(skillListStar, news.Skills);
}

void UIWeaponLevelupView::CheckLevelUpCondition() {
  CheckSlot(EQUIP_TYPE::WEAPON, {spUpgradeOn, spUpgradeOff, spUpgradeDisable}, itemInfoCoin, itemInfoMaterial);
}

void UIWeaponLevelupView::CheckStarUpCondition(const Weapon& weapon, const UpgradeRules::StarRow& next) {
  _checkStarUpErrMsg = next ? "" : "已升到最高阶";
  starUpReqLevelText->SetText("");
  starUpReqMaterialText->SetText("");
  starUpReqMaterialNode->GetTransform().GetChild(2).Owner().SetActive(next != nullptr);
  if (next) {
    const int level = RecordView::Current().Level(), needed = GetWeaponStarReqLevel(next->star, next->starLevel);
    starUpReqLevelText->SetText(Widgets::CostText(level, needed, DarkRed));
    if (level < needed) _checkStarUpErrMsg = "升阶所需角色等级不足";
    if (!ShowStarMaterial(weapon, next)) _checkStarUpErrMsg = "升阶所需材料不足";
  }
  ActionLook{spStarUpOn, spStarUpOff, spStarUpDisable}.Apply(btnStarUp, _checkStarUpErrMsg.empty());
}

bool UIWeaponLevelupView::ShowStarMaterial(const Weapon& weapon, const UpgradeRules::StarRow& next) {
  const auto item = GetWeaponStarExpendItem(next->weaponId, next->star, next->starLevel);
  SetActive(starUpReqMaterialIconFrame, item != nullptr);
  SetActive(starUpReqMaterialText, item != nullptr);
  if (!item) return true;
  const int held = RecordView::Current().ItemCount(item->ItemID);
  const int needed = GetWeaponStarExpendItemNum(next->weaponId, next->star, next->starLevel);
  Widgets::SetSprite(starUpReqMaterialIconFrame, ItemLooks::OfQuality(weapon.Quality).icon);
  Widgets::SetIcon(starUpReqMaterialIcon, item->Icon);
  starUpReqMaterialText->SetText(Widgets::CostText(held, needed, DarkRed));
  return held >= needed;
}

void UIWeaponLevelupView::CheckBottomBtnRedDot() {
  SetActive(redDotLevelUp, CanWeaponSlotUpgrade());
  SetActive(redDocStarUp, CanWeaponStarUpgrade(_currentWeaponId));
}

bool UIWeaponLevelupView::CheckDoStarUp() {
  if (!Allows(_checkStarUpErrMsg)) return false;
  before_[_currentWeaponId] = RecordView::Current().Weapons().At(_currentWeaponId);
  return true;
}

void UIWeaponLevelupView::AutoSwitchTab() { Switch(!CanWeaponSlotUpgrade() && CanWeaponStarUpgrade(_currentWeaponId)); }

void UIWeaponLevelupView::Switch(bool toStars) {
  ShowTab(levelUpNode, btnBottomLevelUp, !toStars);
  ShowTab(starUpNode, btnBottomStarUp, toStars);
}

void UIWeaponLevelupView::EnableLevelupButton(bool isEnable) { btnLevelUp->SetInteractable(isEnable); }

void UIWeaponLevelupView::OpenStarDetails() {
  const Weapon& weapon = Current();
  ExtensionMethods::OpenObjClickedClose(starDetailDlg);
  starDetailDlg->GetComponent<DlgStarDetail>()->UpdateStarDetails(weapon.Code, weapon.StarLevel, weapon.StarLevel);
}

void UIWeaponLevelupView::UIUpdateEventHandler(const UIUpdateEvent& e) {
  const bool isLevel = e.type == UIEventType::OnUpgradeSlot;
  if (!IsActiveAndEnabled() || (!isLevel && e.type != UIEventType::OnUpgradeWeaponStar)) return;
  if (e.errCode != 0) return ShowErrMsgDlg(e.errMsg);
  ShowGain(CalcWeaponCE(Current()));
  if (isLevel) {
    ExtensionMethods::StartAllEffect(levelUpEffect);
  } else if (const auto before = before_.find(e.longParam1); before != before_.end()) {
    ExtensionMethods::OpenObjClickedClose(starUpSuccessDlg);
    const Weapon& upgraded = *RecordView::Current().Weapons().At(e.longParam1);
    starUpSuccessDlg->GetComponent<DlgStarUpSuccess>()->UpdateData(upgraded, *before->second);
  }
  RefreshUI();
}

DESCRIBE(UIWeaponLevelupView) {
  using V = UIWeaponLevelupView;
  type.Inherits<SlotUpgradeView>()
      .Fields<&V::btnStarUp, &V::btnBottomStarUp, &V::btnHelpStarUp, &V::btnDetail, &V::starUpNode, &V::helpDlgStarUp,
              &V::starDetailDlg, &V::starUpSuccessDlg, &V::weaponName, &V::spUpgradeOn, &V::spUpgradeOff,
              &V::spUpgradeDisable, &V::spStarUpOn, &V::spStarUpOff, &V::spStarUpDisable, &V::itemInfoCoin,
              &V::itemInfoMaterial>()
      .Fields<&V::starTextNow, &V::starTextNext, &V::imageStarUpto, &V::redDocStarUp, &V::starProgress,
              &V::propListStar, &V::skillListStar, &V::starUpReqLevelNode, &V::starUpReqMaterialNode,
              &V::starUpReqLevelText, &V::starUpReqMaterialText, &V::starUpReqMaterialIconFrame,
              &V::starUpReqMaterialIcon>()
      .Methods<&V::SetCurrentWeaponDataAndRefreshUI, &V::RefreshUI, &V::CheckDoStarUp, &V::AutoSwitchTab,
               &V::SwitchToLevelUp, &V::SwitchToStarUp, &V::EnableLevelupButton>();
}
