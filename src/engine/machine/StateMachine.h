#pragma once
#include <deque>

#include "engine/base/Dictionary.h"
#include "engine/machine/StateAction.h"

namespace engine {

struct MachineState {
  std::string Name;
  std::vector<Shared<StateAction>> Actions;          // a state without any waits for an event
  Dictionary<std::string, std::string> Transitions;  // event to state

  DESCRIBED(MachineState)
};

// States that named events move between. It enters its first state before its first frame, and again after it was
// disabled.
//
//   - StateMachine:
//       States:
//         - {Name: Load, Actions: [{Class: LoadRoom}], Transitions: {FINISHED: Fight}}
//         - {Name: Fight, Transitions: {ROOMCLEAR: Load}}
//         - {Name: End}
//       AnyState: {GIVEUP: End}
class StateMachine : public Component {
 public:
  static constexpr std::string_view FinishedEvent = "FINISHED";

  std::vector<MachineState> States;               // read once, when the machine wakes
  Dictionary<std::string, std::string> AnyState;  // transitions for the events that the active state has none for

  // Takes the event's transition, and those that follow from it, inside the call; without one the event is ignored.
  // An event that an action's hook sends waits until the state's hooks have run, and one that is sent during
  // the object's activation may wait for the machine's first frame.
  void SendEvent(std::string_view event);
  // Empty while the machine is not running.
  std::string ActiveStateName() const;

 protected:
  void OnWake() override;
  void OnEnable() override { startIsDue_ = true; }
  void OnStart() override { Work(); }
  void OnFrame() override;
  void OnDisable() override;

 private:
  friend class StateAction;

  struct Event {
    std::string Name;
    std::optional<int> Visit;  // a finished state's event is meant for that visit alone
  };

  void OnActionFinished();
  void Work();
  void Handle(const Event& event);
  void Enter(size_t state);
  void Exit();
  std::optional<size_t> IndexOf(std::string_view state) const;

  std::vector<MachineState> states_;
  std::optional<size_t> active_;
  std::deque<Event> events_;
  size_t unfinished_ = 0;
  int visit_ = 0;
  bool startIsDue_ = false;
  bool stopIsDue_ = false;
  bool busy_ = false;

  DESCRIBED(StateMachine)
};

}  // namespace engine
