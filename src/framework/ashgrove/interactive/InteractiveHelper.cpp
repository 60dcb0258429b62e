/*
 * Small helpers for testing ray hits and turning a direction into a world vector.
 */
#include "framework/ashgrove/interactive/InteractiveHelper.h"

#include "engine/base/types/Describe.h"

using namespace engine;

namespace Ashgrove::Interactive::InteractiveHelper {

bool IsRayHit(const RaycastHit& hit) { return static_cast<bool>(hit.Collider); }

bool IsRayHit(const RaycastHit& hit, Ref<Transform>& transform) {
  // A miss clears the caller's transform, so no earlier result remains in it.
  transform = IsRayHit(hit) ? &hit.GetTransform() : nullptr;
  return IsRayHit(hit);
}

Vector3 ToVector3(Direction direction, Ref<Transform> trans) {
  static constexpr std::array Axes{Vector3::Forward, Vector3::Right, Vector3::Up,
                                   Vector3::Back,    Vector3::Left,  Vector3::Down};
  // The table must keep the order of the direction's numbers: 1 picks Right. A negative number
  // becomes a huge index, so it throws as well.
  return trans->TransformDirection(Axes.at(static_cast<size_t>(direction)));
}

DESCRIBE_NAMESPACE(Ashgrove::Interactive::InteractiveHelper) {
  type.Methods<&ToVector3>()
      .Extension<Overload<bool(const RaycastHit&, Ref<Transform>&)>(&IsRayHit)>("IsRayHit")
      .Defaults({nullptr});
}

}  // namespace Ashgrove::Interactive::InteractiveHelper
