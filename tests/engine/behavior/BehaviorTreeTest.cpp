#include "engine/behavior/BehaviorTree.h"

#include "engine/assets/Assets.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Instantiate.h"
#include "support/EngineTest.h"

namespace TreeTesting {

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;

std::string trace;
Signal<int> flicked;

// Traces "a(" at its start and ")a" at its end. It runs for some ticks, and may do something to its tree first.
struct TreeStep : ActionTask {
  std::string Name;
  int Ticks = 0;
  TaskStatus Result = TaskStatus::Success;
  std::string Does;
  int Inits = 0, Left = 0;

  void OnInit() override { ++Inits; }
  void OnStart() override {
    trace += Name + "(";
    Left = Ticks;
    if (Does == "Throw") throw std::runtime_error("broken task");
    if (Does == "Destroy") return Owner().DestroyNow();
    if (!Does.empty()) CallByName(Tree(), std::exchange(Does, ""));
  }
  TaskStatus OnTick() override { return Left-- > 0 ? TaskStatus::Running : Result; }
  void OnEnd() override { trace += ")" + Name; }
  void OnPause(bool paused) override { trace += paused ? "<" : ">"; }

  DESCRIBED(TreeStep)
};
DESCRIBE(TreeStep) {
  type.Inherits<ActionTask>().Fields<&TreeStep::Name, &TreeStep::Ticks, &TreeStep::Result, &TreeStep::Does>();
}

// A trigger that an event sets and the task's end clears.
struct TreeFlick : ConditionalTask {
  bool Triggered = false;

  void OnInit() override { flicked.Add(Listener<&TreeFlick::OnFlick>(this)); }
  void OnFlick(int) {
    Triggered = true;
    trace += "!";
  }
  TaskStatus OnTick() override { return SucceedIf(Triggered); }
  void OnEnd() override { Triggered = false; }

  DESCRIBED(TreeFlick)
};
DESCRIBE(TreeFlick) { type.Inherits<ConditionalTask>(); }

struct TreeFields : ActionTask {
  SharedFloat Speed = 7.0f, Rate;
  SharedString Empty, Unbound, Price;
  SharedVector3 Offset;
  SharedObject Hand;
  SharedObjectList Muzzles;

  void OnStart() override { Speed.Edit() += 1; }

  DESCRIBED(TreeFields)
};
DESCRIBE(TreeFields) {
  using T = TreeFields;
  type.Inherits<ActionTask>()
      .Fields<&T::Speed, &T::Rate, &T::Empty, &T::Unbound, &T::Price, &T::Offset, &T::Hand, &T::Muzzles>();
}

class BehaviorTreeTest : public EngineTest {
 protected:
  Ref<BehaviorTree> Make(const std::string& fields) {
    const std::string address = Format("Tree{0}.prefab", ++made_);
    Sandbox::AddContent({{address, "{Children: [{Name: Arm}], Components: [{BehaviorTree: {" + fields + "}}]}"}});
    trace.clear();
    return Instantiate(Assets::Load<BehaviorTree>(address));
  }
  static std::string Task(const std::string& name, const std::string& fields = "") {
    return "{Class: TreeStep, Name: " + name + ", " + fields + "}";
  }
  static std::string Group(const std::string& kind, std::initializer_list<std::string> children) {
    std::string text = "{Class: " + kind + ", Children: [";
    for (const std::string& child : children) text += child + ",";
    return text + "]}";
  }
  // What happened since the last call and in that many frames, each of which ends with "|".
  static std::string Frames(int count) {
    for (int i = 0; i < count; ++i, trace += "|") Step();
    return std::exchange(trace, "");
  }

