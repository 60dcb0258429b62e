#pragma once
#include "engine/render/renderers/Renderer.h"

namespace engine {

class Mesh;
struct BoneWeights;
struct Vertex;

// Draws a mesh whose vertices follow bones. Each position is given in the space of its bone, so any skeleton with the
// same bones can wear it. Where a bone is missing the root bone stands in, or else the renderer's own transform.
class SkinnedMeshRenderer : public Renderer {
 public:
  Ref<engine::Mesh> Mesh;
  std::vector<Ref<Transform>> Bones;
  Ref<Transform> RootBone;

  Bounds WorldBounds() const override;
  void Draw(DrawQueue& queue) override;

 private:
  const Matrix4& PoseOf(int bone) const;
  Vertex Bend(const Vertex& rest, const BoneWeights& skin) const;

  DESCRIBED(SkinnedMeshRenderer)
};

}  // namespace engine
