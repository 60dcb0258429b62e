/*
 * Turns a mesh's lists, or the pieces that replace them, into the geometry, bounds and slot ranges
 * that renderers read. Apply runs the steps in order: assemble the pieces, check the lists, copy
 * them into vertices, and compute normals if none are given. Until it runs, changed fields have no
 * effect on what is drawn. The built-in shapes take the same path, each as a mesh of one piece,
 * and are kept in a shared array.
 */
#include "engine/render/meshes/Mesh.h"

#include "engine/base/Log.h"
#include "engine/base/math/Matrix.h"
#include "engine/base/types/Describe.h"
#include "engine/render/BuiltIns.h"

namespace engine {
namespace {
constexpr int MostSlots = 32;
}

// Being constinit, the array is ready before any dynamic initialisation, so other static objects
// may already call Of.
constinit decltype(Mesh::shapes_) Mesh::shapes_;

Ref<Mesh> Mesh::MakeShape(MeshShape shape) {
  if (static_cast<size_t>(shape) >= shapes_.size()) return Of(MeshShape::Box);
  // All at once: they are small, and stay.
  for (size_t number = 0; number < shapes_.size(); ++number) {
    if (shapes_[number]) continue;
    const auto missing = static_cast<MeshShape>(number);
    const Ref<Mesh> mesh = shapes_[number] = detail::NewBuiltIn<Mesh>(ToString(missing));
    mesh->Pieces = {{missing}};
    mesh->Apply();
  }
  return shapes_[static_cast<size_t>(shape)];
}

void Mesh::Apply() {
  if (!Pieces.empty()) Assemble();
  // Emptying these three is enough: the loop below runs over Positions, so the optional lists are
  // not read. One slot without indices remains.
  if (!IsSound()) {
    Log::Error("The lists of the mesh \"{0}\" do not fit together", Name);
    Positions.clear();
    Indices.clear();
    SlotStarts.clear();
  }

  geometry_ = {};
  geometry_.Indices = Indices;
  for (size_t i = 0; i < Positions.size(); ++i) {
    geometry_.Vertices.push_back({Positions[i], Uvs.empty() ? Vector2::Zero : Uvs[i],
                                  Colors.empty() ? Color::White : Colors[i],
                                  Normals.empty() ? Vector3::Zero : Normals[i]});
  }
  bounds_ = geometry_.Extent();
  // Has to follow the loop above, since it adds to the zero normals stored there.
  if (Normals.empty()) ComputeNormals();
  slotEnds_ = SlotStarts;
  slotEnds_.push_back(static_cast<uint32_t>(Indices.size()));
}

// A slot begins where the one before it ends. With SlotStarts {36} and 96 indices the ends are
// {36, 96}, so slot 1 gives {36, 60}. A slot that does not exist throws std::out_of_range.
std::pair<uint32_t, uint32_t> Mesh::SlotRange(int slot) const {
  const uint32_t first = slot == 0 ? 0 : slotEnds_.at(slot - 1);
  return {first, slotEnds_.at(slot) - first};
}

void Mesh::Assemble() {
  Positions = Normals = {};
  Indices = SlotStarts = {};
  Uvs.clear();
  Colors.clear();
  Skin.clear();
  std::vector<MeshPiece> pieces = Pieces;
  // A slot is one unbroken run of indices, so its pieces must be neighbours. Sorting a copy leaves
  // Pieces as written.
  std::ranges::stable_sort(pieces, {}, &MeshPiece::Slot);
  for (const MeshPiece& piece : pieces) {
    if (piece.Slot < 0 || piece.Slot >= MostSlots) {
      Log::Error("The mesh \"{0}\" cannot have a slot {1}", Name, piece.Slot);
      continue;
    }
    // Must come before Add, while the size of Indices is still where this piece begins. Skipped
    // slots become empty: after 36 indices in slot 0, a piece in slot 2 makes the starts {36, 36}.
    // For a further piece of the same slot nothing changes.
    SlotStarts.resize(piece.Slot, static_cast<uint32_t>(Indices.size()));
    Add(piece);
  }
}

void Mesh::Add(const MeshPiece& piece) {
  const Quaternion rotation = Quaternion::Euler(piece.Rotation);
  const Vector3 size = Max(piece.Scale, -piece.Scale);  // all shapes are their own mirror images
  // Normals scale by the inverse of the size; multiplying that by the volume avoids dividing by a
  // zero scale. A size of (2, 1, 1) gives (1, 2, 2).
  const Vector3 normalScale{size.y * size.z, size.x * size.z, size.x * size.y};
  const Triangles shape = TrianglesOf(piece.Shape);
  // Runs before the vertices are added, because the size of Positions is then the number of this
  // piece's first vertex.
  for (const uint32_t index : shape.Indices) Indices.push_back(index + static_cast<uint32_t>(Positions.size()));
  for (const Vertex& vertex : shape.Vertices) {
    Positions.push_back(piece.Position + rotation * Scale(vertex.Position, size));
    Normals.push_back(rotation * Scale(vertex.Normal, normalScale).Normalized());
    Uvs.push_back(vertex.Uv);
    Colors.push_back(piece.Color);
    Skin.push_back({{piece.Bone}});
  }
}

// Ensures that the lists can be indexed without further checks: whole triangles, indices within
// Positions, and slots that begin at a triangle and do not run backwards.
bool Mesh::IsSound() const {
  const auto fits = [this](const auto& list) { return list.empty() || list.size() == Positions.size(); };
  return fits(Normals) && fits(Uvs) && fits(Colors) && fits(Skin) && Indices.size() % 3 == 0 &&
         std::ranges::all_of(Positions, &Vector3::IsFinite) &&
         std::ranges::all_of(Indices, [this](uint32_t index) { return index < Positions.size(); }) &&
         std::ranges::is_sorted(SlotStarts) &&
         std::ranges::all_of(SlotStarts, [this](uint32_t start) { return start % 3 == 0 && start <= Indices.size(); });
}

void Mesh::ComputeNormals() {
  for (size_t i = 0; i < Indices.size(); i += 3) {
    const Vector3 first = Positions[Indices[i]];
    // The cross product is left at its length, twice the triangle's area, so larger triangles
    // count for more at a shared vertex.
    const Vector3 normal = Cross(Positions[Indices[i + 1]] - first, Positions[Indices[i + 2]] - first);
    for (size_t corner = i; corner < i + 3; ++corner) geometry_.Vertices[Indices[corner]].Normal += normal;
  }
  for (Vertex& vertex : geometry_.Vertices) vertex.Normal = vertex.Normal.Normalized();
}

DESCRIBE(MeshPiece) {
  type.Fields<&MeshPiece::Shape, &MeshPiece::Position, &MeshPiece::Rotation, &MeshPiece::Scale, &MeshPiece::Color,
              &MeshPiece::Slot, &MeshPiece::Bone>();
}

DESCRIBE(BoneWeights) { type.Fields<&BoneWeights::Bones, &BoneWeights::Weights>(); }

DESCRIBE(Mesh) {
  type.Inherits<Asset>()
      .Fields<&Mesh::Pieces, &Mesh::Positions, &Mesh::Normals, &Mesh::Uvs, &Mesh::Colors, &Mesh::Skin, &Mesh::Indices,
              &Mesh::SlotStarts>()
      .Property<&Mesh::GetBounds>("Bounds")
      .Methods<&Mesh::Of, &Mesh::Apply>();
}

}  // namespace engine
