/*
 * Moves a panel by the pointer and keeps it within limits set by its parent's edges. A drag runs
 * in a fixed order: OnBeginDrag stores the anchors and stretches them, OnDrag moves the panel and
 * corrects it, and OnEndDrag puts the anchors back. Room, and with it CheckDragLimit and
 * ResetRtOffset, reads the offsets as distances from the parent's edges, so these hold just while
 * the anchors are stretched.
 */
#include "ui/framework/controls/Dragable.h"

#include "engine/base/types/Describe.h"
#include "ui/framework/screen/HudHelper.h"

using namespace engine;

void Dragable::Init(::DragMode mode, float speed) {
  DragMode = mode;
  DragSpeed = Clamp(speed, 0.1f, 1.9f);
}

void Dragable::OnBeginDrag(const PointerEvent& event) {
  lastPos_ = event.Position;
  lastAnchors_ = GetRectTransform().GetAnchors();
  HudHelper::SetRtAnchorSafe(GetRectTransform(), Anchors::Stretch.Min, Anchors::Stretch.Max);
}

void Dragable::OnDrag(const PointerEvent& event) {
  // The last position moves on even when the step is then refused, so a refused stretch is not
  // made up for later.
  const Vector2 offset = event.Position - std::exchange(lastPos_, event.Position);
  if (!CheckDragLimit(offset)) return;
  RectTransform& rect = GetRectTransform();
  rect.SetAnchoredPosition(rect.AnchoredPosition() + offset * DragSpeed);
  ResetRtOffset();
}

void Dragable::OnEndDrag(const PointerEvent&, Callback<> complete) {
  // The panel has its own anchors again before the callback runs.
  HudHelper::SetRtAnchorSafe(GetRectTransform(), lastAnchors_.Min, lastAnchors_.Max);
  complete();
}

// A map going right is stopped by its left edge, an object by its right one. With OffsetMin.x at
// -30 a map has 30 left to the right; with OffsetMax.x at -30 an object has the same.
float Dragable::Room(Axis2D axis, bool forwards) const {
  RectTransform& rect = GetRectTransform();
  const bool lowerEdge = forwards == (DragMode == ::DragMode::Map);
  const float offset = Along(lowerEdge ? rect.OffsetMin() : rect.OffsetMax(), axis);
  return forwards ? -offset : offset;
}

bool Dragable::CheckDragLimit(Vector2 offset) const {
  return std::ranges::all_of(BothAxes, [&](Axis2D axis) {
    const float step = Along(offset, axis);
    return !std::isnan(step) && Room(axis, step >= 0) > 0;
  });
}

// Room is read anew in the second pass, after the first has moved the panel. Where both edges
// cannot be kept, as with an object larger than its parent, the upper edges therefore win.
void Dragable::ResetRtOffset() {
  RectTransform& rect = GetRectTransform();
  const bool isMap = DragMode == ::DragMode::Map;
  // The lower edges first.
  for (const bool forwards : {isMap, !isMap}) {
    Vector2 position = rect.AnchoredPosition();
    for (const Axis2D axis : BothAxes) {
      const float excess = std::max(-Room(axis, forwards), 0.0f);
      Along(position, axis) += forwards ? -excess : excess;
    }
    rect.SetAnchoredPosition(position);
  }
}

DESCRIBE(Dragable) {
  using D = Dragable;
  type.Inherits<RectComponent>()
      .Fields<&D::DragMode, &D::DragSpeed>()
      .Methods<&D::Init, &D::OnBeginDrag, &D::OnDrag, &D::OnEndDrag, &D::CheckDragLimit, &D::ResetRtOffset>();
}

namespace HudHelper {

// GetOrAddComponent lets a second call for the same object reuse its Dragable, with the new mode
// and speed.
void AddDragListener(Ref<Canvas> canvas, Ref<Component> obj, DragMode mode, Callback<> complete, float speed) {
  Dragable* panel = obj->Owner().GetOrAddComponent<Dragable>().Get();
  panel->Init(mode, speed);
  AddTriggerListener(canvas, obj, PointerEventKind::BeginDrag, On<&Dragable::OnBeginDrag>(panel));
  AddTriggerListener(canvas, obj, PointerEventKind::Drag, On<&Dragable::OnDrag>(panel));
  AddTriggerListener(canvas, obj, PointerEventKind::EndDrag,
                     {panel, [=](const PointerEvent& event) { panel->OnEndDrag(event, complete); }});
}

void RemoveDragListener(Ref<Canvas> canvas, Ref<Component> obj) { RemoveTriggerListener(canvas, obj); }

DESCRIBE_NAMESPACE(HudHelper) { type.Methods<&RemoveDragListener, &AddDragListener>().Defaults({1.0f}); }

}  // namespace HudHelper
