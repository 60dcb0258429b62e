/*
 * Turns pointer events into callbacks for press, long press, release and leaving. OnPointerDown
 * starts a timer, OnFrame advances it while the pointer is down, and OnPointerUp picks the
 * callback for the release by the time reached.
 */
#include "ui/framework/controls/PointerCallbacks.h"

#include "engine/base/types/Describe.h"

using namespace engine;

void ButtonExtension::RemoveAllListeners() {
  pressCallBack = longPressCallBack = liftCallBack = longPressLiftCallBack = nullptr;
}

void ButtonExtension::OnPointerDown(const PointerEvent&) {
  downTimer = 0;
  isDown = true;
  islongpress = false;
  pressCallBack();
}

void ButtonExtension::OnFrame() {
  if (!isDown) return;
  downTimer += Time::Delta();
  // The exchange lets the long press fire once per press, in the first frame in which the time
  // exceeds the delay.
  if (downTimer > delay && !std::exchange(islongpress, true)) longPressCallBack();
}

void ButtonExtension::OnPointerUp(const PointerEvent& event) {
  isDown = islongpress = false;
  // With isSufferDrag set, a release that ends a drag calls neither of the two lift callbacks.
  if (event.Dragging && isSufferDrag) return;
  // Decided by the timer, as islongpress has just been reset. With a delay of 1, a release at 1.2
  // is a long one and a release at exactly 1 is not.
  downTimer > delay ? longPressLiftCallBack() : liftCallBack();
}

void ButtonExtension::Leave() {
  // Stops the timer, so no long press comes once the pointer has left.
  isDown = islongpress = false;
  exitCallBack();
}

DESCRIBE(ButtonExtension) {
  using B = ButtonExtension;
  type.Inherits<Component>()
      .Fields<&B::delay, &B::isSufferDrag>()
      .State<&B::isDown, &B::islongpress, &B::downTimer, &B::pressCallBack, &B::longPressCallBack, &B::liftCallBack,
             &B::longPressLiftCallBack, &B::exitCallBack>()
      .Methods<&B::AddPressListener, &B::AddLongPressListener, &B::AddLiftListener, &B::AddLongPressLiftListener,
               &B::AddExitListener, &B::RemoveAllListeners, &B::SetIsSufferDrag>();
}

DESCRIBE(UIEventListener) {
  type.Inherits<Component>().State<&UIEventListener::callbackEnter, &UIEventListener::callbackExit>();
}

DESCRIBE(DragExtension) {
  using D = DragExtension;
  type.Inherits<Component>()
      .State<&D::onBeginDrag, &D::onDrag, &D::onEndDrag>()
      .Methods<&D::AddBeginDragListener, &D::AddDragListener, &D::AddEndDragListener, &D::RemoveAllListenner>();
}
