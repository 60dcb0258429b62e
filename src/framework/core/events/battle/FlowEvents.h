/*
 * Declares the events that mark the steps of a battle, from its state machine's changes to the
 * handing over of the result. Many have no data, so their type alone is the message; the others
 * carry a pair of states, a flag, an id, a duration or a reference. Those with data can be built
 * empty or filled, and their constructors do nothing but fill the fields. The state machine's
 * events share the base FSMEvent, while the rest derive from GameEvent directly.
 */
#pragma once
// A battle's course from loading to its result.
#include "framework/core/events/Payloads.h"

// Adds nothing to GameEvent but a common base. It is also the base that DescribeInherited names
// for the state changes, so it needs a description of its own.
struct FSMEvent : GameEvent {
  DESCRIBED(FSMEvent)
};

// Holds the state that was left and the one that was entered, for any state type T. It has no
// DESCRIBED itself: the concrete events below do, and get the shared part of their description
// from DescribeInherited.
template <class T>
struct FSMStateChangeEvent : FSMEvent {
  // The braces give an event built without arguments the zero value of T in both fields instead of
  // an undetermined one.
  T lastState{};
  T latestState{};

  FSMStateChangeEvent() = default;
  FSMStateChangeEvent(T last, T latest) : lastState(last), latestState(latest) {}

  // Meant for the description of a derived event, which passes its own builder as Described. The
  // two fields live in this template, so they are named here once for every state type. The word
  // "template" is needed in the calls because the builder's type depends on Described.
  template <class Described>
  static void DescribeInherited(engine::TypeBuilder<Described>& type) {
    type.template Inherits<FSMEvent>()
        .template Fields<&FSMStateChangeEvent::lastState, &FSMStateChangeEvent::latestState>();
  }
};

// The using line takes over the constructor with the last and the latest state, in that order.
// Both have the same type, so the compiler does not notice when they are swapped.
struct FSMBattleStateChangeEvent : FSMStateChangeEvent<FSMBattleState> {
  using FSMStateChangeEvent::FSMStateChangeEvent;

  DESCRIBED(FSMBattleStateChangeEvent)
};

struct FSMPlayerInsideGrowStateChangeEvent : FSMStateChangeEvent<PlayerInsideGrowState> {
  using FSMStateChangeEvent::FSMStateChangeEvent;

  DESCRIBED(FSMPlayerInsideGrowStateChangeEvent)
};

struct FSMBattleLoadAniStateChangeEvent : FSMStateChangeEvent<BattleAniState> {
  using FSMStateChangeEvent::FSMStateChangeEvent;

  DESCRIBED(FSMBattleLoadAniStateChangeEvent)
};

struct FSMStartExpAnimEvent : FSMEvent {
  DESCRIBED(FSMStartExpAnimEvent)
};

struct FSMSkipExpAnimEvent : FSMEvent {
  DESCRIBED(FSMSkipExpAnimEvent)
};

struct FSMLevelStartEvent : FSMEvent {
  DESCRIBED(FSMLevelStartEvent)
};

struct GameStartEvent : GameEvent {
  DESCRIBED(GameStartEvent)
};

struct GameEndEvent : GameEvent {
  bool bWin = false;

  GameEndEvent() = default;
  // Explicit, so that a plain bool does not turn into an event by itself. In bWin(bWin) the outer
  // name is the field and the inner one the parameter.
  explicit GameEndEvent(bool bWin) : bWin(bWin) {}

  DESCRIBED(GameEndEvent)
};

// The battle is being cleared away.
struct BattleClearEvent : GameEvent {
  DESCRIBED(BattleClearEvent)
};

struct EnterRoomEvent : GameEvent {
  DESCRIBED(EnterRoomEvent)
};

// The room's last wave is beaten.
struct RoomClearEvent : GameEvent {
  DESCRIBED(RoomClearEvent)
};

struct EnemyAISpawnEvent : GameEvent {
  DESCRIBED(EnemyAISpawnEvent)
};

