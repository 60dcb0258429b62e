/*
 * Moves a listener or a target about and checks what areas and ranges report. The fixture's Walker
 * has a child with a diary, so most tests walk, let the workers and a few frames finish, and
 * compare the lines taken down. Shapes and detectors are also asked directly, with points just
 * inside and just outside.
 */
#include "KitTest.h"
#include "engine/base/async/Threads.h"
#include "engine/base/types/Describe.h"
#include "framework/ashgrove/regions/AreaManager.h"
#include "framework/ashgrove/regions/RangeHelper.h"
#include "framework/ashgrove/regions/RangeManager.h"

using namespace engine;
using namespace Ashgrove::Common;
using testing::ElementsAre;
using testing::IsEmpty;

namespace RegionsTests {

class RegionDiary : public Component {
 public:
  std::vector<std::string> Lines;

  void OnAreaEnter(Ref<Area> area) { Lines.push_back("enter " + area->AreaName); }
  void OnAreaExit(Ref<Area> area) { Lines.push_back("exit " + area->AreaName); }
  void OnRangeEnter(Ref<RangeListener>) { Lines.push_back("near"); }
  void OnRangeExit(Ref<RangeListener>) { Lines.push_back("far"); }

  DESCRIBED(RegionDiary)
};

DESCRIBE(RegionDiary) {
  using D = RegionDiary;
  type.Inherits<Component>().Methods<&D::OnAreaEnter, &D::OnAreaExit, &D::OnRangeEnter, &D::OnRangeExit>();
}

class RegionsTest : public KitTest {
 protected:
  // A U that is open to the north, from x 10 to 16, 1 to 3 high.
  Ref<Area> MakeYard() {
    // Corners are x and z relative to the object. The corner [3, 1] cuts a notch into the north
    // side with its tip at world x 13, z 1, so {13, 2, 3} is outside although it lies between the
    // two arms.
    return Make<Area>(R"(
Position: [10, 1, 0]
Components: [Area: {AreaName: Yard, Height: 2, Vertexs: [[0, 0], [6, 0], [6, 4], [4, 4], [3, 1], [2, 4], [0, 4]]}])");
  }

  // Long enough for a check that is under way, and for one more.
  static void Settle() {
    for (int i = 0; i < 4; ++i) {
      Workers::WaitUntilIdle();
      Step();
    }
  }

  void WalkTo(Vector3 position) {
    Walker->GetTransform().SetPosition(position);
    Settle();
  }

