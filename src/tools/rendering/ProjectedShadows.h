#pragma once
// Shadows of moving things on scenery. A source draws the casters as its light sees them, and a receiver's shader
// ("Shadows/Receiver") projects that picture. A receiver takes two sources; the second's values end in "1".
#include "engine/base/math/Matrix.h"
#include "engine/render/textures/RenderTexture.h"
#include "engine/scene/Component.h"
#include "engine/scene/Layers.h"

namespace engine {
class Material;
class Shader;
}  // namespace engine

// A source. Its object's position is the light's.
class DynamicShadowsCreator : public engine::Component {
 public:
  struct DynamicShadowsData {
    engine::Ref<engine::RenderTexture> shadowTexture;
    engine::Matrix4 viewProjMatrix;  // from the world to the texture's clip space
  };

  int Idx = 0;  // ends the names of its texture and its camera
  int shadowResolution = 1024;
  engine::LayerMask layerMask;  // the casters
  engine::TargetFormat format = engine::TargetFormat::Rgba32;
  int antialiasSamples = 4;
  engine::Ref<engine::Shader> shadowMapShader;  // "Shadows/Map"
  engine::Ref<engine::SceneObject> shadowCamTarget;

  engine::Ref<engine::RenderTexture> shadowTexture;
  engine::Ref<engine::SceneObject> shadowCamera;

  DynamicShadowsData GetShadowData();
  // For whoever changes the fields later: throws when they are no good, and applies them otherwise.
  void Validate();

 protected:
  void OnStart() override { CreateMissing(); }
  void OnLateFrame() override;
  void OnDestroy() override;

 private:
  engine::Camera& Eye() const;
  void CreateMissing();
  void SetUpTexture();
  void SetUpCamera();
  void Aim();

  DESCRIBED(DynamicShadowsCreator)
};

// Lets the shared materials of its object's renderer receive, and so all others that use them.
class ProjShadowCaster : public engine::Component {
 public:
  engine::Ref<DynamicShadowsCreator> ShadowsCamera, ShadowsCamera1;

  void OnWillRender(engine::Camera&) override;

  DESCRIBED(ProjShadowCaster)
};

// Lets a scene's materials receive, whenever its own object's renderer is drawn.
class WorldProjShadowLightingSystem : public engine::Component {
 public:
  std::vector<engine::Ref<engine::Material>> SceneMaterials;
  engine::Color ShadowTint;
  float LightFactor = 1;
  engine::Ref<DynamicShadowsCreator> MainShadowsCreator, SubShadowsCreator;
  bool DebugLight = false;  // the second source moves to and fro

  // Only the tint.
  void SetShaderData();
  void OnWillRender(engine::Camera&) override;

 protected:
  void OnStart() override;

  DESCRIBED(WorldProjShadowLightingSystem)
};
