/*
 * Checks that an animated skeleton on a canvas behaves like an ordinary widget. The content holds
 * a rig with one image and an animation that moves it; Show() places the player beside a group, a
 * mask and a button. The test then reads the drawn batch, clicks, and takes the data away.
 */
#include "UiTest.h"
#include "engine/animation/skeleton/SkeletonPlayer.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/controls/Button.h"

using namespace engine;

class UiSkeletonTest : public UiTest {};

TEST_F(UiSkeletonTest, AFigureMovesFadesIsMaskedAndClickedLikeAnyWidget) {
  Sandbox::AddContent(
      {{"Pilot.prefab", "Children: [{Name: Hip, Children: [{Name: Arm, Components: [Image]}]}]"}, {"Pilot.asset", R"(
Class: SkeletonData
Rig: Pilot.prefab
Animations: [{Name: Wave, Tracks: [[Hip/Arm, Position.x, {Keys: [[0, 0], [0.1, 30]]}]]}])"}});
  Show(R"(
  - Name: Plot
    Components:
      - RectTransform: {Position: [0, 200], Size: [300, 300]}
      - SkeletonPlayer: {Data: Pilot.asset, StartingAnimation: Wave}
      - CanvasGroup: {Alpha: 0.5}
      - RectMask
      - Button)");
  ASSERT_EQ(Screen->Batches().size(), 1);
  Step(10);
  const CanvasBatch& arm = Screen->Batches().at(0);
  // The arm is 100 wide and centred on Plot at (0, 200), so its lower left corner starts at (-50,
  // 150). The last key moves it by 30 to -20.
  EXPECT_THAT(arm.Triangles.Vertices.at(0).Position, IsNear({-20, 150, 0}));
  EXPECT_EQ(arm.Triangles.Vertices.at(0).Tint.a, 0.5f);
  // The mask is Plot's own rectangle in canvas units: 300 x 300 around (0, 200).
  EXPECT_EQ(arm.Clip, (Rect{-150, 50, 300, 300}));

  int clicks = 0;
  Get<Button>("Plot").OnClick.Add([&] { ++clicks; });
  // Plot has no image of its own, so the figure is what there is to click on.
  Pointing::Click(Get("Plot"));
  EXPECT_EQ(clicks, 1);

  Get<SkeletonPlayer>("Plot").SetData(nullptr);
  Step();
  EXPECT_TRUE(Screen->Batches().empty());
}
