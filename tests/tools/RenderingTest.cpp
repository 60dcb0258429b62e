#include "engine/render/Graphics.h"
#include "engine/render/RenderTest.h"
#include "engine/render/materials/Material.h"
#include "engine/render/renderers/Renderer.h"
#include "tools/rendering/DravikPostProcess.h"
#include "tools/rendering/MobileLayerBloom.h"
#include "tools/rendering/ProjectedShadows.h"

using namespace engine;
using testing::ElementsAre;

namespace {

class CameraEffects : public RenderTest {
 protected:
  void SetUp() override {
    ASSERT_TRUE(Graphics::DrawOffScreen());
    Eye->Background = Color::Black;
  }

  // Of the next frame.
  static float RedAt(int x, int y) {
    Step();
    return Graphics::GrabScreen().At(x, y).r;
  }
  // A red square of 20 pixels.
  void AddSquare(Vector3 at, float red, const std::string& layer = "Default") {
    Add(
        Format("- {{Layer: {0}, Position: [{1}, {2}, {3}], Scale: [2, 2, 1], Components: [MeshRenderer: {{Shape: Quad, "
               "Materials: [{{Shader: Unlit, Values: {{_Color: [{4}, 0, 0]}}}}]}}]}}",
               layer, at.x, at.y, at.z, red));
  }
};

}  // namespace

TEST_F(CameraEffects, AShadowFallsAwayFromItsLightAndGoesWithIt) {
  Add(R"(
- {Name: Wall, Scale: [10, 10, 1], Components: [MeshRenderer: {Shape: Quad, Materials: [{Shader: Shadows/Receiver}]},
                                                ProjShadowCaster: {ShadowsCamera1: ../Lamp}]}
- {Layer: Collider, Position: [0, 0, -2], Components: [MeshRenderer]}
- {Name: Lamp, Position: [-4, -4, -6], Components: [DynamicShadowsCreator:
    {Idx: 1, shadowResolution: 256, layerMask: Collider, shadowMapShader: Shaders/Shadows/Map.asset, shadowCamTarget: ../Wall}]})");
  const float lit = RedAt(30, 70);
  EXPECT_LT(RedAt(70, 70), lit * 0.5f);
  EXPECT_NEAR(RedAt(70, 30), lit, 0.02f);

  auto& lamp = Get<DynamicShadowsCreator>("Lamp");
  EXPECT_EQ(lamp.shadowTexture->Name, "ShadowOnStaticObjs1");
  lamp.shadowResolution = 2049;
  EXPECT_THROW(lamp.Validate(), std::invalid_argument);
  lamp.SetEnabled(false);
  EXPECT_NEAR(RedAt(70, 70), lit, 0.02f);
  ASSERT_TRUE(Scenes::Find("ShadowCamera1"));
  lamp.Owner().DestroyNow();
  EXPECT_FALSE(Scenes::Find("ShadowCamera1"));
}

TEST_F(CameraEffects, ADebuggedLightGoesToAndFro) {
  Add(R"(
- {Name: Lamp, Position: [0, 2, -2], Components: [DynamicShadowsCreator:
    {shadowMapShader: Shaders/Shadows/Map.asset, shadowCamTarget: ../World}]}
- {Name: World, Components: [WorldProjShadowLightingSystem: {SubShadowsCreator: ../Lamp, DebugLight: true}]})");
  const Transform& lamp = Get<DynamicShadowsCreator>("Lamp").GetTransform();
  Advance(4);
  EXPECT_THAT(lamp.Position(), IsNear({3.5f, 6.17f, 1.12f}, 0.1f));
  Advance(4);
  EXPECT_THAT(lamp.Position(), IsNear({0, 2, -2}, 0.1f));
}

TEST_F(CameraEffects, OnlyWhatPassesTheLinearThresholdBloomsWhateverTheIterations) {
  AddSquare({-3, -3, 0}, 1.7f);
  const Ref<DravikPostProcess> post = Eye->Owner().AddComponent<DravikPostProcess>();
  EXPECT_EQ(RedAt(33, 20), 0);
  AddSquare({3, 3, 0}, 6);
  for (const int iterations : {-1, 1, 3, 40}) {
    post->Iterations = iterations;
    post->AA = iterations == 3;
    EXPECT_GT(RedAt(67, 80), 0.05f) << iterations;
  }
  EXPECT_FALSE(Eye->Target);
  post->SetEnabled(false);
  EXPECT_EQ(RedAt(67, 80), 0);
}

TEST_F(CameraEffects, WhatLiesOutOfFocusIsBlurred) {
  AddSquare({-3, 0, -5}, 1);
  AddSquare({3, 0, 8}, 1);
  const Ref<DravikPostProcess> post = Eye->Owner().AddComponent<DravikPostProcess>();
  post->FocusDistance = 100 * DravikPostProcess::FocalDistance01(5);
  post->FocusRange = 30;
  post->ShowDepth = true;
  EXPECT_EQ(RedAt(20, 50), 1);
  post->ShowDepthOfField = true;
  EXPECT_NEAR(RedAt(20, 50), 0.24f, 0.01f);
  post->ShowDepth = false;
  EXPECT_GT(RedAt(29, 50), 0.97f);
  EXPECT_LT(RedAt(70, 50), 0.8f);
}

TEST_F(CameraEffects, WithoutItsShadersThePictureStaysAsItIs) {
  Sandbox::AddContent({{"Shaders/Hidden/KriptoFX/PostEffects/RFX4_Bloom.asset", "Class: Material"},
                       {"Shaders/Hidden/Dravik/PostEffects/DOF.asset", "Class: Material"}});
  AddSquare({}, 6);
  Eye->Owner().AddComponent<DravikPostProcess>()->ShowDepthOfField = true;
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre("Can't find shader Hidden/KriptoFX/PostEffects/RFX4_Bloom",
                                               "Can't find shader Hidden/Dravik/PostEffects/DOF"));
  EXPECT_EQ(RedAt(59, 50), 1);
  EXPECT_EQ(RedAt(61, 50), 0);
}

TEST_F(CameraEffects, ALayerGlowsUnlessSceneryHidesIt) {
  AddSquare({-3, 3, 0}, 1, "Glow");
  AddSquare({3, 3, 0}, 1);
  AddSquare({-3, -3, 0}, 1, "Glow");
  AddSquare({-3, -3, -1}, 0);
  const Ref<MobileLayerBloom> bloom = Eye->Owner().AddComponent<MobileLayerBloom>();
  bloom->material = Material::Create("Hidden/LayerBloom");
  bloom->BloomLayer = LayerMask::Of({"Glow"});
  EXPECT_GT(RedAt(32, 80), 0.1f);
  EXPECT_EQ(RedAt(80, 80), 1);
  EXPECT_EQ(RedAt(68, 80), 0);
  EXPECT_EQ(RedAt(32, 20), 0);
  bloom->material->Destroy();
}
