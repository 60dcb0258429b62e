#include "engine/tween/Ease.h"

#include "engine/base/math/Scalar.h"

namespace engine {
namespace {

// Each family is given by its ease-in; the other two forms mirror it.
using Shape = float (*)(float);

float Straight(float t) { return t; }
float Sine(float t) { return 1 - std::cos(t * Pi / 2); }
float Quad(float t) { return t * t; }
float Cubic(float t) { return t * t * t; }
float Quart(float t) { return Quad(t * t); }
float Quint(float t) { return Quart(t) * t; }
float Expo(float t) { return std::exp2(10 * (t - 1)); }
float Circ(float t) { return 1 - std::sqrt(1 - t * t); }

float Elastic(float t) {
  constexpr float Period = 0.3f;
  return Expo(t) * std::cos((t - 1) * 2 * Pi / Period);
}

float Back(float t) {
  constexpr float Overshoot = 1.70158f;  // a tenth of the way
  return t * t * ((Overshoot + 1) * t - Overshoot);
}

// A fall and three hops, each a quarter as high as the one before, seen backwards.
float Bounce(float t) {
  const float time = (1 - t) * 2.75f;
  if (time < 1) return 1 - Quad(time);
  if (time < 2) return 0.25f - Quad(time - 1.5f);
  if (time < 2.5f) return 0.0625f - Quad(time - 2.25f);
  return 0.015625f - Quad(time - 2.625f);
}

template <Shape In>
float Out(float t) {
  return 1 - In(1 - t);
}

template <Shape In>
float InOut(float t) {
  return t < 0.5f ? In(2 * t) / 2 : 1 - In(2 - 2 * t) / 2;
}

template <Shape Swing>
float Flash(float t) {
  return Swing(PingPong(3 * t, 1));
}

// clang-format off
constexpr Shape Shapes[] = {
    Out<Quad>, Straight,
    Sine, Out<Sine>, InOut<Sine>,
    Quad, Out<Quad>, InOut<Quad>,
    Cubic, Out<Cubic>, InOut<Cubic>,
    Quart, Out<Quart>, InOut<Quart>,
    Quint, Out<Quint>, InOut<Quint>,
    Expo, Out<Expo>, InOut<Expo>,
    Circ, Out<Circ>, InOut<Circ>,
    Elastic, Out<Elastic>, InOut<Elastic>,
    Back, Out<Back>, InOut<Back>,
    Bounce, Out<Bounce>, InOut<Bounce>,
    Flash<Straight>, Flash<Quad>, Flash<Out<Quad>>, Flash<InOut<Quad>>};
// clang-format on
static_assert(std::size(Shapes) == static_cast<size_t>(Ease::InOutFlash) + 1);

}  // namespace

float Eased(Ease ease, float progress) {
  if (!(progress > 0)) return 0;
  if (progress >= 1) return 1;
  const auto number = static_cast<size_t>(ease);
  return Shapes[number < std::size(Shapes) ? number : 0](progress);
}

}  // namespace engine
