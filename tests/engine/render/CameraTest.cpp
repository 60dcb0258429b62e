#include "RenderTest.h"
#include "engine/physics/colliders/BoxCollider.h"
#include "engine/render/rig/CameraConfiner.h"
#include "engine/render/rig/CameraFraming.h"
#include "engine/render/rig/TrackCart.h"

using namespace engine;
using testing::ElementsAre;

namespace {

struct Shaker : CameraExtension {
  std::vector<CameraStage> Stages;

  void AfterStage(CameraStage stage, CameraState& state) override {
    Stages.push_back(stage);
    if (stage == CameraStage::Body) state.PositionCorrection += Vector3::Right;
  }
};

class CameraRig : public RenderTest {
 protected:
  // The virtual camera is a child of the camera that it drives.
  CameraRig() {
    Add(R"(
- {Name: Hero, Position: [3, 0, 4]}
- {Name: Zone, Rotation: [0, 90, 0], Components: [BoxCollider: {Size: [100, 100, 0]}]}
- Name: Rig
  Components:
    - VirtualCamera: {Follow: ../Hero, Lens: {FieldOfView: 30}}
    - CameraFraming: {ScreenX: 0.25, ScreenY: 0.6, CameraDistance: 20}
    - CameraConfiner)");
    Get("Rig").SetParent(Get("Eye"), Keep::LocalPose);
    Eye->Orthographic = false;
    Get("Eye").SetEulerAngles({50, 0, 0});
  }
};

}  // namespace

using Cameras = RenderTest;

TEST_F(Cameras, ConversionsAgreeWithEachOtherAndWithTheProjection) {
  SetScreen(200, 400);
  Eye->Viewport = {0.5f, 0, 0.5f, 1};
  Get("Eye").SetEulerAngles({10, 20, 30});
  Get("Eye").SetLocalScale({2, 3, 4});
  for (const bool orthographic : {false, true}) {
    Eye->Orthographic = orthographic;
    const Vector3 point{1, 2, 3}, viewport = Eye->WorldToViewportPoint(point), screen = Eye->WorldToScreenPoint(point);
    const Vector4 clip = Eye->Projection() * Eye->WorldToCamera() * Vector4{1, 2, 3, 1};
    EXPECT_THAT(viewport.WithZ(0) * 2, IsNear({clip.x / clip.w + 1, clip.y / clip.w + 1, 0}));
    EXPECT_THAT(Eye->ScreenToWorldPoint(screen), IsNear(point));
    const Ray ray = Eye->ScreenPointToRay(screen.XY());
    EXPECT_THAT(ray.GetPoint(Distance(ray.Origin, point)), IsNear(point, 1e-3f));
    EXPECT_THAT(Eye->WorldToScreenPoint(Get("Eye").Position() - Get("Eye").Forward() * 7),
                IsNear({150, 200, -7}, 1e-3f));
    EXPECT_TRUE(Eye->WorldToScreenPoint(Get("Eye").Position()).IsFinite());
  }
}

TEST_F(Cameras, TheMainOneIsTaggedAndEnabled) {
  Add("- {Name: Other, Components: [Camera]}\n- {Name: Next, Tag: MainCamera, Components: [Camera]}");
  Eye->SetEnabled(false);
  EXPECT_EQ(Camera::Main(), &Get<Camera>("Next"));
  Get("Next").Owner().DestroyNow();
  EXPECT_FALSE(Camera::Main());
}

TEST_F(Cameras, AProjectionThatIsNoneIsReportedAndReplaced) {
  Add("- {Name: Blind, Components: [Camera: {NearClipPlane: 5, FarClipPlane: 1}]}");
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(testing::HasSubstr("Blind")));
  EXPECT_GT(Get<Camera>("Blind").FarClipPlane, Get<Camera>("Blind").NearClipPlane);
}

TEST_F(CameraRig, FramesItsTargetWithTheCamerasOwnPitch) {
  Step(3);
  EXPECT_THAT(Eye->WorldToViewportPoint({3, 0, 4}), IsNear({0.25f, 0.4f, 20}));
  EXPECT_THAT(Get("Eye").EulerAngles(), IsNear({50, 0, 0}, 0.01f));
  EXPECT_EQ(Eye->FieldOfView, 30);
}

TEST_F(CameraRig, DampingBeginsWithACutAndThenCatchesUp) {
  Get<CameraFraming>("Rig").Damping = Vector3::One;
  Step();
  const float start = Get("Eye").Position().x;
  EXPECT_NEAR(Eye->WorldToViewportPoint({3, 0, 4}).x, 0.25f, 1e-4f);
  Get("Hero").Translate({10, 0, 0});
  Advance(0.5f);
  EXPECT_NEAR(Get("Eye").Position().x - start, 9, 0.01f);
}

TEST_F(CameraRig, ExtensionsGetFourStagesAndTheirCorrectionsNeitherAddUpNorAreConfined) {
  Get<CameraConfiner>("Rig").BoundingVolume = Get<BoxCollider>("Zone");
  const Ref<Shaker> shaker = Get("Rig").Owner().AddComponent<Shaker>();
  Step();
  EXPECT_THAT(shaker->Stages,
              ElementsAre(CameraStage::Body, CameraStage::Aim, CameraStage::Noise, CameraStage::Finalize));
  EXPECT_NEAR(Get("Eye").Position().x, 1, 1e-4f);
  Get<VirtualCamera>("Rig").Follow = nullptr;
  Get<CameraConfiner>("Rig").BoundingVolume = nullptr;
  Step(5);
  EXPECT_NEAR(Get("Eye").Position().x, 1, 1e-4f);
}

TEST_F(CameraRig, ACartOverridesItWhileEnabled) {
  Add("- {Name: Track, Children: [{}, {Position: [0, 0, 2]}, {Position: [4, 0, 2]}]}");
  const Ref<TrackCart> cart = Eye->Owner().AddComponent<TrackCart>();
  cart->Track = Get("Track");
  cart->Speed = 3;
  Advance(1);
  EXPECT_THAT(Get("Eye").Position(), IsNear({1, 0, 2}, 1e-3f));
  Advance(5);
  EXPECT_THAT(Get("Eye").Position(), IsNear({4, 0, 2}));
  cart->SetEnabled(false);
  Step();
  EXPECT_NEAR(Eye->WorldToViewportPoint({3, 0, 4}).z, 20, 1e-3f);
}
