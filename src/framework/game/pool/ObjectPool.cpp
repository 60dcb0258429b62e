/*
 * Keeps used scene objects in one queue for each name. Both recycling methods go through Park,
 * which lists the object, hangs it under the root and deactivates it; the GetObj overloads look
 * for one with FindParked and make a new object when there is none. The name at the moment of
 * recycling decides the list, so an object renamed while in use comes back under its new name.
 */
#include "framework/game/pool/ObjectPool.h"

#include "engine/base/types/Describe.h"
#include "engine/scene/Instantiate.h"

using namespace engine;

namespace {

Keep PoseKept(bool worldPositionStays) { return worldPositionStays ? Keep::WorldPose : Keep::LocalPose; }

// Entries outlive their objects when these are destroyed elsewhere. One already marked for
// destruction counts as lost too, so that it is not handed out.
bool IsLost(const Ref<SceneObject>& object) { return !object || object->IsDoomed(); }

}  // namespace

Ref<SceneObject> ObjectPool::GetObj(Ref<SceneObject> perfab) {
  Parked* parked = FindParked(perfab->Name());
  // An active one was put to use again behind the pool's back.
  if (!parked || parked->front()->ActiveSelf()) return Instantiate(perfab);
  if (LogTraffic) Log::Info("对象池移除对象：" + perfab->Name());
  return TakeFirst(*parked);
}

Ref<SceneObject> ObjectPool::GetObj(Ref<SceneObject> perfab, Ref<Transform> parent, bool worldPositionStays) {
  const Ref<SceneObject> object = GetObj(perfab);
  object->GetTransform().SetParent(parent, PoseKept(worldPositionStays));
  return object;
}

Ref<SceneObject> ObjectPool::GetObj(const std::string& name) {
  Parked* parked = FindParked(name);
  return parked ? TakeFirst(*parked) : SceneObject::Create(name);
}

ObjectPool::Parked& ObjectPool::ListOf(const std::string& name) {
  // Entries of an unordered_map keep their address when the table grows, so the pointer stays good
  // until Clear. An unknown name gets an empty list.
  if (!latest_ || latest_->first != name) latest_ = &*pool_.try_emplace(name).first;
  return latest_->second;
}

ObjectPool::Parked* ObjectPool::FindParked(const std::string& name) {
  Parked& parked = ListOf(name);
  while (!parked.empty() && IsLost(parked.front())) parked.pop_front();
  return parked.empty() ? nullptr : &parked;
}

// Leaves the parent alone: the object still hangs under the pool's root, and Holds stays true for
// it, until someone moves it.
Ref<SceneObject> ObjectPool::TakeFirst(Parked& parked) {
  const Ref<SceneObject> object = parked.front();
  parked.pop_front();
  object->SetActive(true);
  return object;
}

void ObjectPool::RecycleObj(Ref<SceneObject> obj, bool worldPositionStays) {
  if (!obj || Park(*obj, worldPositionStays)) return;
  // Like a parked one, it must do nothing more in this frame.
  obj->SetActive(false);
  obj->Destroy();
}

void ObjectPool::RecycleAllChildren(Ref<SceneObject> parent) {
  for (const Ref<Transform>& child : parent->GetTransform().Children()) {
    if (!child || Park(child->Owner(), true)) continue;
    // Taken off first, so that it no longer counts among the parent's children whenever the
    // destruction takes effect.
    child->SetParent(nullptr);
    child->Owner().Destroy();
  }
}

bool ObjectPool::Park(SceneObject& object, bool worldPositionStays) {
  if (!root_) root_ = SceneObject::Create("_objectPool_")->GetTransform();
  Parked& parked = ListOf(object.Name());
  const Ref<SceneObject> entry = object;
  if (std::find(parked.begin(), parked.end(), entry) == parked.end()) {
    // Lost entries further back are swept only when the list is full. With 256 entries, 3 of them
    // lost, it shrinks to 253 and takes the new one; with none lost, the object is refused
    // untouched.
    if (parked.size() >= maxCount && std::erase_if(parked, IsLost) == 0) return false;
    parked.push_back(entry);
    if (LogTraffic) Log::Info("对象池添加对象：" + object.Name());
  }
  object.GetTransform().SetParent(root_, PoseKept(worldPositionStays));
  object.SetActive(false);
  return true;
}

void ObjectPool::Clear() {
  pool_.clear();
  // It points into the map just emptied, and ListOf would read through it on the next request.
  latest_ = nullptr;
  Log::Info("对象池清空");
}

DESCRIBE(ObjectPool) {
  using Taken = Ref<SceneObject>;
  type.State<&ObjectPool::maxCount, &ObjectPool::LogTraffic>()
      .Methods<&ObjectPool::RecycleAllChildren, &ObjectPool::Clear, Overload<Taken(Taken)>(&ObjectPool::GetObj),
               Overload<Taken(const std::string&)>(&ObjectPool::GetObj),
               Overload<Taken(Taken, Ref<Transform>, bool)>(&ObjectPool::GetObj)>()
      .Defaults({true})
      .Methods<&ObjectPool::RecycleObj>()
      .Defaults({true});
}
