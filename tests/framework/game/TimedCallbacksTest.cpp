#include "framework/game/time/TimedCallbacks.h"

#include "engine/lua/Lua.h"
#include "engine/scene/loop/Loop.h"
#include "framework/core/EventManager.h"
#include "framework/core/MonoEventManager.h"
#include "framework/core/events/GuideEvents.h"
#include "framework/game/effects/EffectCtrl.h"
#include "framework/game/time/CoroutineSystem.h"
#include "framework/game/time/GameSpeed.h"
#include "support/EngineTest.h"

using namespace engine;
using testing::ElementsAre;

class TimedCallbacksTest : public EngineTest {
 protected:
  Callback<> Note(const char* word) {
    return [this, word] { Calls.push_back(Format("{0}@{1:0.##}", word, Time::Now())); };
  }

  std::vector<std::string> Calls;
};

TEST_F(TimedCallbacksTest, AHandlePassedBackReplacesItsWait) {
  const RoutineHandle first = GameHelper::Wait(1, Note("first"));
  Advance(0.5f);
  GameHelper::Wait(1, Note("second"), first);
  EXPECT_FALSE(GameHelper::Wait(0, Note("now"), GameHelper::Wait(0.2f, Note("never"))));
  Advance(2);
  EXPECT_THAT(Calls, ElementsAre("now@0.5", "second@1.5"));
}

TEST_F(TimedCallbacksTest, OnlyTrackedRoutinesCanBeKilled) {
  for (int i = 0; i < 100; ++i) GameHelper::Wait(i % 2 ? 0.02f : 1, i % 2 ? nullptr : Note("wait"));
  Step(2);
  for (int i = 0; i < 100; ++i) GameHelper::WaitFrame(3, Note("frame"));
  CoroutineSystem::Instance()->Kill(GameHelper::WaitSingle(0.06f, Note("single")));
  CoroutineSystem::Instance()->KillAll();
  Advance(2);
  EXPECT_THAT(Calls, ElementsAre("single@0.1"));
}

TEST_F(TimedCallbacksTest, ALoopCallsAtOnceAndUntilItsTimeIsCounted) {
  GameHelper::Loop(3, 1, Note("a"));
  GameHelper::Loop(-1, 1, Note("b"));
  GameHelper::WaitFrame(0, Note("c"));
  Advance(6);
  EXPECT_THAT(Calls, ElementsAre("a@0", "b@0", "c@0", "a@1", "a@2", "a@3"));
}

TEST_F(TimedCallbacksTest, TimersStandStillUntilEveryPauseIsResumed) {
  GameHelper::Wait(0.1f, Note("wait"));
  GameHelper::WaitFrame(3, Note("frame"));
  GameHelper::GameResume();
  GameHelper::SetGameSpeed(2);
  GameHelper::GamePause();
  GameHelper::GamePause();
  GameHelper::GameResume();
  Advance(5);
  EXPECT_TRUE(GameHelper::IsGamePause() && Calls.empty());
  GameHelper::GameResume();
  EXPECT_EQ(Time::Scale(), 1);
  Advance(1);
  EXPECT_THAT(Calls, ElementsAre("frame@0.06", "wait@0.1"));
}

TEST_F(TimedCallbacksTest, ScriptsWaitWithTheirSelf) {
  Lua::Run(R"(
    me = {calls = 0}
    local function count(self) self.calls = self.calls + 1 end
    local handle = Types.GameHelper.WaitLua(0.1, count, me, nil)
    assert(handle and Types.GameHelper.WaitLua(0.1, nil, me, handle) == nil and Types.GameHelper.Wait(0, nil) == nil)
    Types.CoroutineSystem.Instance:Kill(Types.GameHelper.WaitFrameLua(2, count, me)))",
           "wait");
  Advance(1);
  Lua::Run("assert(me.calls == 1)", "check");
}

TEST_F(TimedCallbacksTest, ScriptsStartRoutinesOnAHostOfTheirChoice) {
  SceneObject::Create("Spark")->AddComponent<EffectCtrl>();
  Lua::Run(R"(
    calls = {}
    local function note(word) return function() calls[#calls + 1] = word end end
    local host, helper = Types.CoroutineSystem.Instance, Types.GameHelper
    local effect = Types.Scenes.Find("Spark"):GetComponent("EffectCtrl")
    effect:StartRoutine(effect:AutoRecycle(0.5, note("parked")))
    host:SingleCreat(helper.IEWaitFrame(1, note("step")), host:Creat(helper.IEWait(0.1, note("never"))))
    host:Creat(helper.IELoop(0.3, 0.2, note("loop"))))",
           "start");
  Advance(1);
  Lua::Run("assert(table.concat(calls, ' ') == 'loop step loop parked', table.concat(calls, ' '))", "check");
}

TEST_F(TimedCallbacksTest, AWaitForDeliveryOutlastsTheDrainAtAnyFrameRate) {
  // Queues and waits in a fixed step, as a hit does.
  struct Victim : Component {
    int Hits = 0, Heard = 0, Applied = 0, TooEarly = 0;

    void OnFixedStep() override {
      EventManager::QueueEvent(StartUIGuide(++Hits));
      GameHelper::WaitForDelivery([this, hit = Hits] {
        EXPECT_EQ(++Applied, hit);
        EXPECT_GE(Hits, hit + 2);
        TooEarly += Heard < hit;
      });
    }
  };
  MonoEventManager::Instance();
  const auto victim = SceneObject::Create("Victim")->AddComponent<Victim>();
  EventManager::AddListener<StartUIGuide>([&](const StartUIGuide& event) { victim->Heard = event.GuideId; });
  for (const float rate : {10, 15, 20, 60}) {
    for (int frame = 0; frame < 20; ++frame) Loop::Step(1 / rate);
  }
  EXPECT_EQ(victim->TooEarly, 0);
  EXPECT_EQ(victim->Applied, victim->Hits - 2);
}
