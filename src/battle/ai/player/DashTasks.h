#pragma once
// The mecha's dash, which is also called a roll. The task that follows it sets the next behaviour state.
#include "battle/ai/ActorTask.h"

namespace engine {
class ClipPlayer;
}

class FloatingJoystick;

// A dash passes through monsters and bullets.
class DashTask : public ActorTask {
 protected:
  void BeginDash(engine::Vector3 direction);
  // By anything that it does not pass through.
  static bool IsBlocked(engine::Vector3 origin, engine::Vector3 direction, float distance);

  engine::Vector3 Direction;

  DESCRIBED(DashTask)
};

// Covers the configured distance along the configured curve, and slides along walls.
class PlayerRollAction : public DashTask {
 public:
  engine::SharedVector3 inputDirection;
  engine::SharedFloat resultAnimationSpeed;

 protected:
  void Begin() override;
  engine::TaskStatus Step() override;
  void End() override;

 private:
  engine::Routine CountStrides();
  // Sends the body on its way for the next fixed step.
  void Stride();
  void SlideAlongWall(engine::Vector3 origin);
  // What the curve asks for by now, less what is covered.
  float DueStride() const;

  float begun_ = 0;
  float stride_ = 0, covered_ = 0;

  DESCRIBED(PlayerRollAction)
};

// Straight ahead at the tuning's speed. In what is left of the clip it turns to the nearest monster.
class PlayerRoll : public DashTask {
 public:
  engine::SharedFloat RollTime = 0.5f;
  engine::SharedObject AnimationTar;
  engine::SharedString AnimationName;
  engine::SharedString LastAnimationName;  // it fades back to this clip
  engine::SharedString Tag;                // of a test mecha's target

 protected:
  void OnInit() override;
  void Begin() override;
  engine::TaskStatus Step() override;

 private:
  void Advance();
  void Recover();

  engine::Ref<FloatingJoystick> stick_;
  engine::Ref<engine::ClipPlayer> clips_;
  engine::Ref<engine::SceneObject> enemy_;
  float clipTime_ = 0;
  bool isFading_ = false;

  DESCRIBED(PlayerRoll)
};
