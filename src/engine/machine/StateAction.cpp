/*
 * Ends an action at most once for each time it is started, and tells the machine that hosts it.
 */
#include "engine/machine/StateAction.h"

#include "engine/base/types/Describe.h"
#include "engine/machine/StateMachine.h"

namespace engine {

StateMachine& StateAction::Machine() const { return static_cast<StateMachine&>(Host()); }

void StateAction::Finish() {
  // The flag falls before the report, so a second call is not counted again.
  if (std::exchange(running_, false)) Machine().OnActionFinished();
}

DESCRIBE(StateAction) {
  type.Properties<&StateAction::Machine, &StateAction::IsRunning>().Methods<&StateAction::Finish>();
}

}  // namespace engine
