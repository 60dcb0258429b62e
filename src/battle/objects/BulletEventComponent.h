#pragma once
#include "engine/base/Nullable.h"
#include "engine/scene/Component.h"

class Bullet;

// What to call while a bullet's speed is above MinSpeed and at most MaxSpeed.
struct BulletSpeedEvent {
  engine::Callback<> Action;
  bool bOnce = false;
  float MinSpeed = 0, MaxSpeed = 0;

  BulletSpeedEvent() = default;
  BulletSpeedEvent(engine::Callback<> action, bool once, float minSpeed, float maxSpeed)
      : Action(std::move(action)), bOnce(once), MinSpeed(minSpeed), MaxSpeed(maxSpeed) {}

  DESCRIBED(BulletSpeedEvent)
};

// Watches the speed of the bullet on its object for a script. The watch ends with the flight.
class BulletEventComponent : public engine::Component {
 public:
  engine::Ref<::Bullet> Bullet;
  engine::Shared<::BulletSpeedEvent> BulletSpeedEvent;

 protected:
  void OnStart() override;
  void OnFrame() override;
  void OnDisable() override { BulletSpeedEvent = nullptr; }

  DESCRIBED(BulletEventComponent)
};
