#pragma once
#include "engine/ui/pointer/EventTrigger.h"

namespace engine {
class Label;
class Sprite;
}  // namespace engine

// A buff's description, above the cell that is held down. Its parent's origin is the screen's middle, and its own pivot
// is on its left edge.
class UIBattleBuffTipView : public engine::Component {
 public:
  engine::Ref<engine::Label> descText;

  void ResetDesc(int buffId);
  // The cell's place in the world.
  void SetPos(engine::Vector3 position);

  DESCRIBED(UIBattleBuffTipView)
};

// A held buff's cell. It shows the tip for as long as it is pressed.
class UIBattleBuffIconView : public engine::EventTrigger {
 public:
  int buffId = 0;
  engine::Ref<UIBattleBuffTipView> targetBuffTip;

  // Its children are the frame with the icon below it, the name's ground, the name and the weapon's mark.
  void Show(int id, engine::Ref<engine::Sprite> icon, engine::Ref<UIBattleBuffTipView> tip);

  bool Wants(engine::PointerEventKind kind) const override;
  void OnPointerEvent(engine::PointerEventKind kind, const engine::PointerEvent& event) override;

 private:
  void ShowTip();
  void HideTip();

  DESCRIBED(UIBattleBuffIconView)
};
