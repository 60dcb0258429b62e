#pragma once
#include "engine/render/meshes/Mesh.h"
#include "engine/render/renderers/Renderer.h"

namespace engine {

// Draws a mesh, or a built-in shape: "MeshRenderer: {Shape: Capsule, Color: orange}". Materials beyond the mesh's
// slots draw its last slot again.
class MeshRenderer final : public Renderer {
 public:
  Ref<engine::Mesh> Mesh;
  MeshShape Shape = MeshShape::Box;            // when there is no mesh
  engine::Color Color = engine::Color::White;  // multiplies the material's, and costs no draw call

  // The mesh, or the shape's.
  const engine::Mesh& ShownMesh() const { return Mesh ? *Mesh : *engine::Mesh::Of(Shape); }

  Bounds WorldBounds() const override;
  void Draw(DrawQueue& queue) override;
  // The same for the frame, which has mesh and pose at hand, and saves the virtual calls for its thousands of meshes.
  template <class Queue>
  void Draw(Queue& queue, const engine::Mesh& mesh, const Matrix4& pose) const {
    const int slots = mesh.SlotCount(), count = std::max(slots, static_cast<int>(SharedMaterials.size()));
    for (int i = 0; i < count; ++i) queue.AddMesh(mesh, std::min(i, slots - 1), MaterialAt(i), pose, Color);
  }

  DESCRIBED(MeshRenderer)
};

}  // namespace engine
