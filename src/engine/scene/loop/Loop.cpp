/*
 * Drives a frame: the services' work lies in one map per phase, and Step runs those maps between
 * the component hooks and the waits. The clock moves first, so the frame's work reads the new
 * times; fixed steps then catch up with it. Reset empties the maps and returns the clock to its
 * start.
 */
#include "engine/scene/loop/Loop.h"

#include <array>
#include <map>

#include "engine/base/Log.h"
#include "engine/base/async/Threads.h"
#include "engine/base/system/Clock.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/loop/FastClock.h"
#include "engine/scene/loop/Hooks.h"
#include "engine/scene/loop/Time.h"
#include "engine/scene/loop/Waits.h"

namespace engine::Loop {
namespace {

using detail::gameClock;
using detail::Hook;

std::array<std::multimap<int, std::function<void()>>, static_cast<size_t>(Phase::Count)> phases;
bool stepping = false;

void Run(Phase phase) {
  for (const auto& [order, work] : phases[static_cast<size_t>(phase)]) Guard(work);
}

void Advance(float seconds, float longest) {
  ++gameClock.Frame;
  gameClock.RealDelta = seconds;
  gameClock.RealNow += seconds;
  // With 2 s, a longest of 0.1 and a scale of 0.5, game time moves by 0.05 s and real time by 2 s.
  gameClock.Delta = std::min(seconds, longest) * gameClock.Scale;
  gameClock.Now += gameClock.Delta;
  gameClock.SmoothDelta =
      gameClock.Frame == 1 ? gameClock.Delta : std::lerp(gameClock.SmoothDelta, gameClock.Delta, 0.2f);
  Clock::Advance(std::chrono::round<TimeSpan>(std::chrono::duration<double>(seconds)));
}

void RunFixedSteps() {
  // What is left over waits for later frames: if a step were 0.02 s, a frame of 0.05 s would run
  // two and leave 0.01 s. The scale is read before each step, so a step that sets it to 0 ends the
  // loop.
  while (gameClock.Scale > 0 && gameClock.FixedNow + Time::FixedStep <= gameClock.Now + detail::GameClock::Tolerance) {
    gameClock.FixedNow += Time::FixedStep;
    gameClock.InFixedStep = true;
    detail::Hooks::Run(Hook::FixedStep);
    Run(Phase::Physics);
    detail::Waits::ResumeFixedStep();
    gameClock.InFixedStep = false;
  }
}

}  // namespace

void Add(Phase phase, std::function<void()> work, int order) {
  phases[static_cast<size_t>(phase)].emplace(order, std::move(work));
}

void Step(float seconds, float longest) {
  // Put this way round, the test also refuses NaN. It comes before the flag is set, so a refused
  // frame does not block the next.
  if (!(seconds >= 0 && seconds < 1e9f)) throw std::invalid_argument("a frame cannot last " + ToString(seconds) + " s");
  if (std::exchange(stepping, true)) throw std::logic_error("a frame cannot be run inside a frame");

  Advance(seconds, longest);
  Run(Phase::Input);
  RunFixedSteps();
  detail::Hooks::Run(Hook::Frame);
  Run(Phase::Behavior);
  detail::Waits::ResumeDue();
  if (FastClock::IsOn()) {
    FastClock::SettleFrame();
  } else {
    MainThread::Drain();
  }
  Run(Phase::Tweens);
  Run(Phase::Animation);
  detail::Hooks::Run(Hook::LateFrame);
  Run(Phase::Cameras);
  Run(Phase::Layout);
  Run(Phase::Draw);
  detail::Waits::ResumeEndOfFrame();
  detail::RunDestructions();
  detail::RunSceneLoads();
  Object::CollectRetired();
  stepping = false;
}

void Reset() {
  phases = {};
  FastClock::Stop();
  detail::Waits::Clear();
  gameClock = {};
}

}  // namespace engine::Loop
