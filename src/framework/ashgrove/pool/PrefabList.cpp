/*
 * Moves the instances of one template between a parked and an active list, makes new ones on
 * demand and destroys surplus ones over time. A spawn first asks GetFreeObject, which only picks
 * an instance, then SetObjectToActive, which moves it. An instance also has an entry in listeners_
 * and in the pool's InvertedIndex, made at instantiation and dropped through Forget. Instances can
 * be destroyed from outside, so a list is purged of dead references before its front is used.
 */
#include "framework/ashgrove/pool/PrefabList.h"

#include "engine/base/types/Describe.h"
#include "engine/scene/Instantiate.h"
#include "framework/ashgrove/pool/PrefabPool.h"

using namespace engine;

namespace Ashgrove::Common {
namespace {

bool Move(Ref<SceneObject> instance, PrefabList::Instances& from, PrefabList::Instances& to, const char* state) {
  // Both lists fill at the back, so a despawned instance is the last in line for reuse.
  if (std::erase(from, instance) == 0) {
    Log::Warning("{0} not find in poolList or it has already been {1}", instance->Name(), state);
    return false;
  }
  to.push_back(instance);
  return true;
}

}  // namespace

void PrefabList::SetInfo(Ref<PrefabPool> pool, const PrefabPreset& preset) {
  root_ = SceneObject::Create("Prefab-" + preset.poolObject->Name() + "-List", pool->PoolRoot())->GetTransform();
  pool_ = pool;
  preset_ = preset;
}

void PrefabList::AddInstanceToList(int count, bool spread) {
  if (spread) {
    StartRoutine(Preload(count));
  } else {
    for (int i = 0; i < count; ++i) InstantiateObject();
  }
}

Routine PrefabList::Preload(int count) {
  for (int i = 0; i < count; ++i) {
    InstantiateObject();
    co_await Seconds(preset_.preloadInterval);
  }
}

void PrefabList::InstantiateObject() {
  if (!preset_.poolObject) return Log::Warning("ObjectList.poolObject has been destroyed");
  const Ref<SceneObject> instance = Instantiate(preset_.poolObject, Vector3::Zero, Quaternion::Identity, root_);
  // Listeners are collected once, so a component added later gets no OnSpawn or OnDespawn.
  for (const auto& listener : listeners_[instance] = instance->GetComponents<IPrefabPoolObject>())
    listener->SetNativePoolBase(pool_);
  instance->SetActive(false);
  parked_.push_back(instance);
  pool_->InvertedIndex.Set(instance, this);
}

Ref<SceneObject> PrefabList::GetFreeObject() {
  DropDestroyed(parked_);
  if (parked_.size() > 1) return parked_.front();
  DropDestroyed(active_);
  // With one parked instance A, a new B goes in behind it and A is returned, so B remains parked
  // after the spawn.
  if (!preset_.limitFifo) InstantiateObject();
  const Instances& source = preset_.limitFifo ? active_ : parked_;
  return source.empty() ? nullptr : source.front();
}

bool PrefabList::SetObjectToActive(Ref<SceneObject> instance) {
  if (!Move(instance, parked_, active_, "actived")) return false;
  instance->SetActive(true);
  Tell(instance, &IPrefabPoolObject::OnSpawn);
  return true;
}

bool PrefabList::SetObjectToDeactive(Ref<SceneObject> instance) {
  if (!Move(instance, active_, parked_, "deactived")) return false;
  instance->SetActive(false);
  // It may have been spawned under another parent.
  instance->GetTransform().SetParent(root_);
  Tell(instance, &IPrefabPoolObject::OnDespawn);
  return true;
}

void PrefabList::Tell(Ref<SceneObject> instance, void (IPrefabPoolObject::*hook)()) {
  // A copy, because a hook may end up in Forget, which erases the entry.
  for (const auto listeners = listeners_[instance]; const Ref<IPrefabPoolObject>& listener : listeners) {
    if (listener) (*listener.*hook)();
  }
}

void PrefabList::ResetAutoDestroy() {
  StopAutoDestroy();
  CheckForAutoDestroy();
}

void PrefabList::CheckForAutoDestroy() {
  // With a preload count of 4, a fifth instance that is parked is a surplus even while the other
  // four are active.
  const bool hasSurplus = !parked_.empty() && std::ssize(active_) + std::ssize(parked_) > preset_.preloadInstanceCount;
  if (preset_.startDestroyTime > 0 && hasSurplus) trimming_ = StartRoutine(Trim());
}

Routine PrefabList::Trim() {
  co_await Seconds(static_cast<float>(preset_.startDestroyTime));
  // Counts what is parked when the wait ends: with 5 parked and a preload count of 4, index 4 goes
  // and the loop stops.
  for (auto i = std::ssize(parked_) - 1; i >= std::max(preset_.preloadInstanceCount, 0); --i) {
    if (i < std::ssize(parked_)) DestroyParked(i);
    co_await Seconds(preset_.destroyInterval);
  }
}

void PrefabList::DestroyAllListObject() {
  // Must come first: it ends preloading and trimming, which would otherwise work on parked_
  // alongside Clear, and called later it would end Clear too.
  StopRoutines();
  StartRoutine(Clear());
}

Routine PrefabList::Clear() {
  for (DropDestroyed(active_); !active_.empty(); DropDestroyed(active_)) {
    SetObjectToDeactive(active_.front());
    co_await NextFrame();
  }
  while (!parked_.empty()) {
    DestroyParked(parked_.size() - 1);
    co_await NextFrame();
  }
}

void PrefabList::DestroyParked(size_t index) {
  const Ref<SceneObject> instance = parked_[index];
  parked_.erase(parked_.begin() + static_cast<ptrdiff_t>(index));
  Forget(instance);
  if (instance) instance->Destroy();
}

void PrefabList::Forget(Ref<SceneObject> instance) {
  listeners_.erase(instance);
  if (pool_) pool_->InvertedIndex.Remove(instance);
}

void PrefabList::DropDestroyed(Instances& instances) {
  std::erase_if(instances, [this](const Ref<SceneObject>& instance) {
    // A destroyed instance tests false but still serves as the key to its entries.
    if (!instance) Forget(instance);
    return !instance;
  });
}

DESCRIBE(PrefabPreset) {
  using P = PrefabPreset;
  type.Fields<&P::poolObject, &P::preloadInstanceCount, &P::preloadInterval, &P::limitFifo, &P::startDestroyTime,
              &P::destroyInterval>();
}

DESCRIBE(PrefabList) {
  using L = PrefabList;
  type.Inherits<Component>()
      .Properties<&L::ListActive, &L::ListDeactive, &L::PrefabListRoot>()
      .Methods<&L::AddInstanceToList, &L::GetFreeObject, &L::SetObjectToActive, &L::SetObjectToDeactive,
               &L::ResetAutoDestroy, &L::StopAutoDestroy, &L::DestroyAllListObject>();
}

}  // namespace Ashgrove::Common
