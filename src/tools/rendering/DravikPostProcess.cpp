/*
 * Has the camera draw into pooled textures, adds bloom and, if asked, a depth of field, and puts
 * the result on the screen. BeforeRender borrows a colour target and a second one that the depth
 * passes read. AfterRender sends the colour through Bloom, either straight to the screen or into a
 * texture that DepthOfField finishes, and then gives both targets back. The materials are made on
 * waking and live until the component is destroyed.
 */
#include "tools/rendering/DravikPostProcess.h"

#include "engine/base/types/Describe.h"
#include "engine/render/Graphics.h"
#include "engine/render/cameras/Camera.h"
#include "engine/render/materials/Material.h"

using namespace engine;

namespace {

// The values are handed to Blit as pass numbers, so their order must match the passes in the
// shader.
enum BloomPass { Prefilter, DownSample, UpSample, Smooth, AddGlow };
enum FocusPass { DepthView, FocusView, Blur, MixByFocus };

Ref<Material> MaterialOf(std::string_view shaderName) {
  if (const Ref<Shader> shader = Shader::Find(shaderName)) return Material::Create(shader);
  Log::Error("Can't find shader {0}", shaderName);
  return nullptr;
}

// Follows the sRGB curve below 1 and a plain power of 2.2 from there on, since a threshold may
// exceed 1. Both give 1 at 1, so there is no jump; the default 1.3 becomes about 1.78.
float GammaToLinear(float value) {
  if (value <= 0.04045f) return value / 12.92f;
  return value < 1 ? std::pow((value + 0.055f) / 1.055f, 2.4f) : std::pow(value, 2.2f);
}

}  // namespace

TargetFormat DravikPostProcess::SupportedHdrFormat() {
  return Graphics::Supports(TargetFormat::PackedHdr) ? TargetFormat::PackedHdr : TargetFormat::Hdr;
}

// Not clamped: with clip planes at 1 and 101, a distance of 26 gives 0.25, and one of 0 gives
// -0.01.
float DravikPostProcess::FocalDistance01(float distance) {
  const Ref<Camera> camera = Camera::Main();
  return (distance - camera->NearClipPlane) / (camera->FarClipPlane - camera->NearClipPlane);
}

void DravikPostProcess::OnWake() {
  BloomMaterial = MaterialOf(BloomShaderName);
  DOFMaterial = MaterialOf(DOFShaderName);
  // This size serves Blurred alone; the frame's targets are sized afresh in BeforeRender.
  ScrWidth = Graphics::Screen().Width();
  ScrHeight = Graphics::Screen().Height();
}

void DravikPostProcess::OnDestroy() {
  if (BloomMaterial) BloomMaterial->Destroy();
  if (DOFMaterial) DOFMaterial->Destroy();
}

void DravikPostProcess::BeforeRender(Camera& camera) {
  const int width = Graphics::Screen().Width(), height = Graphics::Screen().Height(), samples = AA ? 4 : 1;
  Source = {width, height, SupportedHdrFormat(), true, samples};
  DepthSource = {width, height, TargetFormat::Rgba32, false, samples};
  Source->Name = "RT_Main";
  DepthSource->Name = "RT_Depth";
  camera.Target = Source.Get();
  camera.SecondTarget = DepthSource.Get();
}

void DravikPostProcess::AfterRender() {
  // A depth of field has to read the bloomed picture again, so bloom then goes into a texture
  // instead of the screen, which a null destination stands for.
  if (ShowDepthOfField && DOFMaterial) {
    const BorrowedTexture bloomed(Source->Width(), Source->Height(), SupportedHdrFormat());
    bloomed->Name = "RT_BloomMain";
    Bloom(Source.Get(), bloomed.Get());
    DepthOfField(bloomed.Get());
  } else {
    Bloom(Source.Get(), nullptr);
  }
  Source = {};
  DepthSource = {};
}

