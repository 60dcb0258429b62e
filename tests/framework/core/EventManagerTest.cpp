/*
 * Drives the event bus through its whole path: an event is accepted only if its class has a
 * listener, waits in the queue, and is delivered by a later Step. The tests change listeners,
 * throw, dispose or queue again in the middle of a delivery, and queue from other threads. The
 * script tests cover the same bus from Lua, along with the constructors that scripts use to build
 * events.
 */
#include "framework/core/EventManager.h"

#include <thread>

#include "engine/lua/Lua.h"
#include "engine/scene/Scenes.h"
#include "framework/core/MonoEventManager.h"
#include "framework/core/events/GuideEvents.h"
#include "framework/core/events/NetworkEvent.h"
#include "framework/core/events/UIUpdateEvent.h"
#include "support/EngineTest.h"

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct Ear : Component {
  std::vector<int> Heard;
  Callback<int> Then;

  void OnStep(const StartUIGuide& event) {
    // Recorded before Then runs, so an event whose handler throws is still in Heard.
    Heard.push_back(event.GuideId);
    Then(event.GuideId);
  }
  // Each call makes a new listener that equals the earlier ones, which is why a test can remove or
  // look up a listener without having kept it.
  auto Listener() { return On<&Ear::OnStep>(this); }
};

class EventManagerTest : public EngineTest {
 protected:
  // Has to exist before the first Step, as the tests count on Step to empty the queue.
  EventManagerTest() { MonoEventManager::Instance(); }

  static Ref<Ear> NewEar() { return SceneObject::Create("Ear")->AddComponent<Ear>(); }
  static Ref<Ear> Listening() {
    const Ref<Ear> ear = NewEar();
    EventManager::AddListener(ear->Listener());
    return ear;
  }
  static bool Queue(int id) { return EventManager::QueueEvent(StartUIGuide(id)); }
};

}  // namespace

TEST_F(EventManagerTest, AnEventNeedsAListenerOfItsExactClassWhenItIsQueued) {
  // A listener for the base class neither gets the event nor makes the bus accept it.
  EventManager::AddListener<GameEvent>([](auto&) { FAIL(); });
  EXPECT_FALSE(Queue(1));
  const Ref<Ear> ear = Listening();
  // Adding an equal listener again has no effect: the event is heard once.
  EventManager::AddListener(ear->Listener());
  EXPECT_TRUE(Queue(2));
  EXPECT_THAT(ear->Heard, IsEmpty());
  Step();
  EXPECT_THAT(ear->Heard, ElementsAre(2));

  Queue(3);
  // The event was accepted while it had a listener, so the lack of one shows only at delivery, as
  // a warning.
  EventManager::RemoveListener(ear->Listener());
  EXPECT_FALSE(EventManager::HasLinstener(ear->Listener()));
  Step();
  EXPECT_THAT(Logged.TakeWarnings(), ElementsAre("EventManager:No listener for event:StartUIGuide"));
}

TEST_F(EventManagerTest, ADeliveryGoesToTheListenersOfItsStartAndWhatTheyQueueFollowsInTheSameFrame) {
  const Ref<Ear> first = Listening(), removed = Listening(), added = NewEar();
  first->Then = [&](int id) {
    // Without this, event 3 would queue another 3 each time and the drain would not end.
    if (id != 1) return;
    EventManager::RemoveListener(removed->Listener());
    EventManager::AddListener(added->Listener());
    Queue(3);
  };
  Queue(1);
  Queue(2);
  Step();
  EXPECT_THAT(first->Heard, ElementsAre(1, 2, 3));
  // The listeners are fixed when a delivery starts: the one removed during event 1 still hears it,
  // and the one added then hears nothing before event 2.
  EXPECT_THAT(removed->Heard, ElementsAre(1));
  EXPECT_THAT(added->Heard, ElementsAre(2, 3));
}

TEST_F(EventManagerTest, AThrowingListenerEndsTheDrainAndLeavesOnceListenersRegistered) {
  const Ref<Ear> thrower = Listening(), once = NewEar();
  EventManager::AddListenerOnce(once->Listener());
  // The throw ends the first Step before the once listener has its turn. It therefore stays
  // registered, hears 2 in the next Step, and is gone by 3.
  thrower->Then = [](int id) { id == 1 ? throw std::runtime_error("boom") : void(); };
  for (const int id : {1, 2, 3}) Queue(id);
  Step();
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre("boom"));
  EXPECT_THAT(thrower->Heard, ElementsAre(1));
  Step();
  EXPECT_THAT(thrower->Heard, ElementsAre(1, 2, 3));
  EXPECT_THAT(once->Heard, ElementsAre(2));
}

