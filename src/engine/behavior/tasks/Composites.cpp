/*
 * Runs several children as one task: in order, by weighted draw or side by side. A composite keeps
 * its place between ticks, so a child that is still running is resumed and not started over.
 * Foresee tells from the children's last results whether a new run would end differently. Sequence
 * and Selector use it to look back at the children before current_ on each tick, and only then let
 * InOrder::OnTick go on.
 */
#include "engine/behavior/tasks/Composites.h"

#include <numeric>

#include "engine/base/system/Random.h"
#include "engine/base/types/Describe.h"

namespace engine::Tasks {

using enum TaskStatus;

TaskStatus Parent::Foresee(AbortMode mode) {
  const Passage passage(*this, Walk::Foresee);
  if (passage.IsCircle) return Failure;
  for (const auto& child : Branches()) {
    // A child that still runs has no result to compare, so it is passed over.
    if (child && child->LastResult() != Running && child->Foresee(mode) != child->LastResult()) return Running;
  }
  return LastResult();
}

TaskStatus InOrder::Foresee(AbortMode mode) {
  const Passage passage(*this, Walk::Foresee);
  if (passage.IsCircle) return Failure;
  for (size_t i = 0; i < Children.size(); ++i) {
    const TaskStatus status = Children[i]->Foresee(mode);
    // Running decides too, since a child that would go on keeps the later ones from being reached.
    if (!Decides(status)) continue;
    // What came of the later children says nothing about the next time that this one lets them run.
    for (const auto& later : std::span(Children).subspan(i + 1)) {
      if (later->LastResult() != Running) later->ForgetResults();
    }
    return status;
  }
  return otherwise_;
}

TaskStatus InOrder::OnTick() {
  // current_ stays on a child that is running, so the next tick resumes it. Without children the
  // result is otherwise_ at once: a Sequence succeeds, a Selector fails.
  for (; current_ < Children.size(); ++current_) {
    if (const TaskStatus status = Children[current_]->Tick(); Decides(status)) return status;
  }
  return otherwise_;
}

TaskStatus Sequence::OnTick() {
  for (size_t i = 0; i < current_; ++i) {
    // Only a certain failure ends the sequence; a forecast of Running leaves the current child at
    // work.
    if (Children[i]->Foresee(AbortMode::Self) == Failure) return Failure;
  }
  return InOrder::OnTick();
}

TaskStatus Selector::OnTick() {
  for (size_t i = 0; i < current_; ++i) {
    // A forecast of Running is enough to take over. With current_ at 2 and child 0 deciding,
    // children 1 and 2 are aborted, current_ becomes 0, the loop ends, and child 0 is ticked
    // below.
    if (!Decides(Children[i]->Foresee(AbortMode::LowerPriority))) continue;
    for (size_t later = i + 1; later <= current_; ++later) Children[later]->Abort();
    current_ = i;
  }
  return InOrder::OnTick();
}

void RandomSelector::OnStart() {
  untried_ = Weights;
  untried_.resize(Children.size(), 1);
  // The comparison is false for NaN as well, so that also becomes 0.
  for (float& weight : untried_) weight = weight > 0 ? weight : 0;
  Draw();
}

void RandomSelector::Draw() {
  current_.reset();
  float rest = Random::Range(0.0f, std::accumulate(untried_.begin(), untried_.end(), 0.0f));
  // Weights 2, 0, 1 and a draw of 2.5: child 0 leaves 0.5, child 1 is skipped, child 2 leaves -0.5
  // and is chosen. When all weights are 0, current_ stays empty and OnTick fails.
  for (size_t i = 0; i < untried_.size() && rest >= 0; ++i) {
    if (untried_[i] == 0) continue;
    current_ = i;
    rest -= untried_[i];
  }
  if (current_) untried_[*current_] = 0;
}

TaskStatus RandomSelector::OnTick() {
  for (; current_; Draw()) {
    const TaskStatus status = Children[*current_]->Tick();
    if (status == Success || status == Running) return status;
  }
  return Failure;
}

TaskStatus Parallel::OnTick() {
  bool goesOn = false;
  for (const auto& child : Children) {
    if (child->LastResult() != Running) continue;
    const TaskStatus status = child->Tick();
    if (status == Failure && Goal != ParallelGoal::Any) return Failure;
    if (status == Success && Goal != ParallelGoal::All) return Success;
    goesOn |= status == Running;
  }
  // Without children, All succeeds while Any and First fail.
  return goesOn ? Running : Goal == ParallelGoal::All ? Success : Failure;
}

DESCRIBE(Parent) { type.Inherits<BehaviorTask>(); }
DESCRIBE(Composite) { type.Inherits<Parent>().Fields<&Composite::Children>(); }
DESCRIBE(Sequence) { type.Inherits<Composite>(); }
DESCRIBE(Selector) { type.Inherits<Composite>(); }
DESCRIBE(RandomSelector) { type.Inherits<Composite>().Fields<&RandomSelector::Weights>(); }
DESCRIBE(Parallel) { type.Inherits<Composite>().Fields<&Parallel::Goal>(); }

}  // namespace engine::Tasks
