#pragma once
#include "engine/base/math/Vector.h"

namespace engine {

// Owns an OpenGL 3.3 context, which is current on the main thread for as long as it lives.
class GlSurface {
 public:
  virtual ~GlSurface() = default;

  // Whether there is a default framebuffer that somebody looks at.
  virtual bool IsShown() const { return false; }
  // The pixels that stay black to the left of the screen's picture, and below it.
  virtual Vector2 Margin() const { return {}; }
  virtual void Swap() {}
};

}  // namespace engine
