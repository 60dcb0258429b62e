#pragma once
#include "battle/actors/gauges/ActorHpBar.h"
#include "engine/base/Dictionary.h"
#include "framework/core/Holder.h"

namespace engine {
class HorizontalLayout;
class Image;
class Sprite;
}  // namespace engine

class Actor;
struct AIActorDeadEvent;
struct DamageEvent;

struct UIHpBarData {
  HpBarType type = HpBarType::Enemy;
  engine::Ref<engine::Sprite> hpBarSprite;

  DESCRIBED(UIHpBarData)
};

// A bar with digits, a layer that trails its changes, and a shield. As the boss's it follows the damage and leaves with
// the boss; as the player's or a monster's it passes the damage on to the bars over the actors. It listens from its
// start on. Only wholeHpBar and hpBar must be there.
class UIHpBarCtrl : public Holder<> {
 public:
  bool bShowHpBarWhenFullHealth = false, bShowHpText = true, bShowUnitNameText = false, bShowHpChangeBar = false;
  engine::Ref<engine::SceneObject> wholeHpBar;
  engine::Ref<engine::Image> hpBar, hpChangeBar;
  engine::Ref<engine::HorizontalLayout> hpNumberGroup;  // its first child is the model of a digit
  engine::Ref<engine::SceneObject> wholeShieldBar;
  engine::Ref<engine::Image> shieldBar, bottomImage;
  // Backdrop and fill of a shield up to the maximum HP, and of one above it.
  engine::Ref<engine::Sprite> blue1Sprite, blue2Sprite, blue3Sprite, blue4Sprite;
  engine::Ref<engine::HorizontalLayout> shieldNumberGroup;
  engine::Ref<engine::Image> stateImg;  // the mark of silence
  engine::Ref<engine::Label> unitNameText;
  std::vector<UIHpBarData> data;

  engine::Dictionary<HpBarType, UIHpBarData> MapTypeToData;
  float currentHpValue = 0, currentMaxHpValue = 0, currentShieldValue = 0;  // as last drawn

  HpBarType type() const { return type_; }
  void SetType(HpBarType type);
  void InitData();
  void SetTypeData();
  void UpdateHp(float curHp, float maxHp);
  void UpdateShield(float shield);
  void SetSilence(bool silenced);

  void DamageEventHandler(const DamageEvent& event);
  void AIActorDeadHandler(const AIActorDeadEvent& event);

 protected:
  void OnWake() override;
  void OnStart() override;

 private:
  void FollowBoss(engine::Ref<Actor> actor);

  HpBarType type_ = HpBarType::Enemy;

  DESCRIBED(UIHpBarCtrl)
};

// Marks a bar's shield layer, which UIHpBarCtrl draws.
class UIShieldBarCtrl : public engine::Component {
  DESCRIBED(UIShieldBarCtrl)
};
