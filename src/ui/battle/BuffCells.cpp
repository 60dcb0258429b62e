#include "ui/battle/BuffCells.h"

#include "battle/buffs/PlayerInsideGrowCtrl.h"
#include "data/config/GameBaseData.h"
#include "data/config/StaticDataUtils.h"
#include "data/design/DataManager.h"
#include "data/design/buffs/BuffTables.h"
#include "engine/base/types/Describe.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/text/Label.h"

using namespace engine;

namespace {

constexpr Vector3 FromCell{-200, 220, 0};
constexpr float TipWidth = 450, ScreenEdge = 540, LeftPin = -500;

}  // namespace

void UIBattleBuffTipView::ResetDesc(int buffId) {
  descText->SetText(PlayerInsideGrowCtrl::Instance().GetGrowBuffDescribe(buffId));
  Layout::RebuildNow(*RectTransform::Of(*descText));
  Layout::RebuildNow(*RectTransform::Of(*this));
}

void UIBattleBuffTipView::SetPos(Vector3 position) {
  GetTransform().SetPosition(position);
  Vector3 local = GetTransform().LocalPosition() + FromCell;
  if (local.x + TipWidth > ScreenEdge) {
    local.x = ScreenEdge - TipWidth;
  } else if (local.x < -ScreenEdge) {
    local.x = LeftPin;
  }
  GetTransform().SetLocalPosition(local);
}

void UIBattleBuffIconView::Show(int id, Ref<Sprite> icon, Ref<UIBattleBuffTipView> tip) {
  const auto& buff = *Vantrel::Data::LocalData().BuffBaseConfig->GetInfo(id);
  const GameBaseData& looks = *StaticDataUtils::Instance()->GameBaseData;
  const Ref<Sprite> weapon = looks.GetBuffWeaponTypeIcon(buff.Type);
  const Transform& parts = GetTransform();
  parts.GetChild(0).GetComponent<Image>()->SetSprite(looks.GetBuffRarityFrame(buff.Rarity));
  parts.GetChild(0).GetComponent<Image>()->SetColor(Color::White);
  parts.GetChild(0).GetChild(0).GetComponent<Image>()->SetSprite(icon);
  parts.GetChild(2).GetComponent<Label>()->SetText(PlayerInsideGrowCtrl::Instance().GetGrowBuffName(id));
  parts.GetChild(3).Owner().SetActive(static_cast<bool>(weapon));
  parts.GetChild(3).GetComponent<Image>()->SetSprite(weapon);
  targetBuffTip = tip;
  buffId = id;
}

bool UIBattleBuffIconView::Wants(PointerEventKind kind) const {
  return kind == PointerEventKind::Down || kind == PointerEventKind::Up || EventTrigger::Wants(kind);
}

void UIBattleBuffIconView::OnPointerEvent(PointerEventKind kind, const PointerEvent& event) {
  EventTrigger::OnPointerEvent(kind, event);
  if (kind == PointerEventKind::Down) ShowTip();
  if (kind == PointerEventKind::Up) HideTip();
}

void UIBattleBuffIconView::ShowTip() {
  Log::Info("按下" + Owner().Name());
  targetBuffTip->Owner().SetActive(true);
  targetBuffTip->ResetDesc(buffId);
  targetBuffTip->SetPos(GetTransform().Position());
}

void UIBattleBuffIconView::HideTip() {
  Log::Info("抬起" + Owner().Name());
  targetBuffTip->Owner().SetActive(false);
}

DESCRIBE(UIBattleBuffTipView) {
  using V = UIBattleBuffTipView;
  type.Inherits<Component>().Fields<&V::descText>().Methods<&V::ResetDesc, &V::SetPos>();
}

DESCRIBE(UIBattleBuffIconView) {
  type.Inherits<EventTrigger>().State<&UIBattleBuffIconView::buffId, &UIBattleBuffIconView::targetBuffTip>();
}
