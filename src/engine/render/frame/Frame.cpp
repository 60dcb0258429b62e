/*
 * Draws one frame: the screen is cleared when no camera wipes it, then come the enabled cameras
 * with their stacks, then the overlay canvases. A camera's picture goes straight to its target or,
 * for effects or a scaled scene, through a temporary texture; both ways use DrawScene, which
 * gathers and culls before it opens the device's pass. Announce puts a camera's drawing between
 * its signals, and a Drawing object lends it a DrawList for that time, so a listener may draw a
 * different camera meanwhile.
 */
#include "engine/render/frame/Frame.h"

#include "engine/render/Graphics.h"
#include "engine/render/cameras/Camera.h"
#include "engine/render/frame/DrawList.h"
#include "engine/render/frame/Frustum.h"
#include "engine/render/frame/Visibility.h"
#include "engine/render/materials/Material.h"
#include "engine/render/meshes/MeshShape.h"
#include "engine/render/post/PostProcessor.h"
#include "engine/render/renderers/Light.h"
#include "engine/scene/Application.h"
#include "engine/scene/Roster.h"
#include "engine/scene/Scenes.h"

namespace engine {
namespace {

constexpr Rect WholeTarget{0, 0, 1, 1};

// A hook may draw another camera while one is being drawn, so each drawing borrows a list of its own.
class Drawing {
 public:
  // The number of drawings under way picks the list: the first gets lists[0], one started by its
  // listener lists[1]. That relies on them ending in reverse order, and on the deque, which grows
  // without moving the lists in use.
  explicit Drawing(const Camera* camera) {
    if (lists.size() == cameras.size()) lists.emplace_back();
    list_ = &lists[cameras.size()];
    cameras.push_back(camera);
  }
  ~Drawing() { cameras.pop_back(); }

  static bool IsUnderWay(const Camera& camera) { return std::ranges::count(cameras, &camera) > 0; }
  static void ReleaseMemory() { lists.clear(); }
  DrawList& List() const { return *list_; }

 private:
  // The deque itself is never destroyed, so its lists are freed by ReleaseMemory at the shutdown
  // stage, which must not happen during a drawing.
  static inline std::deque<DrawList>& lists = *new std::deque<DrawList>;
  static inline std::vector<const Camera*> cameras;

