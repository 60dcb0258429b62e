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
  // Fills the empty list with its points in the world, from start to end.
  virtual void Trace(std::vector<Vector3>& path) const = 0;

 private:
  // In a list that all ribbons share.
  std::vector<Vector3>& Path() const;

  DESCRIBED(Ribbon)
};

}  // namespace engine
