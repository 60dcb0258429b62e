#pragma once
// Small components that move or turn the object they sit on.
#include "engine/base/math/Color.h"
#include "engine/scene/Component.h"

namespace engine {
class Material;
}

class Actor;
class BulletHit;

// Follows its target and spins, carrying its children around.
class PlanetComponent : public engine::Component {
 public:
  bool Activate = true;   // without it, it only follows
  float RotateSpeed = 0;  // degrees a second
  float Delay = 0;        // seconds from its enabling to the spin
  engine::Ref<engine::SceneObject> Target;

  void Set(engine::Ref<engine::SceneObject> target, float rotateSpeed);

 protected:
  void OnEnable() override { waited_ = 0; }
  void OnFrame() override;

 private:
  void Follow();

  float waited_ = 0;

  DESCRIBED(PlanetComponent)
};

// Turns the actor on its object until it faces as asked.
class RotateComponent : public engine::Component {
 public:
  float CurAngle = 0;             // degrees left
  engine::Vector3 TargetForword;  // zero while nothing is asked
  float RotateSpeed = 0;          // radians a second

  engine::Ref<Actor> GetActor() const;
  void ToForword(engine::Vector3 target, float speed);
  void Stop() { TargetForword = {}; }
  void OnEnd() { Stop(); }

 protected:
  void OnFrame() override;

  DESCRIBED(RotateComponent)
};

// Steers its bullet through all obstacles to the target, and parks it there. It goes with the flight.
class GoBackComponent : public engine::Component {
 public:
  void Init(engine::Ref<engine::Transform> target);

 protected:
  void OnFrame() override;
  void OnDisable() override;

 private:
  engine::Ref<engine::Transform> target_;
  engine::Ref<BulletHit> passingObstacles_;  // when it does so only for the way back

  DESCRIBED(GoBackComponent)
};

// Lets its collider through the obstacles that are there when it starts.
class PierceMoveComponent : public engine::Component {
 protected:
  void OnStart() override;

  DESCRIBED(PierceMoveComponent)
};

// The ring that shows the player's range: its first child spins around its parent, and can blink.
class ShootRangeComponent : public engine::Component {
 public:
  float RotateSpeed = 0;   // degrees a second
  float FlickerTime = 0;   // seconds of blinking
  float FlickerSpeed = 0;  // seconds between two changes

  engine::Ref<engine::Material> Mat;
  engine::Color Color1, Color2;  // shown and hidden
  bool bFlicker = false;

  // Blinks once, and not again before CloseFilcker.
  void SetFlicker();
  void CloseFilcker();

 protected:
  void OnStart() override;
  void OnFrame() override;

 private:
  float flickerLeft_ = 0, sinceChange_ = 0;
  bool hidesNext_ = false;

  DESCRIBED(ShootRangeComponent)
};
