/*
 * Checks a messenger that calls listeners by name, from C++ functions, marked methods, Lua scripts
 * and emitter components. A name takes the type of its first listener, and later listeners and
 * calls are measured against it. The Chime types register their marked methods through their base
 * classes and share one counter, whereas other tests write into Heard. Tests register, call, end
 * or remove the listener, and check that nothing remains.
 */
#include "engine/base/types/Describe.h"
#include "engine/lua/Lua.h"
#include "engine/physics/Collider.h"
#include "framework/ashgrove/messenger/Messenger.h"
#include "framework/ashgrove/messenger/MessengerBases.h"
#include "framework/ashgrove/messenger/MessengerEmitter.h"
#include "support/EngineTest.h"

namespace MessengerTests {

using namespace engine;
using namespace Ashgrove::Common;
using testing::ElementsAre;
using testing::HasSubstr;

// The three types add 1, 10 and 100 times the argument, so the digits of the sum show who was
// called. It outlives a test, so tests set it to 0 before calling.
int chimes = 0;

struct ChimeBehaviour : MessengerBehaviourBase {
  void Chime(int times) { chimes += times; }
  DESCRIBED(ChimeBehaviour)
};
DESCRIBE(ChimeBehaviour) {
  type.Inherits<MessengerBehaviourBase>().Methods<&ChimeBehaviour::Chime>().With(MessengerEventAttribute{"Chime"});
}

struct ChimeObject : MessengerObjectBase {
  void Chime(int times) { chimes += 10 * times; }
  DESCRIBED(ChimeObject)
};
DESCRIBE(ChimeObject) {
  type.Inherits<MessengerObjectBase>().Methods<&ChimeObject::Chime>().With(MessengerEventAttribute{"Chime"});
}

struct ChimeSingleton : MessengerSingletonBase<ChimeSingleton> {
  void Chime(int times) { chimes += 100 * times; }
  DESCRIBED(ChimeSingleton)
};
DESCRIBE(ChimeSingleton) { type.Methods<&ChimeSingleton::Chime>().With(MessengerEventAttribute{"Chime"}); }

class MessengerTest : public EngineTest {
 protected:
  Ref<Messenger> Calls = Messenger::I();
  std::vector<std::string> Heard;
};

TEST_F(MessengerTest, ANameHasOneTypeAndEachFunctionOnce) {
  const Callback<int, const std::string&> two = [&](int n, const std::string& text) {
    Heard.push_back(ToString(n) + text);
  };
  const Callback<int> one = [&](int) { Heard.push_back("one"); };
  Calls->Listen("Score", two);
  // Adding the same function again warns and leaves it registered once, or the first call would be
  // heard twice.
  Calls->Listen("Score", two);
  Calls->Listen("Score", one);
  EXPECT_THAT(Logged.TakeWarnings(),
              ElementsAre(HasSubstr("named Score has already been added!"), HasSubstr("is different from type")));

  Calls->Call("Score", 1, "a");
  // Call() wants the exact types, so an int64_t for an int reaches no one, and neither does a call
  // with too few arguments. CallDynamic() converts the number, but throws when an argument is
  // missing.
  Calls->Call("Score", int64_t{2}, "b");
  Calls->Call("Score", 3);
  Calls->CallDynamic("Score", {int64_t{4}, "d"});
  EXPECT_THROW(Calls->CallDynamic("Score", {5}), std::invalid_argument);
  EXPECT_THAT(Heard, ElementsAre("1a", "4d"));

  Calls->Remove("Score", one);
  // This function was never added. The error is "Cannot find" and not one about types, so
  // std::string and const std::string& count as the same parameter type.
  Calls->Remove("Score", Callback<int, std::string>([](int, std::string) {}));
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr("is different from type"), HasSubstr("Cannot find")));
  Calls->Remove("Score", two);
  EXPECT_FALSE(Calls->GetHandler("Score"));
}

