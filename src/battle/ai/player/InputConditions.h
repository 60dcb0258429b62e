#pragma once
// What the player asks of the mecha. Both conditions fail without a stick, and during a skill.
#include "battle/ai/ActorTask.h"

class FloatingJoystick;
struct BattleRushButtonClickedEvent;
struct JoyStickUpEvent;

// Whether the stick is pushed.
class IsJoyInput : public ActorCondition {
 protected:
  void OnInit() override;
  engine::TaskStatus OnTick() override;

 private:
  engine::Ref<FloatingJoystick> stick_;

  DESCRIBED(IsJoyInput)
};

// Holds from a flick, or a press of the rush button, that the dash points paid for, until its branch is entered.
class IsJoyRoll : public ActorCondition {
 public:
  engine::SharedVector3 resultDirection;

 protected:
  void OnInit() override;
  engine::TaskStatus OnTick() override;
  void OnEnd() override { isTriggered_ = false; }

 private:
  void OnStickReleased(const JoyStickUpEvent& event);
  void OnRushButton(const BattleRushButtonClickedEvent&);
  // False when it cannot begin now or the points are lacking; then it costs none.
  bool Trigger(engine::Vector3 direction);

  engine::Ref<FloatingJoystick> stick_;
  bool isTriggered_ = false;

  DESCRIBED(IsJoyRoll)
};
