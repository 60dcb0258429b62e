#pragma once
// Tasks that fire a monster's weapons. Times are in seconds.
#include "battle/ai/MonsterTask.h"

class ShooterSystem;

// Fires the first weapon at or below `FirePos`, and lasts for `Time`. A looping emitter goes on afterwards.
class AIRemoteShootOne : public MonsterTask {
 public:
  engine::SharedObject FirePos;
  engine::SharedFloat Time = 1;
  ::TargetPosType TargetPosType = ::TargetPosType::PlayerTransform;  // Random is the world's origin
  bool bAutoShoot = false;
  engine::SharedBool bPositiveShoot = false;  // straight ahead, without turning

 protected:
  void Begin() override;
  engine::TaskStatus Step() override;

 private:
  void Aim(ShooterSystem& emitter);

  float sinceShot_ = 0;

  DESCRIBED(AIRemoteShootOne)
};

// Fires emitters one after the other.
class AIShootList : public MonsterTask {
 public:
  engine::SharedObjectList firePos;
  engine::SharedFloat eachDurTime = 0.2f;
  engine::SharedBool bPositiveShoot = false;  // the emitters get no target
  bool isStatic = false;                      // the monster does not turn

 protected:
  void Begin() override;
  engine::TaskStatus Step() override;

 private:
  std::vector<engine::Ref<ShooterSystem>> emitters_;
  size_t fired_ = 0;

  DESCRIBED(AIShootList)
};

// Shows particles that hurt. They burn for their whole time even when the task is aborted.
class ShootFlame : public MonsterTask {
 public:
  engine::SharedObject fx;
  engine::SharedFloat fxLifeTime = 3;

 protected:
  void Begin() override;

  DESCRIBED(ShootFlame)
};

// Keeps all the monster's beams of one class on from `ReadyTime`, for `autoCloseTime`. An abort leaves them on.
class BeamTask : public MonsterTask {
 public:
  float ReadyTime = 0.5f, autoCloseTime = 2;

 protected:
  BeamTask() = default;

  template <class Beam>
  engine::TaskStatus KeepOn();

  DESCRIBED(BeamTask)
};

class ShootEmission : public BeamTask {
 protected:
  engine::TaskStatus Step() override;

  DESCRIBED(ShootEmission)
};

class ShootEmissionEffect : public BeamTask {
 protected:
  engine::TaskStatus Step() override;

  DESCRIBED(ShootEmissionEffect)
};

class ShutEmission : public MonsterTask {
 public:
  engine::SharedObjectList EmissionShooterList;

 protected:
  void Begin() override;

  DESCRIBED(ShutEmission)
};
