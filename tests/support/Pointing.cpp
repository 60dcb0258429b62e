/*
 * Turns gestures into input events, each followed by a frame through Deliver, so that the
 * dispatcher sees one change at a time. Click and Drag are made of Press, MoveTo and Release. No
 * gesture state is kept here, since Release asks Input for the pointer's position.
 */
#include "support/Pointing.h"

#include "engine/input/Input.h"
#include "engine/input/InputFeed.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/ScreenPoints.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/pointer/PointerDispatcher.h"
#include "support/Sandbox.h"

using namespace engine;

namespace Pointing {
namespace {

constexpr int DragSteps = 10;
constexpr int RestingFrames = 40;

void Deliver() {
  // Inactive dispatchers count too, so none is added beside one that is switched off.
  if (!Scenes::FindFirst<PointerDispatcher>(Inactive::Include))
    SceneObject::Create("PointerDispatcher")->AddComponent<PointerDispatcher>();
  Sandbox::Step();
}

}  // namespace

Vector2 PixelOf(const Component& widget, Vector2 share) {
  Layout::RebuildMarked();
  const Rect rect = RectTransform::Of(widget)->GetRect();
  const Vector2 local = rect.Min() + Scale(rect.Size(), share);
  return ScreenPoints::FromWorld(widget.GetTransform().TransformPoint({local.x, local.y, 0}),
                                 Canvas::Of(widget)->EventCamera());
}

void Press(Vector2 pixel) {
  InputFeed::MouseDown(pixel);
  Deliver();
}

void MoveTo(Vector2 pixel) {
  InputFeed::MouseMove(pixel);
  Deliver();
}

void Release() {
  InputFeed::MouseUp(Input::PointerPosition());
  Deliver();
}

void Click(Vector2 pixel) {
  Press(pixel);
  Release();
}

void Drag(Vector2 from, Vector2 to) {
  Press(from);
  // Starts at 1, since Press already stands on `from`: from x = 0 to 100 it visits 10, 20 and so
  // on, and the last step lands on `to`.
  for (int step = 1; step <= DragSteps; ++step) MoveTo(Lerp(from, to, float(step) / DragSteps));
  Sandbox::Step(RestingFrames);
  Release();
}

void Type(std::string text) {
  InputFeed::Text(std::move(text));
  Deliver();
}

void Tap(KeyCode key) {
  InputFeed::KeyDown(key);
  Deliver();
  InputFeed::KeyUp(key);
  Deliver();
}

}  // namespace Pointing
