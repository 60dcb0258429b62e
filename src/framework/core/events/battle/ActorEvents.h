/*
 * Declares small value types that carry news about actors from the code that raises it to the
 * listeners. Each derives from GameEvent, and DESCRIBED pairs it with a DESCRIBE block in the
 * source file. Those with data have a default constructor, which leaves neutral values, and one
 * that fills the fields. Actors are held as engine references beside plain numbers and script
 * values, so an event describes a change but does not carry it out.
 */
#pragma once
// Actors' HP, shields and states.
#include "engine/base/types/Value.h"
#include "framework/core/events/Payloads.h"

// WorldPos is the actor's position when the event was made.
struct ActorHpChangeOriginEvent : GameEvent {
  float curHp = 0;
  float lastHp = 0;
  // The leading :: is needed because this member has the same name as the type and hides it inside
  // the struct.
  engine::Ref<::Actor> Actor;
  bool bPlayer = false;
  engine::Vector3 WorldPos;

  ActorHpChangeOriginEvent() = default;
  // The new value comes before the old one: (70, 100, ...) means that HP fell from 100 to 70. Both
  // are floats, so swapped arguments would compile and turn a loss into a gain.
  ActorHpChangeOriginEvent(float curHp, float lastHp, engine::Ref<::Actor> actor, bool bPlayer);

  DESCRIBED(ActorHpChangeOriginEvent)
};

struct PlayerHPChangeEvent : GameEvent {
  float curHp = 0;
  float curMaxHp = 0;

  PlayerHPChangeEvent() = default;
  // The second number is the maximum, not the previous HP as in ActorHpChangeOriginEvent. With
  // (70, 100) the player has 70 of 100 HP, and nothing here says how much was just lost.
  PlayerHPChangeEvent(float curHp, float curMaxHp) : curHp(curHp), curMaxHp(curMaxHp) {}

  DESCRIBED(PlayerHPChangeEvent)
};

struct HpShieldChangeEvent : GameEvent {
  float curHpShield = 0;
  float lastHpShield = 0;
  engine::Ref<::Actor> Actor;

  HpShieldChangeEvent() = default;
  // Current value first, then the previous one, as for HP: (0, 40) means that a shield of 40 has
  // just gone.
  HpShieldChangeEvent(float curHpShield, float lastHpShield, engine::Ref<::Actor> actor)
      : curHpShield(curHpShield), lastHpShield(lastHpShield), Actor(actor) {}

  DESCRIBED(HpShieldChangeEvent)
};

struct ActorAddStateEvent : GameEvent {
  engine::Ref<::Actor> Actor;
  std::string StateName;

  ActorAddStateEvent() = default;
  // The name is taken by value and moved in, so a caller's temporary string is not copied again.
  ActorAddStateEvent(engine::Ref<::Actor> actor, std::string stateName)
      : Actor(actor), StateName(std::move(stateName)) {}

  DESCRIBED(ActorAddStateEvent)
};

// A state of the player begins, changes or ends; Buff is a script's table.
struct AddPlayerStateEvent : GameEvent {
  engine::Value Buff;

  AddPlayerStateEvent() = default;
  // explicit matters because the add, update and remove events all take one Value: a bare Value
  // can't silently turn into one of them, and the sender has to name which is meant.
  explicit AddPlayerStateEvent(engine::Value buff) : Buff(std::move(buff)) {}

  DESCRIBED(AddPlayerStateEvent)
};

struct UpdatePlayerStateEvent : GameEvent {
  engine::Value Buff;

  UpdatePlayerStateEvent() = default;
  explicit UpdatePlayerStateEvent(engine::Value buff) : Buff(std::move(buff)) {}

  DESCRIBED(UpdatePlayerStateEvent)
};

struct RemovePlayerStateEvent : GameEvent {
  engine::Value Buff;

  RemovePlayerStateEvent() = default;
  explicit RemovePlayerStateEvent(engine::Value buff) : Buff(std::move(buff)) {}

  DESCRIBED(RemovePlayerStateEvent)
};

struct PlayerChangeBehaviorEvent : GameEvent {
  // The braces give a default-made event a zero state instead of an indeterminate one.
  PlayerBehaviorState ToBehaviorState{};

  PlayerChangeBehaviorEvent() = default;
  explicit PlayerChangeBehaviorEvent(PlayerBehaviorState toBehaviorState) : ToBehaviorState(toBehaviorState) {}

  DESCRIBED(PlayerChangeBehaviorEvent)
};

struct PlayerChangeNegativeEvent : GameEvent {
  PlayerNegativeState ToNegativeState{};

