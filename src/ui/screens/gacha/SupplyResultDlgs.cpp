#include "ui/screens/gacha/SupplyResultDlgs.h"

#include "engine/base/types/Describe.h"
#include "engine/render/textures/Sprite.h"
#include "engine/scene/Instantiate.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"
#include "framework/game/extensions/Hierarchy.h"
#include "game/progress/RecordView.h"
#include "game/progress/equipment/SupplyQueries.h"
#include "net/game/messages/player/PlayerInfo.h"
#include "ui/screens/chips/UIChipItem.h"
#include "ui/screens/gacha/Draws.h"
#include "ui/screens/gacha/SupplyResultItems.h"
#include "ui/widgets/items/RewardItemInfo.h"
#include "ui/widgets/items/UIRewardView.h"
#include "ui/widgets/items/UIWeaponRewardView.h"
#include "ui/widgets/popups/ModalDialog.h"

using namespace engine;
using namespace Internet::Data;
using Widgets::SetActive;

namespace {

constexpr Vector3 ChipScale{2, 2, 1}, PlaceAmongFive{0, -65, 0};

void ShowName(const DrawnThing& thing, const Ref<SupplyResultName>& plate) {
  const std::string name = thing.Name();
  SetActive(plate, !name.empty());
  if (!name.empty()) plate->UpdateData(name, thing.Quality());
}

}  // namespace

void SupplyDrawDisplay::ShowCell(const DrawnThing& thing, const Ref<Transform>& node, bool withEffect,
                                 Vector3 position) const {
  ExtensionMethods::DestroyChildren(node);
  const auto copyOf = [&](const Ref<SceneObject>& prefab) {
    const Ref<SceneObject> cell = Instantiate(prefab, node);
    cell->GetTransform().SetLocalPosition(position);
    return cell;
  };
  if (thing.Armor) {
    copyOf(armorItemPrefab)->GetComponent<SupplyResultItemArmor>()->UpdateData(*thing.Armor, withEffect);
  } else if (thing.Chip) {
    const Ref<UIChipItem> cell = copyOf(chipItemPrefab)->GetComponent<UIChipItem>();
    cell->GetTransform().SetLocalScale(ChipScale);
    cell->Show(thing.Chip, withEffect ? ChipItemShowType::Gacha : ChipItemShowType::GachaNoEffect);
    cell->SetDotweenType("Supply");
  } else if (thing.FragmentId != 0) {
    copyOf(chipFragItemPrefab)->GetComponent<SupplyResultItemChipFrag>()->UpdateData(thing.FragmentId, withEffect);
  }
}

void SupplyCancelEffectDlg::UpdateData(const ItemAddInfo& info) { ShowCell(DrawnThing(info), resultNode, false); }

void SupplyResultDlg::ShowCostOfAnother(GACHA_PATTERN pattern, const Ref<Image>& voucher,
                                        const Ref<Label>& price) const {
  const DrawCost cost(gachaType, pattern);
  Widgets::SetSprite(voucher, GameDataHelper::GetVoucherSprite(cost.VoucherId));
  price->SetText(Format(pattern == GACHA_PATTERN::MUTIL ? "x{0}" : "{0}", cost.Needed));
  price->SetColor(cost.IsCovered() ? colorVoucherEnoughText : colorVoucherNotEnoughText);
  price->SetOutlineColor(cost.IsCovered() ? colorVoucherEnoughOutline : colorVoucherNotEnoughOutline);
}

void SupplyResult1Dlg::OnStart() {
  wired_.OnClick(btnSkipEffect, [this] { GetComponent<ModalDialog>()->Close(SkipTheRest); });
  wired_.OnClick(btnBack, [this] { GetComponent<ModalDialog>()->Close(0); });
}

