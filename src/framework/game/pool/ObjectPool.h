#pragma once
#include <deque>
#include <unordered_map>

#include "engine/scene/Component.h"
#include "framework/core/Singleton.h"

// Parks scene objects that are no longer needed, inactive under "_objectPool_", for the next request of the same name:
// first parked, first out. That root goes with its scene like any other object.
class ObjectPool : public Singleton<ObjectPool> {
 public:
  static constexpr int maxCount = 256;  // of one name

  // Logs every park and take. Off by default: a battle has hundreds of them a second.
  bool LogTraffic = false;

  // A parked object of the template's name, activated, or else a new copy.
  engine::Ref<engine::SceneObject> GetObj(engine::Ref<engine::SceneObject> perfab);
  engine::Ref<engine::SceneObject> GetObj(engine::Ref<engine::SceneObject> perfab,
                                          engine::Ref<engine::Transform> parent, bool worldPositionStays = true);
  // A parked object of that name, or else a new empty one.
  engine::Ref<engine::SceneObject> GetObj(const std::string& name);

  // Destroys the object when its name's list is full. One that is parked already is not listed twice.
  void RecycleObj(engine::Ref<engine::SceneObject> obj, bool worldPositionStays = true);
  void RecycleAllChildren(engine::Ref<engine::SceneObject> parent);
  // Whether it hangs where the parked objects do.
  bool Holds(const engine::SceneObject& object) const { return root_ && object.GetTransform().Parent() == root_; }
  // Forgets the parked objects without destroying them.
  void Clear();

 private:
  using Parked = std::deque<engine::Ref<engine::SceneObject>>;

  Parked& ListOf(const std::string& name);
  // The name's list when it holds a living object, which then stands first.
  Parked* FindParked(const std::string& name);
  static engine::Ref<engine::SceneObject> TakeFirst(Parked& parked);
  // False when the list is full.
  bool Park(engine::SceneObject& object, bool worldPositionStays);

  std::unordered_map<std::string, Parked> pool_;
  std::pair<const std::string, Parked>* latest_ = nullptr;  // requests come in bursts of one name
  engine::Ref<engine::Transform> root_;

  DESCRIBED(ObjectPool)
};
