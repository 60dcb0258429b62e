#include "battle/weapons/bullets/HitDelayDestory.h"

#include "battle/weapons/bullets/BulletHit.h"
#include "engine/base/types/Describe.h"
#include "framework/game/pool/ObjectPool.h"

using namespace engine;

Routine HitDelayDestory::AutoDestory(float delay, Ref<SceneObject> resetObj, Ref<SceneObject> bullet) {
  co_await Seconds(delay);
  ObjectPool::Instance().RecycleObj(bullet);
  bullet->GetComponent<BulletHit>()->Revive();
  if (resetObj) resetObj->SetActive(true);
}

DESCRIBE(HitDelayDestory) { type.Inherits<Component>(); }
