/*
 * Checks that a rectangle's anchors, pivot, offsets and size lead to the right place on the
 * screen, and that it follows when its parent, the screen or the canvas scale changes. Tests write
 * one of these values, step where the change comes from outside the rectangle, and read back pixel
 * boxes or positions. Anchored and local position describe the same place, so writing either must
 * change the other.
 */
#include "UiTest.h"
#include "engine/render/cameras/Camera.h"
#include "engine/ui/canvas/CanvasScaler.h"
#include "engine/ui/pointer/PointerRaycaster.h"

using namespace engine;

class RectTest : public UiTest {};

TEST_F(RectTest, RectsHangInTheirParentsAndFollowTheScreen) {
  Show(R"(
  - Name: Bar
    Components: [RectTransform: {Anchors: StretchTop, Pivot: [0.5, 1], Size: [-20, 80]}]
    Children:
      - {Name: Close, Active: false, Components: [RectTransform: {Anchors: Right, Position: [-30, 0], Size: [40, 40]}]}
      - {Name: Back, Components: [RectTransform: {Anchors: Stretch}]})");
  EXPECT_EQ(BoxOf("Bar"), "10 1200 700 80");
  EXPECT_EQ(BoxOf("Bar/Back"), "10 1200 700 80");
  // Bar's right edge is at 710 and its middle at 1240. Thirty to the left is the centre of Close,
  // 680, and half of 40 less gives 660 and 1220. Being inactive does not keep it from having a
  // box.
  EXPECT_EQ(BoxOf("Bar/Close"), "660 1220 40 40");
  EXPECT_THAT(Get("Bar").WorldCorners()[1], IsNear({10, 1280, 0}));

  Application::Settings().ScreenWidth = 1440;
  Step();
  EXPECT_EQ(BoxOf("Bar/Close"), "1380 1220 40 40");
  const Ref<CanvasScaler> scaler = Screen->Owner().AddComponent<CanvasScaler>();
  // By width the scale is 1440 / 720 = 2. The canvas is then 640 units high, and Close doubles to
  // 80 pixels, with its left edge at 660 * 2 = 1320.
  EXPECT_EQ(Screen->ScaleFactor(), 2);
  EXPECT_EQ(BoxOf("Bar/Close"), "1320 1160 80 80");
  // With Match at 1 the height decides, and 1280 / 1280 gives 1.
  scaler->Match = 1;
  Step();
  EXPECT_EQ(Screen->ScaleFactor(), 1);
}

TEST_F(RectTest, LocalAndAnchoredPositionAgreeWhicheverIsWritten) {
  Show(R"(
  - Name: Panel
    Components: [RectTransform: {Size: [200, 200]}]
    Children: [{Name: Dot, Components: [RectTransform: {Anchors: TopRight, Position: [-10, -10]}]}])");
  RectTransform& dot = Get("Panel/Dot");
  // The anchor is the panel's corner at (100, 100) from its centre, and 10 less each way makes 90.
  EXPECT_THAT(dot.GetTransform().LocalPosition(), IsNear({90, 90, 0}));
  dot.GetTransform().SetLocalPosition({50, 0, 3});
  Get("Panel").SetSize({400, 200});
  // The write above fixed the distance to the corner at (50 - 100, 0 - 100) = (-50, -100).
  // Widening the panel moves the corner to (200, 100), so the local x becomes 150. Depth is
  // untouched.
  EXPECT_THAT(dot.GetTransform().LocalPosition(), IsNear({150, 0, 3}));
  EXPECT_EQ(dot.AnchoredPosition(), (Vector2{-50, -100}));

  const Ref<Transform> screen = Screen->GetTransform();
  EXPECT_EQ(Instantiate(Ref(&dot), screen)->AnchoredPosition(), (Vector2{-50, -100}));
  EXPECT_THAT(Instantiate(Ref(&dot), Vector3{5, 6, 0}, Quaternion::Identity, screen)->GetTransform().Position(),
              IsNear({5, 6, 0}));

  // Moves the panel off the centre, so that keeping the world position and keeping the local pose
  // give different results below.
  Get("Panel").SetAnchoredPosition({7, 7});
  const Vector3 place = dot.GetTransform().Position();
  dot.GetTransform().SetParent(screen);
  EXPECT_THAT(dot.GetTransform().Position(), IsNear(place));
  const Vector2 anchored = dot.AnchoredPosition();
  dot.GetTransform().SetParent(Get("Panel").GetTransform(), Keep::LocalPose);
  EXPECT_EQ(dot.AnchoredPosition(), anchored);
}

TEST_F(RectTest, OffsetsSizesAndPivotsChangeWhatTheySay) {
  Show("  - {Name: A, Components: [RectTransform: {Anchors: Stretch}]}");
  RectTransform& rect = Get("A");
  rect.SetOffsetMin({10, 20});
  rect.SetOffsetMax({-30, -40});
  EXPECT_EQ(BoxOf("A"), "10 20 680 1220");
  rect.SetPivotInPlace({0, 1});
  EXPECT_EQ(BoxOf("A"), "10 20 680 1220");
  rect.SetSizeAlong(Axis2D::Vertical, 220);
  // The pivot is now at the top, so the top edge stays at 20 + 1220 = 1240 and the bottom rises to
  // 1020.
  EXPECT_EQ(BoxOf("A"), "10 1020 680 220");

  rect.SetSize({-1, 5});
  rect.SetAnchoredPosition({NAN, 0});
  rect.SetAnchorMax({INFINITY, 0});
  // Each refused value logs one error and leaves the rectangle as it was.
  EXPECT_EQ(Logged.TakeErrors().size(), 3u);
  EXPECT_EQ(BoxOf("A"), "10 1020 680 220");
}

TEST_F(RectTest, ACanvasOnACameraCoversItsPictureAndIsHitThroughIt) {
  Show("  - {Name: A, Components: [Image, RectTransform: {Anchors: BottomLeft, Pivot: [0, 0]}]}");
  const Ref<Camera> camera = SceneObject::Create("Eye")->AddComponent<Camera>();
  Screen->SetMode(CanvasMode::Camera);
  Screen->SetCamera(camera);
  // The turned camera shows that the canvas stays in front of it: A must still cover pixels 0 to
  // 100, so 98 hits and 102 misses.
  camera->GetTransform().SetEulerAngles({30, 70, 0});
  Step();
  EXPECT_LT(Distance(Pointing::PixelOf(Get("A")), {50, 50}), 0.05f);
  EXPECT_EQ(PointerRaycaster::HitsAt({98, 98}).size(), 1u);
  EXPECT_EQ(PointerRaycaster::HitsAt({102, 98}).size(), 0u);
}
