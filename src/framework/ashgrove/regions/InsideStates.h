#pragma once
#include "engine/base/Dictionary.h"
#include "engine/base/types/BindableEvent.h"
#include "engine/scene/Component.h"

namespace Ashgrove::Common {

// For each of some areas or listeners, whether the one is inside the other.
template <class T>
using InsideStates = engine::Dictionary<engine::Ref<T>, bool>;

// Takes in what a check has found and calls `changed(subject, inside)` for each difference. A new subject counts as
// having been outside, one that was not checked keeps its state, and one that is destroyed is forgotten in silence.
template <class T, class F>
void UpdateStates(InsideStates<T>& known, const InsideStates<T>& found, F changed) {
  for (const auto& [subject, inside] : found) {
    if (subject && std::exchange(known[subject], inside) != inside) changed(subject, inside);
  }
  for (const auto& entry : known) {
    if (const engine::Ref<T> subject = entry.first; !subject) known.Remove(subject);
  }
}

// Raises the event, or while nobody listens to it, sends a message to the sender's object and all below it.
template <class T>
void RaiseOrBroadcast(const engine::Component& sender, const engine::BindableEvent<engine::Ref<T>>& event,
                      std::string_view message, engine::Ref<T> subject) {
  if (!event.IsEmpty()) return event(subject);
  if (engine::SceneObject* object = sender.OwnerIfAny()) object->BroadcastMessage(message, subject);
}

}  // namespace Ashgrove::Common
