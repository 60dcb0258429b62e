/*
 * Checks that named events reach the right containers and that controllers limit and order the
 * raising of them. A Sluice registers with the manager under its guid and writes what it executes
 * into the fixture's Heard. A controller raises the events of the emitter beside it on the same
 * object, so the path runs from controller through emitter and manager to the containers.
 */
#include "engine/base/types/Describe.h"
#include "framework/ashgrove/events/EventManager.h"
#include "support/EngineTest.h"

namespace FrameworkEventTests {

using namespace engine;
using namespace Ashgrove::Events;
using Ashgrove::Events::EventManager;
using testing::ElementsAre;
using testing::HasSubstr;

struct Sluice : EventContainer {
  std::vector<std::string>* Heard = nullptr;
  // Puts the guid before the argument, so an entry such as "A2" tells both who was reached and by
  // which call. Heard must be set before an event arrives.
  void Execute(const std::vector<std::string>& args) override { Heard->push_back(guid + args.at(0)); }
  DESCRIBED(Sluice)
};
DESCRIBE(Sluice) { type.Inherits<EventContainer>().Attribute(EventNameAttribute{"Open the sluice", "open"}); }

struct NamelessSluice : EventContainer {
  void Execute(const std::vector<std::string>&) override {}
};

class FrameworkEventsTest : public GameTest {
 protected:
  Ref<Sluice> AddSluice(const std::string& guid) {
    // The fields are set in the callback rather than after AddComponent() returns, because the
    // container is registered by its guid.
    return SceneObject::Create("Sluice")->AddComponent<Sluice>([&](Sluice& sluice) {
      sluice.guid = guid;
      sluice.Heard = &Heard;
    });
  }
  Ref<EventEmitController> AddController(const std::string& guid, int times) {
    const Ref<SceneObject> lever = SceneObject::Create("Lever");
    lever->AddComponent<EventEmitter>([&](EventEmitter& emitter) {
      emitter.guid = guid;
      // The empty list addresses no one in particular, so the event goes to all sluices, with the
      // controller's guid as its argument.
      emitter.handlers = {{"open", {}, {guid}}};
    });
    return lever->AddComponent<EventEmitController>([&](EventEmitController& made) { made.maxExecTimes = times; });
  }

  std::vector<std::string> Heard;
};

TEST_F(FrameworkEventsTest, ReachesAllContainersOrTheAddressedOnes) {
  const Ref<EventManager> manager = EventManager::Existing();
  const Ref<Sluice> b = AddSluice("B"), a = AddSluice("A");
  // The second A is refused, and destroying it must not remove the first from the register.
  AddSluice("A")->DestroyNow();
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr("has already registed!")));
  EXPECT_EQ(manager->GetContainerById("A"), a);

  manager->RaiseEvent("open", {{}, {"1"}});
  manager->RaiseEvent("open", {{"A"}, {"2"}});
  manager->RaiseEvent("other", {{}, {"3"}});
  b->DestroyNow();
  manager->RaiseEvent("open", {{}, {"4"}});
  // Without addresses the containers are called in the order they were added, B before A. The
  // event "other" has no container, and the destroyed B misses the last call.
  EXPECT_THAT(Heard, ElementsAre("B1", "A1", "A2", "A4"));

  SceneObject::Create("Nameless")->AddComponent<NamelessSluice>()->DestroyNow();
  EXPECT_THAT(Logged.TakeErrors(), testing::Contains(HasSubstr("Missing event attribute in")));
}

TEST_F(FrameworkEventsTest, AControllerKeepsItsLimitAndWaitsForOthers) {
  AddSluice("");
  // A limit of 0 means no limit: second goes on as long as first lets it.
  const auto first = AddController("first", 2), second = AddController("second", 0);
  // An emitter that does not exist is no hindrance; first holds second back until it has reached
  // its limit.
  second->preEmitter = {"unknown", "first"};
  for (int i = 0; i < 3; ++i) {
    first->RaiseEvent();
    second->RaiseEvent();
  }
  first->Reset();
  second->RaiseEvent();
  first->RaiseEvent();
  // In round one first has run once of twice, so second is held back. It runs in rounds two and
  // three, while first is used up in the third. Reset() blocks second again and gives first a new
  // run.
  EXPECT_THAT(Heard, ElementsAre("first", "first", "second", "second", "first"));
}

}  // namespace FrameworkEventTests
