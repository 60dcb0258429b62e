/*
 * Runs named states from one loop, Work, which takes a due stop first, then a due start, then the
 * oldest event. Enabling, disabling, events and finished actions set flags or fill the queue, and
 * the loop turns these into Enter and Exit. While hooks run, busy_ makes a nested Work return at
 * once, so the state cannot change under them.
 */
#include "engine/machine/StateMachine.h"

#include "engine/base/types/Describe.h"
#include "engine/scene/ComponentChecks.h"

namespace engine {
namespace {

// Bounds the passes of one Work call. Two states that lead to each other and whose actions finish
// in OnEnter would otherwise never let it return.
constexpr int MostEventsAtOnce = 1000;

}  // namespace

void StateMachine::OnWake() {
  const auto check = [this](const Dictionary<std::string, std::string>& transitions) {
    for (const auto& [event, state] : transitions) {
      if (!IndexOf(state))
        Log::Error("{0}: the event {1} leads to {2}, which is no state", Owner().Path(), event, state);
    }
  };
  // The indexes in active_ point into this copy, so later changes to States cannot shift them.
  // IndexOf searches it too, so it must be filled before the checks.
  states_ = States;
  check(AnyState);
  for (MachineState& state : states_) {
    check(state.Transitions);
    // Every later loop dereferences the actions, and Enter counts them as unfinished.
    std::erase(state.Actions, nullptr);
  }
}

void StateMachine::OnFrame() {
  Work();
  if (!active_) return;
  busy_ = true;
  for (const auto& action : states_[*active_].Actions) {
    // When a hook disables the machine, the remaining actions get no frame; the Work below then
    // makes the stop.
    if (action->running_ && !stopIsDue_) Guard([&] { action->OnFrame(); }, action->GetType().Name);
  }
  busy_ = false;
  Work();
}

void StateMachine::OnDisable() {
  // Withdraws a start that was not made yet. If a hook disables and enables the machine, both
  // flags are set and it starts over from the first state.
  startIsDue_ = false;
  stopIsDue_ = true;
  Work();
}

void StateMachine::SendEvent(std::string_view event) {
  if (!IsSwitchedOn(*this)) return;
  events_.push_back({std::string(event), std::nullopt});
  if (IsActiveAndEnabled()) Work();
}

std::string StateMachine::ActiveStateName() const { return active_ ? states_[*active_].Name : std::string(); }

void StateMachine::OnActionFinished() {
  // The visit number lets Handle drop this event if another one has left the state first: one
  // raised in visit 3 means nothing in visit 4.
  if (--unfinished_ == 0) events_.push_back({std::string(FinishedEvent), visit_});
}

void StateMachine::Work() {
  if (busy_) return;
  busy_ = true;
  for (int count = 0; stopIsDue_ || startIsDue_ || !events_.empty(); ++count) {
    if (count == MostEventsAtOnce) {
      Log::Error("The states of a machine go round without end; it stays in {0}", ActiveStateName());
      events_.clear();
      break;
    }
    std::deque<Event> waiting = std::exchange(events_, {});
    if (std::exchange(stopIsDue_, false)) {
      Exit();
      // A stop drops what the exit hooks sent as well as the waiting events. A start keeps the
      // waiting ones.
      events_.clear();
      continue;
    }
    if (std::exchange(startIsDue_, false)) {
      if (!states_.empty()) Enter(0);
    } else {
      Handle(waiting.front());
      waiting.pop_front();
    }
    // What a step raised comes first, so that each waiting event finds the state that the one before really led to.
    events_.insert(events_.end(), waiting.begin(), waiting.end());
  }
  busy_ = false;
}

void StateMachine::Handle(const Event& event) {
  if (!active_ || event.Visit.value_or(visit_) != visit_) return;
  // The state's own transition hides the one in AnyState, even when it leads to an unknown state
  // and is ignored.
  const std::string* target = states_[*active_].Transitions.Find(event.Name);
  if (!target) target = AnyState.Find(event.Name);
  const std::optional<size_t> next = target ? IndexOf(*target) : std::nullopt;
  if (!next) return;
  Exit();
  // An exit hook may have disabled the machine, which must not enter a state then.
  if (!stopIsDue_) Enter(*next);
}

void StateMachine::Enter(size_t state) {
  active_ = state;
  ++visit_;
  unfinished_ = states_[state].Actions.size();
  // All actions are marked before the first OnEnter, so that one finishing there lowers a complete
  // count: of two, one is left.
  for (const auto& action : states_[state].Actions) {
    action->SetHost(*this);
    action->running_ = true;
  }
  for (const auto& action : states_[state].Actions) Guard([&] { action->OnEnter(); }, action->GetType().Name);
}

void StateMachine::Exit() {
  if (!active_) return;
  for (const auto& action : states_[*active_].Actions) {
    // Cleared first, so that Finish does nothing when the action calls it in OnExit.
    action->running_ = false;
    Guard([&] { action->OnExit(); }, action->GetType().Name);
  }
  active_.reset();
}

std::optional<size_t> StateMachine::IndexOf(std::string_view state) const {
  // Of states with the same name, the first is taken.
  const auto found = std::ranges::find(states_, state, &MachineState::Name);
  return found == states_.end() ? std::nullopt : std::optional<size_t>(found - states_.begin());
}

DESCRIBE(MachineState) { type.Fields<&MachineState::Name, &MachineState::Actions, &MachineState::Transitions>(); }

DESCRIBE(StateMachine) {
  type.Inherits<Component>()
      .Fields<&StateMachine::States, &StateMachine::AnyState>()
      .Properties<&StateMachine::ActiveStateName>()
      .Methods<&StateMachine::SendEvent>();
}

}  // namespace engine