TEST_F(EventManagerTest, ADestroyedListenerIsSkippedAndDisposeEndsARunningDrain) {
  Listening()->Owner().DestroyNow();
  const Ref<Ear> ear = Listening();
  // Dispose drops event 2 along with the listeners. Had it been delivered to nobody, there would
  // be a warning.
  ear->Then = [](int) { EventManager::Instance().Dispose(); };
  Queue(1);
  Queue(2);
  Step(2);
  EXPECT_THAT(ear->Heard, ElementsAre(1));
  EXPECT_FALSE(Queue(3));
  EXPECT_THAT(Logged.TakeWarnings(), IsEmpty());
}

TEST_F(EventManagerTest, TheBudgetSpreadsEventsOverFrames) {
  const Ref<Ear> ear = Listening();
  EventManager::Instance().LimitQueueProcessing = true;
  EventManager::Instance().QueueProcessTime = 0.03f;
  for (const int id : {1, 2, 3}) Queue(id);
  Step();
  EXPECT_THAT(ear->Heard, ElementsAre(1, 2));
}

TEST_F(EventManagerTest, EventsOfTwoThreadsArriveOnTheMainThreadInEachThreadsOrder) {
  constexpr int Each = 20'000;
  const Ref<Ear> ear = Listening(), fickle = NewEar();
  ear->Then = [&, main = std::this_thread::get_id()](int id) {
    ASSERT_EQ(std::this_thread::get_id(), main);
    // Changes the listeners of the same class while both threads are queueing, so that looking up
    // and changing them overlap. The ear itself stays registered, so no event is refused.
    id % 2 ? EventManager::AddListener(fickle->Listener()) : EventManager::RemoveListener(fickle->Listener());
  };
  const auto queueFrom = [](int first) {
    for (int i = 0; i < Each; ++i) Queue(first + i);
  };
  const std::jthread one(queueFrom, 0), other(queueFrom, Each);
  ASSERT_TRUE(App.StepUntil([&] { return ear->Heard.size() == 2 * Each; }));

  // Events of the two threads may be mixed in any way. A stable partition keeps the order within
  // each thread, so the result must be 0 to 39999 without a gap.
  std::ranges::stable_partition(ear->Heard, [](int id) { return id < Each; });
  for (int i = 0; i < 2 * Each; ++i) ASSERT_EQ(ear->Heard[i], i);
}

TEST_F(EventManagerTest, TheKeeperGetsAcceptedRequestsAndMayUseTheBus) {
  struct Keeper : IRequestKeeper {
    Shared<NetworkEvent> Kept;
    void Keep(Shared<NetworkEvent> request) override {
      Kept = request;
      // Calls back into the bus, which would hang if the keeper were called under a lock that
      // AddListener needs too.
      EventManager::AddListener<EndUIGuide>([](auto&) {});
    }
  } keeper;
  EventManager::SetRequestKeeper(&keeper);
  EventManager::QueueEvent(NetworkEvent::SaveData("dropped", ""));
  Listening();
  // Accepted, but not a NetworkEvent, so the keeper does not get it.
  Queue(1);
  EXPECT_FALSE(keeper.Kept);

  EventManager::AddListener<NetworkEvent>([](auto&) {});
  EventManager::QueueEvent(NetworkEvent::SaveData("key", "value"));
  Step();
  EXPECT_EQ(*keeper.Kept->saveKey, "key");
  // The bus holds a plain pointer to a local object, so it must let go before the test ends.
  EventManager::SetRequestKeeper(nullptr);
}

TEST_F(EventManagerTest, ScriptsListenByClassNameAndQueueWhatTheyConstruct) {
  // The same function counts twice here, so removing number 1 leaves one call for the camera
  // event; with the state change that makes two. The names heard and same are globals because the
  // locals of this chunk are out of reach for the next one.
  Lua::Run(R"(
    local bus, self = Types.EventManager, {}
    heard = {}
    local function hear(event) heard[#heard + 1] = event end
    assert(bus.AddListenerLua("UpdateCameraEvent", hear) == 1 and bus.AddListenerLua("UpdateCameraEvent", hear) == 2)
    bus.RemoveListenerLua(1)
    assert(not pcall(bus.AddListenerLua, "Vector3", hear))
    assert(bus.AddListenerLua("FSMBattleStateChangeEvent", hear) == 1)
    assert(bus.AddListenerLuaTable("AddPlayerStateEvent", function(me, event) same = me == event.Buff end, self) == 1)
    bus.QueueEvent(Types.UpdateCameraEvent(5, 30))
    bus.QueueEvent(Types.FSMBattleStateChangeEvent(Types.FSMBattleState.BattleInit, Types.FSMBattleState.LevelLoading))
    bus.QueueEvent(Types.AddPlayerStateEvent(self)))",
           "listen");
  Step();
  Lua::Run(R"(
    assert(same and #heard == 2 and heard[1].distance == 5 and heard[1].rotation == 30)
    assert(heard[2].latestState == Types.FSMBattleState.LevelLoading))",
           "check");
}

