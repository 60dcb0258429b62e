#include "engine/base/async/Threads.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/loop/Loop.h"
#include "support/EngineTest.h"

using namespace engine;
using testing::ElementsAre;

namespace {

struct Host : Component {
  std::string Story;

  template <class Wait>
  Routine After(Wait wait, std::string word) {
    co_await wait;
    Story += word;
  }
  Routine HideAndGoOn() {
    Owner().SetActive(false);
    Story += "hidden ";
    co_await NextFrame();
    Story += "too far";
  }
  Routine Fail() {
    co_await NextFrame();
    throw std::runtime_error("inner");
  }
  Routine Outer() {
    co_await After(NextFrame(), "nested ");
    co_await Fail();
    Story += "too far";
  }
  Task<size_t> Outlive() {
    Story = std::string(100, 'x');
    co_await Seconds(0.1f);
    co_return Story.size();
  }
  void Ring() { Story += "ring "; }
  DESCRIBED(Host)
};
DESCRIBE(Host) { type.Inherits<Component>().Methods<&Host::Ring>(); }

struct Stepper : Host {
  void OnFixedStep() override { Story += "fixed "; }
  void OnFrame() override { Story += "frame "; }
  void OnLateFrame() override { Story += "late "; }
};

class Timing : public EngineTest {
 protected:
  std::string Told() { return std::exchange(host->Story, {}); }
  Ref<Host> host = SceneObject::Create("Host")->AddComponent<Host>();
};

TEST_F(Timing, AFrameKeepsItsOrder) {
  host = host->Owner().AddComponent<Stepper>();
  Loop::Add(Loop::Phase::Physics, [&] { host->Story += "physics "; });
  Loop::Add(Loop::Phase::Tweens, [&] { host->Story += "tweens "; });
  host->StartRoutine(host->After(EndOfFrame(), "end"));
  host->StartRoutine(host->After(Seconds(0), "routine "));
  host->StartRoutine(host->After(NextFixedStep(), "step "));
  Loop::Step(0.045f);
  EXPECT_EQ(Told(), "fixed physics step fixed physics frame routine tweens late end");
}

TEST_F(Timing, AtScaleZeroOnlyFramesAndRealTimeGoOn) {
  host->StartRoutine(host->After(Seconds(0.1f), "game "));
  host->StartRoutine(host->After(RealSeconds(0.1f), "real "));
  host->StartRoutine(host->After(NextFixedStep(), "step "));
  Time::SetScale(0);
  Advance(1);
  EXPECT_EQ(Told(), "real ");
  Time::SetScale(1);
  Step(4);
  EXPECT_EQ(Told(), "step ");
  Step();
  EXPECT_EQ(Told(), "game ");
}

TEST_F(Timing, HidingStopsRoutinesButNotDelayedCalls) {
  const RoutineHandle waiting = host->StartRoutine(host->After(Until([] { return Time::Now() > 0.05f; }), "too far"));
  RoutineHandle::Start(host->After(waiting, "watcher "));
  host->CallLater("Ring", 0.1f);
  host->StartRoutine(host->HideAndGoOn());
  Advance(1);
  EXPECT_EQ(Told(), "hidden watcher ring ");

  host->CallLater("Ring", 0.1f);
  host->CancelCalls("Ring");
  Advance(1);
  EXPECT_EQ(Told(), "");
}

TEST_F(Timing, ANestedRoutinesExceptionEndsTheWhole) {
  const RoutineHandle handle = host->StartRoutine(host->Outer());
  Step(3);
  EXPECT_EQ(Told(), "nested ");
  EXPECT_FALSE(handle.IsRunning());
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre("inner"));
}

TEST_F(Timing, ATaskKeepsItsObjectsMemory) {
  const Task<size_t> task = host->Outlive();
  host->Outlive().Detach();
  host->Owner().DestroyNow();
  EXPECT_EQ(Await(task, 0.02f), 100u);
}

Task<int> Doubled(Task<int> inner) {
  const int value = co_await inner;
  co_return MainThread::IsCurrent() ? value * 2 : -1;
}

TEST_F(Timing, BackgroundWorkComesBackToAllWhoWait) {
  const Task<int> work = InBackground([] { return MainThread::IsCurrent() ? -1 : 21; });
  const Task<int> first = Doubled(work), second = Doubled(work);
  EXPECT_EQ(Await(first) + Await(second), 84);

  const auto fail = []() -> int { throw std::runtime_error("lost"); };
  EXPECT_THROW(Await(Doubled(InBackground(fail))), std::runtime_error);
  EXPECT_TRUE(Logged.TakeErrors().empty());
  Doubled(InBackground(fail)).Detach();
  Workers::WaitUntilIdle();
  Step();
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre("lost"));
}

TEST_F(Timing, ShutdownDropsTasksThatStillWait) {
  const TaskSource<int> never;
  const Task<int> waiting = Doubled(never.GetTask());
  App.Restart();
  never.SetResult(1);
  EXPECT_FALSE(waiting.IsDone());
}

}  // namespace
