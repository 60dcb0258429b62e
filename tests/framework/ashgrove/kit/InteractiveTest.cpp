/*
 * Drives components that react to their surroundings: a receiver that picks among trigger objects
 * in range, a group of ray detectors, a follower, and an agent on a closed route. Listeners write
 * what they are told to Heard, so a test can check order and silence as well as content. Objects
 * are moved by hand, and the Steps that follow give the components time to notice.
 */
#include "KitTest.h"
#include "engine/lua/Lua.h"
#include "engine/scene/Scenes.h"
#include "framework/ashgrove/interactive/InteractiveReceiver.h"
#include "framework/ashgrove/interactive/ObjectFollower.h"
#include "framework/ashgrove/interactive/RaycastGroupManager.h"
#include "framework/ashgrove/wander/WanderAgent.h"

using namespace engine;
using namespace Ashgrove::Interactive;
using namespace Ashgrove::AI;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::ThrowsMessage;

namespace {

using InteractiveTest = KitTest;

TEST_F(InteractiveTest, AnInteractiveObjectNeedsNothingButTriggers) {
  // The first case has no collider at all, the second a solid box beside its trigger. Both leave
  // the object disabled.
  for (const std::string colliders : {"", "BoxCollider, SphereCollider: {IsTrigger: true}, "}) {
    EXPECT_FALSE(Make<InteractiveObject>("Components: [" + colliders + "InteractiveObject]")->Enabled());
    EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr("Interactive object must contain at least one trigger.")));
  }
}

TEST_F(InteractiveTest, AReceiverActsOnTheNearestInRange) {
  const auto receiver = Make<InteractiveReceiver>(
      "{Components: [BoxCollider, SphereCollider], Children: [{Components: [InteractiveReceiver]}]}");
  // A later receiver does not replace Current.
  Make("{Position: [50, 0, 0], Components: [InteractiveReceiver]}");
  EXPECT_EQ(InteractiveReceiver::Current, receiver);
  receiver->onInteractiveObjectDetect.Add([&](auto found) { Heard.push_back("+" + found->GetSceneObject()->Name()); });
  receiver->onInteractiveObjectLeave.Add([&](auto lost) { Heard.push_back("-" + lost->GetSceneObject()->Name()); });
  const auto place = [&](std::string name, float x) {
    const auto made = Make<InteractiveObject>("Components: [BoxCollider: {IsTrigger: true}, InteractiveObject]");
    made->Owner().SetName(name);
    made->GetTransform().SetPosition({x, 0, 0});
    made->onInteract.Add([this, name] { Heard.push_back(name); });
    return made;
  };
  const auto door = place("Door", 0.8f), lever = place("Lever", -0.3f);
  Step(2);
  // Lever is 0.3 away and Door 0.8, so Lever is chosen.
  receiver->Interact();
  // This raises no leave event, and the next Interact goes to Door without a Step in between.
  lever->Owner().DestroyNow();
  receiver->Interact();
  door->GetTransform().SetPosition({9, 0, 0});
  Step(2);
  receiver->Interact();
  EXPECT_THAT(Heard, ElementsAre("+Door", "+Lever", "Lever", "Door", "-Door"));
}

TEST_F(InteractiveTest, DetectorsReportOnlyChanges) {
  const Ref<SceneObject> wall = Make("{Position: [0, 0, 3], Components: [BoxCollider]}");
  Make("{Position: [-3, 0, 0], Components: [BoxCollider]}");
  const auto group = Make<RaycastGroupManager>(R"(
Components: [RaycastGroupManager]
Children: [{Name: Left, Components: [RaycastDetector: {Distance: 5, Direction: XReverse, Active: true}]}])");
  group->onRayHit.Add(
      [&](const std::string& name, const RaycastHit& hit) { Heard.push_back(name + ToString(hit.Distance)); });
  // Made3 is the group, the third object made in this test. The wall's near face is at z = 2.5,
  // within the ray's length of 5.
  Lua::Run(R"(Types.Scenes.Find("Made3"):GetComponent("RaycastGroupManager"):AddDetector("Ahead", 5))", "rays");
  Step(3);
  EXPECT_FLOAT_EQ((*group)["Left"].Distance, 2.5f);
  wall->DestroyNow();
  Step(3);
  // Three Steps bring one report for each change, and a lost hit is reported with distance 0.
  EXPECT_THAT(Heard, ElementsAre("Ahead2.5", "Ahead0"));

  EXPECT_THAT([&] { group->AddDetector("Left", 1); },
              ThrowsMessage<std::runtime_error>("Detector Left already existed."));
  group->RemoveDetector("Left");
  EXPECT_THAT([&] { group->CheckDetector("Left"); }, ThrowsMessage<std::runtime_error>("Detector Left not found"));
  // Only the component is gone, as the object Left can still be found.
  EXPECT_FALSE(Scenes::Find("Left")->GetComponent<RaycastDetector>());
}

