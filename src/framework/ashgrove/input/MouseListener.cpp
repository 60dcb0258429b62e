/*
 * Sorts the engine's input events into separate mouse signals while enabled. It keeps no record of
 * buttons or positions, so each signal carries just what its event brought.
 */
#include "framework/ashgrove/input/MouseListener.h"

#include "engine/base/types/Describe.h"

using namespace engine;

namespace Ashgrove::Input {

void MouseListener::OnEnable() { engine::Input::Events().Add(On<&MouseListener::OnInput>(this)); }
void MouseListener::OnDisable() { engine::Input::Events().Remove(On<&MouseListener::OnInput>(this)); }

void MouseListener::OnInput(const InputEvent& event) {
  switch (event.Kind) {
    case InputEventKind::MouseDown:
      return OnMouseDown(event.Button, event.Position);
    case InputEventKind::MouseUp:
      return OnMouseUp(event.Button, event.Position);
    case InputEventKind::MouseDrag:
      // Dragging and scrolling pass on the movement, where the button events pass on the position.
      return OnMouseDrag(event.Button, event.Delta);
    case InputEventKind::ScrollWheel:
      return OnMouseScroll(event.Delta);
    // Key events arrive through the same source and end here.
    default:
      return;
  }
}

DESCRIBE(MouseListener) {
  using M = MouseListener;
  type.State<&M::OnMouseDown, &M::OnMouseUp, &M::OnMouseDrag, &M::OnMouseScroll, &M::is_init>().Methods<&M::Init>();
}

}  // namespace Ashgrove::Input
