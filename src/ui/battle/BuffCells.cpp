#include "ui/battle/BuffCells.h"

#include "battle/buffs/PlayerInsideGrowCtrl.h"
#include "engine/base/types/Describe.h"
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
