#pragma once
#include "battle/weapons/skills/Skills.h"
#include "framework/core/Holder.h"

struct HpShieldChangeEvent;

// Gives the player a shield for a while, in place of the one that it gave before.
class PowerShieldSkill : public Holder<PowerSkill> {
 public:
  engine::Ref<engine::SceneObject> shieldPrefab;
  float shieldStaticValue = 800;
  float shieldAtkFactor = 0.5f;  // the share of the player's attack that is added
  float shieldLifeTime = 2;

  engine::Ref<engine::SceneObject> shieldInstance;
  float temphpShield = 0;  // of the last cast
  engine::RoutineHandle removeWait;

  void OnSkill(engine::Ref<engine::SceneObject> target) override;

 protected:
  void OnWake() override;

 private:
  void OnShieldChange(const HpShieldChangeEvent&);
  void Remove();

  std::optional<int> unit_;  // of the player's ActorShield

  DESCRIBED(PowerShieldSkill)
};
