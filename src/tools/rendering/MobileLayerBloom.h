#pragma once
#include "engine/scene/Layers.h"
#include "tools/rendering/CameraEffect.h"

// Lets the things of some layers glow, however bright they are, where nothing stands before them.
class MobileLayerBloom : public CameraEffect {
 public:
  float BloomAmount = 1;
  float BlurAmount = 2;
  float FadeAmount = 0.2f;
  engine::Ref<engine::Material> material;  // of the shader "Hidden/LayerBloom"
  engine::TargetFormat Format = engine::TargetFormat::Rgba32;
  engine::LayerMask BloomLayer = engine::LayerMask::Nothing;

  engine::Ref<engine::Camera> CurCamera, BloomCamera;

  // Adds the glow of `source` to `destination`, which may be the same. The glow stays the material's "_BloomTex" until
  // the camera's picture is done.
  void UpdatePostEffect(engine::Ref<engine::RenderTexture> source, engine::Ref<engine::RenderTexture> destination);

 protected:
  void OnWake() override;
  void OnDestroy() override;
  void BeforeRender(engine::Camera& camera) override;
  void AfterRender() override;

 private:
  void DrawGlowingThings();

  BorrowedTexture Source, BloomSource, glow_;  // while a frame is drawn
  int scrWidth = 0, scrHeight = 0;             // half the screen when it woke

  DESCRIBED(MobileLayerBloom)
};
