#include "data/helpers/TimeHelper.h"
#include "engine/base/system/Clock.h"
#include "engine/lua/Lua.h"
#include "framework/ashgrove/time/TimeSystem.h"
#include "framework/game/time/GameSpeed.h"
#include "framework/game/time/TimerUpdate.h"
#include "support/EngineTest.h"

using namespace engine;
using namespace std::chrono_literals;
using testing::ElementsAre;

class ServerClockTest : public EngineTest {
 protected:
  // A Wednesday, at four in the morning by the device.
  ServerClockTest() {
    Clock::SetUtcOffset(8h);
    Clock::Set(DateTime(2026, 3, 3, 20, 0, 0, DateTimeKind::Utc));
  }

  Callback<TimeSpan> Report() {
    return [this](TimeSpan span) { Reported.push_back(std::chrono::round<std::chrono::seconds>(span).count()); };
  }

  TimeHelper& Helper = GameHelper::TimeHelper;
  std::vector<int64_t> Reported;
};

TEST_F(ServerClockTest, ACountdownIsSilentInAPauseButEndsByTheClock) {
  const int key = TimerUpdate::Instance()->AddDecline(-1, Clock::UnixSeconds() + 10, 1, true, Report());
  Advance(2.5f);
  GameHelper::GamePause();
  Advance(10);
  EXPECT_THAT(Reported, ElementsAre(9, 8));
  GameHelper::GameResume();
  Advance(2);
  EXPECT_THAT(Reported, ElementsAre(9, 8, 0));
  EXPECT_FALSE(TimerUpdate::Instance()->RemoveDecline(key));
}

TEST_F(ServerClockTest, AnElapsedTimeWaitsForItsStartAndOutlivesAFailingTimer) {
  const int64_t now = Clock::UnixSeconds();
  TimerUpdate::Instance()->AddDecline(-1, now, 1, true, [] { throw std::runtime_error("boom"); });
  TimerUpdate::Instance()->AddDecline(now + 5, now + 7, 1, false, Report());
  Advance(9);
  EXPECT_THAT(Reported, ElementsAre(1, 2));
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre("boom"));
}

TEST_F(ServerClockTest, AScriptShowsACountdown) {
  Lua::Run(R"(
    local clock = Types.GameHelper.TimeHelper
    page = {}
    Types.GameHelper.TimerUpdateIns:AddDecline(-1, clock:GetCurrentTimeSpan() + 2, 1, true,
      function(self, left) self.text = clock:GetFormatTimeSpanStr(left, "h:m:s") end, page,
      function(self) self.ended = true end))",
           "page");
  Advance(3);
  Lua::Run("assert(page.text == '00:00:00' and page.ended)", "check");
}

TEST_F(ServerClockTest, TimeHandlersAreListedWhileEnabled) {
  using namespace Ashgrove::TimeSystem;
  struct Handler : TimeController {
    int Changes = 0;
    void OnTimeScaleChanged() override { ++Changes; }
  };
  const Ref<Handler> handler = SceneObject::Create("Slow")->AddComponent<Handler>();
  TimeSystemManager::Register(handler);
  EXPECT_EQ(TimeSystemManager::GetInRange({1, 0, 0}, 1.1f).size(), 1);
  EXPECT_EQ(TimeSystemManager::GetInRange({1, 0, 0}, 1).size(), 0);
  for (const float scale : {0.5f, 0.5f, 1.0f}) handler->SetTimeScale(scale);
  EXPECT_EQ(handler->Changes, 2);
  handler->SetEnabled(false);
  EXPECT_TRUE(TimeSystemManager::TimeSystems().empty());
}
