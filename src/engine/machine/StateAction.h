#pragma once
#include "engine/scene/ComponentPart.h"

namespace engine {

class StateMachine;

// Something that a state does. Its stored fields are set for each state, and it keeps its values between visits.
// An exception in a hook is logged, and the action does not finish.
class StateAction : public ComponentPart {
 public:
  StateMachine& Machine() const;
  // Whether its state is the active one and it has not finished.
  bool IsRunning() const { return running_; }

  // When all actions of a state have finished, the state gets the event "FINISHED": never inside this call, but after
  // the hook that is running, or else with the machine's next frame or event. Does nothing unless the action is
  // running.
  void Finish();

 protected:
  virtual void OnEnter() {}
  // Until it has finished.
  virtual void OnFrame() {}
  // When the state is left, finished or not.
  virtual void OnExit() {}

 private:
  friend class StateMachine;

  bool running_ = false;

  DESCRIBED(StateAction)
};

}  // namespace engine
