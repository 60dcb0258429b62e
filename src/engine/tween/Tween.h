#pragma once
#include "engine/base/Callback.h"
#include "engine/tween/Ease.h"

namespace engine {

struct Curve;

namespace detail {
class RunningTween;
}

// How the next loop begins: at the start again, backwards, or from where the last one ended.
DESCRIBED_ENUM(LoopType, Restart, Yoyo, Incremental);

// Refers to a tween. It is safe to keep: once the tween has ended it tests false, and its operations do nothing.
//
//   fade_ = Tweens::Fade(group, 0, 0.2f).SetDelay(1).SetUnscaled().OnComplete(On<&Panel::Hide>(this));
//
// Tweens move once a frame, in the order of their creation, and never inside the call that creates them. One whose
// target is destroyed ends without any notice. An exception in a notice is logged and ends only that call.
class Tween {
 public:
  Tween() = default;
  Tween(std::nullptr_t) {}
  explicit Tween(Ref<detail::RunningTween> running) : running_(running) {}

  // The start value is read when the delay has passed. This and the next three count only until the tween has begun.
  Tween SetDelay(float seconds) const;
  // 0 and 1 play once; below 0 it never ends.
  Tween SetLoops(int count, LoopType type = LoopType::Restart) const;
  // The end value counts from the start value.
  Tween SetRelative() const;
  // Turns the tween round: it jumps, inside this call, to what was given as its end (when relative, that far from the
  // present value), and ends at the value that it found here.
  Tween From(bool relative = false) const;

  Tween SetEase(Ease ease) const;
  // The curve is stretched so that its last key falls on the tween's end. Its value 0 is the start and 1 the end value.
  Tween SetEase(const Curve& curve) const;
  // Runs by real time, so also while the game is paused.
  Tween SetUnscaled(bool unscaled = true) const;
  // What the tween ends with, and what Tweens::Kill and its kin find it by.
  Tween SetTarget(Ref<Object> target) const;

  // Each replaces the notice that was set before. After each step:
  Tween OnUpdate(Callback<> notice) const;
  // After the end value was set.
  Tween OnComplete(Callback<> notice) const;
  // When it is killed, and also after its completion.
  Tween OnKill(Callback<> notice) const;

  // Stops it where it is, without completion.
  void Kill() const;
  // Jumps to the end and completes. An endless tween goes on.
  void Complete() const;
  void Pause() const;
  void Resume() const;

  // Waiting, moving or paused.
  bool IsActive() const { return static_cast<bool>(running_); }
  explicit operator bool() const { return IsActive(); }
  // Active and not paused.
  bool IsPlaying() const;
  bool operator==(const Tween& other) const { return running_ == other.running_; }

 private:
  friend class Sequence;

  // Applies a change when the tween is still there.
  template <class F>
  Tween With(F change) const;

  Ref<detail::RunningTween> running_;

  DESCRIBED(Tween)
};

}  // namespace engine
