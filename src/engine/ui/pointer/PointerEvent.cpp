#include "engine/ui/pointer/PointerEvent.h"

#include "engine/base/types/Describe.h"

namespace engine {
namespace PointerEvents {
namespace {

// Without an event these only tell whether the component handles it.
template <class Handler>
bool Offer(Component& component, void (Handler::*hook)(const PointerEvent&), const PointerEvent* event) {
  auto* handler = dynamic_cast<Handler*>(&component);
  if (handler && event) Guard([&] { (handler->*hook)(*event); });
  return handler != nullptr;
}

bool Offer(Component& component, PointerEventKind kind, const PointerEvent* event) {
  if (!component.IsActiveAndEnabled()) return false;
  if (auto* listener = dynamic_cast<IPointerListener*>(&component); listener && listener->Wants(kind)) {
    if (event) Guard([&] { listener->OnPointerEvent(kind, *event); });
    return true;
  }
  switch (kind) {
    case PointerEventKind::Enter:
      return Offer(component, &IPointerEnterHandler::OnPointerEnter, event);
    case PointerEventKind::Exit:
      return Offer(component, &IPointerExitHandler::OnPointerExit, event);
    case PointerEventKind::Down:
      return Offer(component, &IPointerDownHandler::OnPointerDown, event);
    case PointerEventKind::Up:
      return Offer(component, &IPointerUpHandler::OnPointerUp, event);
    case PointerEventKind::Click:
      return Offer(component, &IPointerClickHandler::OnPointerClick, event);
    case PointerEventKind::BeginDrag:
      return Offer(component, &IDragHandler::OnBeginDrag, event);
    case PointerEventKind::Drag:
      return Offer(component, &IDragHandler::OnDrag, event);
    case PointerEventKind::EndDrag:
      return Offer(component, &IDragHandler::OnEndDrag, event);
    case PointerEventKind::Scroll:
      return Offer(component, &IScrollHandler::OnScroll, event);
  }
  return false;
}

bool OfferToAll(SceneObject& object, PointerEventKind kind, const PointerEvent* event) {
  bool handled = false;
  for (const auto components = object.Components(); Component * component : components) {
    handled = Offer(*component, kind, event) || handled;
  }
  return handled;
}

}  // namespace

bool Send(Ref<SceneObject> object, PointerEventKind kind, const PointerEvent& event) {
  return object && OfferToAll(*object, kind, &event);
}

Ref<SceneObject> FindHandler(Ref<SceneObject> object, PointerEventKind kind) {
  for (Ref<Transform> at = object ? &object->GetTransform() : nullptr; at; at = at->Parent()) {
    if (OfferToAll(at->Owner(), kind, nullptr)) return at->Owner();
  }
  return nullptr;
}

}  // namespace PointerEvents

DESCRIBE(PointerEvent) {
  using P = PointerEvent;
  type.Fields<&P::PointerId, &P::Position, &P::Delta, &P::PressPosition, &P::Scroll, &P::Dragging, &P::Target,
              &P::Pressed, &P::EventCamera>()
      .Properties<&P::IsPrimary>();
}

DESCRIBE_NAMESPACE(engine::PointerEvents) { type.Methods<&PointerEvents::Send, &PointerEvents::FindHandler>(); }

}  // namespace engine
