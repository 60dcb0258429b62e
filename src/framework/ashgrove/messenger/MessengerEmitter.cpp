/*
 * Filters its object's lifecycle, visibility, pointer and contact callbacks by the one chosen
 * `trigger`, and sends the match to the messenger under `eventName`. Contacts must also pass the
 * tag test.
 */
#include "framework/ashgrove/messenger/MessengerEmitter.h"

#include "engine/base/types/Describe.h"
#include "engine/physics/Collider.h"
#include "framework/ashgrove/messenger/Messenger.h"

using namespace engine;

namespace Ashgrove::Common {

void MessengerEmitter::RaiseEvent(const Args& arguments) const {
  // Without an existing messenger the event is dropped. CallDynamic matches the argument at run
  // time, so a listener with unsuitable parameters makes this throw.
  if (const Ref<Messenger> messenger = Messenger::Existing()) messenger->CallDynamic(eventName, arguments);
}

void MessengerEmitter::Raise(EmitTrigger occasion) {
  if (occasion == trigger) RaiseEvent({Value(this)});
}

void MessengerEmitter::RaiseContact(EmitTrigger occasion, Ref<Collider> other, const Value& argument) const {
  // The order matters: `other` is tested before its owner is asked for the tag.
  if (occasion == trigger && other && other->Owner().HasTag(collisionTag)) RaiseEvent({argument});
}

bool MessengerEmitter::Wants(PointerEventKind kind) const {
  constexpr std::pair<EmitTrigger, PointerEventKind> occasions[] = {
      {EmitTrigger::Click, PointerEventKind::Click},
      {EmitTrigger::PointerEnter, PointerEventKind::Enter},
      {EmitTrigger::PointerExit, PointerEventKind::Exit},
      {EmitTrigger::PointerDown, PointerEventKind::Down},
      {EmitTrigger::PointerUp, PointerEventKind::Up}};
  // Looks for the pair of trigger and kind: Click with Click is listed, Click with Enter is not. A
  // trigger such as Start is in no pair, so every pointer event is declined.
  return std::ranges::count(occasions, std::pair(trigger, kind)) > 0;
}

void MessengerEmitter::OnPointerEvent(PointerEventKind kind, const PointerEvent& event) {
  if (Wants(kind)) RaiseEvent({event});
}

void MessengerEmitter::OnTriggerEnter(Collider& other) { RaiseContact(EmitTrigger::TriggerEnter, other, &other); }
void MessengerEmitter::OnTriggerExit(Collider& other) { RaiseContact(EmitTrigger::TriggerExit, other, &other); }

void MessengerEmitter::OnCollisionEnter(const Collision& collision) {
  // The other collider serves only for the tag test; listeners receive the whole collision.
  RaiseContact(EmitTrigger::ColliderEnter, collision.Other, collision);
}

void MessengerEmitter::OnCollisionExit(const Collision& collision) {
  RaiseContact(EmitTrigger::ColliderExit, collision.Other, collision);
}

DESCRIBE(MessengerEmitter) {
  type.Inherits<Component>()
      .Fields<&MessengerEmitter::eventName, &MessengerEmitter::collisionTag, &MessengerEmitter::trigger>()
      .Methods<&MessengerEmitter::RaiseEvent>();
}

}  // namespace Ashgrove::Common
