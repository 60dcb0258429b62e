/*
 * Runs particle systems through the game loop and checks their counts, positions, stop and hit
 * reports, and drawn size. Systems are made from prefab text, moved on by Step, Advance or
 * Simulate, and then read through Particles or Draw. ParticleWitness sits on the same object as a
 * system, on its parent or on a collider, and records the callbacks that reach it. The expected
 * numbers rest on a step of 0.02 seconds and on the component's defaults wherever the text sets no
 * value.
 */
#include "engine/effects/ParticleSystem.h"

#include "EffectsTest.h"
#include "engine/base/types/Describe.h"
#include "engine/physics/colliders/BoxCollider.h"
#include "engine/scene/loop/Loop.h"

namespace ParticleTesting {

using namespace engine;
using testing::ElementsAre;

// Described below so that prefab text can name it and set StopsAtWake; the recorded results are
// left out of the description.
struct ParticleWitness : Component {
  bool StopsAtWake = false;
  int Stops = 0;
  std::vector<std::string> Hits;

  void OnWake() override {
    if (StopsAtWake) GetComponentInChildren<ParticleSystem>()->Stop();
  }
  void OnParticlesStopped() override { ++Stops; }
  void OnParticleCollision(SceneObject& other) override { Hits.push_back(other.Name()); }