TEST_F(InteractiveTest, AFollowerStaysWhereItLostItsTarget) {
  const auto follower = Make<ObjectFollower>("Components: [ObjectFollower: {offset: [0, 2, 0]}]");
  follower->target = Make<Transform>("Position: [1, 1, 1]");
  Step();
  follower->target->Owner().DestroyNow();
  Step();
  // The target's (1, 1, 1) plus the offset (0, 2, 0), kept after the target is destroyed.
  EXPECT_THAT(follower->GetTransform().Position(), IsNear({1, 3, 1}));
}

class WanderAgentTest : public KitTest {
 protected:
  WanderAgentTest() {
    Agent->onReachTurnPoint.Add([this] { Heard.push_back("turn"); });
    Agent->onReturnRoute.Add([this] { Heard.push_back("back"); });
  }

  // Puts the agent on its target instead of letting it walk there. Without a target, value()
  // throws.
  void Arrive() {
    Agent->GetTransform().SetPosition(Agent->Target.value());
    Step();
  }

  // With the offset added the corners are (10, 0, 0), (14, 0, 0), (14, 0, 4) and (10, 0, 4), and
  // the last joins up with the first. The member is initialised before the constructor's body,
  // which adds listeners to it.
  Ref<WanderAgent> Agent = Make<WanderAgent>(
      "Components: [WanderAgent: {relativeOffset: [10, 0, 0], points: [[0, 0, 0], [4, 0, 0], [4, 0, 4], [0, 0, 4]]}]");
};

TEST_F(WanderAgentTest, ReturnsToTheNearestSegmentAndGoesOnFromThere) {
  Agent->GetTransform().SetPosition({8, 0, 1});
  // The nearest segment is the closing one, from (10, 0, 4) to (10, 0, 0), so the next point is
  // that segment's end.
  EXPECT_THAT(Agent->ReturnToRoute().value(), IsNear({10, 0, 1}));
  Arrive();
  EXPECT_FALSE(Agent->ReturnToRoute());
  Agent->MoveToNextPoint();
  EXPECT_THAT(*Agent->Target, IsNear({10, 0, 0}));
  Arrive();
  Step(2);
  EXPECT_THAT(Heard, ElementsAre("back", "turn"));
  EXPECT_EQ(Agent->State, WanderState::Stopped);
}

TEST_F(WanderAgentTest, OnTheRouteAlreadyItKeepsItsNextPoint) {
  Agent->GetTransform().SetPosition({12, 0, 4.05f});
  // Being 0.05 off counts as on the route, so the next point stays the first corner and does not
  // become (10, 0, 4).
  EXPECT_THAT(Agent->ReturnToRoute().value(), IsNear({12, 0, 4}));
  EXPECT_THAT(Agent->NextPoint(), IsNear({10, 0, 0}));
}

TEST_F(WanderAgentTest, ATargetOffTheRouteStopsItInSilence) {
  Agent->MoveToNextPoint();
  // Replaces the route's target, so arriving there stops the agent but raises neither event.
  Agent->Target = Vector3{1, 2, 3};
  Arrive();
  EXPECT_EQ(Agent->State, WanderState::Stopped);
  Agent->Reset();
  Agent->State = WanderState::Running;
  Step();
  EXPECT_THAT(Heard, IsEmpty());
}

}  // namespace
