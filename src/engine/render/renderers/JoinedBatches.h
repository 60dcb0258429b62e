#pragma once
#include "engine/base/Ref.h"
#include "engine/render/meshes/Triangles.h"

namespace engine {

class Material;
class Texture;
struct CanvasBatch;

// A canvas's batches, cut to their clips and joined into as few draw calls as their order allows.
struct JoinedBatches {
  struct Run {
    Ref<engine::Material> Material;
    std::vector<Ref<Texture>> Textures;
    uint32_t FirstIndex = 0, IndexCount = 0;
  };

  engine::Geometry Geometry;
  std::vector<Run> Runs;
  engine::Bounds Bounds;

  void Rebuild(const std::vector<CanvasBatch>& batches);
};

}  // namespace engine