  DESCRIBED(ParticleWitness)
};
DESCRIBE(ParticleWitness) { type.Inherits<Component>().Fields<&ParticleWitness::StopsAtWake>(); }

using ParticleSystemTest = EffectsTest;

// Emits one particle at time 0 and ends after 0.1 seconds. With an angle of 0 the particle flies
// straight forward. The trailing comma lets a test append further fields.
const std::string OneShot = "Duration: 0.1, Loop: false, Rate: 0, Bursts: [[0, 1]], Shape: {Angle: 0}, ";

TEST_F(ParticleSystemTest, EmissionFollowsRateBurstsDelayAndLimit) {
  // Prewarm adds a whole duration beforehand: 2 * 30 + 30 = 90. The bursts repeat with the loop of
  // 0.3 seconds: those of 10 fall at 0, 0.3, 0.6 and 0.9, the single ones at 0.2, 0.5 and 0.8,
  // which makes 40 + 3 = 43. A delay of 0.8 leaves 0.2 * 30 = 6.
  const std::pair<std::string, int> afterOneSecond[] = {
      {"Rate: 30", 30},
      {"Rate: 30, StartLifetime: 0.5", 15},
      {"Rate: 30, Duration: 0.5, Loop: false", 15},
      {"Rate: 30, StartDelay: 0.8", 6},
      {"Rate: 30, Duration: 2, Prewarm: true", 90},
      {"Rate: 1e30, MaxParticles: 7", 7},
      {"Rate: 0, Duration: 0.3, Bursts: [[0, 10], [0.2, 1]]", 43},
      {"Rate: 0, Duration: 0, Loop: false, Bursts: [[0, 10]]", 10},
      {"PlayOnEnable: false", 0},
  };
  for (const auto& [fields, count] : afterOneSecond) {
    // Unless a case sets its own lifetime, particles live for 9 seconds, so none dies before the
    // count and the count equals what was emitted.
    const auto system =
        Make<ParticleSystem>(fields.find("Lifetime") == fields.npos ? "StartLifetime: 9, " + fields : fields);
    Advance(1);
    EXPECT_EQ(system->ParticleCount(), count) << fields;
  }
}

TEST_F(ParticleSystemTest, ASeedGivesTheSameParticlesAtAnyFrameRateAndLeavesTheGamesChanceAlone) {
  // Any draw from the game's random source now throws, so a seeded system must use a source of its
  // own.
  Random::Replace([]() -> double { throw std::logic_error("drawn from"); });
  const auto run = [&](int frames) {
    const auto system = Make<ParticleSystem>("Seed: 5, StartSpeed: [1, 5], StartLifetime: 2, Acceleration: [0, -9, 0]");
    // Both runs cover 0.95 seconds. Nine particles fit ten a second, and stopping halfway between
    // two emissions keeps rounding from changing the count.
    for (int i = 0; i < frames; ++i) Loop::Step(0.95f / frames);
    return std::vector(system->Particles().begin(), system->Particles().end());
  };
  const auto slow = run(3), fast = run(200);
  ASSERT_EQ(slow.size(), 9u);
  ASSERT_EQ(fast.size(), 9u);
  for (size_t i = 0; i < slow.size(); ++i) EXPECT_THAT(slow[i].Position, IsNear(fast[i].Position, 1e-3f));
  // The seed must still give different particles within one run.
  EXPECT_NE(slow[0].Velocity.x, slow[1].Velocity.x);
}

TEST_F(ParticleSystemTest, ParticlesInTheWorldAreStrewnAlongTheWay) {
  const auto system = Make<ParticleSystem>("Space: World, Rate: 200, StartSpeed: 0");
  system->GetTransform().SetPosition({10, 0, 0});
  Step();
  system->GetTransform().SetPosition({14, 0, 0});
  Step();
  // At 200 a second a step of 0.02 emits four particles. The first four all appear at 10, with no
  // smear from the origin where the object was made; the next four are spread over the way from 10
  // to 14.
  const float places[] = {10, 10, 10, 10, 11, 12, 13, 14};
  ASSERT_EQ(system->ParticleCount(), 8);
  for (int i = 0; i < 8; ++i) EXPECT_NEAR(system->Particles()[i].Position.x, places[i], 1e-3f);
}

TEST_F(ParticleSystemTest, TheStopIsReportedOnceWhenAllBelowHaveEnded) {
  const auto system = Make<ParticleSystem>(OneShot + "StopAction: Notify",
                                           "Children: [{Components: [{ParticleSystem: {" + OneShot + "}}]}]");
  const auto witness = system->Owner().AddComponent<ParticleWitness>();
  // The parent's particle is gone well before 0.5 seconds while the child's lives on, so the
  // parent has stopped but the report must wait for the child.
  system->StartLifetime = 0.2f;
  Advance(0.5f);
  EXPECT_TRUE(system->IsStopped());
  EXPECT_EQ(witness->Stops, 0);
  Advance(1);
  EXPECT_EQ(witness->Stops, 1);

  // Playing again before the next step withdraws a stop that was not yet reported, and switching
  // the object off and on is no stop either, so the count stays at 1.
  system->Play();
  Step();
  system->StopAndClear();
  system->Play();
  Step();
  system->Owner().SetActive(false);
  system->Owner().SetActive(true);
  Step();
  EXPECT_EQ(witness->Stops, 1);
  system->StopAndClear();
  Step(2);
  EXPECT_EQ(witness->Stops, 2);
}

TEST_F(ParticleSystemTest, StoppedParticlesLiveOn) {
  const auto system = Make<ParticleSystem>("");
  Advance(0.5f);
  // Stopping ends the emission and leaves the five particles to live out their time. The system
  // counts as playing until the last of them has died.
  system->Stop();
  Advance(0.5f);
  EXPECT_TRUE(system->IsPlaying());
  EXPECT_EQ(system->ParticleCount(), 5);
  Advance(0.6f);
  EXPECT_TRUE(system->IsStopped());
}

TEST_F(ParticleSystemTest, AStopWhileItsObjectWakesHolds) {
  // The parent wakes and stops the child, which would otherwise start by itself; being enabled
  // afterwards must not undo that.
  const auto witness = Make<ParticleWitness>("StopsAtWake: true", "Children: [{Components: [ParticleSystem]}]");
  EXPECT_TRUE(witness->GetComponentInChildren<ParticleSystem>()->IsStopped());
}

TEST_F(ParticleSystemTest, ItCanBeMovedOnByHandWhileTheGameStandsStill) {
  const auto system = Make<ParticleSystem>(OneShot);
  // With a scale of 0 the steps add no time, so the particle's age comes from Simulate alone: 5 *
  // 0.1 = 0.5 seconds. Play between the calls must neither restart the system nor repeat its
  // burst.
  Time::SetScale(0);
  for (int i = 0; i < 5; ++i) {
    system->Simulate(0.1f, Descendants::Skip);
    system->Play();
    Step();
  }
  ASSERT_EQ(system->ParticleCount(), 1);
  EXPECT_THAT(system->Particles()[0].Position, IsNear({0, 0, 0.5f}));
}

TEST_F(ParticleSystemTest, BadSettingsAreRefused) {
  EXPECT_TRUE(Make<ParticleSystem>("StartLifetime: -1")->IsStopped());
  Make<ParticleSystem>("")->Simulate(NAN);
  EXPECT_EQ(Logged.TakeErrors().size(), 2u);
}

TEST_F(ParticleSystemTest, HitsAreReportedToBothObjectsOnceAFrame) {
  const auto wall = Make<BoxCollider>("", "Position: [0, 0, 3]"), zone = Make<BoxCollider>("", "Position: [0, 0, 1]");
  wall->Owner().SetName("Wall");
  // Particles pass through a trigger without a report, which is why the zone appears in no list of
  // hits.
  zone->SetTrigger(true);
  const auto wallsWitness = wall->Owner().AddComponent<ParticleWitness>();
  for (const bool bounces : {false, true}) {
    const auto system =
        Make<ParticleSystem>(OneShot + "StartSpeed: 5, Collision: {Layers: Default}", "Scale: [2, 2, 2]");
    // Three particles hit the wall together and yet make one report, as hits are gathered by
    // object within a frame.
    system->Bursts[0].Count = 3;
    if (bounces) system->Collision.Bounce = 0.5f;
    system->Owner().SetName("Flame");
    const auto witness = system->Owner().AddComponent<ParticleWitness>();
    Advance(0.4f);
    EXPECT_THAT(witness->Hits, ElementsAre("Wall"));
    // Without a bounce the particles end at the wall, and the loop below has nothing to check.
    // With one they come back at half their speed of 5.
    ASSERT_EQ(system->ParticleCount(), bounces ? 3 : 0);
    for (const Particle& particle : system->Particles()) EXPECT_THAT(particle.Velocity, IsNear({0, 0, -2.5f}, 1e-2f));
  }
  EXPECT_THAT(wallsWitness->Hits, ElementsAre("Flame", "Flame"));
}

TEST_F(ParticleSystemTest, EachLookHasItsSizeAndColour) {
  const std::string fields = OneShot +
                             "StartSizeByAxis: [4, 1, 6], SizeOverLifeX: {Keys: [[0, 0, 1, 1], [1, 1, 1, 1]]}, " +
                             "ColorOverLife: [[0, white], [1, '#FFFFFF00']], StreakSeconds: 1, ";
  // At half of its life the x size is 4 * 0.5 = 2, and the scale doubles it to 4, while y gives 1
  // * 2 = 2. A rotation of 90 degrees swaps the two. The flat look lies on the ground and follows
  // the object's turn, so its z size of 6 * 2 = 12 runs along x.
  const std::pair<std::string, Vector3> cases[] = {{"Look: Billboard", {4, 2, 0}},
                                                   {"Look: Billboard, StartRotation: 90, Space: World", {2, 4, 0}},
                                                   {"Look: Flat", {12, 0, 4}},
                                                   {"Look: Streak", {4, 4, 0}}};
  for (const auto& [look, size] : cases) {
    const auto system = Make<ParticleSystem>(fields + look, "Scale: [2, 2, 2], Rotation: [0, 90, 0]");
    Advance(0.5f);
    const Picture picture = Draw(*system);
    EXPECT_THAT(picture.Extent().Size, IsNear(size, 1e-3f)) << look;
    EXPECT_NEAR(picture.Vertices[0].Tint.a, 0.5f, 1e-3f);
  }
  const auto system = Make<ParticleSystem>(fields + "Look: Mesh, Mesh: {Pieces: [{Shape: Box}]}");
  Advance(0.5f);
  // The corner (1, 1, 1) is scaled by (2, 1, 6) and moved by the 0.5 that the particle has flown,
  // which gives z = 6 + 0.5.
  EXPECT_THAT(Draw(*system).MeshPoses.at(0).MultiplyPoint(Vector3::One), IsNear({2, 1, 6.5f}, 1e-3f));
}

}  // namespace ParticleTesting
