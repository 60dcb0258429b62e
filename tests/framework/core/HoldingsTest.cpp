/*
 * Checks that Holdings gives back listeners, timers and undo steps, on request or at the end of
 * its scope.
 */
#include "framework/core/Holdings.h"

#include "framework/core/events/battle/FlowEvents.h"
#include "framework/game/time/TimedCallbacks.h"
#include "support/EngineTest.h"

using HoldingsTest = GameTest;

TEST_F(HoldingsTest, TakesEverythingBackOnceAlsoPastAFailingUndo) {
  std::string done;
  {
    Holdings held;
    held.OnRelease([&] { done += "first "; });
    held.OnRelease([] { throw std::runtime_error("gone"); });
    held.OnRelease([&] { done += "last "; });
    held.Listen<BattleClearEvent>([](auto&) {});
    held.Keep(GameHelper::Wait(1, [&] { done += "late "; }));
    EXPECT_TRUE(EventManager::QueueEvent(BattleClearEvent()));
    // Undo steps run last to first, and the one that throws is logged without stopping the rest.
    // Leaving the scope must not run them again.
    held.Release();
  }
  EXPECT_FALSE(EventManager::QueueEvent(BattleClearEvent()));
  Advance(2);
  EXPECT_EQ(done, "last first ");
  EXPECT_EQ(Logged.TakeErrors().size(), 1);
}

TEST_F(HoldingsTest, AListenerThatIsReleasedDuringADeliveryIsNotCalledAnyMore) {
  Holdings first, second;
  // Unlike a plain RemoveListener, Release also works on the delivery under way.
  first.Listen<BattleClearEvent>([&](auto&) { second.Release(); });
  second.Listen<BattleClearEvent>([](auto&) { ADD_FAILURE(); });
  EventManager::TriggerEvent(BattleClearEvent());
  first.Release();
  EXPECT_FALSE(EventManager::QueueEvent(BattleClearEvent()));
}
