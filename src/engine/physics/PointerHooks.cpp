// Raises the OnMouse hooks on the object whose collider is the first under the pointer, as the main camera sees it.
// Drag and up go to the object that was pressed, wherever the pointer is by then; a click is an up on that object.
#include "engine/input/Input.h"
#include "engine/input/InputFeed.h"
#include "engine/physics/Physics.h"
#include "engine/render/cameras/Camera.h"
#include "engine/scene/Application.h"
#include "engine/scene/loop/Loop.h"

namespace engine {
namespace {

constexpr int AfterDevicesAndUi = InputFeed::Order + 200;

Ref<SceneObject> ObjectUnderPointer() {
  const Ref<Camera> camera = Input::Pointers().empty() ? nullptr : Camera::Main();
  const Vector2 position = Input::PointerPosition();
  if (!camera || !camera->PixelRect().Contains(position)) return nullptr;
  // While the game is paused no fixed step brings the colliders up to date.
  if (Time::Scale() == 0) Physics::SyncTransforms();
  const auto hit = Physics::Raycast(camera->ScreenPointToRay(position), camera->FarClipPlane, camera->CullingMask);
  if (!hit || Input::IsPointerOverUi()) return nullptr;
  return hit->Owner();
}

void Tell(Ref<SceneObject> object, void (Component::*hook)()) {
  if (object && object->ActiveInHierarchy()) object->Notify(hook);
}

class PointerHooks {
 public:
  void operator()() {
    const Ref<SceneObject> under = ObjectUnderPointer();
    if (under != hovered_) {
      Tell(std::exchange(hovered_, under), &Component::OnMouseExit);
      Tell(under, &Component::OnMouseEnter);
    }
    Tell(under, &Component::OnMouseOver);

    if (Input::ButtonWentDown()) {
      Tell(pressed_ = under, &Component::OnMouseDown);
    } else if (Input::ButtonHeld()) {
      Tell(pressed_, &Component::OnMouseDrag);
    } else if (const Ref<SceneObject> released = std::exchange(pressed_, nullptr)) {
      if (released == under && std::ranges::none_of(Input::Pointers(), &Pointer::WasCanceled)) {
        Tell(released, &Component::OnMouseClick);
      }
      Tell(released, &Component::OnMouseUp);
    }
  }

 private:
  Ref<SceneObject> hovered_, pressed_;
};

}  // namespace

AT_STAGE(StartPointerHooks, Stage::Engine) { Loop::Add(Loop::Phase::Input, PointerHooks(), AfterDevicesAndUi); }

}  // namespace engine
