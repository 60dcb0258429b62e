#include "engine/render/renderers/MeshRenderer.h"

#include "engine/base/types/Describe.h"
#include "engine/render/meshes/Mesh.h"
#include "engine/render/renderers/DrawQueue.h"

namespace engine {

const Mesh& MeshRenderer::FetchShape() const {
  shapeMesh_ = engine::Mesh::Of(shapeOfMesh_ = Shape);
  return *shapeMesh_;
}

Bounds MeshRenderer::WorldBounds() const { return ToWorld(ShownMesh().GetBounds(), GetTransform().LocalToWorld()); }

void MeshRenderer::Draw(DrawQueue& queue) {
  const engine::Mesh& mesh = ShownMesh();
  const Matrix4& pose = GetTransform().LocalToWorld();
  const int slots = mesh.SlotCount(), count = std::max(slots, static_cast<int>(SharedMaterials.size()));
  for (int i = 0; i < count; ++i) queue.AddMesh(mesh, std::min(i, slots - 1), MaterialAt(i), pose, Color);
}

DESCRIBE(MeshRenderer) {
  type.Inherits<Renderer>().Fields<&MeshRenderer::Mesh, &MeshRenderer::Shape, &MeshRenderer::Color>();
}

}  // namespace engine