void DravikPostProcess::Bloom(Ref<RenderTexture> source, Ref<RenderTexture> destination) {
  // Without the material a plain copy still brings the picture to its destination.
  if (!BloomMaterial) return Graphics::Blit(source, destination);
  BloomMaterial->SetFloat("_Threshold", GammaToLinear(Threshold));
  BloomMaterial->SetFloat("_SampleScale", 0.5f);
  BloomMaterial->SetFloat("_Intensity", std::max(0.0f, Intensity));

  // The integer half comes first, then the factor: a width of 1920 at 0.5 gives 960 and then 480.
  const auto reduced = [this](int side) { return Truncate(RenderTextureResolutoinFactor * float(side / 2)); };
  const BorrowedTexture spread = Spread(
      BorrowedTexture::Drawn(source, BloomMaterial, Prefilter, reduced(source->Width()), reduced(source->Height())));
  const auto glow = BorrowedTexture::Drawn(spread.Get(), BloomMaterial, Smooth, spread->Width(), spread->Height());
  // Spread uses the same slot for its own textures, so the picture can be set only after it has
  // run.
  BloomMaterial->SetTexture("_BaseTex", source);
  Graphics::Blit(glow.Get(), destination, BloomMaterial, AddGlow);
}

// Halves it again and again, and on the way back adds each size to the next larger one.
BorrowedTexture DravikPostProcess::Spread(BorrowedTexture bright) {
  // The upper bound keeps the steps inside the array, and the lower one makes sure that
  // halved[steps - 1] exists. Three steps from a width of 480 give 240, 120 and 60; the sums are
  // then drawn at 120 and 240, so the result is half as wide as `bright`.
  const int steps = Clamp(Iterations, 1, kMaxIterations);
  std::array<BorrowedTexture, kMaxIterations> halved;
  for (int step = 0; step < steps; ++step) {
    const BorrowedTexture& last = step == 0 ? bright : halved[step - 1];
    halved[step] = BorrowedTexture::Drawn(last.Get(), BloomMaterial, DownSample, last->Width() / 2, last->Height() / 2);
  }
  BorrowedTexture sum = std::move(halved[steps - 1]);
  for (int step = steps - 2; step >= 0; --step) {
    BloomMaterial->SetTexture("_BaseTex", halved[step].Get());
    // The new sum is drawn before the assignment swaps the old one out, so the old texture is
    // still borrowed while it is read.
    sum = BorrowedTexture::Drawn(sum.Get(), BloomMaterial, UpSample, halved[step]->Width(), halved[step]->Height());
  }
  return sum;
}

void DravikPostProcess::DepthOfField(Ref<RenderTexture> source) {
  DOFMaterial->SetFloat("_focusDistance", FocusDistance * 0.01f);
  DOFMaterial->SetFloat("_focusRange", FocusRange * 0.01f);
  // Either view replaces the whole effect, and ShowDepth wins when both are set.
  if (ShowDepth || ShowCoC)
    return Graphics::Blit(DepthSource.Get(), nullptr, DOFMaterial, ShowDepth ? DepthView : FocusView);
  const BorrowedTexture blurred = Blurred(source);
  DOFMaterial->SetTexture("_BlurTex", blurred.Get());
  DOFMaterial->SetTexture("_DepthTex", DepthSource.Get());
  Graphics::Blit(source, nullptr, DOFMaterial, MixByFocus);
}

BorrowedTexture DravikPostProcess::Blurred(Ref<RenderTexture> source) {
  DOFMaterial->SetFloat("_BlurAmount", BlurAmount * 0.5f);
  // Goes from the full size to half and back, for example 1920, 960 and 1920 wide, with a blur in
  // each pass. A pass at half size reaches twice as far across the picture.
  BorrowedTexture blurred = BorrowedTexture::Drawn(source, DOFMaterial, Blur, ScrWidth, ScrHeight);
  blurred = BorrowedTexture::Drawn(blurred.Get(), DOFMaterial, Blur, ScrWidth / 2, ScrHeight / 2);
  return BorrowedTexture::Drawn(blurred.Get(), DOFMaterial, Blur, ScrWidth, ScrHeight);
}

DESCRIBE(DravikPostProcess) {
  using T = DravikPostProcess;
  type.Inherits<CameraEffect>()
      .Fields<&T::AA, &T::RenderTextureResolutoinFactor, &T::Intensity, &T::Threshold, &T::Iterations, &T::ShowDepth,
              &T::ShowCoC, &T::ShowDepthOfField, &T::FocusDistance, &T::FocusRange, &T::BlurAmount>()
      .State<&T::BloomMaterial, &T::DOFMaterial>()
      .Methods<&T::SupportedHdrFormat, &T::FocalDistance01>();
}
