#include "engine/render/renderers/SkinnedMeshRenderer.h"

#include "engine/base/types/Describe.h"
#include "engine/render/meshes/Mesh.h"
#include "engine/render/renderers/DrawQueue.h"

namespace engine {

const Matrix4& SkinnedMeshRenderer::PoseOf(int bone) const {
  if (bone >= 0 && bone < std::ssize(Bones) && Bones[bone]) return Bones[bone]->LocalToWorld();
  return (RootBone ? *RootBone : GetTransform()).LocalToWorld();
}

Bounds SkinnedMeshRenderer::WorldBounds() const {
  const Bounds local = Mesh ? Mesh->GetBounds() : Bounds{};
  Bounds bounds = ToWorld(local, PoseOf(-1));
  // A bent vertex is a weighted mean of its places under single bones, so with weights adding up
  // to 1 it stays inside this union.
  for (int bone = 0; bone < std::ssize(Bones); ++bone) {
    const Bounds moved = ToWorld(local, PoseOf(bone));
    bounds = Bounds::Between(Min(bounds.Min(), moved.Min()), Max(bounds.Max(), moved.Max()));
  }
  return bounds;
}

Vertex SkinnedMeshRenderer::Bend(const Vertex& rest, const BoneWeights& skin) const {
  Vertex bent{Vector3::Zero, rest.Uv, rest.Tint, Vector3::Zero};
  // The first zero weight ends the mix, so the weights in use must come first.
  for (size_t i = 0; i < skin.Bones.size() && skin.Weights[i] != 0; ++i) {
    const Matrix4& pose = PoseOf(skin.Bones[i]);
    bent.Position += pose.MultiplyPoint(rest.Position) * skin.Weights[i];
    bent.Normal += pose.MultiplyVector(rest.Normal) * skin.Weights[i];
  }
  return bent;
}

void SkinnedMeshRenderer::Draw(DrawQueue& queue) {
  if (!Mesh) return;
  const Geometry& rest = Mesh->GetGeometry();
  const int slots = Mesh->SlotCount(), count = std::max(slots, static_cast<int>(SharedMaterials.size()));
  for (int i = 0; i < count; ++i) {
    // Materials beyond the slots draw the last slot again: 2 slots and 3 materials give slots 0,
    // 1, 1.
    const auto [first, length] = Mesh->SlotRange(std::min(i, slots - 1));
    if (length == 0) continue;
    const std::span indices(rest.Indices.data() + first, length);
    // Indices 10, 12, 11 copy vertices 10 to 12 and become 0, 2, 1. An empty range has no minimum,
    // hence the test above.
    const auto [least, most] = std::ranges::minmax(indices);
    Triangles& triangles = queue.AddTriangles(MaterialAt(i));
    for (uint32_t vertex = least; vertex <= most; ++vertex)
      triangles.Vertices.push_back(
          Bend(rest.Vertices[vertex], vertex < Mesh->Skin.size() ? Mesh->Skin[vertex] : BoneWeights{}));
    for (const uint32_t index : indices) triangles.Indices.push_back(index - least);
  }
}

DESCRIBE(SkinnedMeshRenderer) {
  type.Inherits<Renderer>()
      .Fields<&SkinnedMeshRenderer::Mesh, &SkinnedMeshRenderer::Bones, &SkinnedMeshRenderer::RootBone>();
}

}  // namespace engine