  PlayerChangeNegativeEvent() = default;
  // explicit keeps a bare state from being converted to an event by accident.
  explicit PlayerChangeNegativeEvent(PlayerNegativeState toNegativeState) : ToNegativeState(toNegativeState) {}

  DESCRIBED(PlayerChangeNegativeEvent)
};

struct PlayerActorInitEvent : GameEvent {
  // Plain Actor works here because the member has another name and does not hide the type.
  engine::Ref<Actor> Player;

  PlayerActorInitEvent() = default;
  explicit PlayerActorInitEvent(engine::Ref<Actor> player) : Player(player) {}

  DESCRIBED(PlayerActorInitEvent)
};

// Show the player's parts for that many seconds.
struct PlayerShowPartEvent : GameEvent {
  float showTime = 0;

  PlayerShowPartEvent() = default;
  explicit PlayerShowPartEvent(float showTime) : showTime(showTime) {}

  DESCRIBED(PlayerShowPartEvent)
};

// Carries no data, so listeners act on the type alone.
struct PlayerDeadEvent : GameEvent {
  DESCRIBED(PlayerDeadEvent)
};

// IsClear marks a removal by the battle's clean-up rather than a kill.
struct AIActorDeadEvent : GameEvent {
  engine::Ref<AIActor> actor;
  // Listeners that count or reward kills need to test this, since clean-up raises the same event.
  bool IsClear = false;

  AIActorDeadEvent() = default;
  AIActorDeadEvent(engine::Ref<AIActor> actor, bool isClear) : actor(actor), IsClear(isClear) {}

  DESCRIBED(AIActorDeadEvent)
};

struct ActiveBossHpBarEvent : GameEvent {
  std::string name;
  // A general Actor, while UpdateBossHpBarEvent holds an AIActor, so the two references differ in
  // type.
  engine::Ref<Actor> actor;

  ActiveBossHpBarEvent() = default;
  ActiveBossHpBarEvent(std::string name, engine::Ref<Actor> actor) : name(std::move(name)), actor(actor) {}

  DESCRIBED(ActiveBossHpBarEvent)
};

struct UpdateBossHpBarEvent : GameEvent {
  float curHp = 0;
  float curMaxHp = 0;
  engine::Ref<AIActor> actor;

  UpdateBossHpBarEvent() = default;
  // Same order as PlayerHPChangeEvent: current HP, then the maximum.
  UpdateBossHpBarEvent(float curHp, float curMaxHp, engine::Ref<AIActor> actor)
      : curHp(curHp), curMaxHp(curMaxHp), actor(actor) {}

  DESCRIBED(UpdateBossHpBarEvent)
};

// The dungeon's boss reached 0 HP and stays in the fight; costDamage is the damage beyond 0.
struct BossReliveEvent : GameEvent {
  int insID = 0;
  float costDamage = 0;

  BossReliveEvent() = default;
  BossReliveEvent(int insID, float costDamage) : insID(insID), costDamage(costDamage) {}

  DESCRIBED(BossReliveEvent)
};

struct NightMareBossPhaseUpdateEvent : GameEvent {
  DESCRIBED(NightMareBossPhaseUpdateEvent)
};

// The player's aim locked on to this actor.
struct CreatAILockEvent : GameEvent {
  engine::Ref<Actor> Target;

  CreatAILockEvent() = default;
  explicit CreatAILockEvent(engine::Ref<Actor> target) : Target(target) {}

  DESCRIBED(CreatAILockEvent)
};

// The lock on the actor with this ID ends.
struct RemoveAILockEvent : GameEvent {
  // Only the ID is kept, so a listener must compare it with the ID of the actor it got from
  // CreatAILockEvent, not with the reference.
  int Target = 0;

  RemoveAILockEvent() = default;
  explicit RemoveAILockEvent(int target) : Target(target) {}

  DESCRIBED(RemoveAILockEvent)
};

struct OnAnimationTriggerEvent : GameEvent {
  std::string name;
  int frame = 0;

  OnAnimationTriggerEvent() = default;
  OnAnimationTriggerEvent(std::string name, int frame) : name(std::move(name)), frame(frame) {}

  DESCRIBED(OnAnimationTriggerEvent)
};

// The actor's look must be refreshed for this equipped part.
struct ActorRefreshEvent : GameEvent {
  // 64 bits wide, unlike the int IDs in the other events here; storing it in an int could cut it
  // short.
  int64_t ItemID = 0;

  ActorRefreshEvent() = default;
  explicit ActorRefreshEvent(int64_t itemID) : ItemID(itemID) {}

  DESCRIBED(ActorRefreshEvent)
};
