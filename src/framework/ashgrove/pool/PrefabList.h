#pragma once
#include "framework/ashgrove/pool/PrefabPoolObject.h"

namespace Ashgrove::Common {
inline namespace Internal {

// How a pool keeps one template. Times are in seconds.
struct PrefabPreset {
  engine::Ref<engine::SceneObject> poolObject;
  int preloadInstanceCount = 10;
  float preloadInterval = 0.01f;  // between two preloaded instances; at 0 all are made at once
  bool limitFifo = false;         // when it runs short, it moves the oldest active instance and makes no new one
  int startDestroyTime = 0;       // that long after the last spawn it trims the parked to the preload count; 0: never
  float destroyInterval = 0;      // between two trimmed instances

  DESCRIBED(PrefabPreset)
};

// The instances of one template. It stands on its pool's object, so its routines run there.
class PrefabList : public engine::Component {
 public:
  using Instances = std::vector<engine::Ref<engine::SceneObject>>;

  void SetInfo(engine::Ref<PrefabPool> pool, const PrefabPreset& preset);

  // Those handed out, oldest first, and those parked, the next one first.
  const Instances& ListActive() const { return active_; }
  const Instances& ListDeactive() const { return parked_; }
  // Where the parked ones sit.
  engine::Ref<engine::Transform> PrefabListRoot() const { return root_; }

  // With `spread`, one for each preload interval.
  void AddInstanceToList(int count, bool spread);
  // The instance to hand out next, or none. One parked instance always stays in reserve.
  engine::Ref<engine::SceneObject> GetFreeObject();
  // False, with a warning, for an instance that is not on the other side.
  bool SetObjectToActive(engine::Ref<engine::SceneObject> instance);
  bool SetObjectToDeactive(engine::Ref<engine::SceneObject> instance);

  // Begins the wait for the trimming anew.
  void ResetAutoDestroy();
  void StopAutoDestroy() { trimming_.Stop(); }
  // Ends the preloading, parks the active instances and then destroys all, one in each frame.
  void DestroyAllListObject();

 private:
  void InstantiateObject();
  void CheckForAutoDestroy();
  void Tell(engine::Ref<engine::SceneObject> instance, void (IPrefabPoolObject::*hook)());
  void DestroyParked(size_t index);
  void Forget(engine::Ref<engine::SceneObject> instance);
  void DropDestroyed(Instances& instances);
  engine::Routine Preload(int count);
  engine::Routine Trim();
  engine::Routine Clear();

  engine::Ref<PrefabPool> pool_;
  PrefabPreset preset_;
  engine::Ref<engine::Transform> root_;
  Instances active_, parked_;
  std::unordered_map<engine::Ref<engine::SceneObject>, std::vector<engine::Ref<IPrefabPoolObject>>> listeners_;
  engine::RoutineHandle trimming_;

  DESCRIBED(PrefabList)
};

}  // namespace Internal
}  // namespace Ashgrove::Common