void SupplyResult1Dlg::UpdateData(const GachaSpinResp& resp) {
  const bool hasDraw = !OrEmpty(resp.Product).empty();
  gachaType = resp.GachaPool;
  SetActive(btnSkipEffect, false);
  SetActive(btnGacha1Again, hasDraw);
  Present(hasDraw ? OrEmpty(resp.Product->front()) : ItemAddInfo());
  if (hasDraw) ShowCostOfAnother(GACHA_PATTERN::SINGLE, imageVoucher1Again, textVoucherNum1Again);
}

void SupplyResult1Dlg::ShowOneGachaResult(const ItemAddInfo& info) {
  SetActive(btnSkipEffect, true);
  SetActive(btnBack, false);
  SetActive(btnGacha1Again, false);
  Present(info);
}

void SupplyResult1Dlg::Present(const ItemAddInfo& draw) {
  const DrawnThing thing(draw);
  ShowCell(thing, resultNode, true);
  ShowName(thing, resultName);

  const bool becameFragments = thing.Chip && thing.Chip->DebrisTransform;
  SetActive(fragDescNode, becameFragments);
  if (!becameFragments) return;
  ExtensionMethods::DestroyChildren(fragItemNode);
  Instantiate(chipFragItemPrefab, fragItemNode)
      ->GetComponent<RewardItemInfo>()
      ->SetItem(thing.Chip->DebrisId, thing.Chip->DebrisTransformNum, false, false);
  Widgets::SetText(textFragNum, "");
}

void SupplyResult5Dlg::OnStart() {
  wired_.OnClick(btnBack, [this] { Owner().SetActive(false); });
}

void SupplyResult5Dlg::UpdateData(const GachaSpinResp& resp) {
  gachaType = resp.GachaPool;
  const auto& draws = OrEmpty(resp.Product);
  for (size_t i = 0; i < resultNodes.size(); ++i) {
    const DrawnThing thing(UIRewardView::AsReceived(i < draws.size() ? OrEmpty(draws[i]) : ItemAddInfo()));
    ShowCell(thing, resultNodes[i], true, PlaceAmongFive);
    ShowName(thing, resultNames.at(i));
  }
  SetActive(btnGacha5Again, true);
  ShowCostOfAnother(GACHA_PATTERN::MUTIL, imageVoucher5Again, textVoucherNum5Again);
}

DESCRIBE(SupplyDrawDisplay) {
  using T = SupplyDrawDisplay;
  type.Inherits<Component>().Fields<&T::armorItemPrefab, &T::chipItemPrefab, &T::chipFragItemPrefab>();
}

DESCRIBE(SupplyCancelEffectDlg) {
  using T = SupplyCancelEffectDlg;
  type.Inherits<SupplyDrawDisplay>().Fields<&T::resultNode>().Methods<&T::UpdateData>();
}

DESCRIBE(SupplyResultDlg) {
  using T = SupplyResultDlg;
  type.Inherits<SupplyDrawDisplay>()
      .Fields<&T::colorVoucherEnoughText, &T::colorVoucherNotEnoughText, &T::colorVoucherEnoughOutline,
              &T::colorVoucherNotEnoughOutline, &T::btnBack>()
      .State<&T::gachaType>();
}

DESCRIBE(SupplyResult1Dlg) {
  using T = SupplyResult1Dlg;
  type.Inherits<SupplyResultDlg>()
      .Fields<&T::resultNode, &T::resultName, &T::btnGacha1Again, &T::btnSkipEffect, &T::fragDescNode, &T::fragItemNode,
              &T::textFragNum, &T::imageVoucher1Again, &T::textVoucherNum1Again>()
      .Methods<&T::UpdateData, &T::ShowOneGachaResult>();
}

DESCRIBE(SupplyResult5Dlg) {
  using T = SupplyResult5Dlg;
  type.Inherits<SupplyResultDlg>()
      .Fields<&T::resultNodes, &T::resultNames, &T::btnGacha5Again, &T::imageVoucher5Again, &T::textVoucherNum5Again>()
      .Methods<&T::UpdateData>();
}
