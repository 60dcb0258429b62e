/*
 * Checks the parts of the view that react over time: markers that follow a host on the canvas, the
 * cursor, and the relay of animation events. Markers come from a pool and outlive their hiding by
 * a delay of one second, so the tests move the clock to either side of it.
 */
#include "KitTest.h"
#include "engine/render/window/Cursor.h"
#include "framework/ashgrove/view/AnimationEventReceiver.h"
#include "framework/ashgrove/view/CursorController.h"
#include "framework/ashgrove/view/HudHost.h"

using namespace engine;
using namespace Ashgrove::View;
using Ashgrove::Runtime::Animation::AnimationEventReceiver;
using testing::ElementsAre;

namespace {

class KitViewTest : public KitTest {
 protected:
  Ref<Hud::HudHost> MakeHost() {
    // The prefab has to exist before the pool below is made, since the pool preloads it.
    Sandbox::AddContent({{"Plate.prefab", "Components: [HudObject: {despawnDelay: 1}]"}});
    return Make<Hud::HudHost>(R"(
Components:
  - HudManager: {viewPort: ./Camera, hudCanvas: ./Canvas, hudPool: .}
  - PrefabPool: {poolName: Hud, preloadPrefabs: [{poolObject: Plate.prefab, preloadInstanceCount: 2, preloadInterval: 0}]}
Children:
  - {Name: Host, Components: [HudHost: {objectName: Plate, offest: [5, 20, 99]}]}
  - {Name: Camera, Position: [0, 0, -10], Components: [Camera: {Orthographic: true, OrthographicSize: 6.4}]}
  - {Name: Canvas, Components: [Canvas]})");
  }
};

TEST_F(KitViewTest, AMarkerFollowsItsHostUntilItsDelayIsOver) {
  const Ref<Hud::HudHost> host = MakeHost();
  const Ref<SceneObject> first = host->Show()->GetSceneObject();
  EXPECT_EQ(first->GetTransform().Parent()->Owner().Name(), "Canvas");
  EXPECT_TRUE(host->Hide());
  EXPECT_FALSE(host->Hide());
  // The first marker is still waiting out its delay, so showing again has to bring a second one.
  const Ref<SceneObject> second = host->Show()->GetSceneObject();
  host->GetTransform().SetPosition({1, 2, 0});
  Advance(0.9f);
  // The numbers fit a screen of 720 by 1280: a size of 6.4 makes 1280 / 12.8 = 100 pixels a unit,
  // so x is 360 + 100 + 5 and y is 640 + 200 + 20. The 99 is dropped.
  EXPECT_THAT(first->GetTransform().Position(), IsNear({465, 860, 0}, 0.01f));
  EXPECT_TRUE(first->ActiveSelf());

  host->Owner().DestroyNow();
  Advance(0.2f);
  EXPECT_FALSE(first->ActiveSelf());
  EXPECT_TRUE(second->ActiveSelf());
  EXPECT_THAT(second->GetTransform().Position(), IsNear({}, 0.01f));
}

TEST_F(KitViewTest, ShowingAMarkerTakesItsHidingBack) {
  const Ref<Hud::IHudObject> marker = MakeHost()->Show();
  marker->Hide();
  marker->Hide();
  // One Show makes up for both calls of Hide.
  marker->Show();
  Advance(2);
  EXPECT_TRUE(marker->GetSceneObject()->ActiveSelf());
}

TEST_F(KitViewTest, CursorsAreSetByNameAndOnlyWhenItChanges) {
  Sandbox::AddContent(
      {{"Cursors.asset", "{Class: CursorAssembly, cursors: [{name: Aim, cursor: {}, hotspot: [2, 3]}]}"}});
  CursorController::I()->Read(Assets::Load<CursorAssembly>("Cursors.asset"));
  CursorController::I()->Set("Aim");
  CursorController::I()->Set("Hand");
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre("Cannot Find Cursor : Hand"));
  EXPECT_TRUE(Cursor::Current().Texture);
  EXPECT_EQ(Cursor::Current().Hotspot, (Vector2{2, 3}));

  // Changes the cursor behind the controller's back. The controller still takes "Aim" for the
  // current one, as the failed "Hand" did not replace it, and so does nothing.
  Cursor::Set(nullptr, {});
  CursorController::I()->Set("Aim");
  EXPECT_FALSE(Cursor::Current().Texture);
}

TEST_F(KitViewTest, KeyFramesOfAClipAreRelayed) {
  const auto receiver = Make<AnimationEventReceiver>(R"(
Components:
  - AnimationEventReceiver
  - Animator: {Graph: {States: [{Name: Walk, Clip: {Events: [{Time: 0.1, Method: __OnAnimationKeyFrame__, Argument: Step}]}}]}})");
  receiver->OnAnimationKeyFrame.Add([&](std::string name) { Heard.push_back(name); });
  Advance(0.3f);
  EXPECT_THAT(Heard, ElementsAre("Step"));
}

}  // namespace
