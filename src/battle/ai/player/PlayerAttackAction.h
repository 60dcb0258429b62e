#pragma once
#include "battle/ai/ClipTasks.h"

class Weapon;

// Fires the main weapon at its rhythm, and the power skill when the ring is full. It succeeds when the target is dead,
// cloaked or out of range. The weapon is left on: the task that follows shuts it if it must.
class PlayerAttackAction : public ClipTask {
 public:
  engine::SharedObject attackTarget;
  engine::SharedVector3 attackTargetPos;  // where a beam or a flame aims without a target
  // The weapon's rhythm: shots in a burst, seconds between them, and seconds between two bursts.
  engine::SharedInt resultConsecutiveCount;
  engine::SharedFloat resultConsecutiveDur, resultFireInterval;
  engine::SharedBool isForce;           // needs no target; cleared when the room has no monster
  engine::SharedBool IsContinueAttack;  // goes on with the last run's aim, and without a shot at once
  engine::SharedFloat powerSkillAnimationSpeedRate = 1.0f;

 protected:
  void BeginWithClip() override;
  engine::TaskStatus Step() override;
  void End() override;

 private:
  void TakeWeapon();
  void ReadRhythm();
  void OpenFire();
  bool IsTargetLost() const;

  void AimStream();
  void AimShot();
  void FireStream();
  void FireShot();
  void AnimateVolley();
  // Never slower than its own pace.
  void ReplayClipWithin(float seconds);

  void UsePowerSkill();
  void Charge(engine::Ref<engine::AnimationClip> clip);
  bool IsCharging() const { return isReleaseDue_ || engine::Time::Now() < chargedUntil_; }

  engine::Ref<Weapon> weapon_;
  engine::Ref<AIActor> enemy_;
  void (PlayerAttackAction::*aim_)() = nullptr;
  float turnRate_ = 0;
  float sinceVolley_ = 0, volleyPeriod_ = 0;
  bool isReleaseDue_ = false;
  float chargedUntil_ = 0;

  DESCRIBED(PlayerAttackAction)
};
