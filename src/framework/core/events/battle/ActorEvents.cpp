/*
 * Describes the events about actors' HP, shields, states and aim locks, so that their members can
 * be reached by name through the engine's type descriptions. Each DESCRIBE block names the base
 * and, where the event carries data, its fields. The one constructor defined here also records
 * where the actor stood.
 */
#include "framework/core/events/battle/ActorEvents.h"

#include "engine/base/types/Describe.h"

using namespace engine;

// The position is read once, while the event is being made. A listener that runs later therefore
// gets the place of the HP change even if the actor has moved since, whereas reading it through
// Actor would give the current place.
ActorHpChangeOriginEvent::ActorHpChangeOriginEvent(float curHp, float lastHp, Ref<::Actor> actor, bool bPlayer)
    : curHp(curHp), lastHp(lastHp), Actor(actor), bPlayer(bPlayer), WorldPos(PositionOf(actor)) {}

// The only event in this group whose constructor is described as well. The type list must follow
// the C++ parameters, which leave out WorldPos because the constructor works it out.
DESCRIBE(ActorHpChangeOriginEvent) {
  type.Inherits<GameEvent>()
      .Fields<&ActorHpChangeOriginEvent::curHp, &ActorHpChangeOriginEvent::lastHp, &ActorHpChangeOriginEvent::Actor,
              &ActorHpChangeOriginEvent::bPlayer, &ActorHpChangeOriginEvent::WorldPos>()
      .Constructor<float, float, Ref<::Actor>, bool>();
}
DESCRIBE(PlayerHPChangeEvent) {
  type.Inherits<GameEvent>().Fields<&PlayerHPChangeEvent::curHp, &PlayerHPChangeEvent::curMaxHp>();
}
DESCRIBE(HpShieldChangeEvent) {
  type.Inherits<GameEvent>()
      .Fields<&HpShieldChangeEvent::curHpShield, &HpShieldChangeEvent::lastHpShield, &HpShieldChangeEvent::Actor>();
}
DESCRIBE(ActorAddStateEvent) {
  type.Inherits<GameEvent>().Fields<&ActorAddStateEvent::Actor, &ActorAddStateEvent::StateName>();
}
// The three player state events have the same single field, so the event's type alone says whether
// the state begins, changes or ends.
DESCRIBE(AddPlayerStateEvent) { type.Inherits<GameEvent>().Fields<&AddPlayerStateEvent::Buff>(); }
DESCRIBE(UpdatePlayerStateEvent) { type.Inherits<GameEvent>().Fields<&UpdatePlayerStateEvent::Buff>(); }
DESCRIBE(RemovePlayerStateEvent) { type.Inherits<GameEvent>().Fields<&RemovePlayerStateEvent::Buff>(); }
DESCRIBE(PlayerChangeBehaviorEvent) {
  type.Inherits<GameEvent>().Fields<&PlayerChangeBehaviorEvent::ToBehaviorState>();
}
DESCRIBE(PlayerChangeNegativeEvent) {
  type.Inherits<GameEvent>().Fields<&PlayerChangeNegativeEvent::ToNegativeState>();
}
DESCRIBE(PlayerActorInitEvent) { type.Inherits<GameEvent>().Fields<&PlayerActorInitEvent::Player>(); }
DESCRIBE(PlayerShowPartEvent) { type.Inherits<GameEvent>().Fields<&PlayerShowPartEvent::showTime>(); }
// There is no field to list: the event's type is the whole message.
DESCRIBE(PlayerDeadEvent) { type.Inherits<GameEvent>(); }
DESCRIBE(AIActorDeadEvent) {
  type.Inherits<GameEvent>().Fields<&AIActorDeadEvent::actor, &AIActorDeadEvent::IsClear>();
}
DESCRIBE(ActiveBossHpBarEvent) {
  type.Inherits<GameEvent>().Fields<&ActiveBossHpBarEvent::name, &ActiveBossHpBarEvent::actor>();
}
DESCRIBE(UpdateBossHpBarEvent) {
  type.Inherits<GameEvent>()
      .Fields<&UpdateBossHpBarEvent::curHp, &UpdateBossHpBarEvent::curMaxHp, &UpdateBossHpBarEvent::actor>();
}
DESCRIBE(BossReliveEvent) {
  type.Inherits<GameEvent>().Fields<&BossReliveEvent::insID, &BossReliveEvent::costDamage>();
}
DESCRIBE(NightMareBossPhaseUpdateEvent) { type.Inherits<GameEvent>(); }
DESCRIBE(CreatAILockEvent) { type.Inherits<GameEvent>().Fields<&CreatAILockEvent::Target>(); }
// Target is an int here but an actor reference in CreatAILockEvent, so code that reads the field
// by name must not treat the two alike.
DESCRIBE(RemoveAILockEvent) { type.Inherits<GameEvent>().Fields<&RemoveAILockEvent::Target>(); }
DESCRIBE(OnAnimationTriggerEvent) {
  type.Inherits<GameEvent>().Fields<&OnAnimationTriggerEvent::name, &OnAnimationTriggerEvent::frame>();
}
DESCRIBE(ActorRefreshEvent) { type.Inherits<GameEvent>().Fields<&ActorRefreshEvent::ItemID>(); }
