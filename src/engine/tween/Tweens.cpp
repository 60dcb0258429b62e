/*
 * Changes the tweens of one target as a group, starts a tween between two fixed numbers, and
 * describes these functions by name. Kill, Pause and Resume share ChangeAll, which walks a list
 * gathered beforehand, so a notice may start or end tweens meanwhile.
 */
#include "engine/tween/Tweens.h"

#include "engine/base/types/Describe.h"

namespace engine::Tweens {
namespace {

// An earlier tween's notice may have ended a later one.
template <class F>
int ChangeAll(const Ref<Object>& target, F isConcerned, void (Tween::*change)() const) {
  int count = 0;
  for (const Tween& tween : detail::RunningTween::Of(target)) {
    // The first test also keeps ended tweens out of Resume, whose condition, not playing, holds
    // for them as well.
    if (!tween || !isConcerned(tween)) continue;
    (tween.*change)();
    ++count;
  }
  return count;
}

// Gives no target, so Kill and its kin find such a tween only after SetTarget.
template <class T>
Tween ToByCallbacks(Function<T()> get, Callback<T> set, T end, float duration) {
  return To(std::move(get), std::move(set), end, duration);
}

}  // namespace

Tween Between(float start, float end, float duration, Callback<float> set, Ref<Object> target) {
  // To checks the end value, but not what the getter gives.
  if (!detail::AcceptsTweenValue(start)) return {};
  return To([start] { return start; }, std::move(set), end, duration, target);
}

int Kill(Ref<Object> target) { return ChangeAll(target, std::mem_fn(&Tween::IsActive), &Tween::Kill); }
int Pause(Ref<Object> target) { return ChangeAll(target, std::mem_fn(&Tween::IsPlaying), &Tween::Pause); }
int Resume(Ref<Object> target) { return ChangeAll(target, std::not_fn(&Tween::IsPlaying), &Tween::Resume); }
bool IsTweening(Ref<Object> target) { return !detail::RunningTween::Of(target).empty(); }

DESCRIBE_NAMESPACE(Tweens) {
  type.Methods<&Kill, &Pause, &Resume, &IsTweening, &Eased>()
      .Method<&ToByCallbacks<float>>("To")
      .Method<&ToByCallbacks<Vector2>>("To")
      .Method<&ToByCallbacks<Vector3>>("To")
      .Method<&ToByCallbacks<Vector4>>("To")
      .Method<&ToByCallbacks<Color>>("To");
  type.Methods<&Between>().Defaults({nullptr});
}

}  // namespace engine::Tweens
