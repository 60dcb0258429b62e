#pragma once
#include "engine/base/math/Matrix.h"
#include "engine/render/meshes/Triangles.h"

namespace engine {

class Camera;
class Material;
class Mesh;
class Texture;

// Takes what a renderer shows to one camera. It sorts, and joins what can be drawn together.
class DrawQueue {
 public:
  virtual const Camera& GetCamera() const = 0;

  // A slot of a mesh. All that differ only in pose and tint are drawn at once.
  virtual void AddMesh(const Mesh& mesh, int slot, const Material& material, const Matrix4& pose, Color tint) = 0;
  // Gives an empty list to fill with triangles in world space, which are drawn in their order; it is valid until the
  // next call. `texture` takes the place of the material's "_MainTex".
  virtual Triangles& AddTriangles(const Material& material, const Texture* texture = nullptr) = 0;

 protected:
  ~DrawQueue() = default;
};

}  // namespace engine
