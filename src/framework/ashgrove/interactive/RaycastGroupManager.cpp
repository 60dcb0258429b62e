/*
 * Registers ray detectors under the names of their scene objects and gives access to their last
 * hits. Detectors made by AddDetector also have their signals passed on with the name in front.
 * Both ways of registering go through RequireFree, and lookups through Find.
 */
#include "framework/ashgrove/interactive/RaycastGroupManager.h"

#include "engine/base/types/Describe.h"

using namespace engine;

namespace Ashgrove::Interactive {

void RaycastGroupManager::OnWake() {
  for (const Ref<RaycastDetector>& detector : GetComponentsInChildren<RaycastDetector>()) {
    RequireFree(detector->Owner().Name());
    detectors_.Add(detector->Owner().Name(), detector);
  }
}

void RaycastGroupManager::AddDetector(const std::string& detectorName, float distance, LayerMask layerMask,
                                      bool active) {
  // Checked before anything is created, so that a taken name leaves no stray child behind.
  RequireFree(detectorName);
  const Ref<SceneObject> object = SceneObject::Create(detectorName);
  object->GetTransform().SetParent(GetTransform());
  const Ref<RaycastDetector> detector = detectors_.Add(detectorName, object->AddComponent<RaycastDetector>());
  detector->Distance = distance;
  detector->Layer = layerMask;
  detector->Active = active;
  // The name is captured by copy, because the parameter is a reference that may be gone when the
  // ray hits.
  detector->onRayHit.Add({this, [this, detectorName](const RaycastHit& hit) { onRayHit(detectorName, hit); }});
}

void RaycastGroupManager::RemoveDetector(const std::string& detectorName) {
  // Find throws for an unknown name before anything changes. A detector that was destroyed
  // elsewhere still has its name freed.
  const Ref<RaycastDetector> detector = Find(detectorName);
  detectors_.Remove(detectorName);
  if (detector) detector->DestroyNow();
}

Ref<RaycastDetector> RaycastGroupManager::Find(const std::string& name) const {
  if (!detectors_.Contains(name)) throw std::runtime_error("Detector " + name + " not found");
  return detectors_.At(name);
}

void RaycastGroupManager::RequireFree(const std::string& name) const {
  if (detectors_.Contains(name)) throw std::runtime_error("Detector " + name + " already existed.");
}

DESCRIBE(RaycastGroupManager) {
  using M = RaycastGroupManager;
  // Pointers to members carry no default arguments, so they are stated again for the description.
  static constexpr LayerMask DefaultLayer{1};
  type.Inherits<Component>()
      .State<&M::onRayHit>()
      .Methods<&M::RemoveDetector, &M::CheckDetector, &M::AddDetector>()
      .Defaults({DefaultLayer, true})
      .Method<&M::CheckDetector>("Indexer");
}

}  // namespace Ashgrove::Interactive