 private:
  int made_ = 0;
};

TEST_F(BehaviorTreeTest, ParentsCombineTheirChildrensResults) {
  const std::string good = Task("g"), bad = Task("b", "Result: Failure"), slow = Task("s", "Ticks: 1");
  const std::string neither = Task("n", "Result: Inactive");
  const struct {
    std::string Root, Trace;
    TaskStatus Result;
  } cases[] = {
      {Group("Sequence", {good, neither, slow, good}), "g()gn()ns(|)sg()g||", TaskStatus::Success},
      {Group("Sequence", {bad, good}), "b()b|||", TaskStatus::Failure},
      {Group("Selector", {bad, neither, slow, good}), "b()bn()ns(|)s||", TaskStatus::Success},
      {Group("Selector", {}), "|||", TaskStatus::Failure},
      {Group("Parallel", {slow, good}), "s(g()g|)s||", TaskStatus::Success},
      {Group("Parallel", {slow, bad}), "s(b()b)s|||", TaskStatus::Failure},
      {Group("Parallel, Goal: Any", {bad, slow}), "b()bs(|)s||", TaskStatus::Success},
      {Group("Parallel, Goal: First", {slow, good}), "s(g()g)s|||", TaskStatus::Success},
      {Group("RandomSelector, Weights: [0, 1]", {good, bad}), "b()b|||", TaskStatus::Failure},
      {"{Class: Invert, Child: " + slow + "}", "s(|)s||", TaskStatus::Failure},
      {"{Class: Force, Child: " + bad + "}", "b()b|||", TaskStatus::Success},
      {"{Class: Repeat, Count: 2, Child: " + good + "}", "g()g|g()g||", TaskStatus::Success},
      {"{Class: Repeat, Child: " + bad + "}", "b()b|b()b|b()b|", TaskStatus::Running},
      {"{Class: Repeat, Until: Failure, Child: " + bad + "}", "b()b|||", TaskStatus::Failure},
      {"{Class: Repeat, Child: {Class: Cooldown, Seconds: 0.03, Child: " + good + "}}", "g()g||g()g|",
       TaskStatus::Running},
      {Group("Sequence", {"{Class: Wait, Seconds: 0.04}", good}), "||g()g|", TaskStatus::Success},
  };
  for (const auto& [root, expected, result] : cases) {
    const auto tree = Make("Repeats: false, Root: " + root);
    EXPECT_EQ(Frames(3), expected) << root;
    EXPECT_EQ(tree->Status(), result) << root;
    tree->Owner().DestroyNow();
  }
}

TEST_F(BehaviorTreeTest, RandomSelectorFollowsItsWeights) {
  Make("Root: " + Group("RandomSelector, Weights: [3]", {Task("a"), Task("b")}));
  EXPECT_NEAR(std::ranges::count(Frames(1000), 'a') / 2, 750, 50);
}

TEST_F(BehaviorTreeTest, ATriggerAbortsTheLowerBranchOnceAndItsListenerGoesWithTheTree) {
  const auto tree =
      Make("Root: " + Group("Selector", {Group("Sequence", {"{Class: TreeFlick}", Task("roll", "Ticks: 1")}),
                                         Task("shoot", "Ticks: 99")}));
  Step();
  tree->Restart();
  EXPECT_EQ(Frames(2), "shoot()shootshoot(||");
  flicked(1);
  EXPECT_EQ(Frames(4), "!)shootroll(|)roll|shoot(||");
  tree->Owner().DestroyNow();
  Step();
  flicked(1);
  EXPECT_EQ(trace, ")shoot");
}

TEST_F(BehaviorTreeTest, ABranchTakesOverOnlyWhenAllItsConditionsHold) {
  const auto tree =
      Make("Variables: {A: false, B: true}, Root: " +
           Group("Selector",
                 {Group("Sequence", {"{Class: IsTrue, Flag: $A, Aborts: Both}",
                                     "{Class: Invert, Child: {Class: IsTrue, Flag: $B}}", Task("x", "Ticks: 99")}),
                  Task("y", "Ticks: 99")}));
  Step();
  tree->SetVariable("A", true);
  EXPECT_EQ(Frames(1), "y(|");
  tree->SetVariable("B", false);
  EXPECT_EQ(Frames(1), ")yx(|");
  tree->SetVariable("B", true);
  EXPECT_EQ(Frames(1), "|");
  tree->SetVariable("A", false);
  EXPECT_EQ(Frames(1), ")xy(|");
}

TEST_F(BehaviorTreeTest, ABranchThatFailedByItsActionOrByChanceAbortsNothing) {
  Make("Root: " + Group("Selector", {Group("Sequence", {"{Class: IsTrue, Flag: true}", Task("x", "Result: Failure")}),
                                     "{Class: Chance, Probability: 0.01}", Task("y", "Ticks: 9999")}));
  EXPECT_EQ(Frames(1000), "x()xy(" + std::string(1000, '|'));
}

TEST_F(BehaviorTreeTest, PausingKeepsTheRunningTaskAndDisablingEndsIt) {
  const auto tree = Make("Root: " + Task("a", "Ticks: 1"));
  Step();
  tree->Pause();
  tree->Pause();
  EXPECT_EQ(Frames(2), "a(<||");
  tree->Play();
  EXPECT_EQ(Frames(2), ">)a|a(|");
  EXPECT_EQ(static_cast<TreeStep&>(*tree->Root).Inits, 1);
  tree->SetEnabled(false);
  tree->SetEnabled(true);
  EXPECT_EQ(Frames(1), ")aa(|");
  EXPECT_EQ(static_cast<TreeStep&>(*tree->Root).Inits, 2);
}

TEST_F(BehaviorTreeTest, ItCanBeHeldBackAfterItsObjectWasActivated) {
  const auto tree = Make("Root: " + Task("a"));
  tree->StartWhenEnabled = false;
  EXPECT_EQ(Frames(2), "||");
  tree->Play();
  EXPECT_EQ(Frames(1), "a()a|");
}

TEST_F(BehaviorTreeTest, ATaskMayStopItsOwnTreeOrThrow) {
  const std::pair<std::string, std::string> cases[] = {{"Restart", "a()ab()b|a()ab()bc()c|"},
                                                       {"Stop", "a()ab()b||"},
                                                       {"Pause", "a()ab(<||"},
                                                       {"Destroy", "a()ab()b||"},
                                                       {"Throw", "a()ab()b|a()ab()b|"}};
  for (const auto& [does, expected] : cases) {
    const auto tree = Make("Root: " + Group("Sequence", {Task("a"), Task("b", "Does: " + does), Task("c")}));
    EXPECT_EQ(Frames(2), expected) << does;
    if (tree) tree->Owner().DestroyNow();
  }
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr("broken task"), HasSubstr("broken task")));
}

