#include <chrono>
#include <cstdio>

#include "Bench.h"
#include "engine/scene/loop/FastClock.h"
#include "engine/scene/loop/Loop.h"
#include "scenes/pilot/Pilot.h"
#include "support/HomeRoad.h"
#include "support/Sandbox.h"

using namespace engine;

// From the hub's button back to the hub, against the local server, in the frames of --fast. Nothing is drawn.
BENCH(PilotsChapter) {
  LogCapture log;
  const Sandbox app(Stage::BeforeFirstScene);
  HomeRoad::GoHome();
  const Ref<Pilot> pilot = SceneObject::Create("Pilot")->AddComponent<Pilot>();

  const auto begin = std::chrono::steady_clock::now();
  int frames = 0;
  for (pilot->StartFromHub(); pilot->IsFlying(); ++frames) Loop::Step(FastClock::FrameTime);
  const std::chrono::duration<double> spent = std::chrono::steady_clock::now() - begin;

  if (const auto errors = log.TakeErrors(); !errors.empty()) throw std::runtime_error(errors.front());
  std::puts(("Pilot: " + pilot->Last().ToString()).c_str());
  bench::Report("The pilot's chapter", spent.count(), "its game time", frames * FastClock::FrameTime,
                bench::FasterBy(30));
}
