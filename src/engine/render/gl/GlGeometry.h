#pragma once
#include <unordered_map>

#include "engine/render/device/RenderDevice.h"
#include "engine/render/gl/GlName.h"

namespace engine {

// The device's copies of geometry.
class GlGeometry {
 public:
  void Draw(const DrawCall& call);
  // Lets go of what was not drawn for a while.
  void EndFrame();

 private:
  struct Buffers {
    GlVertexArray Layout;
    GlBuffer Vertices, Indices;
    uint64_t Stamp = 0;
    int IdleFrames = 0;
  };

  void Upload(Buffers& buffers, const Geometry& geometry, GLenum usage);

  // By address: the stamp tells when it has changed, or is another's by now.
  std::unordered_map<const Geometry*, Buffers> kept_;
  GlBuffer instances_;
};

}  // namespace engine
