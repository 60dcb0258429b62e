/*
 * Keeps a run's changes in a state that copies, timers and the battle-clear listener share, so a
 * run can still be ended when the Boost that began it is gone.
 */
#include "battle/buffs/Boost.h"

#include "framework/core/events/battle/FlowEvents.h"
#include "framework/game/time/TimedCallbacks.h"

using namespace engine;

struct Boost::State {
  Holdings Held;
  bool IsOn = false;
  RoutineHandle Timer;

  // The flag drops before the release, so an End called from within it does nothing.
  void End() {
    if (std::exchange(IsOn, false)) Held.Release();
  }
};

Boost::Boost() : state_(std::make_shared<State>()) {}

Holdings& Boost::Begin() {
  End();
  state_->IsOn = true;
  // The clear kills the timers, and the player's properties outlive the battle.
  const auto release = [state = state_](const BattleClearEvent&) {
    state->IsOn = false;
    state->Held.Release();
  };
  EventManager::AddListenerOnce<BattleClearEvent>({CallbackIdentity{.Function = state_.get()}, release});
  return Held();
}

Holdings& Boost::Held() { return state_->Held; }
bool Boost::IsOn() const { return state_->IsOn; }
void Boost::End() { state_->End(); }

void Boost::EndAfter(float seconds) {
  state_->Timer = GameHelper::Wait(seconds, [state = state_] { state->End(); });
}

// Called with 2 seconds at 0 and again at 1, the run ends at 3; with EndAfter the first timer
// would end it at 2.
void Boost::EndOnlyAfter(float seconds) {
  state_->Timer.Stop();
  EndAfter(seconds);
}

// The old state is marked as off, so its timer's End does nothing, while the clear listener
// releases without looking at the flag. This object goes on with a fresh state.
void Boost::Abandon() { std::exchange(state_, std::make_shared<State>())->IsOn = false; }
