/*
 * Renders shadow casters from a light's place into a texture and hands that texture and its matrix
 * to the materials that receive the shadows. A DynamicShadowsCreator makes its texture and camera
 * on start or at the first request, and aims and renders in its late frame. The two receiving
 * components fetch the data through Write just before a renderer draws: one sets it on that
 * renderer's shared materials, the other on a list of its own.
 */
#include "tools/rendering/ProjectedShadows.h"

#include "engine/base/types/Describe.h"
#include "engine/render/cameras/Camera.h"
#include "engine/render/materials/Material.h"
#include "engine/render/renderers/Renderer.h"
#include "engine/tween/TransformTweens.h"

using namespace engine;

namespace {

constexpr int HighestResolution = 2048;

struct SourceNames {
  std::string_view Matrix, Texture;
};
constexpr SourceNames MainNames{"_ShadowsViewProjMat", "_ShadowsTex"}, SubNames{"_ShadowsViewProjMat1", "_ShadowsTex1"};

// A null source leaves the material untouched. A disabled one has its texture taken off the
// material, so that its last picture does not go on casting shadows.
void Write(Ref<DynamicShadowsCreator> source, SourceNames names, Material& material) {
  if (!source) return;
  if (!source->IsActiveAndEnabled()) return material.SetTexture(names.Texture, nullptr);
  const auto [texture, matrix] = source->GetShadowData();
  material.SetMatrix(names.Matrix, matrix);
  material.SetTexture(names.Texture, texture);
}

}  // namespace

DynamicShadowsCreator::DynamicShadowsData DynamicShadowsCreator::GetShadowData() {
  // A receiver may be drawn before the source has started, so whatever is still missing is made
  // here.
  CreateMissing();
  // The right-hand matrix applies first: world to camera, then camera to clip space.
  return {shadowTexture, Eye().Projection() * Eye().WorldToCamera()};
}

// All checks come before the first change, so a throw leaves the texture and camera as they were.
// A resolution of 2048 passes, while 0 or 4096 throws. If the texture or camera does not exist
// yet, CreateMissing applies the fields later.
void DynamicShadowsCreator::Validate() {
  const auto require = [this](bool holds, const char* complaint) {
    if (!holds) throw std::invalid_argument(Owner().Name() + complaint);
  };
  require(bool(shadowCamTarget), "'s cube shadow source must not be null");
  require(shadowResolution >= 1 && shadowResolution <= HighestResolution,
          "'s shadow resolution must be between 1 and 2048 inclusive");
  require(bool(shadowMapShader), "'s shadow map shader must be non null");
  if (shadowTexture) SetUpTexture();
  if (shadowCamera) SetUpCamera();
}

void DynamicShadowsCreator::OnLateFrame() {
  if (!shadowTexture || !shadowCamera) return;
  // Aims anew before the picture is drawn, since the light or its target may have moved.
  Aim();
  Eye().Render();
}

void DynamicShadowsCreator::OnDestroy() {
  if (shadowTexture) shadowTexture->Destroy();
  if (shadowCamera) shadowCamera->DestroyNow();
}

Camera& DynamicShadowsCreator::Eye() const { return *shadowCamera->GetComponent<Camera>(); }

void DynamicShadowsCreator::CreateMissing() {
  if (!shadowTexture) {
    // The size is a placeholder; SetUpTexture sets the real one, here as well as after a later
    // Validate.
    shadowTexture = RenderTexture::Create(1, 1);
    SetUpTexture();
  }
  if (!shadowCamera) {
    shadowCamera = SceneObject::Create(Format("ShadowCamera{0}", Idx));
    shadowCamera->AddComponent<Camera>();
    SetUpCamera();
  }
}

void DynamicShadowsCreator::SetUpTexture() {
  shadowTexture->Resize(shadowResolution, shadowResolution);
  shadowTexture->HasDepth = false;
  shadowTexture->Format = format;
  shadowTexture->Samples = antialiasSamples;
  shadowTexture->Name = Format("ShadowOnStaticObjs{0}", Idx);
}

void DynamicShadowsCreator::SetUpCamera() {
  Camera& eye = Eye();
  // Disabled, so that it renders when OnLateFrame asks and not by itself.
  eye.SetEnabled(false);
  eye.Background = Color::Black;
  eye.Target = shadowTexture;
  eye.CullingMask = layerMask;
  eye.FieldOfView = 100;
  // Casters more than 100 units in front of the light are cut off and throw no shadow.
  eye.FarClipPlane = 100;
  eye.ReplacementShader = shadowMapShader;
  Aim();
}

void DynamicShadowsCreator::Aim() {
  shadowCamera->GetTransform().SetPosition(GetTransform().Position());
  shadowCamera->GetTransform().LookAt(shadowCamTarget->GetTransform().Position());
}

void ProjShadowCaster::OnWillRender(Camera&) {
  // When disabled it writes nothing, and the materials keep what they were last given.
  if (!IsActiveAndEnabled()) return;
  for (const Ref<Material>& material : GetComponent<Renderer>()->SharedMaterials) {
    Write(ShadowsCamera, MainNames, *material);
    Write(ShadowsCamera1, SubNames, *material);
  }
}

void WorldProjShadowLightingSystem::SetShaderData() {
  for (const Ref<Material>& material : SceneMaterials) material->SetColor("_ShadowsTint", ShadowTint);
}

void WorldProjShadowLightingSystem::OnWillRender(Camera&) {
  if (!IsActiveAndEnabled()) return;
  SetShaderData();
  for (const Ref<Material>& material : SceneMaterials) {
    material->SetFloat("_LightFactor", LightFactor);
    Write(MainShadowsCreator, MainNames, *material);
    Write(SubShadowsCreator, SubNames, *material);
  }
}

void WorldProjShadowLightingSystem::OnStart() {
  // The move takes four seconds each way, and -1 repeats it without end.
  if (DebugLight) Tweens::Move(SubShadowsCreator->GetTransform(), {3.5f, 6.17f, 1.12f}, 4).SetLoops(-1, LoopType::Yoyo);
}

DESCRIBE(DynamicShadowsCreator) {
  using T = DynamicShadowsCreator;
  type.Inherits<Component>()
      .Fields<&T::Idx, &T::shadowResolution, &T::layerMask, &T::format, &T::antialiasSamples, &T::shadowMapShader,
              &T::shadowCamTarget>()
      .State<&T::shadowTexture, &T::shadowCamera>()
      .Methods<&T::Validate>();
}

DESCRIBE(ProjShadowCaster) {
  type.Inherits<Component>().Fields<&ProjShadowCaster::ShadowsCamera, &ProjShadowCaster::ShadowsCamera1>();
}

DESCRIBE(WorldProjShadowLightingSystem) {
  using T = WorldProjShadowLightingSystem;
  type.Inherits<Component>()
      .Fields<&T::SceneMaterials, &T::ShadowTint, &T::LightFactor, &T::MainShadowsCreator, &T::SubShadowsCreator,
              &T::DebugLight>()
      .Methods<&T::SetShaderData>();
}
