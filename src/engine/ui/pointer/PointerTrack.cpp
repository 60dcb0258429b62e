#include "engine/ui/pointer/PointerTrack.h"

#include "engine/input/Input.h"
#include "engine/ui/pointer/Focus.h"
#include "engine/ui/pointer/PointerRaycaster.h"
#include "engine/ui/pointer/Sight.h"

namespace engine {
namespace {

using PointerEvents::FindHandler;
using PointerEvents::Send;

constexpr float DragThreshold = 10;  // pixels

Ref<SceneObject> FindAnyHandler(Ref<SceneObject> object, std::initializer_list<PointerEventKind> kinds) {
  for (const PointerEventKind kind : kinds) {
    if (const Ref<SceneObject> handler = FindHandler(object, kind)) return handler;
  }
  return nullptr;
}

// The object and all above it, innermost first.
bool AreAncestryOf(const std::vector<Ref<SceneObject>>& objects, Ref<SceneObject> object) {
  Ref<Transform> at = object ? &object->GetTransform() : nullptr;
  for (const Ref<SceneObject>& expected : objects) {
    if (!at || expected != at->OwnerIfAny()) return false;
    at = at->Parent();
  }
  return !at;
}

}  // namespace

void PointerTrack::Follow(const Pointer& pointer) {
  event_.PointerId = pointer.Id;
  if (!event_.IsPrimary() && !pointer.IsDown && !pointer.WentUp) return;
  const PointerHit hit = PointerRaycaster::NearestAt(pointer.Position);
  event_.Position = pointer.Position;
  event_.Delta = pointer.WentDown ? Vector2::Zero : pointer.Delta;
  event_.Scroll = pointer.Id == Pointer::Mouse ? Input::Wheel() : Vector2::Zero;
  event_.Target = hit.Target;
  if (!isDown_) event_.EventCamera = hit.EventCamera;

  if (event_.IsPrimary()) Hover(hit.Target);
  if (pointer.WentDown) Press();
  if (event_.Delta != Vector2::Zero) Move();
  if (pointer.WentUp) Release(!pointer.WasCanceled);
  if (pointer.WentUp && pointer.Id >= 0) Hover(nullptr);
  if (event_.Scroll != Vector2::Zero)
    Send(FindHandler(hit.Target, PointerEventKind::Scroll), PointerEventKind::Scroll, event_);
}

void PointerTrack::Cancel() {
  Release(false);
  Hover(nullptr);
}

void PointerTrack::YieldTo(const PointerTrack& other) {
  if (&other != this && other.clicked_ == clicked_) clicked_ = nullptr;
}

void PointerTrack::Hover(Ref<SceneObject> target) {
  if (AreAncestryOf(hovered_, target)) return;
  std::vector<Ref<SceneObject>> now;
  for (Ref<Transform> at = target ? &target->GetTransform() : nullptr; at; at = at->Parent())
    now.emplace_back(at->Owner());
  const std::vector<Ref<SceneObject>> before = std::exchange(hovered_, now);
  for (const Ref<SceneObject>& object : before) {
    if (!std::count(now.begin(), now.end(), object)) Send(object, PointerEventKind::Exit, event_);
  }
  for (const Ref<SceneObject>& object : now) {
    if (!std::count(before.begin(), before.end(), object)) Send(object, PointerEventKind::Enter, event_);
  }
}

void PointerTrack::Press() {
  using enum PointerEventKind;
  const Ref<SceneObject> target = event_.Target;
  isDown_ = true;
  event_.PressPosition = event_.Position;
  event_.Pressed = FindAnyHandler(target, {Down, Click, Up});
  clicked_ = FindHandler(target, Click);
  dragged_ = FindAnyHandler(target, {Drag, BeginDrag, EndDrag});
  Sight::NotePress(event_.PointerId, event_.Position);

  // The control takes the focus itself, when it can be used.
  const Ref<SceneObject> focused = Focus::Current();
  if (focused && !(target && target->GetTransform().IsChildOf(focused->GetTransform()))) Focus::Set(nullptr);
  Send(event_.Pressed, Down, event_);

  dragStart_ = DragStart::AfterAWay;
  if (!dragged_) return;
  for (const Ref<IDragHandler>& handler : dragged_->GetComponents<IDragHandler>()) {
    if (handler) Guard([&] { dragStart_ = std::max(dragStart_, handler->OnDragPossible(event_)); });
  }
  if (dragStart_ == DragStart::AtOnce) StartDrag();
}

void PointerTrack::Move() {
  if (!dragged_) return;
  if (!event_.Dragging) {
    const float way = Distance(event_.Position, event_.PressPosition);
    if (dragStart_ == DragStart::AfterAWay && way < DragThreshold) return;
    StartDrag();
  }
  Send(dragged_, PointerEventKind::Drag, event_);
}

void PointerTrack::StartDrag() {
  event_.Dragging = true;
  Send(dragged_, PointerEventKind::BeginDrag, event_);
  if (clicked_ != dragged_) clicked_ = nullptr;
  if (event_.Pressed != dragged_) {
    Send(event_.Pressed, PointerEventKind::Up, event_);
    event_.Pressed = nullptr;
  }
}

void PointerTrack::Release(bool mayClick) {
  if (!std::exchange(isDown_, false)) return;
  const bool clicks = mayClick && clicked_ && FindHandler(event_.Target, PointerEventKind::Click) == clicked_;
  const Ref<SceneObject> held = event_.Dragging ? dragged_ : event_.Pressed;
  Send(event_.Pressed, PointerEventKind::Up, event_);
  if (clicks) {
    Sight::NoteClick(clicked_, event_.Position);
    Send(clicked_, PointerEventKind::Click, event_);
  } else if (held) {
    Sight::NoteHold(held, event_.PressPosition, event_.Position);
  }
  if (event_.Dragging) Send(dragged_, PointerEventKind::EndDrag, event_);
  event_.Dragging = false;
  event_.Pressed = clicked_ = dragged_ = nullptr;
}

}  // namespace engine
