/*
 * Draws the objects of chosen layers once more into a texture of their own, blurs them and adds
 * the result to the camera's picture. A child camera made on waking does the second drawing.
 * AfterRender runs it, passes its texture through UpdatePostEffect, adds that to the picture and
 * copies the picture to the screen; without a material just the copy is left.
 */
#include "tools/rendering/MobileLayerBloom.h"

#include "engine/base/types/Describe.h"
#include "engine/render/Graphics.h"
#include "engine/render/cameras/Camera.h"
#include "engine/render/materials/Material.h"

using namespace engine;

namespace {

enum LayerPass { FadeAndBlur, BlurLayer, AddLayer };

}  // namespace

void MobileLayerBloom::OnWake() {
  scrWidth = Graphics::Screen().Width() / 2;
  scrHeight = Graphics::Screen().Height() / 2;
  CurCamera = GetComponent<Camera>();
  BloomCamera = SceneObject::Create("GlowCamera", GetTransform())->AddComponent<Camera>();
  BloomCamera->CopyFrom(*CurCamera);
  // Disabled, so that it draws when DrawGlowingThings calls Render and not by itself.
  BloomCamera->SetEnabled(false);
  BloomCamera->Depth = 10;
  // It borrows the depth of the finished picture, which a clear would wipe; DrawGlowingThings
  // clears the colour by itself.
  BloomCamera->Clear = CameraClear::Nothing;
  BloomCamera->Background = Color::Black;
}

void MobileLayerBloom::OnDestroy() {
  if (BloomCamera) BloomCamera->Owner().Destroy();
}

void MobileLayerBloom::BeforeRender(Camera& camera) {
  const int width = Graphics::Screen().Width(), height = Graphics::Screen().Height();
  Source = {width, height, TargetFormat::Rgba32, true};
  Source->Name = "RT0";
  BloomSource = {width, height, Format};
  camera.Target = Source.Get();
}

void MobileLayerBloom::AfterRender() {
  if (material) {
    DrawGlowingThings();
    UpdatePostEffect(BloomSource.Get(), BloomSource.Get());
    Graphics::Blit(BloomSource.Get(), Source.Get(), material, AddLayer);
  }
  Graphics::Blit(Source.Get(), nullptr);
  Source = {};
  BloomSource = {};
  glow_ = {};
}

// Against the picture's own depth, so that scenery hides them.
void MobileLayerBloom::DrawGlowingThings() {
  Graphics::ClearColor(BloomSource.Get(), Color::Black);
  // Copied again for each picture, because the projection may have changed since waking.
  BloomCamera->CopyProjection(*CurCamera);
  BloomCamera->CullingMask = BloomLayer;
  BloomCamera->Target = BloomSource.Get();
  BloomCamera->DepthTarget = Source.Get();
  BloomCamera->Render();
  BloomCamera->Target = BloomCamera->DepthTarget = nullptr;
}

void MobileLayerBloom::UpdatePostEffect(Ref<RenderTexture> source, Ref<RenderTexture> destination) {
  material->SetFloat("_BlurAmount", BlurAmount * 0.5f);
  material->SetFloat("_FadeAmount", FadeAmount);
  // With a screen 1920 wide the passes are 960, 480 and 960 wide. The last texture stays in a
  // member because the material still refers to it when AfterRender adds the layer to the picture.
  glow_ = BorrowedTexture::Drawn(source, material, FadeAndBlur, scrWidth, scrHeight, Format);
  glow_ = BorrowedTexture::Drawn(glow_.Get(), material, BlurLayer, scrWidth / 2, scrHeight / 2, Format);
  glow_ = BorrowedTexture::Drawn(glow_.Get(), material, BlurLayer, scrWidth, scrHeight, Format);
  material->SetFloat("_BloomAmount", BloomAmount);
  material->SetTexture("_BloomTex", glow_.Get());
  Graphics::Blit(source, destination, material, AddLayer);
}

DESCRIBE(MobileLayerBloom) {
  using T = MobileLayerBloom;
  type.Inherits<CameraEffect>()
      .Fields<&T::BloomAmount, &T::BlurAmount, &T::FadeAmount, &T::material, &T::Format, &T::BloomLayer>()
      .Methods<&T::UpdatePostEffect>();
}
