#pragma once
#include "engine/base/math/Color.h"
#include "ui/screens/gacha/UIProbabilityWindow.h"
#include "ui/widgets/upgrade/UpgradeParts.h"

class SupplyResult1Dlg;
class SupplyResult5Dlg;
struct UIUpdateEvent;

// The supply page: a pool, its price, and the buttons that draw. GachaActor wires the tabs, hears the answers, and
// hands each to this view when its effects are over.
class UISupplyView : public ErrorBoxView {
 public:
  using Object = engine::Ref<engine::SceneObject>;
  using Button = engine::Ref<engine::Button>;
  using Label = engine::Ref<engine::Label>;
  using Pool = Internet::Data::GACHA_POOL_TYPE;
  using Pattern = Internet::Data::GACHA_PATTERN;

  Object GachaUINode, downBoxGroup;  // hidden while effects play
  Object armorNode, chipNode;
  Button btnArmorSupply, btnChipSupply;
  engine::Ref<engine::Image> reddotArmor, reddotChip;
  Object supplyBoxTitleNode;
  Label textSupplyBoxTitle;
  Label textNeededLevel;  // while the armor pool has pieces that the player may not wear yet
  Label textChipVoucherNum, textWeaponVoucherNum, textArmorVoucherNum, textDiamondNum;

  Button btnSupplyOnce, btnSupply5;
  engine::Ref<engine::Sprite> spBtnSupplyFreeOff, spBtnSupply1Off;
  engine::Ref<engine::Image> imageVoucher1, imageVoucher5;
  Label textVoucherNum1, textVoucherNum5;
  engine::Color colorVoucherNotEnough;
  Object freeMark;       // in the place of the single draw's price
  Object countDownNode;  // until the next free draw
  Label textCountDownTime;

  Button btnHelp;
  engine::Ref<UIProbabilityWindow> probabilityView;
  Object dlgNotice;  // offers the missing vouchers for diamonds
  Label textNotice;
  Button btnNoticeCancel, btnNoticeOK;
  Button dlgCancelPlayingGachaEffect, btnSkipEffect;
  engine::Ref<SupplyResult1Dlg> dlgResult1;
  engine::Ref<SupplyResult5Dlg> dlgResult5;

  SupplyType type = SupplyType::Armor;

  void Init() override;
  void RefreshUI();
  void UpdateUpGroup();
  void RefreshReddot();

  void SwitchTab(Object toNode, Button toTabBtn);
  void OnBtnArmorSupplyClicked();
  void OnBtnChipSupplyClicked();
  // 0 before a tab is chosen.
  Pool GetCurrentGachaType() const;
  int GetOwnVoucherNum() const;
  int GetFreeGachaCount() const;

  void ShowGachaUI(bool show);
  void HideGachaResult();
  void UIUpdateEventHandler(const UIUpdateEvent& e);

 protected:
  void OnEnable() override { RefreshUI(); }
  void OnFrame() override;

 private:
  void ShowPrice(Pattern pattern, const engine::Ref<engine::Image>& voucher, const Label& price) const;
  void DrawOnce();
  void DrawForVouchers(Pool pool, Pattern pattern);
  void DrawForDiamonds();

  Object _currentTabNode;
  Button _currentTabButton;
  Pool _payGachaType{};  // the draw that the notice is about
  Pattern _payGachaPattern{};

  DESCRIBED(UISupplyView)
};
