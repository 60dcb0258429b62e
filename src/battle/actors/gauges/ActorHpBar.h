#pragma once
#include "engine/scene/Component.h"

namespace engine {
class Label;
class RectTransform;
class Slider;
}  // namespace engine

DESCRIBED_ENUM(HpBarType, Enemy, Player, Boss, Elite);

// The bar over an actor, in one of three layouts. The player's also shows the shield and hosts the dash bar.
class ActorHpBar : public engine::Component {
 public:
  bool bShowHpBarWhenFullHealth = false;  // set, it HIDES the bar of a monster that is unhurt
  bool bShowHpText = true;
  bool bShowUnitNameText = false;
  engine::Ref<engine::SceneObject> PlayerUI, EnemyUI, EliteUI;
  engine::Ref<engine::Slider> PlayerHpSlider, PlayerShieldSlider, PlayerPowerSlider;
  engine::Ref<engine::Slider> PlayerDangerSlider;  // takes the place of the first while little is left
  engine::Ref<engine::Label> HpText;
  engine::Ref<engine::Slider> EnemyHpSlider, EliteHpSlider;
  engine::Ref<engine::RectTransform> RollBar;
  engine::Ref<engine::SceneObject> SliderSpine;

  engine::Ref<engine::Slider> HpBar;  // the one in use; a boss has none
  float CurHP = 0, CurMaxHP = 0, CurShield = 0, CurShieldMax = 0;

  HpBarType type() const { return type_; }
  // Shows that layout, empty.
  void SetType(HpBarType type);
  void UpdateHp(float curHp, float curMaxHp);
  // HP and shield share the bar; both shrink when their sum exceeds the maximum.
  void UpdateShield(float curShield);
  // Takes it in if it is a dash bar.
  void SetRollBar(engine::Ref<engine::RectTransform> rollBar);

 protected:
  void OnWake() override;

 private:
  float ShareOf(float hp) const;
  void ChoosePlayerBar();

  HpBarType type_ = HpBarType::Enemy;

  DESCRIBED(ActorHpBar)
};
