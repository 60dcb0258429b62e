/*
 * Wraps one child and changes its result, the number of its runs or the times at which it may run.
 * A plain decorator passes both ticks and forecasts through Translate, so the two agree. Repeat
 * and Cooldown keep state of their own and compare with past results instead.
 */
#include "engine/behavior/tasks/Decorators.h"

#include "engine/base/types/Describe.h"

namespace engine::Tasks {

using enum TaskStatus;

TaskStatus Decorator::Foresee(AbortMode mode) {
  const Passage passage(*this, Walk::Foresee);
  // Without a child the forecast is Failure, untranslated.
  return Child && !passage.IsCircle ? Translate(Child->Foresee(mode)) : Failure;
}

TaskStatus Invert::Translate(TaskStatus status) const {
  return status == Success ? Failure : status == Failure ? Success : status;
}

TaskStatus Repeat::OnTick() {
  const auto isDone = [this] { return Count.IsBound() && rounds_ >= *Count; };
  if (isDone()) return Success;
  const TaskStatus status = Child->Tick();
  if (status == Running) return Running;
  ++rounds_;
  // With Count 3, the third end makes rounds_ 3 and gives that round's result. Before that,
  // Running puts the next round off to the next tick. A bound Count of 0 succeeds without ticking
  // the child.
  return isDone() || status == Until ? status : Running;
}

TaskStatus Cooldown::Foresee(AbortMode mode) {
  // The wait matters only while there is no result yet; after that, the passing of time alone
  // changes no forecast.
  return LastResult() == Running && Time::Now() < readyAt_ ? Failure : Parent::Foresee(mode);
}

TaskStatus Cooldown::OnTick() {
  if (Time::Now() < readyAt_) return Failure;
  const TaskStatus status = Child->Tick();
  // A failure starts no wait, so the child may be tried again at once.
  if (status == Success) readyAt_ = Time::Now() + *Seconds;
  return status;
}

DESCRIBE(Decorator) { type.Inherits<Parent>().Fields<&Decorator::Child>(); }
DESCRIBE(Invert) { type.Inherits<Decorator>(); }
DESCRIBE(Force) { type.Inherits<Decorator>().Fields<&Force::Result>(); }
DESCRIBE(Repeat) { type.Inherits<Decorator>().Fields<&Repeat::Count, &Repeat::Until>(); }
DESCRIBE(Cooldown) { type.Inherits<Decorator>().Fields<&Cooldown::Seconds>(); }

}  // namespace engine::Tasks
