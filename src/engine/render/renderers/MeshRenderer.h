#pragma once
#include "engine/render/meshes/MeshShape.h"
#include "engine/render/renderers/Renderer.h"

namespace engine {

class Mesh;

// Draws a mesh, or a built-in shape: "MeshRenderer: {Shape: Capsule, Color: orange}". Materials beyond the mesh's
// slots draw its last slot again.
class MeshRenderer : public Renderer {
 public:
  Ref<engine::Mesh> Mesh;
  MeshShape Shape = MeshShape::Box;            // when there is no mesh
  engine::Color Color = engine::Color::White;  // multiplies the material's, and costs no draw call

  // The mesh, or the shape's.
  const engine::Mesh& ShownMesh() const {
    if (Mesh) return *Mesh;
    if (shapeMesh_ && shapeOfMesh_ == Shape) return *shapeMesh_;
    return FetchShape();
  }

  Bounds WorldBounds() const override;
  void Draw(DrawQueue& queue) override;

 private:
  const engine::Mesh& FetchShape() const;

  mutable Ref<engine::Mesh> shapeMesh_;
  mutable MeshShape shapeOfMesh_{};

  DESCRIBED(MeshRenderer)
};

}  // namespace engine
