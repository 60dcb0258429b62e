#pragma once
#include "engine/base/math/Color.h"
#include "engine/render/renderers/Renderer.h"

namespace engine {

// A band through points. Widths are in world units; they and the colours blend along its length.
class Ribbon : public Renderer {
 public:
  float StartWidth = 0.1f;
  float EndWidth = 0.1f;
  Color StartColor = Color::White;
  Color EndColor = Color::White;
  bool FacesCamera = true;  // or else it faces up, like a mark on the floor
  float TextureLength = 0;  // the texture repeats after that distance; at 0 it is stretched over the whole

  Bounds WorldBounds() const override;
  void Draw(DrawQueue& queue) override;

 protected:
  std::string_view DefaultShader() const override { return "Particle"; }
  // In the world, from start to end.
  virtual std::vector<Vector3> Path() const = 0;

  DESCRIBED(Ribbon)
};

}  // namespace engine
