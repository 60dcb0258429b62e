#pragma once
#include "engine/ui/RectTransform.h"
#include "engine/ui/pointer/PointerEvent.h"

namespace engine {
class Canvas;
}

// A map always covers its parent, and an object stays inside it.
DESCRIBED_ENUM(DragMode, Map, Obj);

// A panel that is dragged within its parent; HudHelper::AddDragListener wires it. For the time of a drag its anchors
// are stretched, so that its offsets are the distances from the parent's edges.
class Dragable : public engine::RectComponent {
 public:
  ::DragMode DragMode = ::DragMode::Map;
  float DragSpeed = 1;  // units for a pixel

  // The speed is kept within 0.1 and 1.9.
  void Init(::DragMode mode, float speed);
  void OnBeginDrag(const engine::PointerEvent& event);
  void OnDrag(const engine::PointerEvent& event);
  void OnEndDrag(const engine::PointerEvent& event, engine::Callback<> complete);

  // A move is refused as a whole when either axis is at its limit; no move along an axis counts as one right or up.
  bool CheckDragLimit(engine::Vector2 offset) const;
  // Pushes the panel back inside its limits.
  void ResetRtOffset();

 private:
  // How far it may still go along an axis; below 0 it has gone too far.
  float Room(engine::Axis2D axis, bool forwards) const;

  engine::Vector2 lastPos_;
  engine::Anchors lastAnchors_;

  DESCRIBED(Dragable)
};

namespace HudHelper {

void AddDragListener(engine::Ref<engine::Canvas> canvas, engine::Ref<engine::Component> obj, DragMode mode,
                     engine::Callback<> complete, float speed = 1);
// With all other listeners of the object's event trigger.
void RemoveDragListener(engine::Ref<engine::Canvas> canvas, engine::Ref<engine::Component> obj);

}  // namespace HudHelper
