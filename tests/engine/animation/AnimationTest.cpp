#include "engine/animation/ClipPlayer.h"
#include "engine/animation/animator/Animator.h"
#include "engine/animation/skeleton/SkeletonPlayer.h"
#include "engine/assets/Assets.h"
#include "engine/base/math/Color.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Instantiate.h"
#include "support/EngineTest.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::SizeIs;

struct AnimationProbe : Component {
  Color Tint = Color::White;
  int Count = 0;
  std::vector<int> Marks;

  void Mark(int number) { Marks.push_back(number); }

  DESCRIBED(AnimationProbe)
};

DESCRIBE(AnimationProbe) {
  type.Inherits<Component>().Fields<&AnimationProbe::Tint, &AnimationProbe::Count>().Methods<&AnimationProbe::Mark>();
}

namespace {

class AnimationTest : public EngineTest {
 protected:
  AnimationTest() {
    Sandbox::AddContent({
        {"Slide.anim.asset", R"(
Class: AnimationClip
Tracks: [[Arm, Position.x, {Keys: [[0, 0, 10, 10], [1, 10, 10, 10]]}], [Missing, Scale, {Keys: [[0, 2]]}]]
Events: [[0, Mark, 0], [1, Mark, 2], [0.5, Mark, 1]])"},
        {"Hold.anim.asset", R"(
Class: AnimationClip
Wrap: Loop
Tracks: [[Arm, Position.x, {Keys: [[1, 20]]}], [Arm, Rotation.y, {Keys: [[0, 350]]}]])"},
        {"Robot.prefab", R"(
Components: [AnimationProbe, ClipPlayer: {Clips: [Slide.anim, Hold.anim]}]
Children: [{Name: Arm, Position: [0, 3, 0], Rotation: [0, 30, 0]}])"},
        {"Rig.prefab", "Children: [{Name: Arm}]"},
    });
    Robot = Instantiate(Assets::Load<SceneObject>("Robot.prefab"));
    Player = Robot->GetComponent<ClipPlayer>();
    Probe = Robot->GetComponent<AnimationProbe>();
    Arm = Robot->GetTransform().Find("Arm");
  }

  template <class T>
  static Ref<T> Written(std::string text) {
    Sandbox::AddContent({{"Written.asset", std::move(text)}});
    return Assets::Load<T>("Written.asset");
  }

  float X() const { return Arm->LocalPosition().x; }

  Ref<SceneObject> Robot;
  Ref<ClipPlayer> Player;
  Ref<AnimationProbe> Probe;
  Ref<Transform> Arm;
};

TEST_F(AnimationTest, WrapModesAndTheirEvents) {
  const struct {
    WrapMode Wrap;
    float Start, Speed, X;
    bool Plays;
    std::vector<int> Marks;
  } after1600ms[] = {{WrapMode::Once, 0, 1, 10, false, {0, 1, 2}},
                     {WrapMode::Once, 1, -1, 0, false, {2, 1, 0}},
                     {WrapMode::ClampForever, 0.6f, 2, 10, true, {2}},
                     {WrapMode::Loop, 0, 1, 6, true, {0, 1, 0, 2, 1}},
                     {WrapMode::PingPong, 0, 1, 4, true, {0, 1, 2, 1}}};
  for (const auto& expected : after1600ms) {
    SCOPED_TRACE(ToString(expected.Wrap));
    Player->Stop();
    const Shared<ClipState> state = Player->State("Slide");
    state->Wrap = expected.Wrap;
    state->SetSpeed(expected.Speed);
    state->SetTime(expected.Start);
    Player->Play("Slide");
    Step(80);
    EXPECT_THAT(Arm->LocalPosition(), IsNear({expected.X, 3, 0}));
    EXPECT_EQ(Player->IsPlaying(), expected.Plays);
    EXPECT_THAT(std::exchange(Probe->Marks, {}), testing::UnorderedElementsAreArray(expected.Marks));
  }
}

TEST_F(AnimationTest, ACrossFadeEndsOnTimeThoughAskedForEveryFrame) {
  Player->Play("Slide");
  Step(20);
  for (int frame = 1; frame <= 10; ++frame) {
    Player->CrossFade("Hold", 0.2f);
    Step();
    if (frame != 5) continue;
    EXPECT_NEAR(X(), 12.5f, 1e-3);
    EXPECT_NEAR(Arm->LocalEulerAngles().y, 10, 0.01);
  }
  EXPECT_EQ(X(), 20);
  EXPECT_FALSE(Player->IsPlaying("Slide"));
  EXPECT_EQ(Player->State("Slide")->Time(), 0);
}

TEST_F(AnimationTest, AHigherLayerCoversByItsWeight) {
  Player->State("Hold")->Layer = 1;
  Player->Blend("Hold", 0.25f, 0);
  Player->Play("Slide");
  Step(20);
  EXPECT_NEAR(X(), 8, 1e-3);
  Player->Play("Slide", PlayMode::StopAll);
  Step(5);
  EXPECT_NEAR(X(), 5, 1e-3);
}

TEST_F(AnimationTest, AQueuedClipWaitsForTheEndOfTheLap) {
  Player->Play("Hold");
  Player->PlayQueued("Slide");
  Player->CrossFadeQueued("Hold", 0.21f);
  Step(49);
  EXPECT_FALSE(Player->IsPlaying("Slide"));
  Step(40);
  EXPECT_FALSE(Player->IsPlaying("Hold"));
  Step(20);
  EXPECT_EQ(X(), 20);
  EXPECT_THAT(Probe->Marks, ElementsAre(0, 1, 2));
}

TEST_F(AnimationTest, TimeSetByHandShowsInAPause) {
  Time::SetScale(0);
  Player->Play("Slide");
  Player->State("Slide")->SetNormalizedTime(0.7f);
  Step();
  EXPECT_NEAR(X(), 7, 1e-4);
}

TEST_F(AnimationTest, ClipsMoveDescribedMembersAndBadTracksAreLeftOut) {
  Player->AddClip(Written<AnimationClip>(R"(
Class: AnimationClip
Tracks:
  - {Property: AnimationProbe.Tint.a, Curve: {Keys: [[0, 0.25]]}}
  - {Property: AnimationProbe.Count, Curve: {Keys: [[0, 2.6]]}}
  - {Property: AnimationProbe.Enabled, Curve: {Keys: [[0, 0]]}}
  - {Path: Arm, Property: Active, Curve: {Keys: [[0, 0]]}}
  - {Property: AnimationProbe.Tint.w, Curve: {Keys: [[0, 0]]}})"),
                  "Slide");
  EXPECT_FALSE(Player->Play("Fly"));
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr("Tint.w"), HasSubstr("Fly")));
  EXPECT_THAT(Player->States(), SizeIs(2));
  Player->Play("Slide");
  Step();
  EXPECT_EQ(Probe->Tint, Color::White.WithAlpha(0.25f));
  EXPECT_EQ(Probe->Count, 3);
  EXPECT_FALSE(Probe->Enabled());
  EXPECT_FALSE(Arm->Owner().ActiveSelf());
}

