#include "engine/ui/pointer/PointerRaycaster.h"

#include "engine/base/types/Describe.h"
#include "engine/render/cameras/Camera.h"
#include "engine/scene/Roster.h"
#include "engine/ui/ScreenPoints.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/RectMask.h"
#include "engine/ui/graphics/Graphic.h"

namespace engine {
namespace {

// What is drawn later is greater.
auto DrawingOrder(const Canvas* canvas) {
  const Ref<Camera> camera = canvas->EventCamera();
  const float distance =
      camera ? Distance(camera->GetTransform().Position(), canvas->Root().GetTransform().Position()) : 0;
  return std::tuple(!camera, camera && camera->IsOverlay, camera ? camera->Depth : 0, canvas->SortingLayer,
                    canvas->SortingOrder, -distance);
}

bool LetsThrough(const Canvas& canvas, const Graphic& graphic, Vector2 pixel, Ref<Camera> camera) {
  bool hasRaycaster = false;
  for (Ref<Transform> at = graphic.GetTransform();; at = at->Parent()) {
    const Ref<RectMask> mask = at->GetComponent<RectMask>();
    if (mask && mask->Enabled() && !ScreenPoints::IsInside(mask->GetRectTransform(), pixel, camera)) return false;
    if (const auto raycaster = hasRaycaster ? nullptr : at->GetComponent<PointerRaycaster>()) {
      if (!raycaster->Enabled()) return false;
      hasRaycaster = true;
    }
    if (at == &canvas.GetTransform()) break;
  }
  return hasRaycaster && CanvasGroup::InEffect(graphic.GetTransform()).BlocksPointer;
}

// Canvas by canvas, in no order; within one, what is drawn later comes later.
void VisitHits(Vector2 pixel, const auto& visit) {
  for (CanvasDrawable* shown : detail::Roster<CanvasDrawable>::All()) {
    auto* canvas = dynamic_cast<Canvas*>(shown);
    if (!canvas || !canvas->GetComponentInChildren<PointerRaycaster>()) continue;
    const Ref<Camera> camera = canvas->EventCamera();
    if (!camera && canvas->Root().Mode() == CanvasMode::World) continue;
    for (Graphic* graphic : canvas->Graphics()) {
      if (graphic->TakesPointer && ScreenPoints::IsInside(graphic->GetRectTransform(), pixel, camera) &&
          LetsThrough(*canvas, *graphic, pixel, camera)) {
        visit(canvas, PointerHit{graphic->Owner(), camera});
      }
    }
  }
}

}  // namespace

std::vector<PointerHit> PointerRaycaster::HitsAt(Vector2 pixel) {
  std::vector<std::pair<const Canvas*, PointerHit>> found;
  VisitHits(pixel, [&](const Canvas* canvas, const PointerHit& hit) { found.emplace_back(canvas, hit); });
  std::ranges::stable_sort(found, {}, [](const auto& each) { return DrawingOrder(each.first); });
  std::vector<PointerHit> hits;
  for (auto each = found.rbegin(); each != found.rend(); ++each) hits.push_back(each->second);
  return hits;
}

PointerHit PointerRaycaster::NearestAt(Vector2 pixel) {
  const Canvas* front = nullptr;
  PointerHit nearest;
  VisitHits(pixel, [&](const Canvas* canvas, const PointerHit& hit) {
    if (front && DrawingOrder(canvas) < DrawingOrder(front)) return;
    front = canvas;
    nearest = hit;
  });
  return nearest;
}

DESCRIBE(PointerHit) { type.Fields<&PointerHit::Target, &PointerHit::EventCamera>(); }
DESCRIBE(PointerRaycaster) { type.Inherits<Component>().Methods<&PointerRaycaster::HitsAt>(); }

}  // namespace engine
