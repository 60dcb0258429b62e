#pragma once
#include <optional>
#include <vector>

#include "engine/base/math/Color.h"
#include "engine/base/math/Shapes.h"
#include "engine/scene/Layers.h"

namespace engine {

class RandomSource;

// A number that is drawn for each particle. Content writes "2" or "[1, 3]".
struct FloatRange {
  float Least = 0, Most = 0;

  FloatRange() = default;
  FloatRange(float value) : Least(value), Most(value) {}
  FloatRange(float least, float most) : Least(least), Most(most) {}
  static std::optional<FloatRange> TryParse(std::string_view text);

  float Draw(RandomSource& random) const;
  bool operator==(const FloatRange&) const = default;

  DESCRIBED(FloatRange)
};

struct ColorKey {
  float Time = 0;
  engine::Color Color;

  DESCRIBED(ColorKey)
};

// Blends between keys that stand in order of time; white without any.
Color Evaluate(const std::vector<ColorKey>& keys, float time);

struct ParticleBurst {
  float Time = 0;  // within the system's duration
  int Count = 10;

  DESCRIBED(ParticleBurst)
};

// Cone and Box send particles forward, Sphere away from its centre, and Circle does so in the xz plane.
DESCRIBED_ENUM(EmitterForm, Cone, Sphere, Circle, Box);

// Where particles are born, in the object's space.
struct EmitterShape {
  EmitterForm Form = EmitterForm::Cone;
  float Radius = 0;
  float Angle = 25;             // between a cone's axis and its side
  Vector3 Size = Vector3::One;  // of a box

  // A place and a unit direction.
  Ray Draw(RandomSource& random) const;

  DESCRIBED(EmitterShape)
};

// Particles meet colliders as points. In a frame with hits, the components of the system's object and of each object
// that was hit get OnParticleCollision with the other one, once.
struct ParticleCollision {
  LayerMask Layers = LayerMask::Nothing;
  bool HitsTriggers = false;
  std::optional<float> Bounce;  // the share of its speed that a particle keeps; without it, a hit ends the particle

  DESCRIBED(ParticleCollision)
};

}  // namespace engine
