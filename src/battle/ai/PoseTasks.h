#pragma once
// Tasks that turn and scale an object on the spot.
#include "battle/ai/ActorTask.h"
#include "engine/tween/Ease.h"

// Spreads two muzzles by `Angle` degrees to each side; nothing unless both are there.
class FirePosSetting : public ActorTask {
 public:
  engine::SharedObject LeftFirePos, RightFirePos;
  float Angle = 0;

 protected:
  void Begin() override;

  DESCRIBED(FirePosSetting)
};

// The last tick's step goes beyond `angle`.
class RotateSelf : public ActorTask {
 public:
  engine::SharedObject selfPart;  // the tree's object when it holds none
  engine::SharedFloat angle = 90.0f;
  engine::SharedFloat time = 1.0f;

 protected:
  engine::TaskStatus Step() override;

  DESCRIBED(RotateSelf)
};

// Turns a part back to where the root of its hierarchy faces.
class ResetForwardToUpParent : public ActorTask {
 public:
  engine::SharedObject target;
  engine::SharedFloat rotateSpeed = 0.5f;  // turns a second

 protected:
  void Begin() override;

  DESCRIBED(ResetForwardToUpParent)
};

class SizeChange : public ActorTask {
 public:
  engine::SharedObject Object;
  engine::Ease Ease = engine::Ease::Linear;
  engine::SharedFloat startSize = 0.0f;
  engine::SharedFloat deltaTime = 1.0f;  // the duration
  engine::SharedFloat endSize = 1.0f;

 protected:
  void Begin() override;
  engine::TaskStatus Step() override;

 private:
  float size_ = 0;

  DESCRIBED(SizeChange)
};
