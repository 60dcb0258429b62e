#pragma once
#include "engine/base/Log.h"
#include "engine/base/math/Color.h"
#include "engine/base/math/Vector.h"
#include "engine/tween/detail/RunningTween.h"

namespace engine::detail {

// A float, a vector or a colour on its way to a value.
template <class T, class Getter, class Setter>
class ValueTween final : public RunningTween {
 public:
  ValueTween(Getter get, Setter set, T end) : end_(end), set_(std::move(set)), get_(std::move(get)) {}

 private:
  void Begin() override {
    start_ = get_();
    if (Relative) end_ = start_ + end_;
  }
  void Apply(float weight) override { set_(weight == 1 ? end_ : LerpUnclamped(start_, end_, weight)); }
  bool Reverse() override {
    std::swap(start_, end_);
    return true;
  }

  T start_{}, end_;
  Setter set_;
  Getter get_;
};

// Logs an error when a part of the value is not finite.
template <class T>
bool AcceptsTweenValue(T value) {
  // NaN, which the difference of infinities is too, equals nothing.
  const bool isFinite = value - value == value * 0;
  if (!isFinite) Log::Error("A value given to a tween is not finite");
  return isFinite;
}

}  // namespace engine::detail
