#pragma once
#include "engine/base/math/Vector.h"
#include "engine/scene/Component.h"

namespace engine {

DESCRIBED_ENUM(PointerEventKind, Enter, Exit, Down, Up, Click, BeginDrag, Drag, EndDrag, Scroll);

// Positions are pixels from the screen's bottom left.
struct PointerEvent {
  int PointerId = -1;  // fingers from 0; the mouse's buttons are -1, -2 and -3
  Vector2 Position;
  Vector2 Delta;  // since the last frame
  Vector2 PressPosition;
  Vector2 Scroll;
  bool Dragging = false;  // still true in the up, click and end-drag that end a drag

  Ref<SceneObject> Target;   // what is under the pointer
  Ref<SceneObject> Pressed;  // what took the press
  Ref<Camera> EventCamera;   // of the canvas that was pressed, or else hovered; none for one over the screen

  // A finger or the mouse's primary button.
  bool IsPrimary() const { return PointerId >= -1; }

  DESCRIBED(PointerEvent)
};

// A component hears the pointer by implementing these, for as long as it is enabled. Enter and exit reach the hit
// object and all its ancestors; the others go to the nearest object, from the hit one upwards, that handles them.
struct IPointerEnterHandler {
  virtual void OnPointerEnter(const PointerEvent& event) = 0;
};
struct IPointerExitHandler {
  virtual void OnPointerExit(const PointerEvent& event) = 0;
};
struct IPointerDownHandler {
  virtual void OnPointerDown(const PointerEvent& event) = 0;
};
// Goes to the object that took the press, wherever the pointer is by then.
struct IPointerUpHandler {
  virtual void OnPointerUp(const PointerEvent& event) = 0;
};
// Pressed and released over the same handler, while no other object took a drag.
struct IPointerClickHandler {
  virtual void OnPointerClick(const PointerEvent& event) = 0;
};
// How far a press moves before it is a drag.
enum class DragStart { AfterAWay, WithAnyMovement, AtOnce };
struct IDragHandler {
  virtual void OnBeginDrag(const PointerEvent&) {}
  virtual void OnDrag(const PointerEvent& event) = 0;
  virtual void OnEndDrag(const PointerEvent&) {}
  // At a press that may become a drag. The soonest start among the object's handlers counts.
  virtual DragStart OnDragPossible(const PointerEvent&) { return DragStart::AfterAWay; }
};
struct IScrollHandler {
  virtual void OnScroll(const PointerEvent& event) = 0;
};
// For a component that decides at run time which kinds it wants.
struct IPointerListener {
  virtual bool Wants(PointerEventKind kind) const = 0;
  virtual void OnPointerEvent(PointerEventKind kind, const PointerEvent& event) = 0;
};

namespace PointerEvents {

// To the enabled components of exactly this object, each a boundary for exceptions. False when none handles it.
bool Send(Ref<SceneObject> object, PointerEventKind kind, const PointerEvent& event);
// The nearest object that handles that kind, from this one upwards.
Ref<SceneObject> FindHandler(Ref<SceneObject> object, PointerEventKind kind);

}  // namespace PointerEvents
}  // namespace engine
