#include "battle/objects/looks/GodFX_DelayAndLife.h"

#include "engine/base/system/Random.h"
#include "engine/base/types/Describe.h"

using namespace engine;

void GodFX_DelayAndLife::Play() {
  Reset();
  runState = RunState::RunDelay;
  Hide();
  CallLater("Show", random ? Random::Range(StartDelay, StartDelayRandom) : StartDelay);
  if (life > 0) CallLater("Hide", life);
}

void GodFX_DelayAndLife::Reset() {
  runState = RunState::None;
  CancelCalls();
}

void GodFX_DelayAndLife::Show() {
  runState = RunState::RunComplete;
  Owner().SetActive(true);
  runState = RunState::None;
}

void GodFX_DelayAndLife::OnEnable() {
  if (runState != RunState::RunComplete) Play();
}

void GodFX_DelayAndLife::OnDisable() {
  if (runState != RunState::RunDelay) Reset();
}

DESCRIBE(GodFX_DelayAndLife) {
  using T = GodFX_DelayAndLife;
  type.Inherits<Component>()
      .Fields<&T::life, &T::StartDelay, &T::StartDelayRandom, &T::random>()
      .State<&T::runState>()
      .Properties<&T::isPlaying>()
      .Methods<&T::Play, &T::Reset, &T::Show, &T::Hide>();
}
