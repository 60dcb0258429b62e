/*
 * Works out how a canvas stands among the canvases around it, whether it is shown, and how the
 * outermost one covers the screen. A changed setting goes through Announce, which refreshes this
 * canvas and then tells the components below, so that nested canvases refresh themselves too. What
 * is drawn comes from the CanvasTree, which is only marked here and does its work when Batches,
 * Graphics or Placement asks.
 */
#include "engine/ui/canvas/Canvas.h"

#include "engine/base/types/Describe.h"
#include "engine/render/cameras/Camera.h"
#include "engine/scene/Application.h"
#include "engine/scene/Roster.h"
#include "engine/scene/loop/Loop.h"
#include "engine/ui/canvas/CanvasScaler.h"
#include "engine/ui/layout/Layout.h"

namespace engine {

Ref<Canvas> Canvas::Outer() const {
  // The stored answer no longer counts once its canvas was destroyed. The search then starts at
  // the parent, because Of would find this canvas itself.
  if (outer_ && !outer_->WasDestroyed()) return *outer_;
  const Ref<Transform> parent = GetTransform().Parent();
  return parent ? Of(*parent) : nullptr;
}

Canvas& Canvas::Root() const {
  const Ref<Canvas> outer = Outer();
  return outer ? outer->Root() : const_cast<Canvas&>(*this);
}

void Canvas::MarkTreeChanged(const Component& component) {
  // Goes on past the nearest canvas, because an outer one may have collected the same graphics
  // into its own tree.
  for (Ref<Canvas> canvas = Of(component); canvas; canvas = canvas->Outer()) canvas->tree_.MarkChanged();
}

void Canvas::NotifyTree(Transform& top, void (Component::*hook)()) {
  top.Owner().Notify(hook);
  for (const Ref<Transform>& child : top.Children()) {
    if (child && child->Owner().ActiveInHierarchy()) NotifyTree(*child, hook);
  }
}

void Canvas::Refresh() {
  // Dropped first, since Outer would otherwise return the old answer after a change of parent.
  outer_.reset();
  if (IsActiveAndEnabled()) outer_ = Outer();
  bool shown = IsActiveAndEnabled() && IsDrawnApart();
  // A disabled canvas further out hides this one too, even if it overrides the sorting.
  for (Ref<Canvas> outer = Outer(); outer; outer = outer->Outer()) shown = shown && outer->Enabled();
  SetShown(shown);
  MarkTreeChanged(*this);
  Fit();
}

// The hook comes back to OnCanvasChanged, which calls Refresh and not Announce; otherwise this
// would never end.
void Canvas::Announce() {
  Refresh();
  if (Owner().ActiveInHierarchy()) NotifyTree(GetTransform(), &Component::OnCanvasChanged);
}

void Canvas::SetMode(CanvasMode mode) {
  if (std::exchange(mode_, mode) != mode) Announce();
}

void Canvas::SetCamera(Ref<Camera> camera) {
  if (std::exchange(camera_, camera) != camera) Announce();
}

void Canvas::SetOverridesSorting(bool overrides) {
  if (std::exchange(overridesSorting_, overrides) != overrides) Announce();
}

Ref<Camera> Canvas::EventCamera() const {
  const Canvas& root = Root();
  if (root.mode_ == CanvasMode::Overlay) return nullptr;
  // In camera mode a missing camera stays missing, and Fit then lays the canvas out over the
  // screen. Only the world falls back to the main camera.
  return root.camera_ || root.mode_ == CanvasMode::Camera ? root.camera_ : Camera::Main();
}

void Canvas::Fit() {
  // Reset before the early return, so that a canvas which stops being a fitted root does not keep
  // its old factor.
  scaleFactor_ = 1;
  if (mode_ == CanvasMode::World || !IsActiveAndEnabled() || Outer()) return;
  const Ref<Camera> camera = EventCamera();
  const ApplicationSettings& settings = Application::Settings();
  Vector2 pixels = camera ? camera->PixelRect().Size() : Vector2(settings.ScreenWidth, settings.ScreenHeight);
  pixels = {std::max(pixels.x, 1.0f), std::max(pixels.y, 1.0f)};
  if (const auto scaler = GetComponent<CanvasScaler>(); scaler && scaler->Enabled())
    scaleFactor_ = scaler->FactorFor(pixels);

  Transform& transform = GetTransform();
  GetRectTransform().SetPivot({0.5f, 0.5f});
  // A screen of 1440 by 2560 pixels with factor 2 gives a rect of 720 by 1280 units.
  GetRectTransform().SetSize(pixels / scaleFactor_);
  float scale = scaleFactor_;
  if (camera) {
    const Transform& eye = camera->GetTransform();
    // The view's height at that distance, shared among the pixels. If it is 10 for 1000 pixels and
    // the factor is 2, the scale is 0.02, and the rect's 500 units span 10 again.
    scale *= camera->HalfViewAt(PlaneDistance).y * 2 / pixels.y;
    transform.SetPosition(eye.Position() + eye.Forward() * PlaneDistance);
    transform.SetRotation(eye.Rotation());
  } else {
    transform.SetPosition({pixels.x / 2, pixels.y / 2, 0});
    transform.SetRotation(Quaternion::Identity);
  }
  const Vector3 above = transform.Parent() ? transform.Parent()->WorldScale() : Vector3::One;
  // Dividing by the parent's scale cancels it. With a 0 in that scale, the local scale stays as it
  // was.
  if (above.x * above.y * above.z != 0) transform.SetLocalScale({scale / above.x, scale / above.y, scale / above.z});
}

CanvasPlacement Canvas::Placement() const {
  const Canvas& root = Root();
  // Mode, camera and layer are the root's; pose, sorting and alpha are this canvas's own.
  return {root.mode_,   root.camera_, GetTransform().LocalToWorld(),          root.Owner().Layer(),
          SortingLayer, SortingOrder, tree_.Alpha(const_cast<Canvas&>(*this))};
}

const std::vector<CanvasBatch>& Canvas::Batches() {
  if (tree_.Update(*this)) BatchesChanged();
  return tree_.Batches();
}

AT_STAGE(StartCanvases, Stage::Engine) {
  const auto fitAll = [] {
    // A new size reaches hooks, which may show and hide canvases.
    const std::vector<CanvasDrawable*>& shown = detail::Roster<CanvasDrawable>::All();
    for (size_t i = 0; i < shown.size(); ++i) {
      if (auto* canvas = dynamic_cast<Canvas*>(shown[i])) canvas->Fit();
    }
  };
  // This is how a new screen size or PlaneDistance takes hold, as neither calls Announce.
  Loop::Add(Loop::Phase::Layout, fitAll, Layout::FitCanvases);
}

DESCRIBE(Canvas) {
  using C = Canvas;
  // Right after the rects, so that they have their sizes when other components wake.
  type.Inherits<RectComponent>()
      .ExecutionOrder(-19000)
      .Field<&C::mode_, &C::SetMode>("Mode")
      .Field<&C::camera_, &C::SetCamera>("Camera")
      .Field<&C::overridesSorting_, &C::SetOverridesSorting>("OverridesSorting")
      .Fields<&C::SortingLayer, &C::SortingOrder, &C::PlaneDistance>()
      .Properties<&C::Root, &C::EventCamera, &C::ScaleFactor>()
      .Methods<&C::Of, &C::Fit>();
}

}  // namespace engine