  DrawList* list_;
};

void Raise(const Signal<>& signal) {
  if (const auto listeners = signal.Snapshot()) {
    for (const Callback<>& listener : *listeners) Guard(listener);
  }
}

// `isShown` takes a canvas's placement, and `isSeen` its bounds in the world.
void AddCanvases(DrawList& list, const auto& isShown, const auto& isSeen) {
  for (CanvasDrawable* canvas : detail::Roster<CanvasDrawable>::All()) {
    CanvasPlacement placement = canvas->Placement();
    // A camera canvas without a camera is treated as an overlay, in this local copy of its
    // placement.
    if (placement.Mode == CanvasMode::Camera && !placement.Camera) placement.Mode = CanvasMode::Overlay;
    if (placement.Alpha <= 0 || !isShown(placement)) continue;
    const JoinedBatches& batches = canvas->Joined();
    if (!batches.Runs.empty() && isSeen(Renderer::ToWorld(batches.Bounds, placement.Pose)))
      list.Add(batches, placement);
  }
}

// `pass` has its targets and what it clears.
void DrawScene(Camera& camera, RenderPass pass, DrawList& list) {
  const Vector2 size = Scale(pass.Viewport.Size(), pass.Target->Size());
  // Written so that NaN fails as well; nothing is cleared then.
  if (!(size.x > 0 && size.y > 0)) return;
  pass.ViewProjection = camera.ProjectionFor(size.x / size.y) * camera.WorldToCamera();
  pass.Eye = camera.GetTransform().Position();
  const float range = camera.FarClipPlane - camera.NearClipPlane;
  const Vector3 ahead = camera.GetTransform().Forward() / range;
  // Dotted with a point and 1, this gives its depth, from 0 at the near plane to 1 at the far one.
  // With planes at 1 and 101, a point 51 ahead gives (51 - 1) / 100 = 0.5.
  pass.DepthPlane = {ahead.x, ahead.y, ahead.z, -Dot(ahead, pass.Eye) - camera.NearClipPlane / range};
  pass.Lighting = Light::Gather(pass.Eye);

  const Frustum frustum(pass.ViewProjection);
  list.Reset(&camera);
  Guard([&] { Visibility::Collect(camera, frustum, list); });
  const auto isShown = [&](const CanvasPlacement& placement) {
    // A world canvas goes by the culling mask, a camera canvas to its own camera alone; overlay
    // ones are left to DrawOverlayCanvases.
    if (placement.Mode == CanvasMode::World) return camera.CullingMask.Contains(placement.Layer);
    return placement.Mode == CanvasMode::Camera && placement.Camera == &camera;
  };
  AddCanvases(list, isShown, [&](const Bounds& bounds) { return frustum.Sees(bounds); });

  Graphics::Device()->Begin(pass);
  list.Submit(*Graphics::Device(), camera.ReplacementShader.Get());
}

RenderPass PassInto(const Camera& camera) {
  const RenderTexture* target = camera.Target ? camera.Target.Get() : &Graphics::Screen();
  const RenderTexture* depth = camera.DepthTarget ? camera.DepthTarget.Get() : target;
  return {.Target = target, .DepthTarget = depth->HasDepth ? depth : nullptr, .Viewport = camera.Viewport};
}

// One that is not enabled may still be drawn on demand.
bool AnyCameraKeepsDepth() {
  return std::ranges::any_of(Scenes::FindAll<Camera>(Inactive::Include), [](const Ref<Camera>& camera) {
    return camera->Clear == CameraClear::Nothing || camera->DepthTarget;
  });
}

// Draws the scene into a texture of its own, and that into the target, through the effects if there are any.
void DrawIndirectly(Camera& camera, const RenderPass& pass, const PostProcessor& effects, float scale, DrawList& list) {
  // A full viewport on a target of 1920 by 1080 at scale 0.5 gives a scene of 960 by 540.
  const Vector2 size =
      Scale(Vector2{Clamp01(pass.Viewport.Width), Clamp01(pass.Viewport.Height)}, pass.Target->Size()) * scale;
  const Ref<RenderTexture> scene = RenderTexture::GetTemporary(
      RoundHalfUp(size.x), RoundHalfUp(size.y), effects.IsEmpty() ? TargetFormat::Rgba32 : TargetFormat::Hdr, true,
      pass.Target->Samples);
  DrawScene(camera,
            {.Target = scene.Get(), .DepthTarget = scene.Get(), .ClearColor = pass.ClearColor, .ClearDepth = true},
            list);
  Guard([&] {
    const Material& finish = effects.IsEmpty() ? *Material::Default("Unlit") : effects.Prepare(*scene);
    Frame::Cover({.Target = pass.Target, .Viewport = pass.Viewport}, scene.Get(), finish, 0);
  });
  // The scene's depth is still in the temporary texture, so a pass without draws brings it into
  // the target for cameras that do not clear it. This has to precede the release below.
  if (pass.DepthTarget && AnyCameraKeepsDepth()) {
    Graphics::Device()->Begin({.Target = pass.Target,
                               .DepthTarget = pass.DepthTarget,
                               .Viewport = pass.Viewport,
                               .DepthSource = scene.Get()});
  }
  RenderTexture::ReleaseTemporary(scene);
}

void DrawBase(Camera& camera, DrawList& list) {
  RenderPass pass = PassInto(camera);
  pass.SecondTarget = camera.SecondTarget.Get();
  pass.ClearDepth = camera.Clear != CameraClear::Nothing;
  if (camera.Clear == CameraClear::Background) pass.ClearColor = camera.Background;

  // The indirect way starts from a cleared texture and carries over no second target, so it is
  // open just to cameras that clear to a colour and use none of these extras. The rest get no
  // effects and a scale of 1, which leads straight to DrawScene.
  const bool isPlain = pass.ClearColor && !camera.SecondTarget && !camera.DepthTarget && !camera.ReplacementShader;
  const PostProcessor effects = isPlain && camera.PostProcessing ? PostProcessor::For(camera) : PostProcessor();
  const float scale = isPlain && !camera.Target && pass.Target->Samples == 1 ? Graphics::SceneScale() : 1;
  effects.IsEmpty() && scale == 1 ? DrawScene(camera, pass, list) : DrawIndirectly(camera, pass, effects, scale, list);
}

// Uses the base camera's targets and viewport but the overlay's own view, and sets no clear
// colour, so the base picture stays beneath.
void DrawOverlay(Camera& overlay, const Camera& base, DrawList& list) {
  RenderPass pass = PassInto(base);
  pass.ClearDepth = overlay.Clear != CameraClear::Nothing;
  DrawScene(overlay, pass, list);
}

// Runs `draw` between the camera's two signals, unless the camera is being drawn already.
void Announce(Camera& camera, const auto& draw) {
  if (Drawing::IsUnderWay(camera)) return;
  const Drawing drawing(&camera);
  Raise(camera.BeforeRender);
  // A listener may have ended the camera's life, so this is asked after the signal. The camera
  // counts as under way until AfterRender has been raised.
  if (camera.IsAlive()) draw(drawing.List());
  Raise(camera.AfterRender);
}

void DrawOverlayCanvases() {
  const Drawing drawing(nullptr);
  drawing.List().Reset(nullptr);
  AddCanvases(
      drawing.List(), [](const CanvasPlacement& placement) { return placement.Mode == CanvasMode::Overlay; },
      [](const Bounds&) { return true; });
  const float width = std::max(Application::Settings().ScreenWidth, 1);
  const float height = std::max(Application::Settings().ScreenHeight, 1);
  // Maps pixels to the range from -1 to 1: at a width of 1920, x = 960 gives 960 * 2 / 1920 - 1 =
  // 0, and x = 1920 gives 1.
  Graphics::Device()->Begin(
      {.Target = &Graphics::Screen(), .ViewProjection = Matrix4::Compose({-1, -1, 0}, {}, {2 / width, 2 / height, 0})});
  drawing.List().Submit(*Graphics::Device(), nullptr);
}

bool WipesScreen(const Ref<Camera>& camera) {
  return !camera->IsOverlay && !camera->Target && camera->Clear == CameraClear::Background &&
         camera->Viewport == WholeTarget;
}

}  // namespace

void Frame::Draw() {
  if (!Graphics::Device()) return;
  const std::vector<Ref<Camera>> cameras = Camera::All();
  if (const RenderTexture* screen = &Graphics::Screen(); std::ranges::none_of(cameras, WipesScreen))
    Graphics::Device()->Begin(
        {.Target = screen, .DepthTarget = screen, .ClearColor = Color::Black, .ClearDepth = true});
  // Works on a copy and checks each camera when its turn comes, because listeners of those drawn
  // before may have switched it off or destroyed it.
  for (const Ref<Camera>& camera : cameras) {
    if (camera && camera->IsActiveAndEnabled() && !camera->IsOverlay) DrawCamera(*camera);
  }
  DrawOverlayCanvases();
  Visibility::EndFrame();
}

void Frame::DrawCamera(Camera& camera) {
  if (!Graphics::Device()) return;
  if (Drawing::IsUnderWay(camera))
    return Log::Error("The camera \"{0}\" is being drawn already", camera.Owner().Path());
  Announce(camera, [&](DrawList& list) { DrawBase(camera, list); });
  // The stack is copied because listeners may change it during the loop. It comes after the base
  // camera's effects, which therefore do not touch it.
  for (const Ref<Camera>& overlay : std::vector(camera.Stack)) {
    if (overlay && overlay->IsActiveAndEnabled() && overlay->IsOverlay)
      Announce(*overlay, [&](DrawList& list) { DrawOverlay(*overlay, camera, list); });
  }
}

// Opens the pass itself, so no Begin is needed before it.
void Frame::Cover(const RenderPass& pass, const Texture* source, const Material& material, int materialPass) {
  static const Geometry quad{TrianglesOf(MeshShape::Quad)};
  const DrawInstance whole{Matrix4::Compose({}, {}, {2, 2, 1})};
  if (RenderDevice* device = Graphics::Device()) {
    device->Begin(pass);
    device->Draw({.Geometry = &quad,
                  .IndexCount = static_cast<uint32_t>(quad.Indices.size()),
                  .Instances = {&whole, 1},
                  .Material = &material,
                  .Textures = {source},
                  .Shader = &material.GetShader(),
                  .Pass = materialPass,
                  .Blend = material.Blend(materialPass)});
  }
}

AT_STAGE(ReleaseDrawLists, Stage::EngineShutdown) { Drawing::ReleaseMemory(); }

}  // namespace engine
