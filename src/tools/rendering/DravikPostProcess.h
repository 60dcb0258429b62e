#pragma once
#include "tools/rendering/CameraEffect.h"

// Bloom of whatever is brighter than a threshold, and a depth of field. An effect whose shader is missing leaves the
// picture as it is.
class DravikPostProcess : public CameraEffect {
 public:
  static constexpr std::string_view BloomShaderName = "Hidden/KriptoFX/PostEffects/RFX4_Bloom";
  static constexpr std::string_view DOFShaderName = "Hidden/Dravik/PostEffects/DOF";
  static constexpr int kMaxIterations = 16;

  bool AA = false;
  float RenderTextureResolutoinFactor = 0.5f;  // of the first bloom texture, to half the screen
  float Intensity = 0.5f;
  float Threshold = 1.3f;  // in gamma space
  int Iterations = 3;      // halvings; 1 to kMaxIterations count
  bool ShowDepthOfField = false;
  bool ShowDepth = false, ShowCoC = false;  // in place of the depth of field: what it works from
  float FocusDistance = 1, FocusRange = 1;  // in percent of the way between the clip planes
  float BlurAmount = 2;

  engine::Ref<engine::Material> BloomMaterial, DOFMaterial;

  static engine::TargetFormat SupportedHdrFormat();
  // The share of the way between the main camera's clip planes at that distance.
  static float FocalDistance01(float distance);

 protected:
  void OnWake() override;
  void OnDestroy() override;
  void BeforeRender(engine::Camera& camera) override;
  void AfterRender() override;

 private:
  void Bloom(engine::Ref<engine::RenderTexture> source, engine::Ref<engine::RenderTexture> destination);
  BorrowedTexture Spread(BorrowedTexture bright);
  void DepthOfField(engine::Ref<engine::RenderTexture> source);
  BorrowedTexture Blurred(engine::Ref<engine::RenderTexture> source);

  BorrowedTexture Source, DepthSource;  // while a frame is drawn
  int ScrWidth = 0, ScrHeight = 0;      // when it woke

  DESCRIBED(DravikPostProcess)
};
