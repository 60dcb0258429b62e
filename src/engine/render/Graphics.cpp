/*
 * Holds the device, the screen texture and the drawing settings in one shared state, and draws a
 * frame in the loop's draw phase. RunFrame draws into the screen texture and then hands it to the
 * device to end the frame. Screen makes that texture on demand and fits it to the application's
 * size at each request, so blits and screenshots that go through it see the current size.
 */
#include "engine/render/Graphics.h"

#include "engine/base/system/Files.h"
#include "engine/base/types/Describe.h"
#include "engine/render/BuiltIns.h"
#include "engine/render/frame/Frame.h"
#include "engine/render/gl/GlDevice.h"
#include "engine/render/gl/OffScreenSurface.h"
#include "engine/render/materials/Material.h"
#include "engine/scene/Application.h"
#include "engine/scene/loop/Loop.h"

namespace engine {
namespace {

constexpr int SmoothSamples = 4;

struct State {
  std::unique_ptr<RenderDevice> Device;
  Ref<RenderTexture> Screen;
  bool IsDrawing = true;
  int Quality = Graphics::HighestQuality;
  float SceneScale = 1;
  int Scale = 1;  // above 1 while a large screenshot is drawn
};
State& state = *new State;

// Needs state.Screen to be set. The texture is resized only when a side differs.
void FitScreen() {
  const auto fit = [](int side) {
    // Clamped before and after scaling: a side of 0 counts as 1, and the enlarged side still stays
    // within LongestSide.
    return std::min(Clamp(side, 1, Picture::LongestSide) * state.Scale, Picture::LongestSide);
  };
  const int width = fit(Application::Settings().ScreenWidth), height = fit(Application::Settings().ScreenHeight);
  if (state.Screen->Width() != width || state.Screen->Height() != height) state.Screen->Resize(width, height);
}

Picture DrawEnlarged(int scale) {
  // A stand-by texture takes the screen's place, so code that asks for Screen during the drawing
  // gets the large one, while the usual one keeps its size and picture.
  const Ref<RenderTexture> usual = std::exchange(state.Screen, RenderTexture::Create(1, 1));
  // A request for 20 gives 16. This must be set before FitScreen, which multiplies by it.
  state.Scale = Clamp(scale, 1, 16);
  FitScreen();
  Guard(Frame::Draw);
  // Read while Scale is still raised: GrabScreen calls Screen, which fits the texture again and
  // would otherwise shrink it first.
  Picture picture = Graphics::GrabScreen();
  std::exchange(state.Screen, usual)->Destroy();
  state.Scale = 1;
  return picture;
}

void RunFrame() {
  if (!state.Device || !state.IsDrawing) return;
  // Set anew for each frame, so a change of quality or device shows in the next one. Quality 2
  // gives 4 samples on a hardware device and 1 on a software one.
  Graphics::Screen().Samples = state.Quality >= 2 && !state.Device->IsSoftware() ? SmoothSamples : 1;
  Guard(Frame::Draw);
  state.Device->EndFrame(Graphics::Screen());
}

}  // namespace

namespace Graphics {

RenderDevice* Device() { return state.Device.get(); }
void SetDevice(std::unique_ptr<RenderDevice> device) { state.Device = std::move(device); }

bool DrawOffScreen() {
  try {
    if (!state.Device) SetDevice(MakeGlDevice(OpenOffScreenSurface()));
  } catch (const std::runtime_error& error) {
    Log::Error("Nothing can be drawn off screen: {0}", error.what());
  }
  return state.Device != nullptr;
}

void SetDrawing(bool on) { state.IsDrawing = on; }

// Without a device every format counts as supported, so callers need no special case.
bool Supports(TargetFormat format) { return !state.Device || state.Device->Supports(format); }

int QualityLevel() { return state.Quality; }

void SetQualityLevel(int level) {
  if (level < 0 || level > HighestQuality) return Log::Error("There is no quality level {0}", level);
  state.Quality = level;
}

float SceneScale() { return state.SceneScale; }

void SetSceneScale(float scale) {
  // Written as a negated range so that NaN, which fails both comparisons, is refused too.
  if (!(scale >= 0.25f && scale <= 1)) return Log::Error("The scene cannot be drawn at a scale of {0}", scale);
  state.SceneScale = scale;
}

RenderTexture& Screen() {
  if (!state.Screen) state.Screen = detail::NewBuiltIn<RenderTexture>("Screen");
  FitScreen();
  return *state.Screen;
}

void Blit(Ref<Texture> source, Ref<RenderTexture> target, Ref<Material> material, int pass) {
  if (!material) material = Material::Default("Unlit");
  if (&material->GetShader() == &Shader::StandIn()) pass = 0;
  if (pass < 0 || pass >= std::ssize(material->GetShader().Passes))
    return Log::Error("The shader \"{0}\" has no pass {1}", material->GetShader().Name, pass);
  // Comes after the pass check, so a wrong pass is reported even when nothing can be drawn.
  if (!state.Device) return;
  if (!target) target = Screen();

  Ref<RenderTexture> copy;
  // A texture should not be read while it is drawn into, so the source is copied to a temporary
  // one first.
  if (source == target) {
    copy = RenderTexture::GetTemporary(target->Width(), target->Height(), target->Format);
    // The exchange passes the old source on and leaves the copy in its place. In the inner call
    // source and target differ, so it goes only one level deep.
    Blit(std::exchange(source, copy), copy);
  }
  Frame::Cover({.Target = target.Get()}, source.Get(), *material, pass);
  RenderTexture::ReleaseTemporary(copy);
}

void ClearColor(Ref<RenderTexture> target, Color color) {
  // A pass without draw calls is enough to clear; ClearDepth keeps its default of false.
  if (state.Device) state.Device->Begin({.Target = target ? target.Get() : &Screen(), .ClearColor = color});
}

Picture GrabScreen() {
  Picture picture = Screen().Read();
  picture.MakeOpaque();
  return picture;
}

Picture GrabScreen(Rect area) {
  Picture picture =
      Screen().Read().Cut(Truncate(area.x), Truncate(area.y), Truncate(area.Width), Truncate(area.Height));
  picture.MakeOpaque();
  return picture;
}

void SaveScreenshot(const std::filesystem::path& file, int scale) {
  Files::Write(std::filesystem::absolute(file), (scale > 1 ? DrawEnlarged(scale) : GrabScreen()).EncodePng());
}

}  // namespace Graphics

AT_STAGE(StartDrawing, Stage::Engine) { Loop::Add(Loop::Phase::Draw, &RunFrame); }

// Assigning a fresh State destroys the device and puts the settings back to their first values.
AT_STAGE(StopDrawing, Stage::EngineShutdown, 10) { state = {}; }

DESCRIBE_NAMESPACE(engine::Graphics) {
  type.Methods<&Graphics::QualityLevel, &Graphics::SetQualityLevel, &Graphics::SceneScale, &Graphics::SetSceneScale,
               &Graphics::Supports, &Graphics::ClearColor, &Graphics::Blit>()
      .Defaults({nullptr, 0});
}

}  // namespace engine
