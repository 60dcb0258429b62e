#pragma once
#include "engine/behavior/tasks/Composites.h"

namespace engine::Tasks {

// A task that runs one other, and may change its result.
class Decorator : public Parent {
 public:
  Shared<BehaviorTask> Child;

  TaskStatus Foresee(AbortMode mode) override;

 protected:
  TaskStatus OnTick() override { return Translate(Child->Tick()); }
  std::span<const Shared<BehaviorTask>> Branches() const override { return {&Child, 1}; }
  virtual TaskStatus Translate(TaskStatus status) const { return status; }

  DESCRIBED(Decorator)
};

// Swaps success and failure.
class Invert : public Decorator {
 protected:
  TaskStatus Translate(TaskStatus status) const override;

  DESCRIBED(Invert)
};

// Reports `Result` however its child ends.
class Force : public Decorator {
 public:
  TaskStatus Result = TaskStatus::Success;

 protected:
  TaskStatus Translate(TaskStatus status) const override { return status == TaskStatus::Running ? status : Result; }

  DESCRIBED(Force)
};

// Runs its child again and again, at most once a frame, and reports its last result.
class Repeat : public Decorator {
 public:
  SharedInt Count;                  // unbound: without end
  std::optional<TaskStatus> Until;  // a result that ends it early

  TaskStatus Foresee(AbortMode mode) override { return Parent::Foresee(mode); }

 protected:
  void OnStart() override { rounds_ = 0; }
  TaskStatus OnTick() override;

 private:
  int64_t rounds_ = 0;

  DESCRIBED(Repeat)
};

// Fails for some game time after its child has succeeded. It aborts nothing by getting ready.
class Cooldown : public Decorator {
 public:
  SharedFloat Seconds = 1.0f;

  TaskStatus Foresee(AbortMode mode) override;

 protected:
  TaskStatus OnTick() override;

 private:
  float readyAt_ = 0;

  DESCRIBED(Cooldown)
};

}  // namespace engine::Tasks
