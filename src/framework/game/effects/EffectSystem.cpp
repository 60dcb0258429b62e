#include "framework/game/effects/EffectSystem.h"

#include "engine/base/types/Describe.h"
#include "framework/core/EventManager.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "framework/game/effects/EffectOperations.h"
#include "framework/game/effects/ProductSystem.h"
#include "framework/game/extensions/Transforms.h"
#include "framework/game/pool/ObjectPool.h"
#include "framework/game/time/TimedCallbacks.h"

using namespace engine;

namespace {

void Start(Ref<SceneObject> object, bool stayAttached) {
  object->GetOrAddComponent<Effect>();
  ExtensionMethods::StartAllEffect(object);
  if (!stayAttached) object->GetTransform().SetParent(nullptr);
}

void LeaveProducts(Ref<SceneObject> object) {
  ProductSystem::Instance().RemoveAIProduct(object->GetComponent<Effect>());
}

}  // namespace

void Effect::OnRemove() { isInPlace_ ? EffectSystem::Instance().CloseInstance(Owner()) : Product::OnRemove(); }

void Effect::OnParentChanged() {
  if (!ObjectPool::Instance().Holds(Owner())) return;
  isInPlace_ = false;
  EffectSystem::Instance().OnParked(Owner());
}

EffectSystem::EffectSystem() { held_.Listen(On<&EffectSystem::OnBattleClear>(this)); }

Ref<SceneObject> EffectSystem::PlayFromPrefab(Ref<SceneObject> prefab, Ref<Transform> parent, float lifeTime,
                                              bool bStayAttach) {
  const Ref<SceneObject> copy = ObjectPool::Instance().GetObj(prefab, nullptr);
  std::erase_if(copies_, [](const Ref<SceneObject>& other) { return !other; });
  copies_.push_back(copy);

  ExtensionMethods::CopyTransform(copy->GetTransform(), prefab->GetTransform());
  copy->GetTransform().SetParent(parent);
  Start(copy, bStayAttach);
  if (lifeTime > 0) lifetimes_.Set(copy, GameHelper::Wait(lifeTime, [this, copy] { EndLifetime(copy); }));
  return copy;
}

bool EffectSystem::CancelLifetime(Ref<SceneObject> copy) {
  lifetimes_.ValueOr(copy).Stop();
  return lifetimes_.Remove(copy);
}

void EffectSystem::EndLifetime(Ref<SceneObject> copy) {
  if (!CancelLifetime(copy) || !copy) return;
  GameHelper::ShutAllFire(copy);
  RecycleInstance(copy);
  LeaveProducts(copy);
}

void EffectSystem::RecycleInstance(Ref<SceneObject> ins) {
  if (std::erase(copies_, ins) > 0 && ins) GameHelper::RecycleEffect(ins);
}

bool EffectSystem::IsPlayingCopy(Ref<SceneObject> object) const {
  return std::find(copies_.begin(), copies_.end(), object) != copies_.end();
}

Ref<SceneObject> EffectSystem::PlayFromInstance(Ref<SceneObject> instance, float lifeTime, bool bStayAttach) {
  CloseInstance(instance);
  InsData play{instance->GetTransform().Parent(), GameHelper::GetLocalPRS(instance->GetTransform()), {}, bStayAttach};
  Start(instance, bStayAttach);
  instance->GetComponent<Effect>()->isInPlace_ = true;
  if (lifeTime > 0) play.insWait = GameHelper::Wait(lifeTime, [this, instance] { CloseInstance(instance); });
  inPlace_.Set(instance, play);
  return instance;
}

void EffectSystem::CloseInstance(Ref<SceneObject> instance) {
  if (!inPlace_.Contains(instance)) return;
  const InsData play = inPlace_.At(instance);
  inPlace_.Remove(instance);
  play.insWait.Stop();
  if (!instance) return;

  ExtensionMethods::ShutAllEffect(instance);
  if (play.bStayAttach) return;
  if (play.par.WasDestroyed()) return instance->Destroy();
  if (!play.par) return;
  instance->GetTransform().SetParent(play.par);
  GameHelper::SetLocalPRS(instance->GetTransform(), play.prs);
}

// The end of a play that was cut short must not strike the object's next user.
void EffectSystem::OnParked(Ref<SceneObject> object) {
  std::erase(copies_, object);
  inPlace_.ValueOr(object).insWait.Stop();
  inPlace_.Remove(object);
  if (!CancelLifetime(object)) return;
  GameHelper::ShutAllFire(object);
  LeaveProducts(object);
}

// The clear has killed the waits that would have ended them. Those that still run were begun after it.
void EffectSystem::OnBattleClear(const BattleClearEvent&) {
  for (const Ref<SceneObject>& copy : lifetimes_.Keys()) {
    if (!lifetimes_.ValueOr(copy).IsRunning()) Guard([&] { EndLifetime(copy); });
  }
  for (const Ref<SceneObject>& instance : inPlace_.Keys()) {
    const RoutineHandle wait = inPlace_.ValueOr(instance).insWait;
    if (!instance || (wait && !wait.IsRunning())) CloseInstance(instance);
  }
}

DESCRIBE(Effect) { type.Inherits<Product>(); }

DESCRIBE(EffectSystem) {
  type.Properties<&EffectSystem::ListEffect>().Methods<&EffectSystem::RecycleInstance, &EffectSystem::CloseInstance>();
  type.Methods<&EffectSystem::PlayFromPrefab>().Defaults({true});
  type.Methods<&EffectSystem::PlayFromInstance>().Defaults({true});
}
