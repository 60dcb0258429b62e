/*
 * Moves the camera's position to the nearest point of the box right after the body stage, so the
 * aim is worked out from the confined place and the next frame's damping starts there.
 */
#include "engine/render/rig/CameraConfiner.h"

#include "engine/base/types/Describe.h"
#include "engine/physics/colliders/BoxCollider.h"

namespace engine {

void CameraConfiner::AfterStage(CameraStage stage, CameraState& state) {
  if (stage != CameraStage::Body || !BoundingVolume) return;
  const Transform& space = BoundingVolume->GetTransform();
  const Bounds box{BoundingVolume->Center(), BoundingVolume->Size()};
  // In its own space the box is axis-aligned, however it is turned in the world.
  state.Position = space.TransformPoint(box.ClosestPoint(space.InverseTransformPoint(state.Position)));
}

DESCRIBE(CameraConfiner) { type.Inherits<CameraExtension>().Fields<&CameraConfiner::BoundingVolume>(); }

}  // namespace engine
