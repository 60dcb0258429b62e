#pragma once
#include <gmock/gmock.h>

#include "engine/base/async/Task.h"
#include "engine/base/math/Vector.h"
#include "support/Sandbox.h"

// A test with the engine running. It fails when an error was logged that it did not take from `Logged`.
class EngineTest : public testing::Test {
  struct Watch : LogCapture {
    ~Watch() { EXPECT_THAT(TakeErrors(), testing::IsEmpty()); }
  };

 protected:
  explicit EngineTest(engine::Stage last = engine::Stage::Engine) : App(last) {}

  static void Step(int frames = 1) { Sandbox::Step(frames); }
  static void Advance(float seconds) { Sandbox::Advance(seconds); }

  // Runs frames until the task is done, and gives its result or throws its exception.
  template <class T>
  static T Await(const engine::Task<T>& task, float frameTime = 0) {
    if (!Sandbox::StepUntil([&] { return task.IsDone(); }, frameTime)) throw std::runtime_error("the task did not end");
    return task.Result();
  }

  Watch Logged;
  Sandbox App;
};

// The same after the game's own start-up stages, before any scene.
class GameTest : public EngineTest {
 protected:
  GameTest() : EngineTest(engine::Stage::BeforeFirstScene) {}
};

// EXPECT_THAT(position, IsNear({1, 0, 2}))
inline auto IsNear(engine::Vector3 expected, float tolerance = 1e-4f) {
  return testing::ResultOf(
      "distance to " + expected.ToString(), [=](engine::Vector3 actual) { return Distance(actual, expected); },
      testing::Le(tolerance));
}

namespace engine {
inline void PrintTo(const Vector3& vector, std::ostream* out) {
  *out << Format("({0}, {1}, {2})", vector.x, vector.y, vector.z);
}
}  // namespace engine
