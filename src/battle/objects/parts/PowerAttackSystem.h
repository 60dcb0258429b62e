#pragma once
#include "battle/core/BattleEnums.h"
#include "engine/base/Dictionary.h"
#include "engine/scene/Component.h"

class ShooterSystem;

// DaoDan: missiles.
DESCRIBED_ENUM(PowerAttackType, DaoDan);

// The player's extra emitters, which a buff fires each time the player begins to shoot.
class PowerAttackSystem : public engine::Component {
 public:
  std::vector<engine::Ref<ShooterSystem>> powerAttackShooters;  // one for each PowerAttackType, in their order
  engine::Dictionary<PowerAttackType, engine::Ref<ShooterSystem>> MapTypeToShooters;
  PlayerBehaviorState state = PlayerBehaviorState::Idle;

  // Fires at the nearest monster, if there is one, when the state has just become Shoot.
  void PowerAttack(PowerAttackType powerAttackType, PlayerBehaviorState newState);

 protected:
  void OnWake() override;

 private:
  void Fire(ShooterSystem& shooter);

  DESCRIBED(PowerAttackSystem)
};
