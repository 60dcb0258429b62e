/*
 * Describes the weapon, skill and power events to the engine's type system, each with GameEvent as
 * its base. Events with data also list their fields, and two of them a constructor, whose argument
 * types must match one that the struct declares.
 */
#include "framework/core/events/battle/WeaponEvents.h"

#include "engine/base/types/Describe.h"

using namespace engine;

DESCRIBE(FireBeginEvent) { type.Inherits<GameEvent>(); }
DESCRIBE(FireShutEvent) { type.Inherits<GameEvent>(); }
// The field AttackType has the same name as its type, which is why the struct writes the type as
// ::AttackType.
DESCRIBE(FireOnceOverEvent) {
  type.Inherits<GameEvent>()
      .Fields<&FireOnceOverEvent::Shooter, &FireOnceOverEvent::SourceId, &FireOnceOverEvent::AttackType>();
}
DESCRIBE(EmissionShutEvent) { type.Inherits<GameEvent>().Fields<&EmissionShutEvent::tar>(); }
DESCRIBE(TriggerDetectEvent) { type.Inherits<GameEvent>(); }
// The constructor takes the weapon first and the detected objects second, the reverse of the order
// in which the fields are listed.
DESCRIBE(TriggerDetectFinshEvent) {
  type.Inherits<GameEvent>()
      .Fields<&TriggerDetectFinshEvent::_DetectedObj, &TriggerDetectFinshEvent::_FireBase>()
      .Constructor<Ref<FireBase>, std::vector<Ref<SceneObject>>>();
}
DESCRIBE(PlayerAttackRangeChangeEvent) { type.Inherits<GameEvent>(); }
DESCRIBE(PlayerAttackLockEvent) { type.Inherits<GameEvent>().Fields<&PlayerAttackLockEvent::AttackTarget>(); }
DESCRIBE(NormalAttackInvalidEvent) { type.Inherits<GameEvent>(); }
DESCRIBE(OnPowerAttack) { type.Inherits<GameEvent>(); }
DESCRIBE(ActiveSkillReadyEvent) { type.Inherits<GameEvent>(); }
DESCRIBE(ActiveSkillReleasedEvent) { type.Inherits<GameEvent>().Fields<&ActiveSkillReleasedEvent::spDown>(); }
DESCRIBE(GetEnergyBlockEvent) { type.Inherits<GameEvent>().Fields<&GetEnergyBlockEvent::spAdd>(); }
DESCRIBE(PlayerPowerFilledEvent) { type.Inherits<GameEvent>(); }
DESCRIBE(SetPlayerPowerFillEvent) { type.Inherits<GameEvent>(); }
// Here too the orders differ: the constructor takes bExist before skillType.
DESCRIBE(BattleFindActiveEnemyEvent) {
  type.Inherits<GameEvent>()
      .Fields<&BattleFindActiveEnemyEvent::skillType, &BattleFindActiveEnemyEvent::bExist>()
      .Constructor<bool, SkillType>();
}
DESCRIBE(UpdateAttackPropEvent) { type.Inherits<GameEvent>(); }
