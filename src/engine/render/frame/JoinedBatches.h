#pragma once
#include "engine/base/Ref.h"
#include "engine/render/meshes/Triangles.h"

namespace engine {

class Material;
class Texture;
struct CanvasBatch;

// A canvas's batches, cut to their clips and joined into as few draw calls as their order allows.
class JoinedBatches {
 public:
  struct Run {
    Ref<engine::Material> Material;
    std::vector<Ref<Texture>> Textures;
    uint32_t FirstIndex = 0, IndexCount = 0;
  };

  engine::Geometry Geometry;
  std::vector<Run> Runs;
  engine::Bounds Bounds;

  // A changed batch that needs the same room as before is written in its place, and the others are not touched.
  void Update(const std::vector<CanvasBatch>& batches);

 private:
  // A batch after clipping.
  struct Piece {
    uint64_t Stamp = 0;
    engine::Triangles Triangles;
    Ref<engine::Texture> Texture;
    Ref<engine::Material> Material;
    uint32_t FirstVertex = 0, FirstIndex = 0, TextureIndex = 0;
  };

  // False when it no longer fits its place.
  static bool Refill(Piece& piece, const CanvasBatch& batch);
  static bool Join(Run& run, Piece& piece);
  void LayOut();
  void Write(const Piece& piece);

  std::vector<Piece> pieces_;
};

}  // namespace engine
