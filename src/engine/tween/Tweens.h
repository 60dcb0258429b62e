#pragma once
// Tweens of any value, and all tweens of one target. TransformTweens.h and LookTweens.h have the ready-made ones.
//
// A duration below 0 counts as 0. A duration or a value that is not finite is an error, and gives no tween.
#include "engine/tween/Tween.h"
#include "engine/tween/detail/ValueTween.h"

namespace engine::Tweens {

// Moves a float, a Vector2, 3 or 4, or a Color from what `get()` gives to `end`, through `set(value)`. With a target,
// both may use it freely: they are not called once it is gone.
template <class Getter, class Setter, class T = std::remove_cvref_t<std::invoke_result_t<Getter&>>>
Tween To(Getter get, Setter set, std::type_identity_t<T> end, float duration, Ref<Object> target = nullptr) {
  if (!detail::AcceptsTweenValue(end)) return {};
  auto* tween = new detail::ValueTween<T, Getter, Setter>(std::move(get), std::move(set), end);
  return detail::RunningTween::Start(tween, target, duration);
}

// The same for a property of an object, which is the target. Throws MissingObject when there is none.
//   Property<&Camera::FieldOfView, &Camera::SetFieldOfView>(camera, 30, 0.5f)
template <auto Get, auto Set, class C, class T = std::remove_cvref_t<std::invoke_result_t<decltype(Get), C&>>>
Tween Property(const Ref<C>& target, std::type_identity_t<T> end, float duration) {
  return To([&object = *target] { return std::invoke(Get, object); },
            [&object = *target](T value) { std::invoke(Set, object, value); }, end, duration, target);
}

// The same for one component of a property; the others stay free for other tweens.
template <auto Get, auto Set, class C, class T>
Tween PartOf(const Ref<C>& target, float T::*part, float end, float duration) {
  const auto set = [&object = *target, part](float value) {
    T whole = std::invoke(Get, object);
    whole.*part = value;
    std::invoke(Set, object, whole);
  };
  return To([&object = *target, part] { return std::invoke(Get, object).*part; }, set, end, duration, target);
}

// A number that nobody holds.
Tween Between(float start, float end, float duration, Callback<float> set, Ref<Object> target = nullptr);

// Each gives the number of tweens that it changed. A tween inside a sequence obeys only the sequence.
int Kill(Ref<Object> target);
int Pause(Ref<Object> target);
int Resume(Ref<Object> target);
// Whether the target has a tween that is waiting, moving or paused.
bool IsTweening(Ref<Object> target);

}  // namespace engine::Tweens
