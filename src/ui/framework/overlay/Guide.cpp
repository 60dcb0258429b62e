#include "ui/framework/overlay/Guide.h"

#include "engine/base/types/Describe.h"
#include "engine/render/materials/Material.h"
#include "engine/ui/ScreenPoints.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/pointer/PointerDispatcher.h"
#include "ui/framework/overlay/EventPermeate.h"

using namespace engine;

namespace {

// In the units of `canvas`; the widget may stand on another one, under another camera.
std::array<Vector2, 4> CornersOn(Ref<Canvas> canvas, const RectComponent& widget) {
  const Ref<Canvas> own = Canvas::Of(widget);
  std::array<Vector2, 4> corners;
  std::ranges::transform(widget.GetRectTransform().WorldCorners(), corners.begin(), [&](Vector3 corner) {
    const Vector2 pixel = ScreenPoints::FromWorld(corner, own ? own->EventCamera() : nullptr);
    return CircleMask::WordToCanvasPos(canvas, {pixel.x, pixel.y, 0});
  });
  return corners;
}

}  // namespace

Vector2 CircleMask::WordToCanvasPos(Ref<Canvas> canvas, Vector3 point) {
  return ScreenPoints::ToLocal(canvas->GetRectTransform(), point.XY(), canvas->EventCamera()).value_or(Vector2::Zero);
}

Material& CircleMask::Mask() { return *GetComponent<Image>()->OwnMaterial(); }

void CircleMask::SetTarget(Ref<Image> image) {
  target = image;
  Action();
}

void CircleMask::Action() {
  if (!target) return;
  if (!canvas) canvas = Canvas::Of(*this);
  // The target may have been shown in this very frame.
  Layout::RebuildMarked();
  const auto [lowerLeft, upperLeft, upperRight, lowerRight] = CornersOn(canvas, *target);
  const Vector2 center = (lowerLeft + upperRight) / 2;
  diameter = Distance(lowerLeft, upperRight) / 2;
  for (const Vector2 corner : CornersOn(canvas, *canvas)) current = std::max(current, Distance(center, corner));
  Mask().SetVector("_Center", {center.x, center.y, 0, 0});
  Mask().SetVector("_Around", {(upperRight.x - lowerLeft.x) / 2, (upperRight.y - lowerLeft.y) / 2, 0, 0});
  Mask().SetVector("_Bright", BrightBox());
  Mask().SetFloat("_Silder", current);
}

Vector4 CircleMask::BrightBox() const {
  const Ref<StaysBright> window = target->GetComponentInParent<StaysBright>();
  if (!window) return {};
  const auto [lowerLeft, upperLeft, upperRight, lowerRight] = CornersOn(canvas, *window);
  const Vector2 center = (lowerLeft + upperRight) / 2, reach = (upperRight - lowerLeft) / 2;
  return {center.x, center.y, reach.x, reach.y};
}

bool CircleMask::Shrink(float smoothTime) {
  if (Time::Delta() == 0) return false;
  const float radius = SmoothDamp(current, diameter, velocity_, smoothTime, Time::Delta());
  if (Approximately(radius, current)) return false;
  Mask().SetFloat("_Silder", current = radius);
  return true;
}

void Guide::Action() {
  if (target) Owner().GetOrAddComponent<EventPermeate>()->target = target->Owner();
  CircleMask::Action();
}

// Input that another has switched off stays theirs to switch on.
void Guide::HoldInput(bool hold) {
  if (hold == holdsInput_ || (hold && !PointerDispatcher::InputEnabled())) return;
  holdsInput_ = hold;
  PointerDispatcher::SetInputEnabled(!hold);
}

DESCRIBE(StaysBright) { type.Inherits<RectComponent>(); }

DESCRIBE(CircleMask) {
  using M = CircleMask;
  type.Inherits<Component>()
      .Fields<&M::target, &M::canvas>()
      .State<&M::diameter, &M::current>()
      .Methods<&M::SetTarget, &M::Action, &M::WordToCanvasPos>();
}

DESCRIBE(Guide) { type.Inherits<CircleMask>(); }

namespace HudHelper {

void ShowGuideMask(Ref<Guide> guide, Ref<Image> target) {
  guide->Owner().SetActive(true);
  guide->SetTarget(target);
}

DESCRIBE_NAMESPACE(HudHelper) { type.Methods<&ShowGuideMask>(); }

}  // namespace HudHelper
