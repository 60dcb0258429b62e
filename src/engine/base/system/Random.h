#pragma once
#include <cstdint>
#include <functional>

#include "engine/base/math/Vector.h"

namespace engine {

// A generator of its own, for what must come out the same from the same seed.
class RandomSource {
 public:
  explicit RandomSource(uint64_t seed);
  // Draws from `fractions`, which gives numbers in 0..1: 0 is the least outcome of every draw and 1 the greatest.
  explicit RandomSource(std::function<double()> fractions) : fractions_(std::move(fractions)) {}

  // `most` is excluded; an empty range gives `least`.
  int32_t Range(int32_t least, int32_t most);
  // Both ends are included.
  float Range(float least, float most);
  float Value() { return Range(0.0f, 1.0f); }
  Vector2 InsideUnitCircle();
  Vector3 OnUnitSphere();
  Vector3 InsideUnitSphere();

 private:
  double Fraction();

  uint64_t state_ = 0;
  std::function<double()> fractions_;
};

// The game's shared generator, for the main thread.
namespace Random {

RandomSource& Source();
// One for each thread, for draws that must not move the shared one.
RandomSource& Aside();
// Seeds the shared generator, and the one that stands aside for this thread.
void Seed(uint64_t seed);
inline void Replace(std::function<double()> fractions) { Source() = RandomSource(std::move(fractions)); }

inline int32_t Range(int32_t least, int32_t most) { return Source().Range(least, most); }
inline float Range(float least, float most) { return Source().Range(least, most); }
inline float Value() { return Source().Value(); }
inline Vector2 InsideUnitCircle() { return Source().InsideUnitCircle(); }
inline Vector3 OnUnitSphere() { return Source().OnUnitSphere(); }
inline Vector3 InsideUnitSphere() { return Source().InsideUnitSphere(); }

// "xxxxxxxx-xxxx-4xxx-xxxx-xxxxxxxxxxxx" on any thread, whatever the seed is. Unique, but no secret.
std::string NewGuid();

}  // namespace Random
}  // namespace engine
