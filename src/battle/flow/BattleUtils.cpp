#include "battle/flow/BattleUtils.h"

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

AT_STAGE(ResetHitLog, Stage::Shutdown) { LogHits = false; }

DESCRIBE_NAMESPACE(BattleUtils) {
  type.State<&BattleMgr, &ActorMgr, &MapMgr, &DamageMgr, &UIBattleCtrl, &ValueDemoMgr, &ObjFilter, &LogHits>();
}

}  // namespace BattleUtils
