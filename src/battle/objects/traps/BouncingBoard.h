#pragma once
#include "engine/scene/Component.h"
#include "engine/tween/Ease.h"

class AnimCurveObject;

// A pad that throws the player forward in an arc. A dash that crosses it quickly is not thrown. Times are in seconds.
class BouncingBoard : public engine::Component {
 public:
  float distance = 3, height = 3;
  float bouncingtime = 0.3f;
  float coolDowmTime = 0.3f;
  bool diyCurve = false;  // the flight follows animCurveObject; else it is even, whatever `ease` is
  engine::Ease ease = engine::Ease::Linear;
  engine::Ref<AnimCurveObject> animCurveObject;
  engine::Ref<engine::SceneObject> PS;  // played at each throw
  std::vector<std::string> exTags;      // what else it throws
  float bouncingReactionTime = 0.1f;

  float runtimeCoolDowmTime = 0.5f;
  engine::Ref<engine::SceneObject> tempPlayer;  // dashing across it

  void OnTriggerEnter(engine::Collider& other) override;
  void OnTriggerExit(engine::Collider&) override { tempPlayer = nullptr; }

 protected:
  void OnFixedStep() override;

 private:
  engine::Routine BounceIfStillHere();
  void Bounce(engine::Transform& unit);

  DESCRIBED(BouncingBoard)
};