TEST_F(AnimationTest, AnExchangedBoneIsFoundAtTheNextStart) {
  Player->Play("Hold");
  Step();
  Arm->Owner().DestroyNow();
  Step();
  Arm = SceneObject::Create("Arm", Robot->GetTransform())->GetTransform();
  Player->Stop();
  Player->Play("Hold");
  Step();
  EXPECT_EQ(X(), 20);
}

TEST_F(AnimationTest, TheAnimatorFollowsItsParameters) {
  const Ref<Animator> animator = Robot->AddComponent<Animator>();
  animator->SetGraph(Written<AnimatorGraph>(R"(
Class: AnimatorGraph
Parameters: [[Hp, Float, 100], [Hit, Trigger]]
States: [[Idle], [Flinch, Slide.anim, 2], [Broken, Hold.anim]]
Transitions:
  - {To: Broken, When: [[Hp, Less, 1]], Fade: 0.2}
  - {From: Idle, To: Flinch, When: [[Hit]]}
  - {From: Flinch, To: Idle, ExitTime: 1}
  - {To: Nowhere})"));
  animator->SetBool("Hp", true);
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr("Nowhere"), HasSubstr("Hp")));

  animator->SetTrigger("Hit");
  Step(25);
  EXPECT_EQ(animator->StateName(), "Flinch");
  Step(5);
  EXPECT_EQ(animator->StateName(), "Idle");
  animator->SetFloat("Hp", 0);
  Step(5);
  EXPECT_NEAR(X(), 15, 1e-3);
  Step(5);
  EXPECT_EQ(X(), 20);
}

TEST_F(AnimationTest, ASkeletonReportsEachCompletionOnce) {
  const Ref<SkeletonPlayer> skeleton = SceneObject::Create("Plot")->AddComponent<SkeletonPlayer>();
  skeleton->SetData(Written<SkeletonData>(R"(
Class: SkeletonData
Rig: Rig.prefab
Animations: [Hold.anim, {Name: Bow, Tracks: [[Arm, Position.y, {Keys: [[0, 0], [9, 4]]}]]}])"));
  EXPECT_THAT(skeleton->Data()->AnimationNames(), ElementsAre("Hold", "Bow"));
  skeleton->StartingAnimation = "Hold";
  skeleton->StartingLoop = true;
  std::vector<std::string> completed;
  skeleton->Completed.Add([&](int, const std::string& name) { completed.push_back(name); });
  Step(100);

  skeleton->SetAnimation(0, "Bow", false);
  Step();
  skeleton->GetCurrent(0)->SetTime(9);
  Step(5);
  EXPECT_THAT(completed, ElementsAre("Hold", "Hold", "Bow"));
  EXPECT_EQ(skeleton->GetTransform().Find("Rig/Arm")->LocalPosition().y, 4);

  const Ref<SkeletonPlayer> copy = Instantiate(skeleton);
  Step();
  EXPECT_EQ(copy->GetTransform().ChildCount(), 1);
}

}  // namespace