TEST_F(EventManagerTest, ScriptsConstructRequestsAndUpdatesInTheirShapes) {
  // The arguments select the constructor. A text of digits fills the long parameter, since
  // 5000000000 does not fit into 32 bits; with true behind it, it must fit an int or the call
  // fails.
  Lua::Run(R"(
    local Request, Update = Types.NetworkEvent, Types.UIUpdateEvent
    local kind, answer = Types.NetworkEventType.Gacha, Types.UIEventType.OnGacha
    assert(kind.Value == 42 and Types.UIEventType.OnEventPlayerCount.Value == 84)
    assert(Request(kind).type == kind and Request(kind).rankType == Types.RANK_TYPE.INFINITY and not Request(kind).strParm)
    assert(Request(kind, "5000000000").longParam1 == 5000000000)
    assert(Request(kind, "7", true).intParam1 == 7 and not pcall(Request, kind, "5000000000", true))
    assert(Request(kind, Types.PartType.Arm, 9).equipId == 9 and Request(kind, 1, 2, 3).buyCount == 3)
    assert(Request(kind, "key", "value").saveValue == "value" and Request(kind, function() end).afterNetWait)
    assert(Update(answer, 4, "no").errMsg == "no" and Update(answer, Types.BioChip()).chip)
    assert(Update(answer, Types.GACHA_POOL_TYPE.ARMOR, "1", "5000000000", "x").longParam1 == 5000000000)
    assert(Types.ConfirmCompleteEvent(true).ID == 0 and Types.ConfirmCompleteEvent(3, true).ID == 3))",
           "shapes");
  EXPECT_EQ(TypeOf<NetworkEvent>().Constructors.size(), 37);  // two of them serve six shapes with a callback
  EXPECT_EQ(TypeOf<UIUpdateEvent>().Constructors.size(), 20);
}

TEST_F(EventManagerTest, AScriptsFunctionBecomesTheCallbackOfItsKindOfRequest) {
  // A Lua function has no signature to choose by, so the kind of request decides which callback
  // field it fills, and whether the 7 becomes an int or a long.
  Lua::Run(R"(
    local Request, kinds, got = Types.NetworkEvent, Types.NetworkEventType
    local function done(...) got = {...} end
    local upgrade, chip = Request(kinds.UpgradeBipChip, 7, done), Types.BioChip()
    upgrade.afterNetWaitChipRankUp(true, chip)
    assert(upgrade.longParam1 == 7 and not upgrade.afterNetWait and got[1] == true and got[2] == chip)
    local loan = Request(kinds.GetDailyWeapon, 7, done)
    assert(loan.intParam1 == 7 and loan.afterNetWaitWeapon)
    local unload = Request(kinds.UnloadBioChip, 7, done)
    assert(unload.longParam1 == 7 and unload.afterNetWait and not Request(kinds.UnloadBioChip, 7, nil).afterNetWait)
    assert(Request(kinds.ReceiveTimeOverflow, done).call and Request(kinds.RequestGetYieldStat, done).afterNetWait))",
           "callbacks");
}

TEST_F(EventManagerTest, AListenersErrorNamesTheEventAndAMarkWaitsForTheRest) {
  std::string trace;
  const int receiver = Log::AddReceiver([&](const LogEntry& entry) { trace += entry.Trace; });
  Listening()->Then = [](int id) { id == 1 ? throw std::runtime_error("boom") : void(); };
  for (const int id : {1, 2}) Queue(id);
  // Taken behind both events. The throw at event 1 leaves event 2 in the queue, so the mark is
  // passed only after the second Step.
  const EventManager::Mark mark = EventManager::MarkNow();
  Step();
  Log::RemoveReceiver(receiver);
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre("boom"));
  EXPECT_THAT(trace, testing::HasSubstr("in a listener of StartUIGuide"));
  EXPECT_FALSE(EventManager::HasPassed(mark));
  Step();
  EXPECT_TRUE(EventManager::HasPassed(mark));
}
