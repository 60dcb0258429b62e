#include "../Staging.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/navigation/NavAgent.h"
#include "engine/navigation/NavMesh.h"
#include "engine/navigation/NavMeshData.h"
#include "framework/game/motion/ClipOperations.h"
#include "framework/game/motion/NavOperations.h"

using namespace engine;
using namespace ExtensionMethods;

class ClipOperations : public GameTest {
 protected:
  Ref<ClipPlayer> Player =
      Staged("Components: [ClipPlayer: {Clips: [{Name: Run, Duration: 1, Wrap: Loop}, {Name: Hit, Duration: 2}]}]")
          ->GetComponent<ClipPlayer>();
};

TEST_F(ClipOperations, APausedClipGoesOnWhereItStood) {
  EXPECT_FALSE(Pause(Player));
  PlayAnimationWithTime(Player, "Run", 0.5f);
  Advance(0.62f);
  EXPECT_EQ(GetAnimationCurrentFrame(Player), 7);
  const auto paused = Pause(Player);
  EXPECT_EQ(GetAnimationCurrentFrame(Player), -1);
  ResumePlay(Player, "Run", 9, paused, 0);
  EXPECT_EQ(GetAnimationCurrentFrame(Player), 7);
  EXPECT_EQ(Player->State("Run")->Speed(), 2);
  ResumePlay(Player, "Hit", 3, paused, 0);
  Step();
  EXPECT_EQ(GetCurrentPlayingAnimationName(Player), "Hit");
  EXPECT_EQ(Player->State("Hit")->Speed(), 3);
}

TEST_F(ClipOperations, ACountedClipRestartsWithEachTickUntilItsPlayerIsGone) {
  int starts = 0, ends = 0;
  PlayAnimationWithCount(
      Player, "Hit", 4, 0.5f, [&] { ++ends; }, [&] { ++starts; });
  Advance(1.2f);
  EXPECT_EQ(std::pair(starts, ends), std::pair(3, 2));
  EXPECT_NEAR(Player->State("Hit")->Time(), 0.8f, 0.1f);
  Player->Owner().Destroy();
  Advance(2);
  EXPECT_EQ(std::pair(starts, ends), std::pair(3, 3));
}

TEST_F(ClipOperations, AnUnknownClipIsAWarningAndChangesNothing) {
  EXPECT_EQ(PlayAnimationToTime(Player, "Hit"), 2);
  EXPECT_EQ(PlayAnimationToTime(Player, "Fly"), 0);
  EXPECT_THAT(Logged.TakeWarnings(), testing::ElementsAre("！！动画组件中未找到该动画名称！！ ::Fly"));
  EXPECT_TRUE(Player->IsPlaying("Hit"));
}

class NavOperations : public GameTest {
 protected:
  NavOperations() {
    Staged("{Position: [0, -0.5, 0], Scale: [20, 1, 20], Components: [BoxCollider, NavSourceMarker]}");
    NavMesh::Add(ground_);
    ground_->Build(NavSourceMarker::Collect(), {{}, {30, 10, 30}});
  }
  ~NavOperations() override { ground_->Destroy(); }

 private:
  Ref<NavMeshData> ground_ = New<NavMeshData>();
};

TEST_F(NavOperations, PlacesAreTestedAndDrawnOnTheMesh) {
  EXPECT_TRUE(IsPointOnNavMesh({1, 50, 1}));
  EXPECT_FALSE(IsPointOnNavMesh({11, 0, 0}));
  EXPECT_TRUE(IsPointCircleOnNavMesh({11, 0, 0}, 2.5f));
  EXPECT_FALSE(IsPointCircleOnNavMesh({0, 0, 0}, 3));
  EXPECT_TRUE(IsPointOnNavMesh(GetNavMeshRandomPos()));

  Vector3 place;
  ASSERT_TRUE(RandomPoint({}, 3, place));
  EXPECT_NEAR(place.Magnitude(), 3, 0.3f);
  EXPECT_FALSE(RandomPoint({50, 0, 0}, 3, place));
  EXPECT_EQ(place, Vector3::Zero);
}

TEST_F(NavOperations, OnlyAStoppedAgentTakesANewDestination) {
  const auto agent = Staged("Components: [NavAgent]")->GetComponent<NavAgent>();
  StopAgent(agent);
  StartAgent(agent, {4, 0, 0});
  StartAgent(agent, {-4, 0, 0});
  EXPECT_NEAR(agent->Destination().x, 4, 0.1f);
}
