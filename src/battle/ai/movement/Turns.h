#pragma once
// Turning on the spot, in degrees a second. An empty object stands for the tree's own.
#include "battle/ai/MonsterTask.h"

// To a heading of the world.
class RotateReset : public MonsterTask {
 public:
  DESCRIBED_ENUM(RotateMode, 向前, 向后, 向左, 向右, 左前方, 右前方, 左后方, 右后方);

  engine::SharedObject part;
  engine::SharedFloat turnRate = 180;
  RotateMode heading = RotateMode::向前;

 protected:
  engine::TaskStatus Step() override;

  DESCRIBED(RotateReset)
};

// To a target, for `minTime` to `maxTime` seconds.
class AITrunToTarget : public MonsterTask {
 public:
  float Palstance = 360;
  engine::SharedObject RotationObj;
  float maxTime = 3, minTime = 0;
  ::TargetPosType TargetPosType = ::TargetPosType::PlayerTransform;
  bool isRange = false;  // these three are without effect
  engine::SharedFloat DamageRange = 0;
  engine::SharedObject RangePref;
  engine::SharedObject FirePos;  // its emitter's next volley goes to the point that was faced

 protected:
  void Begin() override;
  engine::TaskStatus Step() override;

 private:
  engine::Vector3 target_;

  DESCRIBED(AITrunToTarget)
};
