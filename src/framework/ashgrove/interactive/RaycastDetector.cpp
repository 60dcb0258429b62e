/*
 * Reduces a ray cast per frame to a signal on change, by comparing the transform that was hit with
 * the one before. Hits on A, A, nothing, A give three reports.
 */
#include "framework/ashgrove/interactive/RaycastDetector.h"

#include "engine/base/types/Describe.h"
#include "framework/ashgrove/interactive/InteractiveHelper.h"

using namespace engine;

namespace Ashgrove::Interactive {

void RaycastDetector::SetHitObject(const RaycastHit& hit) {
  Ref<Transform> transform;
  InteractiveHelper::IsRayHit(hit, transform);
  // On the same object `hit_` keeps its first point, even when the ray has slid along.
  if (std::exchange(hitTransform_, transform) == transform) return;
  hit_ = hit;
  onRayHit(hit);
}

void RaycastDetector::OnRaycast() {
  const Ray ray{GetTransform().Position(), InteractiveHelper::ToVector3(Direction, GetTransform())};
  // A miss becomes an empty hit, so that leaving an object counts as a change.
  SetHitObject(Physics::Raycast(ray, Distance, Layer).value_or(RaycastHit()));
}

void RaycastDetector::OnLateFrame() {
  if (Active) OnRaycast();
}

DESCRIBE(RaycastDetector) {
  using D = RaycastDetector;
  type.Inherits<Component>()
      .Fields<&D::Distance, &D::Direction, &D::Layer, &D::Active>()
      .State<&D::onRayHit>()
      .Property<&D::HitObject, &D::SetHitObject>()
      .Methods<&D::OnRaycast>();
}

}  // namespace Ashgrove::Interactive
