#pragma once
#include <array>

#include "engine/assets/Asset.h"
#include "engine/render/meshes/MeshShape.h"

namespace engine {

// A shape's place in a mesh that is put together.
struct MeshPiece {
  MeshShape Shape = MeshShape::Box;
  Vector3 Position;
  Vector3 Rotation;
  Vector3 Scale = Vector3::One;
  engine::Color Color = engine::Color::White;
  int Slot = 0;  // of the renderer's materials
  int Bone = 0;  // of a skinned renderer's bones

  DESCRIBED(MeshPiece)
};

// How much each of up to four bones moves a vertex. The weights add up to 1.
struct BoneWeights {
  std::array<int, 4> Bones{};
  std::array<float, 4> Weights{1};

  DESCRIBED(BoneWeights)
};

// Triangles, whose front is the side from which their corners run clockwise. Content lists them, or gives pieces:
//
//   Mesh: {Pieces: [{Shape: Capsule}, {Shape: Box, Position: [0, 0.5, 0.4], Scale: [0.6, 0.2, 0.4], Color: black}]}
class Mesh : public Asset {
 public:
  std::vector<MeshPiece> Pieces;  // when there are any, they make the lists below

  std::vector<Vector3> Positions;
  // One for each position, or empty; missing normals are computed.
  std::vector<Vector3> Normals;
  std::vector<Vector2> Uvs;
  std::vector<Color> Colors;
  std::vector<BoneWeights> Skin;
  std::vector<uint32_t> Indices;
  std::vector<uint32_t> SlotStarts;  // where the indices of the second, third... material slot begin

  // Shared by everyone, and not to be changed.
  static Ref<Mesh> Of(MeshShape shape) {
    const auto index = static_cast<size_t>(shape);
    return index < shapes_.size() && shapes_[index] ? shapes_[index] : MakeShape(shape);
  }

  // Call it after changing the fields. Lists that don't fit together are reported, and leave the mesh empty.
  void Apply();

  const Bounds& GetBounds() const { return bounds_; }
  const Geometry& GetGeometry() const { return geometry_; }
  int SlotCount() const { return static_cast<int>(slotEnds_.size()); }
  // A slot's first index and their number.
  std::pair<uint32_t, uint32_t> SlotRange(int slot) const;

  void OnLoaded() override { Apply(); }

 private:
  static Ref<Mesh> MakeShape(MeshShape shape);
  void Assemble();
  void Add(const MeshPiece& piece);
  bool IsSound() const;
  void ComputeNormals();

  static std::array<Ref<Mesh>, static_cast<size_t>(MeshShape::Pellet) + 1> shapes_;

  Bounds bounds_;
  Geometry geometry_;
  std::vector<uint32_t> slotEnds_{0};

  DESCRIBED(Mesh)
};

}  // namespace engine
