#pragma once
#include "engine/render/post/PostEffect.h"

namespace engine {

// What is brighter than the threshold glows.
class Bloom : public PostEffect {
 public:
  float Threshold = 1;
  float Intensity = 1;
  Color Tint = Color::White;

  void Prepare(RenderTexture& picture, Material& finish) const override;

  DESCRIBED(Bloom)
};

}  // namespace engine
