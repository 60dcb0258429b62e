#pragma once
#include "engine/base/math/Curve.h"
#include "engine/tween/Tween.h"

namespace engine::detail {

// The clock of one tween: delay, loops, ease and notices. A subclass says what moves.
class RunningTween : public Object {
 public:
  // What most tweens do without; kept apart so that the frame's walk touches little memory.
  struct Rare {
    std::optional<Curve> EaseCurve;
    Callback<> Updated, Completed, Killed;
  };

  // Takes the tween over and lets it run from the next tween phase on.
  static Tween Start(RunningTween* tween, Ref<Object> target, float duration);
  // Those that run by themselves for `target`.
  static std::vector<Tween> Of(const Ref<Object>& target);
  static void AdvanceAll();
  static void DropAll();

  void SetDelay(float seconds);
  void SetLoops(int count, LoopType type);
  void SetEase(Ease ease);
  void From(bool relative);
  Rare& Extras();
  void SetPaused(bool paused);
  bool IsPaused() const { return paused_; }
  void Kill();
  void Complete();

  // For sequences. Nesting hands the tween's time over; false when that cannot be.
  bool Nest();
  // Its length must not change any more.
  bool IsSealed() const { return begun_ || nested_; }
  double Delay() const { return delay_; }
  // Of all loops, without the delay.
  double Length() const { return loops_ < 0 ? INFINITY : duration_ * loops_; }
  // Shows the state at `time` after the delay. True when that is the end.
  bool Seek(double time);
  void Notify(Callback<> Rare::*notice) const;
  // Back to the start value, ready to play again.
  virtual void Rewind();
  // Ends it without a notice.
  virtual void Drop();

  Ref<Object> Target;
  bool Unscaled = false;
  bool Relative = false;

 protected:
  explicit RunningTween(Ease ease = Ease::Unset) : ease_(ease) {}

  // Reads the start value.
  virtual void Begin() = 0;
  // 0 is the start and 1 the end value; eases and incremental loops go beyond.
  virtual void Apply(float weight) = 0;
  // Swaps start and end after Begin. False when this kind of tween has none to swap.
  virtual bool Reverse() { return false; }
  // A loop has ended, at the start when it ran backwards.
  virtual void EndLoop(bool /*backwards*/, bool /*restarts*/) {}

  double Duration() const { return duration_; }
  void SetDuration(double seconds) { duration_ = seconds; }
  // What incremental loops have added to the weight.
  float Increments() const { return increments_; }

 private:
  void Advance(float delta);
  void MoveTo(double time);
  void EnterLoop(int64_t loop);
  bool RunsBackwards() const { return loopType_ == LoopType::Yoyo && loop_ % 2 == 1; }
  void Fail();
  // Makes the next step take the long way, which sees every setting.
  void Unsettle() { steadyUntil_ = -INFINITY; }

  Ease ease_;
  double time_ = 0;  // since the delay ended
  // Until this time a step only has to apply the ease at origin_ + rate_ * time_.
  double steadyUntil_ = -INFINITY;
  double origin_ = 0, rate_ = 0;
  float increments_ = 0;

  float delay_ = 0;
  double duration_ = 0;
  int64_t loop_ = 0;
  int loops_ = 1;
  LoopType loopType_ = LoopType::Restart;
  bool begun_ = false, hasStart_ = false, paused_ = false, nested_ = false, completing_ = false;
  std::unique_ptr<Rare> rare_;
};

}  // namespace engine::detail
