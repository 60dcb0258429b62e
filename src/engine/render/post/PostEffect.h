#pragma once
#include <string>

#include "engine/base/math/Color.h"

namespace engine {

class Material;
class RenderTexture;

// A change to a camera's whole picture. All of them are made in one pass, so their order in a volume plays no part.
class PostEffect : public Polymorphic {
 public:
  bool Active = true;

  // Its class's: "Bloom".
  std::string Name() const;
  // Sets its values in the material of the finishing pass.
  virtual void Prepare(RenderTexture& picture, Material& finish) const = 0;

  DESCRIBED(PostEffect)
};

// Colours part towards the edges.
class ChromaticAberration : public PostEffect {
 public:
  float Intensity = 0.3f;  // 0 to 1

  void Prepare(RenderTexture& picture, Material& finish) const override;

  DESCRIBED(ChromaticAberration)
};

class ColorAdjustments : public PostEffect {
 public:
  float Exposure = 0;  // each step doubles the light
  float Contrast = 1;
  float Saturation = 1;
  Color Filter = Color::White;

  void Prepare(RenderTexture& picture, Material& finish) const override;

  DESCRIBED(ColorAdjustments)
};

class FilmGrain : public PostEffect {
 public:
  float Intensity = 0.3f;  // 0 to 1

  void Prepare(RenderTexture& picture, Material& finish) const override;

  DESCRIBED(FilmGrain)
};

class LensDistortion : public PostEffect {
 public:
  float Intensity = 0.2f;  // above 0 the middle bulges, below 0 it shrinks

  void Prepare(RenderTexture& picture, Material& finish) const override;

  DESCRIBED(LensDistortion)
};

// Brings light beyond 1 gently into range, where it would be cut off.
class Tonemapping : public PostEffect {
 public:
  void Prepare(RenderTexture& picture, Material& finish) const override;

  DESCRIBED(Tonemapping)
};

// The corners fade to a colour.
class Vignette : public PostEffect {
 public:
  engine::Color Color = engine::Color::Black;
  float Intensity = 0.4f;  // 0 to 1

  void Prepare(RenderTexture& picture, Material& finish) const override;

  DESCRIBED(Vignette)
};

}  // namespace engine