  // Has to stay above Diary, whose initializer reads it. The diary sits on a child, so area
  // messages must reach below the listener's own object.
  Ref<AreaListener> Walker =
      Make<AreaListener>("{Components: [AreaListener], Children: [{Components: [RegionDiary]}]}");
  Ref<RegionDiary> Diary = Walker->GetComponentInChildren<RegionDiary>();
};

TEST_F(RegionsTest, AnAreaIsAPrism) {
  const Ref<Area> yard = MakeYard();
  const std::pair<Vector3, bool> cases[] = {
      {{11, 2, 3}, true}, {{13, 2, 3}, false}, {{13, 2, 0.5f}, true},  {{10, 1, 2}, true},     {{16, 3, 2}, true},
      {{11, 2, 1}, true}, {{9, 2, 1}, false},  {{11, 3.1f, 3}, false}, {{11, 0.9f, 3}, false}, {{17, 2, 2}, false}};
  for (const auto& [point, inside] : cases) EXPECT_EQ(yard->Shape().Contains(point), inside) << point.ToString();
  // The corners now count as world positions and the object's [10, 1, 0] is ignored: the prism
  // reaches from y 0 to 2, which holds 0.5 but not 2.5.
  yard->UseWorldSpace = true;
  EXPECT_TRUE(yard->Shape().Contains({1, 0.5f, 3}));
  EXPECT_FALSE(yard->Shape().Contains({1, 2.5f, 3}));
}

TEST_F(RegionsTest, ACheckSeesTheAreaAsItWasAtTheCall) {
  const Ref<Area> yard = MakeYard();
  Walker->GetTransform().SetPosition({11, 2, 3});
  // The task must work on its own copy of the shape, because the corners and the object are gone
  // before its result is awaited.
  const Task<bool> inside = AreaManager::I()->Check(Walker->GetTransform(), yard);
  yard->Vertexs.clear();
  yard->Owner().DestroyNow();
  EXPECT_TRUE(Await(inside));
}

TEST_F(RegionsTest, EnteringAndLeavingAreMessagesUntilSomebodyListens) {
  const Ref<Area> yard = MakeYard();
  Settle();
  WalkTo({11, 2, 3});
  EXPECT_THAT(AreaManager::I()->In(yard), ElementsAre(Walker));
  WalkTo({13, 2, 3});
  EXPECT_THAT(Walker->GetCurrentAreas(), IsEmpty());

  // From here on the callback takes the place of the message, so the second entry reaches Heard
  // but adds no line to the diary.
  Walker->onAreaEnter.Add([&](Ref<Area> area) { Heard.push_back(area->AreaName); });
  WalkTo({15, 2, 3});
  EXPECT_THAT(Heard, ElementsAre("Yard"));

  EXPECT_EQ(AreaManager::I()->RemoveAreaAt("Yard"), 0);
  EXPECT_EQ(AreaManager::I()->RemoveAreaAt(yard->Owner().Name()), 1);
  // The origin is outside the yard, but a removed area is no longer checked, so Walker still
  // counts as inside and no exit is told.
  WalkTo({});
  EXPECT_TRUE(AreaHelper::Contains(yard, Walker));
  EXPECT_THAT(Diary->Lines, ElementsAre("enter Yard", "exit Yard"));
}

TEST_F(RegionsTest, AListenerGoesOnAfterAFailureAndMayBeDestroyedDuringACheck) {
  MakeYard();
  // The handler destroys the very area it is told of and then throws. That must cost one logged
  // error and leave no dead area in Walker's list.
  Walker->onAreaEnter.Add([](Ref<Area> area) {
    area->Owner().DestroyNow();
    throw std::runtime_error("broken");
  });
  WalkTo({11, 2, 3});
  EXPECT_EQ(Logged.TakeErrors().size(), 1u);
  EXPECT_THAT(Walker->GetCurrentAreas(), IsEmpty());

  Walker->onAreaEnter.Clear();
  MakeYard();
  Settle();
  EXPECT_THAT(Diary->Lines, ElementsAre("enter Yard"));

  MakeYard();
  Step();
  Walker->Owner().DestroyNow();
  Settle();
}

TEST_F(RegionsTest, RangesTurnWithTheirDetector) {
  const auto at = [](float degrees) { return Quaternion::Euler(0, degrees, 0) * Vector3{0, 0, 3}; };
  // The first row gives its limits in reverse and still means 2 to 5; without a height, the -9
  // does not count. The triangle has its base at the detector and its tip 4 ahead, so at z 2 it
  // reaches 1 to each side and -1.2 is outside.
  const struct {
    const char* Detector;
    std::vector<Vector3> Inside, Outside;  // in the detector's space
  } cases[] = {
      {"CircularRangeDetector: {maxRange: 2, minRange: 5}", {{3, -9, 0}, {0, 0, -4}}, {{1, 0, 1}, {4, 0, 4}}},
      {"CircularRangeDetector: {maxRange: 5, height: 2}", {{1, 1.9f, 0}}, {{1, 2.1f, 0}, {1, -0.1f, 0}}},
      {"SectorRangeDetector: {maxRange: 5, angle: 90}", {at(0), at(44.9f), at(-44.9f)}, {at(46), at(180), {0, 0, 6}}},
      {"RectangleRangeDetector: {width: 2, distance: 4}", {{-0.9f, 0, 3.9f}}, {{}, {1.1f, 0, 1}, {0, 0, 4.1f}}},
      {"TriangleRangeDetector: {width: 4, distance: 4}", {{1.7f, 0, 0.2f}, {0, 0, 3.9f}}, {{-1.2f, 0, 2}, {0, 0, -1}}},
  };
  Transform& target = Walker->GetTransform();
  for (const auto& [text, inside, outside] : cases) {
    const auto detector =
        Make<RangeDetector>(Format("Position: [7, 1, 2]\nRotation: [0, 70, 0]\nComponents: [{0}]", text));
    for (const auto* points : {&inside, &outside}) {
      for (const Vector3 point : *points) {
        target.SetPosition(detector->GetTransform().TransformPoint(point));
        EXPECT_EQ(detector->Covers(target), points == &inside) << text << point.ToString();
      }
    }
    EXPECT_FALSE(detector->Covers(nullptr));
  }
}

TEST_F(RegionsTest, ASectorHoldsItsEdgeAndWhatLiesStraightAhead) {
  Transform& target = Walker->GetTransform();
  target.SetPosition({1, 0, 1});
  EXPECT_TRUE(RangeHelper::InSectorRangeOf(target, {}, Quaternion::Identity, 5, 0, 90, 0));
  // Rounding can push the dot product of two equal directions just above 1, where acos gives NaN,
  // so straight ahead is tried at every whole degree.
  for (float yaw = 0; yaw < 360; ++yaw) {
    target.SetPosition(Quaternion::Euler(0, yaw, 0) * Vector3{0, 0, 3});
    EXPECT_TRUE(RangeHelper::InSectorRangeOf(target, {}, Quaternion::Euler(0, yaw, 0), 5, 0, 10, 0)) << yaw;
  }
}

TEST_F(RegionsTest, ADetectorReportsEachChangeOnce) {
  const auto diary = Make<RegionDiary>("Components: [CircularRangeDetector: {maxRange: 2}, RegionDiary]");
  Make("{Position: [9, 0, 0], Components: [RangeListener]}");
  const Ref<RangeListener> listener = Walker->Owner().AddComponent<RangeListener>();
  // Walker stands at the detector, within its range of 2, and three steps must still give a single
  // "near".
  Step(3);
  WalkTo({3, 0, 0});
  listener->SetEnabled(false);
  WalkTo({});
  EXPECT_THAT(diary->Lines, ElementsAre("near", "far"));
}

}  // namespace RegionsTests
