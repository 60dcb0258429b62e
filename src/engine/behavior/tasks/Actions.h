#pragma once
#include "engine/behavior/BehaviorTask.h"

namespace engine::Tasks {

// Lets game time pass; while the tree is paused, none does.
class Wait : public ActionTask {
 public:
  SharedFloat Seconds = 1.0f;
  SharedFloat UpTo;  // when bound, the time is drawn between the two

 protected:
  void OnStart() override;
  TaskStatus OnTick() override;

 private:
  double left_ = 0;

  DESCRIBED(Wait)
};

// Runs until it is aborted.
class Idle : public ActionTask {
 protected:
  TaskStatus OnTick() override { return TaskStatus::Running; }

  DESCRIBED(Idle)
};

// {Class: SetVariable, Name: IsAngry, To: true}
class SetVariable : public ActionTask {
 public:
  std::string Name;
  Value To;

 protected:
  void OnStart() override;

  DESCRIBED(SetVariable)
};

}  // namespace engine::Tasks
