/*
 * Runs a state machine loaded from prefab text and checks which state it ends in. MachineStep is
 * the scripted action: its Does list makes it finish, throw, disable the machine or send events
 * while it is being entered, and it counts its hooks. Make writes that list into the first state,
 * Grow, loads the prefab and steps once, so a test starts with the first state already entered.
 * The tests then send events or finish actions by hand and compare the active state's name, the
 * counters or the logged errors.
 */
#include "engine/machine/StateMachine.h"

#include "engine/assets/Assets.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Instantiate.h"
#include "support/EngineTest.h"

namespace MachineTesting {

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;

struct MachineStep : StateAction {
  std::vector<std::string> Does;  // "Finish", "Throw", "Disable" or an event to send
  int Entries = 0, Frames = 0, Exits = 0;

  void OnEnter() override {
    ++Entries;
    for (const std::string& deed : Does) {
      if (deed == "Throw") throw std::runtime_error("broken action");
      if (deed == "Disable") Machine().SetEnabled(false);
      deed == "Finish" ? Finish() : Machine().SendEvent(deed);
    }
  }
  void OnFrame() override { ++Frames; }
  void OnExit() override { ++Exits; }

  DESCRIBED(MachineStep)
};
// Does alone is described as a field, because the prefab has to fill it; the counters belong to
// the running object.
DESCRIBE(MachineStep) { type.Inherits<StateAction>().Fields<&MachineStep::Does>(); }

class StateMachineTest : public EngineTest {
 protected:
  // `deeds` are what the first state does.
  void Make(const std::string& deeds, const std::string& lastTransitions = "{}") {
    // A new address per call gives each machine its own prefab, so one test can try several deeds.
    const std::string address = Format("Machine{0}.prefab", ++made_);
    Sandbox::AddContent({{address, R"(
Components:
  - StateMachine:
      AnyState: {GIVEUP: Lost, WIN: Lost}
      States:
        - {Name: Grow, Actions: [{Class: MachineStep, Does: [)" +
                                       deeds + R"(]}], Transitions: {FINISHED: Drop, SKIP: Door}}
        - {Name: Drop, Actions: [{Class: MachineStep, Does: [Finish]}], Transitions: {FINISHED: Door}}
        - Name: Door
          Actions: [{Class: MachineStep, Does: [Finish]}, {Class: MachineStep}]
          Transitions: {WIN: Won, FINISHED: Lost, NEXT: Grow}
        - {Name: Won}
        - {Name: Lost, Actions: [{Class: MachineStep, Does: [Finish]}], Transitions: )" +
                                       lastTransitions + "}"}});
    Machine = Instantiate(Assets::Load<StateMachine>(address));
    Step();
  }
  MachineStep& Action(int state, int index = 0) {
    // The cast is unchecked, so the state must have a MachineStep at that index. States count in
    // prefab order: 0 is Grow, 2 is Door, and 3, Won, has no actions.
    return static_cast<MachineStep&>(*Machine->States[state].Actions[index]);
  }

  Ref<StateMachine> Machine;

 private:
  int made_ = 0;
};

TEST_F(StateMachineTest, EachEventActsOnTheStateThatTheOneBeforeLeft) {
  Make("");
  Machine->SendEvent("UNKNOWN");
  EXPECT_EQ(Machine->ActiveStateName(), "Grow");
  Machine->SendEvent("FINISHED");
  EXPECT_EQ(Machine->ActiveStateName(), "Door");
  // Door's own WIN leads to Won, while AnyState sends WIN to Lost, so a state's transition must go
  // first.
  Machine->SendEvent("WIN");
  EXPECT_EQ(Machine->ActiveStateName(), "Won");
  Machine->SendEvent("GIVEUP");
  EXPECT_EQ(Machine->ActiveStateName(), "Lost");
}

TEST_F(StateMachineTest, WhatAnActionDoesWaitsForItsHook) {
  // For "FINISHED, WIN" the machine goes through Drop to Door before WIN is looked at; taken in
  // Drop it would end in Lost. In "SKIP, Finish" the late Finish must not count for Door, which
  // would also lead to Lost.
  const std::pair<std::string, std::string> cases[] = {{"Finish", "Door"},
                                                       {"FINISHED, WIN", "Won"},
                                                       {"SKIP, Finish", "Door"},
                                                       {"Throw, Finish", "Grow"},
                                                       {"Finish, Disable", ""}};
  for (const auto& [deeds, state] : cases) {
    Make(deeds);
    EXPECT_EQ(Machine->ActiveStateName(), state) << deeds;
  }
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr("broken action")));
}

TEST_F(StateMachineTest, AStateFinishesWithItsLastActionAndOnlyWhileItIsActive) {
  Make("");
  Action(0).Finish();
  EXPECT_EQ(Machine->ActiveStateName(), "Grow");
  Step();
  // Neither call may end Door: Grow is no longer active, and Door's first action had already
  // finished on entry.
  Action(0).Finish();
  Action(2, 0).Finish();
  Step();
  EXPECT_EQ(Machine->ActiveStateName(), "Door");
  EXPECT_EQ(Action(2, 0).Frames, 0);
  EXPECT_EQ(Action(2, 1).Frames, 2);
  Action(2, 1).Finish();
  Step();
  EXPECT_EQ(Machine->ActiveStateName(), "Lost");
}

TEST_F(StateMachineTest, ItBeginsAgainAfterItWasDisabled) {
  Make("");
  Machine->SendEvent("SKIP");
  Machine->SetEnabled(false);
  EXPECT_EQ(Action(2, 1).Exits, 1);
  // An event sent to a disabled machine is dropped; had it been kept, the machine would end in
  // Lost and not in Grow.
  Machine->SendEvent("GIVEUP");
  Machine->SetEnabled(true);
  Step();
  EXPECT_EQ(Machine->ActiveStateName(), "Grow");
  EXPECT_EQ(Action(0).Entries, 2);
}

TEST_F(StateMachineTest, BrokenGraphsAreReported) {
  // Grow sends GIVEUP, then Lost finishes at once and leads back to itself, a circle that has to
  // be cut off and logged.
  Make("GIVEUP", "{FINISHED: Lost, X: Nowhere}");
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr("Nowhere"), HasSubstr("without end")));
}

TEST_F(StateMachineTest, ItOutlivesAScriptThatEmptiesItsStates) {
  Make("");
  // The active graph has to survive this: SKIP still finds Door although the public list is empty.
  Machine->States = {};
  Step();
  Machine->SendEvent("SKIP");
  EXPECT_EQ(Machine->ActiveStateName(), "Door");
}

}  // namespace MachineTesting
