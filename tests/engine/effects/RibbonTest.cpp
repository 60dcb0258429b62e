/*
 * Checks the strips that lines and trails draw, by looking at their vertices and extent. Lines
 * take their points from prefab text or setters, while trails gather theirs from the object's
 * movement as the loop steps.
 */
#include "EffectsTest.h"
#include "engine/effects/LineRenderer.h"
#include "engine/effects/TrailRenderer.h"

using namespace engine;

namespace {

using RibbonTest = EffectsTest;

TEST_F(RibbonTest, ALineBlendsItsWidthAlongItsLength) {
  const auto line =
      Make<LineRenderer>("Points: [[0, 0, 0], [1, 0, 0], [1, 0, 0], [4, 0, 0]], StartWidth: 2, EndWidth: 0");
  const Picture picture = Draw(*line);
  // Two vertices for each of the four points: the doubled point stays, though it has no direction
  // of its own.
  ASSERT_EQ(picture.Vertices.size(), 8u);
  for (const Vertex& vertex : picture.Vertices) {
    // Half the width falls from 1 to 0 over a length of 4; at x = 1 it is 0.75.
    EXPECT_FLOAT_EQ(std::abs(vertex.Position.y), 1 - vertex.Position.x / 4);
    EXPECT_FLOAT_EQ(vertex.Uv.x, vertex.Position.x / 4);
  }
  line->StartWidth = 0;
  EXPECT_TRUE(Draw(*line).IsEmpty());
}

TEST_F(RibbonTest, AReflectedBeamKeepsItsWidth) {
  // The beam turns straight back at z = 5, where the two directions cancel out and their sum gives
  // no side to widen towards.
  const auto line = Make<LineRenderer>(
      "Points: [[0, 0, 0], [0, 0, 5], [0, 0, 1]], StartWidth: 1, EndWidth: 1, FacesCamera: false, Space: Self",
      "Position: [3, 0, 0]");
  for (const Vertex& vertex : Draw(*line).Vertices) EXPECT_FLOAT_EQ(std::abs(vertex.Position.x - 3), 0.5f);
}

TEST_F(RibbonTest, ALineRefusesBadPoints) {
  const auto line = Make<LineRenderer>("");
  line->SetPoint(1, {1, 2, 3});
  line->SetPointCount(3);
  line->SetPoint(3, {});
  line->SetPoint(2, Vector3::Infinite);
  line->SetPoints({Vector3::Infinite});
  line->SetPointCount(-1);
  EXPECT_EQ(Logged.TakeErrors().size(), 4u);
  // The point added by SetPointCount copies the last one, and the four refused calls after it
  // changed nothing.
  EXPECT_EQ(line->GetPoint(2), Vector3(1, 2, 3));
}

TEST_F(RibbonTest, ATrailReachesBackItsTimeAndFadesBehindAnObjectAtRest) {
  const auto trail = Make<TrailRenderer>("Seconds: 0.5, Spacing: 0.45");
  for (int i = 0; i < 100; ++i) {
    trail->GetTransform().Translate({0.1f, 0, 0});
    Step();
  }
  // 0.1 units in 0.02 seconds is 5 a second, so half a second reaches back 2.5.
  EXPECT_NEAR(Draw(*trail).Extent().Size.x, 2.5f, 0.01f);
  EXPECT_NEAR(Draw(*trail).Extent().Max().x, 10, 0.01f);
  // Spacing limits the points: one for each step would make about 25.
  EXPECT_LE(trail->PointCount(), 7);
  Advance(0.2f);
  EXPECT_NEAR(Draw(*trail).Extent().Size.x, 1.5f, 0.01f);
  Advance(0.4f);
  EXPECT_TRUE(Draw(*trail).IsEmpty());
}

TEST_F(RibbonTest, AClearedTrailShowsNoLeap) {
  const auto trail = Make<TrailRenderer>("");
  Step();
  trail->Clear();
  trail->GetTransform().SetPosition({50, 0, 0});
  Step(2);
  EXPECT_TRUE(Draw(*trail).IsEmpty());
}

}  // namespace
