#pragma once
// A task is a described class that overrides the hooks it needs:
//
//   class Approach : public engine::ActionTask {
//    public:
//     engine::SharedObject Target;
//     float Reach = 1;
//
//    protected:
//     void OnInit() override { mover_ = GetComponent<Mover>(); }
//     engine::TaskStatus OnTick() override;
//     void OnEnd() override { mover_->Stop(); }
//     ...
//   };
//   DESCRIBE(Approach) { type.Inherits<ActionTask>().Fields<&Approach::Target, &Approach::Reach>(); }
#include <span>

#include "engine/behavior/SharedVariable.h"
#include "engine/scene/ComponentPart.h"

namespace engine {

class BehaviorTree;

// Inactive ends a task without a verdict: sequences and selectors go on to their next child.
DESCRIBED_ENUM(TaskStatus, Inactive, Failure, Success, Running);

// When a conditional is tested again. Self: while a later task of its sequence runs, which it ends by failing.
// LowerPriority: while a later branch of a selector runs, which it ends when its own branch would no longer fail.
DESCRIBED_ENUM(AbortMode, None, Self, LowerPriority, Both);

// A node of a tree. The same object serves every entry. An exception in a hook is logged, and the task fails.
class BehaviorTask : public ComponentPart {
 public:
  BehaviorTree& Tree() const;
  // Between its start and its end.
  bool IsRunning() const { return running_; }

  // The rest is for the tree and for tasks that have children.

  // Starts it unless it is running, ticks it, and ends it unless it goes on.
  TaskStatus Tick();
  // Ends whatever is running in this branch, innermost first.
  void Abort();
  // What this branch would report if it were entered again: conditionals of that mode are tested, all other tasks
  // repeat their last result, and one that was not reached counts as running.
  virtual TaskStatus Foresee(AbortMode /*mode*/) { return result_; }
  // Since its parent started; Running when it has none yet.
  TaskStatus LastResult() const { return result_; }
  // This branch counts as not reached.
  void ForgetResults();

 protected:
  // Before the first tick of each run of the tree; not when it resumes or repeats.
  virtual void OnInit() {}
  // Each time the tree enters the task.
  virtual void OnStart() {}
  virtual TaskStatus OnTick() { return TaskStatus::Success; }
  // After it gave a result, and when it is aborted.
  virtual void OnEnd() {}
  // Only for a running task.
  virtual void OnPause(bool /*paused*/) {}

  virtual std::span<const Shared<BehaviorTask>> Branches() const { return {}; }
  // A tick that leaves the task running whatever it reports.
  TaskStatus Probe();

  // A script can put a task below itself. Each way down the tree marks the tasks on it, and so turns back there.
  enum class Walk { Tick, Abort, Visit, Foresee, Count };
  struct Passage {
    Passage(BehaviorTask& task, Walk walk)
        : Mark(task.passed_[static_cast<size_t>(walk)]), IsCircle(std::exchange(Mark, true)) {}
    ~Passage() { Mark = IsCircle; }

    bool& Mark;
    const bool IsCircle;
  };

 private:
  friend class BehaviorTree;

  // This task, then those below it.
  void ForEach(const std::function<void(BehaviorTask&)>& visit);
  void Attach(BehaviorTree& tree, TreeVariables& variables);

  TaskStatus result_ = TaskStatus::Running;
  bool running_ = false;
  bool passed_[static_cast<size_t>(Walk::Count)] = {};

  DESCRIBED(BehaviorTask)
};

// A task that changes the world. Without a tick of its own it succeeds at once.
class ActionTask : public BehaviorTask {
  DESCRIBED(ActionTask)
};

// A task that only tests. While the tree watches it, it is started once and ticked every frame; it ends when the tree
// passes through it or stops watching. So a trigger that OnEnd clears lasts until its branch is entered.
class ConditionalTask : public BehaviorTask {
 public:
  AbortMode Aborts = AbortMode::LowerPriority;

  TaskStatus Foresee(AbortMode mode) override;

 protected:
  static TaskStatus SucceedIf(bool holds) { return holds ? TaskStatus::Success : TaskStatus::Failure; }

  DESCRIBED(ConditionalTask)
};

}  // namespace engine
