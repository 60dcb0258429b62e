/*
 * Draws the random starting values of particles and blends their colours over time. The draws use
 * the RandomSource that is passed in, so the same source state gives the same values. Changing the
 * number or order of draws therefore changes what a fixed seed produces.
 */
#include "engine/effects/ParticleSettings.h"

#include "engine/base/system/Random.h"
#include "engine/base/text/Parse.h"
#include "engine/base/types/Describe.h"

namespace engine {

std::optional<FloatRange> FloatRange::TryParse(std::string_view text) { return engine::TryParse<float>(text); }

// A range of 1 to 3 and a random 0.5 give 2. Equal ends still use up one random number.
float FloatRange::Draw(RandomSource& random) const { return LerpUnclamped(Least, Most, random.Value()); }

Color Evaluate(const std::vector<ColorKey>& keys, float time) {
  if (keys.empty()) return Color::White;
  // Looks for a key strictly later than the time, so of several keys at the same time the last one
  // counts, and the blend below has two different times to work between.
  const auto next = std::ranges::find_if(keys, [&](const ColorKey& key) { return key.Time > time; });
  if (next == keys.begin()) return next->Color;
  const ColorKey& last = next[-1];
  return next == keys.end() ? last.Color : Lerp(last.Color, next->Color, InverseLerp(last.Time, next->Time, time));
}

Ray EmitterShape::Draw(RandomSource& random) const {
  switch (Form) {
    case EmitterForm::Sphere: {
      const Vector3 direction = random.OnUnitSphere();
      // Volume grows with the cube of the radius, so the root spreads births evenly: a random
      // 0.125 lands at half the radius.
      return {direction * (Radius * std::cbrt(random.Value())), direction};
    }
    case EmitterForm::Circle: {
      const float angle = random.Range(0.0f, 2 * Pi);
      const Vector3 direction{std::cos(angle), 0, std::sin(angle)};
      // Births lie on the rim, not inside the circle.
      return {direction * Radius, direction};
    }
    case EmitterForm::Box:
      return {Scale(Vector3{random.Value(), random.Value(), random.Value()} - Vector3::One / 2, Size)};
    default: {
      const Vector2 spot = random.InsideUnitCircle();
      // One spot decides both place and tilt, so particles born further out lean more. With Angle
      // 25, a spot halfway out leans by 12.5 degrees and the middle goes straight ahead. Sine and
      // cosine keep the direction at unit length.
      const float lean = Angle * DegreesToRadians * spot.Magnitude();
      const Vector2 sideways = spot.Normalized() * std::sin(lean);
      return {{spot.x * Radius, spot.y * Radius}, {sideways.x, sideways.y, std::cos(lean)}};
    }
  }
}

DESCRIBE(FloatRange) {
  type.Fields<&FloatRange::Least, &FloatRange::Most>().Constructor<float>().Text<&FloatRange::TryParse>();
}

DESCRIBE(ColorKey) { type.Fields<&ColorKey::Time, &ColorKey::Color>(); }

DESCRIBE(ParticleBurst) { type.Fields<&ParticleBurst::Time, &ParticleBurst::Count>(); }

DESCRIBE(EmitterShape) {
  type.Fields<&EmitterShape::Form, &EmitterShape::Radius, &EmitterShape::Angle, &EmitterShape::Size>();
}

DESCRIBE(ParticleCollision) {
  type.Fields<&ParticleCollision::Layers, &ParticleCollision::HitsTriggers, &ParticleCollision::Bounce>();
}

}  // namespace engine
