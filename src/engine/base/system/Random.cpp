#include "engine/base/system/Random.h"

#include <algorithm>
#include <random>

#include "engine/base/text/Format.h"
#include "engine/base/types/Describe.h"

namespace engine {
namespace {

// Seeded once, since opening the machine's entropy takes a tenth of a millisecond.
std::mt19937& Unseeded() {
  thread_local std::mt19937 generator = [] {
    std::random_device entropy;
    std::seed_seq seed{entropy(), entropy(), entropy(), entropy(), entropy(), entropy(), entropy(), entropy()};
    return std::mt19937(seed);
  }();
  return generator;
}

}  // namespace

RandomSource::RandomSource(uint64_t seed) : state_(seed) {}

// SplitMix64.
double RandomSource::Fraction() {
  if (fractions_) return std::clamp(fractions_(), 0.0, 1.0);
  uint64_t bits = state_ += 0x9E3779B97F4A7C15ull;
  bits = (bits ^ (bits >> 30)) * 0xBF58476D1CE4E5B9ull;
  bits = (bits ^ (bits >> 27)) * 0x94D049BB133111EBull;
  return static_cast<double>((bits ^ (bits >> 31)) >> 11) / static_cast<double>((1ull << 53) - 1);
}

int32_t RandomSource::Range(int32_t least, int32_t most) {
  const int64_t count = static_cast<int64_t>(most) - least;
  if (count <= 0) return least;
  return static_cast<int32_t>(least +
                              std::min(static_cast<int64_t>(Fraction() * static_cast<double>(count)), count - 1));
}

float RandomSource::Range(float least, float most) {
  return static_cast<float>(std::lerp<double>(least, most, Fraction()));
}

Vector2 RandomSource::InsideUnitCircle() {
  const float angle = Range(0.0f, 2 * Pi);
  return Vector2{std::cos(angle), std::sin(angle)} * std::sqrt(Value());
}

Vector3 RandomSource::OnUnitSphere() {
  const float height = Range(-1.0f, 1.0f);
  const float angle = Range(0.0f, 2 * Pi);
  const float radius = std::sqrt(1 - height * height);
  return {radius * std::cos(angle), height, radius * std::sin(angle)};
}

Vector3 RandomSource::InsideUnitSphere() {
  const Vector3 direction = OnUnitSphere();
  return direction * std::cbrt(Value());
}

RandomSource& Random::Source() {
  static RandomSource source(std::random_device{}());
  return source;
}

RandomSource& Random::Aside() {
  thread_local RandomSource source(Unseeded()());
  return source;
}

void Random::Seed(uint64_t seed) {
  Source() = RandomSource(seed);
  Aside() = RandomSource(~seed);
}

std::string Random::NewGuid() {
  std::mt19937& bits = Unseeded();
  return Format("{0:x8}-{1:x4}-4{2:x3}-{3:x4}-{4:x4}{5:x8}", bits(), bits() & 0xFFFF, bits() & 0xFFF,
                0x8000 | (bits() & 0x3FFF), bits() & 0xFFFF, bits());
}

DESCRIBE_NAMESPACE(engine::Random) {
  type.Methods<Overload<int32_t(int32_t, int32_t)>(&Random::Range), Overload<float(float, float)>(&Random::Range)>()
      .Properties<&Random::Value, &Random::InsideUnitCircle, &Random::OnUnitSphere, &Random::InsideUnitSphere>();
}

}  // namespace engine
