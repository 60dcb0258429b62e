/*
 * Passes each call on a tween handle to the running tween behind it. The setters and commands go
 * through With, which skips the change when that tween is gone and returns a copy of the handle,
 * so a chain of calls can go on after the end. The handle holds nothing but the reference, so its
 * copies act on the same tween.
 */
#include "engine/tween/Tween.h"

#include "engine/base/types/Describe.h"
#include "engine/tween/detail/RunningTween.h"

namespace engine {

using detail::RunningTween;

template <class F>
Tween Tween::With(F change) const {
  if (running_) change(*running_);
  return *this;
}

Tween Tween::SetDelay(float seconds) const {
  return With([&](RunningTween& tween) { tween.SetDelay(seconds); });
}

Tween Tween::SetLoops(int count, LoopType type) const {
  return With([&](RunningTween& tween) { tween.SetLoops(count, type); });
}

// From reads the start value at once, and this flag with it, so in a chain this has to come before
// From.
Tween Tween::SetRelative() const {
  return With([](RunningTween& tween) { tween.Relative = true; });
}

Tween Tween::From(bool relative) const {
  return With([&](RunningTween& tween) { tween.From(relative); });
}

Tween Tween::SetEase(Ease ease) const {
  return With([&](RunningTween& tween) { tween.SetEase(ease); });
}

Tween Tween::SetEase(const Curve& curve) const {
  // Wins over a named ease until SetEase(Ease) removes it.
  return With([&](RunningTween& tween) { tween.Extras().EaseCurve = curve; });
}

Tween Tween::SetUnscaled(bool unscaled) const {
  return With([&](RunningTween& tween) { tween.Unscaled = unscaled; });
}

Tween Tween::SetTarget(Ref<Object> target) const {
  return With([&](RunningTween& tween) { tween.Target = target; });
}

Tween Tween::OnUpdate(Callback<> notice) const {
  return With([&](RunningTween& tween) { tween.Extras().Updated = std::move(notice); });
}

Tween Tween::OnComplete(Callback<> notice) const {
  return With([&](RunningTween& tween) { tween.Extras().Completed = std::move(notice); });
}

Tween Tween::OnKill(Callback<> notice) const {
  return With([&](RunningTween& tween) { tween.Extras().Killed = std::move(notice); });
}

void Tween::Kill() const { With(std::mem_fn(&RunningTween::Kill)); }
void Tween::Complete() const { With(std::mem_fn(&RunningTween::Complete)); }

void Tween::Pause() const {
  With([](RunningTween& tween) { tween.SetPaused(true); });
}

void Tween::Resume() const {
  With([](RunningTween& tween) { tween.SetPaused(false); });
}

// A tween that still waits for its delay counts as playing too.
bool Tween::IsPlaying() const { return running_ && !running_->IsPaused(); }

DESCRIBE(Tween) {
  using T = Tween;
  type.Properties<&T::IsActive, &T::IsPlaying>()
      .Methods<&T::SetDelay, &T::SetRelative, &T::SetTarget, &T::OnUpdate, &T::OnComplete, &T::OnKill, &T::Kill,
               &T::Complete, &T::Pause, &T::Resume>()
      .Method<Overload<Tween(Ease) const>(&T::SetEase)>("SetEase")
      .Method<Overload<Tween(const Curve&) const>(&T::SetEase)>("SetEase");
  // Function pointers carry no default arguments, so these repeat the ones in the header and have
  // to change with them.
  type.Methods<&T::SetLoops>().Defaults({LoopType::Restart});
  type.Methods<&T::From>().Defaults({false});
  type.Methods<&T::SetUnscaled>().Defaults({true});
}

}  // namespace engine
