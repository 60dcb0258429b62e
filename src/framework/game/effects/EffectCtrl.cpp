#include "framework/game/effects/EffectCtrl.h"

#include "engine/base/types/Describe.h"
#include "framework/game/effects/EffectOperations.h"
#include "framework/game/pool/ObjectPool.h"

using namespace engine;

Routine EffectCtrl::AutoRecycle(float lifeTime, Callback<> resetAction) {
  co_await Seconds(lifeTime < 0 ? LifeTime : lifeTime);
  ExtensionMethods::ShutAllEffect(Owner());
  resetAction();
  ObjectPool::Instance().RecycleObj(Owner());
}

DESCRIBE(EffectCtrl) { type.Inherits<Component>().Fields<&EffectCtrl::LifeTime>(); }
