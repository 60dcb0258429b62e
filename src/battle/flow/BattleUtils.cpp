#include "battle/flow/BattleUtils.h"

#include "battle/buffs/BuffSystem.h"
#include "battle/buffs/PlayerInsideGrowCtrl.h"
#include "battle/flow/PTBattleMgr.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Application.h"

using namespace engine;

namespace BattleUtils {

Ref<PTBattleMgr> BattleMgr;
Ref<PTBattleActorMgr> ActorMgr;
Ref<PTBattleMapMgr> MapMgr;
Ref<DamageManager> DamageMgr;
Ref<::UIBattleCtrl> UIBattleCtrl;
Ref<ValueDemo> ValueDemoMgr;
Ref<ObjFilterSystem> ObjFilter;
bool LogHits = false;

Ref<PTRoomCtrl> CurrentRoom() { return BattleMgr ? BattleMgr->CurRoomCtrl : nullptr; }

AT_STAGE(ResetHitLog, Stage::Shutdown) { LogHits = false; }

DESCRIBE_NAMESPACE(BattleUtils) {
  type.State<&BattleMgr, &ActorMgr, &MapMgr, &DamageMgr, &UIBattleCtrl, &ValueDemoMgr, &ObjFilter, &LogHits>();
}

}  // namespace BattleUtils

namespace {

void InvokeLvUpEndEvent() { PlayerInsideGrowCtrl::Instance().InvokeLvUpEndEvent(); }

}  // namespace

// The scripts' short ways to the run's growth and buffs.
DESCRIBE_NAMESPACE(GameHelper) {
  type.Property<&PlayerInsideGrowCtrl::Instance>("PlayerInsideGrowCtrl")
      .Property<&BuffSystem::Instance>("BuffSystem")
      .Methods<&InvokeLvUpEndEvent>();
}
