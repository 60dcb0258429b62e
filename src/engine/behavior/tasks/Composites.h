#pragma once
#include "engine/behavior/BehaviorTask.h"

namespace engine::Tasks {

// A task that runs others.
class Parent : public BehaviorTask {
 public:
  // Running when a child that gave a result would give another now.
  TaskStatus Foresee(AbortMode mode) override;

  DESCRIBED(Parent)
};

class Composite : public Parent {
 public:
  std::vector<Shared<BehaviorTask>> Children;

 protected:
  void OnInit() override { std::erase(Children, nullptr); }
  std::span<const Shared<BehaviorTask>> Branches() const override { return Children; }

  DESCRIBED(Composite)
};

// Runs its children in order, within one frame as far as they let it, until one gives the deciding result.
class InOrder : public Composite {
 public:
  TaskStatus Foresee(AbortMode mode) override;

 protected:
  InOrder(TaskStatus deciding, TaskStatus otherwise) : deciding_(deciding), otherwise_(otherwise) {}

  void OnStart() override { current_ = 0; }
  TaskStatus OnTick() override;
  bool Decides(TaskStatus status) const { return status == deciding_ || status == TaskStatus::Running; }

  size_t current_ = 0;

 private:
  TaskStatus deciding_, otherwise_;
};

// Fails with the first child that fails.
class Sequence : public InOrder {
 public:
  Sequence() : InOrder(TaskStatus::Failure, TaskStatus::Success) {}

 protected:
  TaskStatus OnTick() override;

  DESCRIBED(Sequence)
};

// Succeeds with the first child that succeeds. Earlier children have the higher priority.
class Selector : public InOrder {
 public:
  Selector() : InOrder(TaskStatus::Success, TaskStatus::Failure) {}

 protected:
  TaskStatus OnTick() override;

  DESCRIBED(Selector)
};

// Tries its children in a random order until one succeeds.
class RandomSelector : public Composite {
 public:
  std::vector<float> Weights;  // one for each child, 1 where it is missing; a child of weight 0 is never tried

 protected:
  void OnStart() override;
  TaskStatus OnTick() override;

 private:
  void Draw();

  std::vector<float> untried_;  // the weights, 0 once tried
  std::optional<size_t> current_;

  DESCRIBED(RandomSelector)
};

// All: fails with the first failure, and succeeds when all have ended. Any: the reverse. First: the first result
// counts.
DESCRIBED_ENUM(ParallelGoal, All, Any, First);

// Runs its children side by side, and aborts those that are still running when its result is known.
class Parallel : public Composite {
 public:
  ParallelGoal Goal = ParallelGoal::All;

 protected:
  TaskStatus OnTick() override;

  DESCRIBED(Parallel)
};

}  // namespace engine::Tasks
