#include "framework/game/effects/EffectOperations.h"

#include "battle/core/IFireOption.h"
#include "engine/base/types/Describe.h"
#include "engine/effects/ParticleSystem.h"
#include "engine/effects/TrailRenderer.h"
#include "framework/game/audio/nodes/AudioNode.h"
#include "framework/game/extensions/Tags.h"
#include "framework/game/extensions/Transforms.h"
#include "framework/game/pool/ObjectPool.h"
#include "framework/game/time/CoroutineSystem.h"

using namespace engine;

namespace ExtensionMethods {
namespace {

template <class T>
std::vector<Ref<T>> Unfiltered(Ref<SceneObject> obj) {
  std::vector<Ref<T>> found = obj->GetComponentsInChildren<T>();
  std::erase_if(found, [](const Ref<T>& part) { return GetTagType(part->Owner()) == ObjectType::EffectFillter; });
  return found;
}

}  // namespace

void StartAllEffect(Ref<SceneObject> obj) {
  obj->SetActive(true);
  for (const Ref<ParticleSystem>& system : obj->GetComponentsInChildren<ParticleSystem>(Inactive::Include)) {
    system->Owner().SetActive(true);
    Play(system, 1);
  }
  for (const Ref<TrailRenderer>& trail : obj->GetComponentsInChildren<TrailRenderer>(Inactive::Include)) {
    trail->SetEnabled(true);
    trail->Clear();
  }
}

void ShutAllEffect(Ref<SceneObject> obj) {
  for (const Ref<TrailRenderer>& trail : Unfiltered<TrailRenderer>(obj)) trail->SetEnabled(false);
  for (const Ref<ParticleSystem>& system : Unfiltered<ParticleSystem>(obj)) system->Owner().SetActive(false);
}

void StopAllEffect(Ref<SceneObject> obj) {
  for (const Ref<TrailRenderer>& trail : Unfiltered<TrailRenderer>(obj)) trail->Clear();
  for (const Ref<ParticleSystem>& system : Unfiltered<ParticleSystem>(obj)) system->StopAndClear(Descendants::Skip);
}

void Play(Ref<ParticleSystem> ps, int i) {
  ps->Stop();
  ps->Play();
  if (i < 0) return;
  if (const Ref<AudioNode> node = ps->GetComponent<AudioNode>()) node->OnEffectPlay();
}

Routine OnParticleSystemPlayed(Ref<ParticleSystem> ps, Callback<> action) {
  Until started([ps] { return ps->IsPlaying(); });
  co_await started;
  action();
  Log::Error("音频节点播放！");
  Until ended([ps] { return !ps->IsPlaying(); });
  co_await ended;
  CoroutineSystem::Instance()->Creat(OnParticleSystemPlayed(ps, action));
}

DESCRIBE_NAMESPACE(ExtensionMethods) { type.Extensions<&StartAllEffect, &ShutAllEffect, &StopAllEffect, &Play>(); }

}  // namespace ExtensionMethods

namespace GameHelper {

Ref<SceneObject> CreatEffect(Ref<SceneObject> effect, Ref<Transform> parent) {
  const Ref<SceneObject> copy = ObjectPool::Instance().GetObj(effect, parent);
  ExtensionMethods::ResetLocal(copy->GetTransform(), true);
  ExtensionMethods::StartAllEffect(copy);
  return copy;
}

void RecycleEffect(Ref<SceneObject> effect) {
  ExtensionMethods::ShutAllEffect(effect);
  ObjectPool::Instance().RecycleObj(effect);
}

void RecycleEffect(std::vector<Ref<SceneObject>>& effects) { RecycleEffectArray(std::exchange(effects, {})); }

void RecycleEffectArray(std::vector<Ref<SceneObject>> effects) {
  for (const Ref<SceneObject>& effect : effects) {
    if (effect) RecycleEffect(effect);
  }
}

void BeginAllFire(Ref<SceneObject> obj, int sourceId, AttackType attackType) {
  for (const Ref<IFireOption>& weapon : obj->GetComponents<IFireOption>()) weapon->FireBegin(sourceId, attackType);
}

void ShutAllFire(Ref<SceneObject> obj) {
  for (const Ref<IFireOption>& weapon : obj->GetComponents<IFireOption>()) weapon->FireShut();
}

DESCRIBE_NAMESPACE(GameHelper) {
  type.Methods<&CreatEffect, Overload<void(Ref<SceneObject>)>(&RecycleEffect),
               Overload<void(std::vector<Ref<SceneObject>>&)>(&RecycleEffect), &RecycleEffectArray, &BeginAllFire,
               &ShutAllFire>();
}

}  // namespace GameHelper
