#include "battle/actors/ItemEffectCtrl.h"

#include "engine/base/types/Describe.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "framework/game/effects/EffectCtrl.h"
#include "framework/game/effects/EffectOperations.h"
#include "framework/game/extensions/Transforms.h"
#include "framework/game/pool/ObjectPool.h"

using namespace engine;

void ItemEffectCtrl::OnStart() {
  if (EffectPoint) EffectPoint->SetLocalPosition(Vector3::Up);
  held_.Listen(On<&ItemEffectCtrl::OnEnterRoom>(this));
}

void ItemEffectCtrl::OnEnterRoom(const EnterRoomEvent&) { ExtensionMethods::StopAllEffect(Owner()); }

Ref<SceneObject> ItemEffectCtrl::PlayEffect(Vector3 direction, float lifeTime, Callback<> resetAction) {
  if (!EffectPoint || !EffectPrefab) return nullptr;
  EffectPoint->SetLocalPosition(Vector3::Up);
  const Ref<SceneObject> effect = ObjectPool::Instance().GetObj(EffectPrefab, EffectPoint);
  ExtensionMethods::ResetLocal(effect->GetTransform(), false);
  effect->GetTransform().Translate(direction * directionOffse, Space::World);
  effect->GetTransform().SetForward(direction);
  ExtensionMethods::StartAllEffect(effect);
  const Ref<EffectCtrl> life = effect->GetOrAddComponent<EffectCtrl>();
  life->StartRoutine(life->AutoRecycle(lifeTime, std::move(resetAction)));
  return effect;
}

void ParticleSystemAutoRecycle::OnParticlesStopped() { ObjectPool::Instance().RecycleObj(Owner()); }

DESCRIBE(ItemEffectCtrl) {
  using T = ItemEffectCtrl;
  type.Inherits<Component>().Fields<&T::EffectPoint, &T::EffectPrefab, &T::directionOffse>();
  type.Methods<&T::PlayEffect>().Defaults({nullptr});
}

DESCRIBE(ParticleSystemAutoRecycle) { type.Inherits<Component>(); }
