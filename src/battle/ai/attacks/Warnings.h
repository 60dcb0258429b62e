#pragma once
// What the floor shows before a charge or a blast. Times are in seconds.
#include "battle/ai/MonsterTask.h"

// Draws a stripe from the monster past the player, and tells the charge its way.
class TrajectoryWarningAction : public MonsterTask {
 public:
  engine::SharedObject prefab;  // the common stripe when empty
  engine::SharedFloat width = 2;
  engine::SharedFloat stopRange = 0.5f;  // beyond the player
  engine::SharedFloat creatTime = 1;     // it lasts 0.7 of this
  engine::SharedFloat resultLength;
  bool keepsLength = false;  // resultLength is given, not written
  engine::SharedVector3 resultDirection;
  engine::SharedFloat resultUniformDistance;  // between the two bodies

 protected:
  void Begin() override;
  void End() override;

 private:
  engine::Ref<engine::SceneObject> growing_;

  DESCRIBED(TrajectoryWarningAction)
};

// A circle around the monster that fills in `time`.
class CircleWarning : public MonsterTask {
 public:
  engine::SharedFloat range = 5, time;

 protected:
  CircleWarning() = default;

  // False when none is configured.
  bool ShowCircle(bool follows) const;

  DESCRIBED(CircleWarning)
};

class TimeCircleWarning : public CircleWarning {
 public:
  bool bSelfParent = false;  // the circle follows the monster

 protected:
  void Begin() override { ShowCircle(bSelfParent) ? SucceedAfter(*time) : Fail(); }

  DESCRIBED(TimeCircleWarning)
};

// Chases the player until the two touch or the circle is full.
class FollowUp : public CircleWarning {
 public:
  engine::SharedFloat velocity;

 protected:
  void Begin() override;
  engine::TaskStatus Step() override;

 private:
  float touching_ = 0;

  DESCRIBED(FollowUp)
};
