#include "engine/input/Stick.h"

#include "engine/scene/loop/Time.h"

namespace engine {
namespace {

// Two for each of right, left, up and down.
constexpr KeyCode Keys[] = {KeyCode::D, KeyCode::RightArrow, KeyCode::A, KeyCode::LeftArrow,
                            KeyCode::W, KeyCode::UpArrow,    KeyCode::S, KeyCode::DownArrow};

}  // namespace

void Stick::Press(Vector2 centre) {
  since_ = Time::RealNow();
  pressed_ = true;
  centre_ = point_ = centre;
}

void Stick::Drag(Vector2 point) { point_ = point; }

void Stick::SetKey(KeyCode key, bool held) {
  const auto found = std::ranges::find(Keys, key);
  if (found == std::end(Keys)) return;
  if (!IsHeld()) since_ = Time::RealNow();
  const int bit = 1 << (found - Keys);
  keys_ = held ? keys_ | bit : keys_ & ~bit;
}

Vector2 Stick::Direction() const {
  const auto side = [this](int index) { return keys_ >> index * 2 & 3 ? 1.0f : 0.0f; };
  const Vector2 push =
      pressed_ && Radius > 0 ? (point_ - centre_) / Radius : Vector2{side(0) - side(1), side(2) - side(3)};
  const float length = push.Magnitude();
  return length < DeadZone ? Vector2::Zero : length > 1 ? push / length : push;
}

float Stick::HeldTime() const { return IsHeld() ? Time::RealNow() - since_ : 0; }

}  // namespace engine
