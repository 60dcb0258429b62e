/*
 * Keeps the list of running tweens and moves them by the frame's time. The long way goes from
 * AdvanceAll through Advance and MoveTo to Seek, which finds loop and progress, applies the eased
 * weight and tells whether the end is reached; MoveTo then drops the tween and sends its notices.
 * Seek also prepares a linear formula with which AdvanceAll takes a short way until the loop is
 * nearly over. A setting that the formula does not cover has to call Unsettle. Ended and nested
 * tweens stay listed until the walk is over.
 */
#include "engine/tween/detail/RunningTween.h"

#include "engine/base/Log.h"
#include "engine/base/math/Scalar.h"
#include "engine/scene/Application.h"
#include "engine/scene/loop/Loop.h"
#include "engine/scene/loop/Time.h"

namespace engine::detail {
namespace {

constexpr double Tolerance = GameClock::Tolerance;
// Of a very short loop, a long frame plays only the last ones.
constexpr int64_t MostLoopsInStep = 64;

std::vector<Pin<RunningTween>>& running = *new std::vector<Pin<RunningTween>>;  // in order of creation
bool hasGaps = false;

// Tweens lie scattered in memory, and waiting for one takes longer than moving it.
constexpr size_t LookAhead = 8;
void Prefetch(const RunningTween& tween) {
  constexpr size_t CacheLine = 64;
  const auto* bytes = reinterpret_cast<const char*>(&tween);
  // Goes one line beyond the size, as the object may begin in the middle of a line.
  for (size_t offset = 0; offset < sizeof tween + CacheLine; offset += CacheLine) __builtin_prefetch(bytes + offset);
}

bool AcceptsTime(float seconds, const char* what) {
  if (!std::isfinite(seconds)) Log::Error("The {0} of a tween is not finite", what);
  return std::isfinite(seconds);
}

}  // namespace

Tween RunningTween::Start(RunningTween* tween, Ref<Object> target, float duration) {
  running.emplace_back(tween);
  tween->Target = target;
  tween->duration_ = std::max(duration, 0.0f);
  if (!AcceptsTime(duration, "duration")) tween->Drop();
  return Tween(tween);
}

std::vector<Tween> RunningTween::Of(const Ref<Object>& target) {
  std::vector<Tween> found;
  if (!target) return found;
  for (const Pin<RunningTween>& tween : running) {
    if (tween->Target == target && tween->IsAlive() && !tween->nested_) found.emplace_back(tween.Get());
  }
  return found;
}

void RunningTween::AdvanceAll() {
  const float deltas[] = {Time::Delta(), Time::RealDelta()};
  // Tweens that a notice creates wait for the next frame.
  for (size_t i = 0, count = running.size(); i < count; ++i) {
    if (i + LookAhead < count) Prefetch(*running[i + LookAhead].Get());
    // Found by index, since a notice may add tweens and so move the list's storage.
    RunningTween& tween = *running[i].Get();
    const float delta = deltas[tween.Unscaled];
    const double time = tween.time_ + delta;
    try {
      // Needs no test for paused, ended or nested: pausing and dropping reset steadyUntil_, and a
      // tween can be nested only before its first step.
      if (time < tween.steadyUntil_ && delta > 0 && !tween.Target.WasDestroyed()) {
        tween.time_ = time;
        tween.Apply(Eased(tween.ease_, static_cast<float>(tween.origin_ + tween.rate_ * time)) + tween.increments_);
      } else {
        tween.Advance(delta);
      }
    } catch (...) {
      tween.Fail();
    }
  }
  if (!std::exchange(hasGaps, false)) return;
  std::erase_if(running, [](const Pin<RunningTween>& tween) { return !tween->IsAlive() || tween->nested_; });
}

void RunningTween::DropAll() {
  for (const Pin<RunningTween>& tween : std::exchange(running, {})) tween->Drop();
}

void RunningTween::SetDelay(float seconds) {
  if (IsSealed() || !AcceptsTime(seconds, "delay")) return;
  delay_ = std::max(seconds, 0.0f);
  // Time runs up from here: a delay of 1.5 starts at -1.5, and the first step comes at about 0.
  time_ = -delay_;
}

void RunningTween::SetLoops(int count, LoopType type) {
  if (IsSealed()) return;
  loops_ = count == 0 ? 1 : count;
  loopType_ = type;
}

void RunningTween::SetEase(Ease ease) {
  if (ease < Ease::Unset || ease > Ease::InOutFlash) return Log::Error("There is no ease {0}", ease);
  if (ease != Ease::Unset) ease_ = ease;
  if (rare_) rare_->EaseCurve.reset();
}

void RunningTween::From(bool relative) {
  if (hasStart_) return;
  Relative |= relative;
  try {
    // At 2 with an end of 10, the value jumps to 10 and then goes to 2; when relative, it jumps to
    // 12.
    Begin();
    if (!Reverse()) return Log::Error("Only a tween towards a value can be turned into one from that value");
    hasStart_ = true;
    Apply(0);
  } catch (...) {
    Fail();
  }
}

RunningTween::Rare& RunningTween::Extras() {
  Unsettle();
  if (!rare_) rare_ = std::make_unique<Rare>();
  return *rare_;
}

void RunningTween::SetPaused(bool paused) {
  Unsettle();
  paused_ = paused;
}

void RunningTween::Kill() {
  Drop();
  if (!Target.WasDestroyed()) Notify(&Rare::Killed);
}

void RunningTween::Complete() {
  // The flag keeps a setter or notice that calls Complete again from starting a second jump within
  // the first.
  if (loops_ < 0 || nested_ || std::exchange(completing_, true)) return;
  try {
    MoveTo(Length());
  } catch (...) {
    Fail();
  }
}

void RunningTween::Drop() {
  Unsettle();
  hasGaps = true;
  if (IsAlive()) Retire();
}

// A setter that has lost its object is one more way for the target to be gone.
void RunningTween::Fail() {
  Drop();
  // Rethrows what the caller is handling, so Fail may be called only from within a catch block.
  try {
    throw;
  } catch (const MissingObject&) {
  } catch (...) {
    Log::Exception(std::current_exception(), "a tween");
  }
}

bool RunningTween::Nest() {
  if (IsSealed() || loops_ < 0) return false;
  hasGaps = nested_ = true;
  return true;
}

void RunningTween::Notify(Callback<> Rare::*notice) const {
  if (rare_) Guard(rare_.get()->*notice, "a tween's notice");
}

void RunningTween::Advance(float delta) {
  if (!IsAlive() || nested_) return;
  if (Target.WasDestroyed()) return Drop();
  // While no time passes, a tween that has begun rests, but one with no delay left still takes its
  // first step.
  if (paused_ || (begun_ && delta == 0)) return;
  time_ += delta;
  if (time_ >= -Tolerance) MoveTo(time_);
}

void RunningTween::MoveTo(double time) {
  if (!Seek(time) || !IsAlive()) return;
  Drop();
  Notify(&Rare::Completed);
  Notify(&Rare::Killed);
}

void RunningTween::EnterLoop(int64_t loop) {
  // Going from loop 0 to 1000 reports the ends of loops 936 to 999 only; going back to 0 reports
  // none.
  for (loop_ = std::max(loop_, loop - MostLoopsInStep); loop_ < loop && IsAlive(); ++loop_) {
    EndLoop(RunsBackwards(), loopType_ != LoopType::Yoyo);
  }
  loop_ = loop;
  // From 0 to 10 with a linear ease, halfway through loop 2, the weight is 2.5 and the value 25.
  increments_ = loopType_ == LoopType::Incremental ? static_cast<float>(loop) : 0;
}

bool RunningTween::Seek(double time) {
  if (Target.WasDestroyed()) Drop();
  if (!IsAlive()) return false;
  begun_ = true;
  if (!std::exchange(hasStart_, true)) Begin();

  const bool ended = time >= Length() - Tolerance;
  // Too short to divide by. Such a tween shows its end value at once, even when it is endless.
  const bool instant = duration_ <= Tolerance;
  EnterLoop(ended ? loops_ - 1 : instant ? 0 : static_cast<int64_t>((std::max(time, 0.0) + Tolerance) / duration_));
  if (!IsAlive()) return false;

  // After an even number of yoyo loops the last one runs backwards, so the tween ends at its start
  // value.
  float progress = RunsBackwards() ? 0 : 1;
  if (!ended && !instant) {
    const double loopStart = static_cast<double>(loop_) * duration_;
    // Yoyo with a duration of 2 at time 2.5: loop 1 starts at 2, the rate is -0.5 and the origin
    // 2, so the progress is 0.75.
    rate_ = (RunsBackwards() ? -1 : 1) / duration_;
    origin_ = (RunsBackwards() ? 1 : 0) - rate_ * loopStart;
    progress = Clamp01(static_cast<float>(origin_ + rate_ * time));
    const bool isPlain = !nested_ && !paused_ && (!rare_ || (!rare_->EaseCurve && !rare_->Updated));
    // Stops short of the loop's end, so that Seek makes the change of loops.
    if (isPlain) steadyUntil_ = loopStart + duration_ - Tolerance;
  }
  const Curve* curve = rare_ && rare_->EaseCurve ? &*rare_->EaseCurve : nullptr;
  Apply((curve ? curve->Evaluate(progress * curve->EndTime()) : Eased(ease_, progress)) + increments_);
  if (IsAlive()) Notify(&Rare::Updated);
  return ended;
}

void RunningTween::Rewind() {
  EnterLoop(0);
  if (begun_ && !Target.WasDestroyed()) Apply(0);
}

AT_STAGE(RunTweens, Stage::Engine) { Loop::Add(Loop::Phase::Tweens, &RunningTween::AdvanceAll); }
AT_STAGE(DropTweens, Stage::EngineShutdown) { RunningTween::DropAll(); }

}  // namespace engine::detail
