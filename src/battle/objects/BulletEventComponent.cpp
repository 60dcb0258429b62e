/*
 * Polls the bullet's Velocity once a frame and runs the callback while it lies inside the window,
 * until the watch is used up or the component is disabled.
 */
#include "battle/objects/BulletEventComponent.h"

#include "battle/weapons/bullets/Bullet.h"
#include "engine/base/types/Describe.h"

using namespace engine;

void BulletEventComponent::OnStart() { Bullet = GetComponent<::Bullet>(); }

void BulletEventComponent::OnFrame() {
  const auto watch = BulletSpeedEvent;
  if (!watch || !Bullet || Bullet->Velocity <= watch->MinSpeed || Bullet->Velocity > watch->MaxSpeed) return;
  // Cleared before the call, so that a new watch set by Action itself is not wiped out afterwards.
  if (watch->bOnce) BulletSpeedEvent = nullptr;
  watch->Action();
}

DESCRIBE(BulletSpeedEvent) {
  using T = BulletSpeedEvent;
  type.Constructor<Callback<>, bool, float, float>().State<&T::Action, &T::bOnce, &T::MinSpeed, &T::MaxSpeed>();
}

DESCRIBE(BulletEventComponent) {
  type.Inherits<Component>().State<&BulletEventComponent::Bullet, &BulletEventComponent::BulletSpeedEvent>();
}