TEST_F(BehaviorTreeTest, FieldsAreBoundToVariablesOrConstantsOrNothing) {
  const auto tree = Make(R"(Variables: {Speed: 2, Guns: [{SceneObject: ./Arm}], RollTime: 1},
      Root: {Class: TreeFields, Speed: $Speed, Empty: "", Price: "$5", Offset: [1, 2, 3], Hand: ./Arm, Muzzles: $Guns})");
  Step();
  const auto& task = static_cast<TreeFields&>(*tree->Root);
  const Ref<SceneObject> arm = tree->GetTransform().GetChild(0).Owner();
  EXPECT_EQ(tree->GetVariable("Speed").As<float>(), 3);
  EXPECT_EQ(tree->Get<float>("RollTime"), 1);
  EXPECT_EQ(task.Rate.ValueOr(4), 4);
  EXPECT_TRUE(task.Empty.IsBound());
  EXPECT_FALSE(task.Unbound.IsBound());
  EXPECT_EQ(*task.Price, "$5");
  EXPECT_EQ(*task.Offset, Vector3(1, 2, 3));
  EXPECT_EQ(*task.Hand, arm);
  EXPECT_THAT(*task.Muzzles, ElementsAre(arm));

  tree->SetVariable("Speed", 9);
  tree->SetVariable("Speed", "fast");
  tree->SetVariable("Sped", 1);
  EXPECT_EQ(*task.Speed, 9);
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr("cannot hold fast"), HasSubstr("no variable Sped")));
}

TEST_F(BehaviorTreeTest, MistakenBindingsAreReported) {
  Make("Variables: {A: 1}, Root: {Class: TreeFields, Speed: $A, Rate: $B, Empty: $A}");
  Step();
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr("no variable B"), HasSubstr("variable A is a")));
}

TEST_F(BehaviorTreeTest, EachUserOfAnAssetHasItsOwnTasksAndVariables) {
  Sandbox::AddContent(
      {{"Brain.asset", "{Class: BehaviorTreeAsset, Variables: {Speed: 1}, Root: {Class: TreeFields, Speed: $Speed}}"}});
  const auto plain = Make("Source: Brain.asset"), fast = Make("Source: Brain.asset, Variables: {Speed: 10}");
  Step(2);
  EXPECT_EQ(plain->Get<float>("Speed"), 3);
  EXPECT_EQ(fast->Get<float>("Speed"), 12);
}

TEST_F(BehaviorTreeTest, ABranchThatFailedBehindItsConditionalGetsItsNextTurn) {
  Make("Root: " + Group("Selector", {Group("Sequence", {"{Class: TreeFlick}", Task("roll", "Result: Failure")}),
                                     Task("shoot", "Ticks: 99")}));
  Frames(1);
  for (int flick = 0; flick < 2; ++flick) {
    flicked(0);
    EXPECT_EQ(Frames(3), "!)shootroll()rollshoot(|||") << flick;
  }
}

}  // namespace TreeTesting
