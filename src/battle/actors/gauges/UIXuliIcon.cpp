/*
 * Shows the picture when a normal attack is reported invalid, holds it white for waitTime and then
 * fades it; a power attack hides it at once. The events set the state, and OnFrame counts only in
 * the normal state, so the fade starts once for each wait that runs out.
 */
#include "battle/actors/gauges/UIXuliIcon.h"

#include "engine/base/types/Describe.h"
#include "engine/tween/LookTweens.h"
#include "framework/core/events/battle/WeaponEvents.h"

using namespace engine;

namespace {
constexpr float FadeTime = 0.5f;
}

void UIXuliIcon::OnStart() {
  held_.Listen(On<&UIXuliIcon::OnNormalAttackInvalid>(this));
  held_.Listen(On<&UIXuliIcon::OnPowerAttack>(this));
  picture_ = GetComponent<SpriteRenderer>();
  // The object hides itself, so the listeners must still hear events while it is inactive: one of
  // them brings it back.
  Owner().SetActive(false);
}

void UIXuliIcon::OnNormalAttackInvalid(const NormalAttackInvalidEvent&) {
  state = State::normal;
  normalTime = 0;
  // A fade left from the last hint would work against the white that OnFrame sets.
  Tweens::Kill(picture_);
  Owner().SetActive(true);
}

void UIXuliIcon::OnPowerAttack(const ::OnPowerAttack&) {
  state = State::power;
  Owner().SetActive(false);
}

void UIXuliIcon::OnFrame() {
  if (state != State::normal) return;
  normalTime += Time::Delta();
  if (normalTime < waitTime) {
    picture_->Color = Color::White;
    return;
  }
  state = State::stand;
  normalTime = 0;
  Tweens::Fade(picture_, 0, FadeTime);
}

DESCRIBE(UIXuliIcon) {
  using T = UIXuliIcon;
  type.Inherits<Component>()
      .Fields<&T::state, &T::normalTime, &T::waitTime>()
      .Methods<&T::OnNormalAttackInvalid, &T::OnPowerAttack>();
}
