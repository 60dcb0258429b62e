/*
 * Describes the mesh and the convex switch, each with the setter that goes through Reshape.
 */
#include "engine/physics/colliders/MeshCollider.h"

#include "engine/base/types/Describe.h"

namespace engine {

DESCRIBE(MeshCollider) {
  type.Inherits<Collider>()
      .Field<&MeshCollider::mesh_, &MeshCollider::SetSharedMesh>("Mesh")
      .Field<&MeshCollider::convex_, &MeshCollider::SetConvex>("Convex");
}

}  // namespace engine
