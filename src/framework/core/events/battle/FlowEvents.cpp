/*
 * Describes the events that mark the course of a battle, from state machine steps and rooms to
 * pauses and results. Many carry no data, so their type is the whole message; the rest list the
 * fields that a listener may read. No constructor is described for any of them. The state machine
 * steps sit under FSMEvent, which itself sits under GameEvent.
 */
#include "framework/core/events/battle/FlowEvents.h"

#include "engine/base/types/Describe.h"

DESCRIBE(FSMEvent) { type.Inherits<GameEvent>(); }
// The empty body gives this description neither a base nor fields, and the same holds for the next
// two.
DESCRIBE(FSMBattleStateChangeEvent) {}
DESCRIBE(FSMPlayerInsideGrowStateChangeEvent) {}
DESCRIBE(FSMBattleLoadAniStateChangeEvent) {}
// Names FSMEvent as its base, so it reaches GameEvent through that description and not directly.
DESCRIBE(FSMStartExpAnimEvent) { type.Inherits<FSMEvent>(); }
DESCRIBE(FSMSkipExpAnimEvent) { type.Inherits<FSMEvent>(); }
DESCRIBE(FSMLevelStartEvent) { type.Inherits<FSMEvent>(); }
DESCRIBE(GameStartEvent) { type.Inherits<GameEvent>(); }
DESCRIBE(GameEndEvent) { type.Inherits<GameEvent>().Fields<&GameEndEvent::bWin>(); }
DESCRIBE(BattleClearEvent) { type.Inherits<GameEvent>(); }
DESCRIBE(EnterRoomEvent) { type.Inherits<GameEvent>(); }
DESCRIBE(RoomClearEvent) { type.Inherits<GameEvent>(); }
DESCRIBE(EnemyAISpawnEvent) { type.Inherits<GameEvent>(); }
DESCRIBE(MonsterGroupDeadTriggerEvent) { type.Inherits<GameEvent>(); }
DESCRIBE(EnterPlayerZoneEvent) { type.Inherits<GameEvent>(); }
DESCRIBE(ExitPlayerZoneEvent) { type.Inherits<GameEvent>(); }
DESCRIBE(PlayerEnterDoorEvent) { type.Inherits<GameEvent>(); }
DESCRIBE(CollectDropItem) { type.Inherits<GameEvent>(); }
DESCRIBE(PlayerGetItemObjectEvent) { type.Inherits<GameEvent>().Fields<&PlayerGetItemObjectEvent::Item>(); }
DESCRIBE(DestructibleObjDestoryEvent) { type.Inherits<GameEvent>().Fields<&DestructibleObjDestoryEvent::id>(); }
DESCRIBE(ObjectRecycledEvent) { type.Inherits<GameEvent>().Fields<&ObjectRecycledEvent::obj>(); }
// The string passed as a field name follows the member's spelling, so renaming either member also
// changes what described callers must use.
DESCRIBE(DetectColliderChange) {
  type.Inherits<GameEvent>().Fields<&DetectColliderChange::IsDectectCollider, &DetectColliderChange::_DetectorName>();
}
DESCRIBE(ShowWaveDeclineEvent) { type.Inherits<GameEvent>().Fields<&ShowWaveDeclineEvent::duration>(); }
DESCRIBE(HideWaveDeclineEvent) { type.Inherits<GameEvent>(); }
DESCRIBE(EndlessSaveDataEvent) { type.Inherits<GameEvent>(); }
DESCRIBE(BattleApplicationPauseEvent) { type.Inherits<GameEvent>().Fields<&BattleApplicationPauseEvent::IsPause>(); }
// Has a bWin of its own, as GameEndEvent does; the two are separate events and neither inherits
// the other's field.
DESCRIBE(ShowBattleResultEvent) { type.Inherits<GameEvent>().Fields<&ShowBattleResultEvent::bWin>(); }
DESCRIBE(ShowBattleOverTimeLimitEvent) { type.Inherits<GameEvent>(); }
DESCRIBE(LuaBattleResultStartEvent) { type.Inherits<GameEvent>().Fields<&LuaBattleResultStartEvent::battleEnd>(); }
DESCRIBE(LuaBattleResultEndEvent) { type.Inherits<GameEvent>(); }
