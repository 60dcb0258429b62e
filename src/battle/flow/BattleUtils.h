#pragma once
#include "engine/base/Ref.h"

class DamageManager;
class ObjFilterSystem;
class PTBattleActorMgr;
class PTBattleMapMgr;
class PTBattleMgr;
class PTRoomCtrl;
class UIBattleCtrl;
class ValueDemo;

// The managers of the battle scene. Each enters itself when it wakes; outside a battle all are empty.
namespace BattleUtils {

extern engine::Ref<PTBattleMgr> BattleMgr;
extern engine::Ref<PTBattleActorMgr> ActorMgr;
extern engine::Ref<PTBattleMapMgr> MapMgr;
extern engine::Ref<DamageManager> DamageMgr;
extern engine::Ref<::UIBattleCtrl> UIBattleCtrl;  // for the scripts: the battle never calls its HUD
extern engine::Ref<ValueDemo> ValueDemoMgr;
extern engine::Ref<ObjFilterSystem> ObjFilter;

// Empty outside a battle and before its first room.
engine::Ref<PTRoomCtrl> CurrentRoom();

// Whether each shot and hit writes its lines to the log. Off by default: a battle has hundreds of them a second.
extern bool LogHits;

}  // namespace BattleUtils
