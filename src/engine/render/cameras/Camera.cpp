/*
 * Keeps the enabled cameras in a roster and converts between world, camera, viewport and screen
 * space. Enabling joins the roster and disabling leaves it; Main and All read it. The projection
 * matrix and the point conversions both rest on HalfHeightAt, so a point picked on the screen
 * matches what is drawn there. Screen points are reached through viewport points and PixelRect.
 * The drawing itself is left to Frame.
 */
#include "engine/render/cameras/Camera.h"

#include "engine/base/types/Describe.h"
#include "engine/render/frame/Frame.h"
#include "engine/scene/Application.h"
#include "engine/scene/Roster.h"

namespace engine {
namespace {

using Cameras = detail::Roster<Camera>;
constexpr float Tiny = 1e-5f;

// A divisor closer to 0 than Tiny is replaced by Tiny, even a negative one: Divide(1, 0) gives
// about 100000 instead of infinity.
float Divide(float value, float by) { return value / (std::abs(by) < Tiny ? Tiny : by); }

}  // namespace

Ref<Camera> Camera::Main() {
  for (Camera* camera : Cameras::All()) {
    if (camera->Owner().HasTag("MainCamera")) return camera;
  }
  return nullptr;
}

std::vector<Ref<Camera>> Camera::All() {
  std::vector<Ref<Camera>> all(Cameras::All().begin(), Cameras::All().end());
  // Being stable, the sort keeps cameras of equal Depth in roster order.
  std::ranges::stable_sort(all, {}, [](const Ref<Camera>& camera) { return camera->Depth; });
  return all;
}

void Camera::OnEnable() {
  Cameras::Join(*this);
  // A NaN or infinity in any of the three makes the sum not finite, so one test covers them. A NaN
  // field of view fails its comparisons. A near plane of 10 with a far plane of 5 is refused as
  // well.
  const bool isSound = std::isfinite(OrthographicSize + NearClipPlane + FarClipPlane) && OrthographicSize > 0 &&
                       FieldOfView > 0 && FieldOfView < 180 && FarClipPlane > NearClipPlane;
  if (isSound) return;
  Log::Error("The camera \"{0}\" has a projection through which nothing can be seen", Owner().Path());
  // Takes the defaults of a fresh camera for the projection only. The camera stays enabled and
  // keeps its other settings.
  CopyProjection(Camera());
}

void Camera::OnDisable() { Cameras::Leave(*this); }

void Camera::Render() { Frame::DrawCamera(*this); }

void Camera::AddToStack(Ref<Camera> overlay) {
  if (overlay == this) return Log::Error("The camera \"{0}\" cannot be stacked on itself", Owner().Path());
  // Set even when the camera is already in the stack, so adding it again makes it an overlay once
  // more.
  overlay->IsOverlay = true;
  if (!StackContains(overlay)) Stack.push_back(overlay);
}

bool Camera::StackContains(Ref<Camera> overlay) const { return std::ranges::find(Stack, overlay) != Stack.end(); }

void Camera::CopyProjection(const Camera& other) {
  Orthographic = other.Orthographic;
  OrthographicSize = other.OrthographicSize;
  FieldOfView = other.FieldOfView;
  NearClipPlane = other.NearClipPlane;
  FarClipPlane = other.FarClipPlane;
}

// A field added to the class is not copied until it is named here or in CopyProjection.
void Camera::CopyFrom(const Camera& other) {
  CopyProjection(other);
  Viewport = other.Viewport;
  CullingMask = other.CullingMask;
  Clear = other.Clear;
  Background = other.Background;
  Depth = other.Depth;
  PostProcessing = other.PostProcessing;
  IsOverlay = other.IsOverlay;
  Target = other.Target;
  SecondTarget = other.SecondTarget;
  DepthTarget = other.DepthTarget;
  ReplacementShader = other.ReplacementShader;
  GetTransform().SetPosition(other.GetTransform().Position());
  GetTransform().SetRotation(other.GetTransform().Rotation());
}

Rect Camera::PixelRect() const {
  // With no Target the size comes from the settings, so this works without a device. On a 1920 by
  // 1080 screen, a Viewport of {0.5, 0, 0.5, 1} gives {960, 0, 960, 1080}.
  const auto width = static_cast<float>(Target ? Target->Width() : Application::Settings().ScreenWidth);
  const auto height = static_cast<float>(Target ? Target->Height() : Application::Settings().ScreenHeight);
  return {Viewport.x * width, Viewport.y * height, Viewport.Width * width, Viewport.Height * height};
}

float Camera::Aspect() const {
  const Rect pixels = PixelRect();
  // An empty picture counts as square, which keeps ProjectionFor from dividing by 0.
  return pixels.Width > 0 && pixels.Height > 0 ? pixels.Width / pixels.Height : 1;
}

Matrix4 Camera::WorldToCamera() const {
  // Undoes the pose: the position is negated and turned back along with the axes. For an unturned
  // camera at z = 10, a point at z = 15 ends up at 5.
  const Quaternion back = GetTransform().Rotation().Inverse();
  return Matrix4::Compose(back * -GetTransform().Position(), back, Vector3::One);
}

Matrix4 Camera::ProjectionFor(float aspect) const {
  // At 60 degrees the half height at distance 1 is about 0.577, so y is about 1.732; an
  // orthographic size of 5 gives 0.2.
  const float y = Divide(1, HalfHeightAt(1)), x = y / aspect;
  // Perspective divides by the distance, so its near plane must lie ahead of the eye. An
  // orthographic one may be 0 or negative.
  const float near = Orthographic ? NearClipPlane : std::max(NearClipPlane, 0.001f);
  // Pushes the far plane beyond the near one, because range is a divisor below.
  const float far = std::max(FarClipPlane, near + 0.001f), range = far - near;
  // Maps near to -1 and far to 1. With planes at 1 and 11, z = 1 gives 0.2 - 1.2 = -1 and z = 11
  // gives 2.2 - 1.2 = 1.
  if (Orthographic) return {{{x, 0, 0, 0}, {0, y, 0, 0}, {0, 0, 2 / range, 0}, {0, 0, -(far + near) / range, 1}}};
  // The 1 in the third group carries z into w for the perspective division. With planes at 1 and
  // 11, z = 11 gives (13.2 - 2.2) / 11 = 1.
  return {{{x, 0, 0, 0}, {0, y, 0, 0}, {0, 0, (far + near) / range, 1}, {0, 0, -2 * far * near / range, 0}}};
}

// Orthographic size ignores the distance. The clamp keeps the angle below 180 degrees, where the
// tangent of its half has no finite value.
float Camera::HalfHeightAt(float distance) const {
  return Orthographic ? OrthographicSize
                      : distance * std::tan(Clamp(FieldOfView, 0.01f, 179.0f) / 2 * DegreesToRadians);
}

Vector2 Camera::HalfViewAt(float distance) const { return Vector2{Aspect(), 1} * HalfHeightAt(distance); }

Vector3 Camera::WorldToViewportPoint(Vector3 point) const {
  const Vector3 local = GetTransform().InverseTransformDirection(point - GetTransform().Position());
  // Behind a perspective camera z is negative and so is half, which mirrors x and y; callers must
  // look at z to tell.
  const Vector2 half = HalfViewAt(local.z);
  // A local x of 2 where half the width is 4 gives 0.5 + 0.5 / 2 = 0.75.
  return {0.5f + Divide(local.x, half.x) / 2, 0.5f + Divide(local.y, half.y) / 2, local.z};
}

Vector3 Camera::ViewportToWorldPoint(Vector3 point) const {
  // Reverses WorldToViewportPoint: 0.75 becomes 0.5, and times a half width of 4 that is 2 again.
  // point.z must hold the distance, since a perspective view widens with it.
  const Vector2 local = Scale(point.XY() * 2 - Vector2::One, HalfViewAt(point.z));
  return GetTransform().Position() + GetTransform().TransformDirection({local.x, local.y, point.z});
}

Vector3 Camera::ViewportToScreenPoint(Vector3 point) const {
  const Rect pixels = PixelRect();
  return {pixels.x + point.x * pixels.Width, pixels.y + point.y * pixels.Height, point.z};
}

Vector3 Camera::ScreenToViewportPoint(Vector3 point) const {
  const Rect pixels = PixelRect();
  // Divide keeps a viewport without width or height from dividing by 0.
  return {Divide(point.x - pixels.x, pixels.Width), Divide(point.y - pixels.y, pixels.Height), point.z};
}

Ray Camera::ScreenPointToRay(Vector2 point) const {
  // The direction comes from two points under the same pixel, 100 apart in depth. That serves both
  // kinds of projection: perspective rays spread out, orthographic ones stay parallel.
  const Vector3 origin = ScreenToWorldPoint({point.x, point.y, NearClipPlane});
  return {origin, (ScreenToWorldPoint({point.x, point.y, NearClipPlane + 100}) - origin).Normalized()};
}

DESCRIBE(Camera) {
  // Early, so that Main gives the new scene's camera to whatever wakes with it.
  type.Inherits<Component>()
      .ExecutionOrder(-19500)
      .Fields<&Camera::Orthographic, &Camera::OrthographicSize, &Camera::FieldOfView, &Camera::NearClipPlane,
              &Camera::FarClipPlane, &Camera::Viewport, &Camera::CullingMask, &Camera::Clear, &Camera::Background,
              &Camera::Depth, &Camera::PostProcessing, &Camera::IsOverlay, &Camera::Stack, &Camera::Target,
              &Camera::SecondTarget, &Camera::DepthTarget, &Camera::ReplacementShader>()
      .State<&Camera::BeforeRender, &Camera::AfterRender>()
      .Properties<&Camera::PixelRect, &Camera::Aspect>()
      .Methods<&Camera::Main, &Camera::All, &Camera::Render, &Camera::AddToStack, &Camera::StackContains,
               &Camera::CopyProjection, &Camera::CopyFrom, &Camera::WorldToViewportPoint, &Camera::ViewportToWorldPoint,
               &Camera::ViewportToScreenPoint, &Camera::ScreenToViewportPoint, &Camera::WorldToScreenPoint,
               &Camera::ScreenToWorldPoint, &Camera::ScreenPointToRay>();
}

}  // namespace engine