TEST_F(MessengerTest, MarkedMethodsListenWhileTheirObjectLasts) {
  const auto behaviour = SceneObject::Create("Bell")->AddComponent<ChimeBehaviour>();
  auto object = MessengerObjectBase::Create<ChimeObject>();
  const auto singleton = ChimeSingleton::I();
  chimes = 0;
  Calls->Call("Chime", 2);
  // 2 + 20 + 200: every one of the three was called once.
  EXPECT_EQ(chimes, 222);

  // Each kind ends in its own way: the component when destroyed, the object with its last shared
  // pointer, the singleton through Dispose(). With the last listener the name itself goes.
  behaviour->DestroyNow();
  object.reset();
  singleton->Dispose();
  EXPECT_FALSE(Calls->GetHandler("Chime"));
  Step();
}

TEST_F(MessengerTest, AnObjectThatAnEarlierListenerLetGoIsNotCalled) {
  std::shared_ptr<ChimeObject> object;
  // Has to be added before the object exists, so that it is called first and lets the object go
  // while the same call still has the object's method ahead of it.
  Calls->Listen("Chime", Callback<int>([&](int) { object.reset(); }));
  object = MessengerObjectBase::Create<ChimeObject>();
  chimes = 0;
  Calls->Call("Chime", 1);
  EXPECT_EQ(chimes, 0);
}

TEST_F(MessengerTest, ScriptsListenAndCall) {
  Calls->Listen("Ping", Callback<int>([&](int n) { Heard.push_back(ToString(n)); }));
  const Args sum = Lua::Run(R"(
    local messenger, sum = Types.Messenger.I, 0
    local function add(n) sum = sum + n end
    messenger:Listen("Ping", add)
    messenger:Call("Ping", 3)
    messenger:Remove("Ping", add)
    messenger:CallDynamic("Ping", {4})
    return sum)",
                            "test");
  // The script heard 3 and then removed its function, so the 4 reached the C++ listener alone.
  EXPECT_EQ(sum.at(0).As<int>(), 3);
  EXPECT_THAT(Heard, ElementsAre("3", "4"));
}

TEST_F(MessengerTest, AnEmitterRaisesOnItsOwnOccasionOnly) {
  const Ref<SceneObject> object = SceneObject::Create("Gate");
  for (const EmitTrigger trigger : {EmitTrigger::Start, EmitTrigger::Destroy, EmitTrigger::Enable, EmitTrigger::Disable,
                                    EmitTrigger::Click, EmitTrigger::TriggerEnter}) {
    // Listening comes before the emitter is added, since Enable is raised as part of adding it.
    // The entry holds the trigger and the type of the argument that came with it.
    Calls->Listen(ToString(trigger), Callback<Value>([this, trigger](Value argument) {
                    Heard.push_back(ToString(trigger) + ' ' + argument.Target().Type->Name);
                  }));
    object->AddComponent<MessengerEmitter>([&](MessengerEmitter& emitter) {
      emitter.trigger = trigger;
      emitter.eventName = ToString(trigger);
      emitter.collisionTag = "Player";
    });
  }
  Step();
  // None of the emitters waits for Down, so the event finds no handler.
  EXPECT_FALSE(PointerEvents::Send(object, PointerEventKind::Down, {}));
  PointerEvents::Send(object, PointerEventKind::Click, {});
  const Ref<Collider> other = SceneObject::Create("Other")->AddComponent(*Types::Find("BoxCollider")).As<Collider>();
  // Other does not carry the tag yet, so this entry is ignored; the same notice counts once the
  // tag is set.
  object->Notify(&Component::OnTriggerEnter, *other);
  other->Owner().SetTag("Player");
  object->Notify(&Component::OnTriggerEnter, *other);
  object->DestroyNow();
  EXPECT_THAT(Heard, testing::UnorderedElementsAre("Enable MessengerEmitter", "Start MessengerEmitter",
                                                   "Click PointerEvent", "TriggerEnter BoxCollider",
                                                   "Disable MessengerEmitter", "Destroy MessengerEmitter"));
}

}  // namespace MessengerTests
