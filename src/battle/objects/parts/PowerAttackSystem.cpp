/*
 * Fires an extra emitter at an enemy at the moment the player's state turns to Shoot. OnWake files
 * the emitters by type, and PowerAttack needs that table when it looks one up and hands it to
 * Fire.
 */
#include "battle/objects/parts/PowerAttackSystem.h"

#include "battle/actors/PlayerActor.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleActorMgr.h"
#include "battle/weapons/ShooterSystem.h"
#include "engine/base/types/Describe.h"

using namespace engine;

void PowerAttackSystem::OnWake() {
  for (size_t i = 0; i < powerAttackShooters.size(); ++i) {
    // The position in the list is the type, so entry 0 serves DaoDan and reordering the list
    // changes which emitter fires.
    MapTypeToShooters.Set(static_cast<PowerAttackType>(i), powerAttackShooters[i]);
  }
}

void PowerAttackSystem::PowerAttack(PowerAttackType powerAttackType, PlayerBehaviorState newState) {
  // The new state is stored even when nothing fires. The calls Shoot, Shoot, Idle, Shoot therefore
  // fire twice, at the first and the last.
  if (std::exchange(state, newState) == newState || newState != PlayerBehaviorState::Shoot) return;
  Fire(*MapTypeToShooters.At(powerAttackType));
}

void PowerAttackSystem::Fire(ShooterSystem& shooter) {
  const Ref<SceneObject> enemy = BattleUtils::ActorMgr->FindLatestEnemyFromPlayer();
  // The state is already Shoot by now, so a shot dropped for lack of an enemy is not tried again
  // until the state has left Shoot and come back.
  if (!enemy) return;
  shooter.GetTransform().LookAt(enemy->GetTransform().Position());
  shooter.SetTarget(enemy);
  // Ends any firing still under way before the new one begins.
  shooter.FireShut();
  shooter.FireBegin(BattleUtils::ActorMgr->PlayerActor->ID, AttackType::NormalAttack);
}

DESCRIBE(PowerAttackSystem) {
  using T = PowerAttackSystem;
  type.Inherits<Component>()
      .Fields<&T::powerAttackShooters>()
      .State<&T::MapTypeToShooters, &T::state>()
      .Methods<&T::PowerAttack>();
}
