/*
 * Hands the shown mesh and the object's pose to the template Draw, which queues one draw for each
 * slot or material, whichever are more.
 */
#include "engine/render/renderers/MeshRenderer.h"

#include "engine/base/types/Describe.h"
#include "engine/render/renderers/DrawQueue.h"

namespace engine {

Bounds MeshRenderer::WorldBounds() const { return ToWorld(ShownMesh().GetBounds(), GetTransform().LocalToWorld()); }

void MeshRenderer::Draw(DrawQueue& queue) { Draw(queue, ShownMesh(), GetTransform().LocalToWorld()); }

DESCRIBE(MeshRenderer) {
  type.Inherits<Renderer>().Fields<&MeshRenderer::Mesh, &MeshRenderer::Shape, &MeshRenderer::Color>();
}

}  // namespace engine
