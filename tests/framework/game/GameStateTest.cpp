#include <atomic>
#include <thread>

#include "engine/base/async/Threads.h"
#include "support/EngineTest.h"
#include "support/ScriptContent.h"

using namespace engine;

namespace {

using GameState = GameTest;

TEST_F(GameState, AtTheLowestPriorityTheBackgroundDoesOneJobAtATime) {
  EvaluateLua("Types.GameHelper.SetApplicationBgPriority(0) or ''");
  std::atomic<int> busy = 0, overlaps = 0, done = 0;
  for (int job = 0; job < 64; ++job) {
    Workers::Run([&] {
      overlaps += ++busy > 1;
      for (int turn = 0; turn < 5; ++turn) std::this_thread::yield();
      --busy;
      ++done;
    });
  }
  Workers::WaitUntilIdle();
  EXPECT_EQ(done, 64);
  EXPECT_EQ(overlaps, 0);
}

TEST_F(GameState, ScriptsReachTheGameDataThroughTheHelper) {
  EXPECT_EQ(EvaluateLua("tostring(Types.GameHelper.GameDataIns ~= nil and Types.GameHelper.MainCamCtrl ~= nil)"),
            "true");
}

}  // namespace
