#pragma once
// What shows the draws: the overlay during an effect, and the dialogs for one and for five.
#include "engine/base/math/Color.h"
#include "net/game/messages/Enumerations.h"
#include "ui/framework/screen/Wired.h"

class SupplyResultName;
struct DrawnThing;

namespace Internet::Data {
struct GachaSpinResp;
struct ItemAddInfo;
}  // namespace Internet::Data

class SupplyDrawDisplay : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> armorItemPrefab, chipItemPrefab;
  engine::Ref<engine::SceneObject> chipFragItemPrefab;  // is also a plain RewardItemInfo

 protected:
  // In place of the node's children.
  void ShowCell(const DrawnThing& thing, const engine::Ref<engine::Transform>& node, bool withEffect,
                engine::Vector3 position = {}) const;

  DESCRIBED(SupplyDrawDisplay)
};

// On the button that covers the screen while a draw's effect plays.
class SupplyCancelEffectDlg : public SupplyDrawDisplay {
 public:
  engine::Ref<engine::Transform> resultNode;

  void UpdateData(const Internet::Data::ItemAddInfo& info);

  DESCRIBED(SupplyCancelEffectDlg)
};

// The supply page wires the buttons that draw again.
class SupplyResultDlg : public Wired<SupplyDrawDisplay> {
 public:
  engine::Color colorVoucherEnoughText, colorVoucherNotEnoughText, colorVoucherEnoughOutline,
      colorVoucherNotEnoughOutline;
  engine::Ref<engine::Button> btnBack;

  Internet::Data::GACHA_POOL_TYPE gachaType{};  // of the last answer

 protected:
  void ShowCostOfAnother(Internet::Data::GACHA_PATTERN pattern, const engine::Ref<engine::Image>& voucher,
                         const engine::Ref<engine::Label>& price) const;

  DESCRIBED(SupplyResultDlg)
};

// Beside a ModalDialog.
class SupplyResult1Dlg : public SupplyResultDlg {
 public:
  static constexpr int SkipTheRest = 1;  // the dialog's answer

  engine::Ref<engine::Transform> resultNode;
  engine::Ref<SupplyResultName> resultName;
  engine::Ref<engine::Button> btnGacha1Again, btnSkipEffect;
  engine::Ref<engine::SceneObject> fragDescNode;  // tells that the chip was turned into fragments
  engine::Ref<engine::Transform> fragItemNode;
  engine::Ref<engine::Label> textFragNum;
  engine::Ref<engine::Image> imageVoucher1Again;
  engine::Ref<engine::Label> textVoucherNum1Again;

  // The result of a single draw.
  void UpdateData(const Internet::Data::GachaSpinResp& resp);
  // One of five, while they are revealed.
  void ShowOneGachaResult(const Internet::Data::ItemAddInfo& info);

 protected:
  void OnStart() override;

 private:
  void Present(const Internet::Data::ItemAddInfo& draw);

  DESCRIBED(SupplyResult1Dlg)
};

class SupplyResult5Dlg : public SupplyResultDlg {
 public:
  std::vector<engine::Ref<engine::Transform>> resultNodes;
  std::vector<engine::Ref<SupplyResultName>> resultNames;
  engine::Ref<engine::Button> btnGacha5Again;
  engine::Ref<engine::Image> imageVoucher5Again;
  engine::Ref<engine::Label> textVoucherNum5Again;

  // Draws beyond the nodes are not shown.
  void UpdateData(const Internet::Data::GachaSpinResp& resp);

 protected:
  void OnStart() override;

  DESCRIBED(SupplyResult5Dlg)
};
