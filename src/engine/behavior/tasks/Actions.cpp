#include "engine/behavior/tasks/Actions.h"

#include "engine/base/system/Random.h"
#include "engine/base/types/Describe.h"
#include "engine/behavior/BehaviorTree.h"

namespace engine::Tasks {

// The frame in which the wait begins does not count, and its first tick takes that frame off again.
void Wait::OnStart() { left_ = double{UpTo.IsBound() ? Random::Range(*Seconds, *UpTo) : *Seconds} + Time::Delta(); }

TaskStatus Wait::OnTick() {
  left_ -= Time::Delta();
  return left_ > detail::GameClock::Tolerance ? TaskStatus::Running : TaskStatus::Success;
}

void SetVariable::OnStart() { Tree().SetVariable(Name, To); }

DESCRIBE(Wait) { type.Inherits<ActionTask>().Fields<&Wait::Seconds, &Wait::UpTo>(); }
DESCRIBE(Idle) { type.Inherits<ActionTask>(); }
DESCRIBE(SetVariable) { type.Inherits<ActionTask>().Fields<&SetVariable::Name, &SetVariable::To>(); }

}  // namespace engine::Tasks
