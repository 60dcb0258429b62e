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

void EffectCtrl::ParkAfter(SceneObject& object, float seconds) {
  const Ref<EffectCtrl> life = object.GetOrAddComponent<EffectCtrl>();
  life->StartRoutine(life->AutoRecycle(seconds));
}

void EffectCtrl::PlayPooled(Ref<SceneObject> prefab, Vector3 position, float scale, float seconds) {
  const Ref<SceneObject> effect = ObjectPool::Instance().GetObj(prefab, nullptr);
  effect->GetTransform().SetPosition(position);
  effect->GetTransform().SetLocalScale(Vector3::One * scale);
  ExtensionMethods::StartAllEffect(effect);
  ParkAfter(*effect, seconds);
}

DESCRIBE(EffectCtrl) { type.Inherits<Component>().Fields<&EffectCtrl::LifeTime>(); }