struct MonsterGroupDeadTriggerEvent : GameEvent {
  DESCRIBED(MonsterGroupDeadTriggerEvent)
};

struct EnterPlayerZoneEvent : GameEvent {
  DESCRIBED(EnterPlayerZoneEvent)
};

struct ExitPlayerZoneEvent : GameEvent {
  DESCRIBED(ExitPlayerZoneEvent)
};

struct PlayerEnterDoorEvent : GameEvent {
  DESCRIBED(PlayerEnterDoorEvent)
};

struct CollectDropItem : GameEvent {
  DESCRIBED(CollectDropItem)
};

struct PlayerGetItemObjectEvent : GameEvent {
  engine::Ref<ItemObject> Item;

  PlayerGetItemObjectEvent() = default;
  explicit PlayerGetItemObjectEvent(engine::Ref<ItemObject> item) : Item(item) {}

  DESCRIBED(PlayerGetItemObjectEvent)
};

struct DestructibleObjDestoryEvent : GameEvent {
  std::string id;

  DestructibleObjDestoryEvent() = default;
  // The id is taken by value and moved on, so a temporary string is not copied. The parameter
  // hides the field, so std::move(id) empties the parameter.
  explicit DestructibleObjDestoryEvent(std::string id) : id(std::move(id)) {}

  DESCRIBED(DestructibleObjDestoryEvent)
};

struct ObjectRecycledEvent : GameEvent {
  engine::Ref<engine::SceneObject> obj;

  ObjectRecycledEvent() = default;
  explicit ObjectRecycledEvent(engine::Ref<engine::SceneObject> obj) : obj(obj) {}

  DESCRIBED(ObjectRecycledEvent)
};

// The named detector found, or lost, a collider.
struct DetectColliderChange : GameEvent {
  bool IsDectectCollider = false;
  std::string _DetectorName;

  DetectColliderChange() = default;
  DetectColliderChange(bool isDectectCollider, std::string detectorName)
      : IsDectectCollider(isDectectCollider), _DetectorName(std::move(detectorName)) {}

  DESCRIBED(DetectColliderChange)
};

// Show the wave countdown for that many seconds.
struct ShowWaveDeclineEvent : GameEvent {
  float duration = 0;

  ShowWaveDeclineEvent() = default;
  explicit ShowWaveDeclineEvent(float duration) : duration(duration) {}

  DESCRIBED(ShowWaveDeclineEvent)
};

struct HideWaveDeclineEvent : GameEvent {
  DESCRIBED(HideWaveDeclineEvent)
};

// The endless mode's autosave request was just queued.
struct EndlessSaveDataEvent : GameEvent {
  DESCRIBED(EndlessSaveDataEvent)
};

struct BattleApplicationPauseEvent : GameEvent {
  bool IsPause = false;

  BattleApplicationPauseEvent() = default;
  explicit BattleApplicationPauseEvent(bool isPause) : IsPause(isPause) {}

  DESCRIBED(BattleApplicationPauseEvent)
};

struct ShowBattleResultEvent : GameEvent {
  bool bWin = false;

  ShowBattleResultEvent() = default;
  explicit ShowBattleResultEvent(bool bWin) : bWin(bWin) {}

  DESCRIBED(ShowBattleResultEvent)
};

struct ShowBattleOverTimeLimitEvent : GameEvent {
  DESCRIBED(ShowBattleOverTimeLimitEvent)
};

// Hands the result to the scripts, which answer with LuaBattleResultEndEvent.
struct LuaBattleResultStartEvent : GameEvent {
  engine::Shared<Internet::Data::BattleEnd> battleEnd;

  LuaBattleResultStartEvent() = default;
  explicit LuaBattleResultStartEvent(engine::Shared<Internet::Data::BattleEnd> battleEnd)
      : battleEnd(std::move(battleEnd)) {}

  DESCRIBED(LuaBattleResultStartEvent)
};

struct LuaBattleResultEndEvent : GameEvent {
  DESCRIBED(LuaBattleResultEndEvent)
};
