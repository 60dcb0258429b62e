#include <thread>

#include "engine/base/async/ClockHold.h"
#include "engine/base/async/Threads.h"
#include "engine/base/system/DateTime.h"
#include "engine/base/system/Random.h"
#include "engine/scene/loop/FastClock.h"
#include "engine/scene/loop/FramePace.h"
#include "engine/scene/loop/Loop.h"
#include "support/EngineTest.h"

using namespace engine;
using namespace std::chrono_literals;
using Steady = std::chrono::steady_clock;

class Pace : public EngineTest {};

TEST_F(Pace, ASlowFrameIsNoLeapInTheGame) {
  Loop::Add(Loop::Phase::Draw, [] {
    if (Time::FrameCount() == 1) return std::this_thread::sleep_for(150ms);
    Application::Quit();
  });
  Application::Run(60);
  EXPECT_GE(Time::RealDelta(), 0.15f);
  EXPECT_FLOAT_EQ(Time::Delta(), 1.0f / 15);
}

TEST_F(Pace, FramesKeepToTheirGridAndLeaveTheWaitToASyncedDisplay) {
  const FramePace::Moment start;
  FramePace pace(start);
  EXPECT_EQ(pace.Next(start + 5ms, 50), start + 20ms);
  EXPECT_EQ(pace.Next(start + 27ms, 50), start + 40ms);  // whenever this frame really began
  EXPECT_EQ(pace.Next(start + 500ms, 50), start + 500ms);
  EXPECT_EQ(pace.Next(start + 501ms, 50), start + 520ms);

  FramePace::DisplayRate = 50;
  EXPECT_EQ(pace.Next(start + 539ms, 50), start + 539ms);
  EXPECT_EQ(pace.Next(start + 540ms, 25), start + 579ms);
  // Only then may a late frame be torn: on a faster display each one is late.
  EXPECT_TRUE(FramePace::FollowsDisplay(50));
  EXPECT_FALSE(FramePace::FollowsDisplay(25));
  FramePace::DisplayRate = 0;
}

TEST_F(Pace, TheFastClockPlaysMinutesAtOnceAndTheWallClockFollows) {
  FastClock::Start();
  const DateTime before = DateTime::UtcNow();
  const Steady::time_point start = Steady::now();
  EXPECT_NEAR(Application::Run(120).Frames, 7200, 1);
  EXPECT_LT(Steady::now() - start, 60s);
  EXPECT_NEAR(Time::Now(), 120, 0.02);
  EXPECT_NEAR(std::chrono::duration<double>(DateTime::UtcNow() - before).count(), 120, 0.05);
}

TEST_F(Pace, JobsTakeNoFramesOfTheFastClock) {
  FastClock::Start();
  const auto twoJobs = []() -> Task<> {
    for (int i = 0; i < 2; ++i) {
      const Task<> job = InBackground([] { std::this_thread::sleep_for(40ms); });
      co_await job;
    }
  };
  const Task<> task = twoJobs();
  Step();
  EXPECT_TRUE(task.IsDone());
}

TEST_F(Pace, AHoldThatNeverEndsSlowsTheFastClockToRealTime) {
  FastClock::Start();
  const ClockHold hold;
  Step();
  const Steady::time_point start = Steady::now();
  Step(6);
  EXPECT_THAT(Steady::now() - start, testing::AllOf(testing::Gt(99ms), testing::Lt(4s)));
}

TEST_F(Pace, ASeedRepeatsBothGeneratorsButNoGuid) {
  const auto draws = [](uint64_t seed) {
    Random::Seed(seed);
    return std::pair(Random::Range(0, INT32_MAX), Random::Aside().Range(0, INT32_MAX));
  };
  EXPECT_EQ(draws(7), draws(7));
  EXPECT_NE(draws(7).second, draws(8).second);

  std::set<std::string> guids;
  for (int i = 0; i < 20; ++i) {
    Random::Seed(7);
    guids.insert(Random::NewGuid());
    std::thread([&] { guids.insert(Random::NewGuid()); }).join();
  }
  EXPECT_EQ(guids.size(), 40);
}
