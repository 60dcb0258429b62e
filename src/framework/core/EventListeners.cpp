/*
 * Keeps a listener list that may change while it is being delivered. Deliver walks the buffer it
 * began with; RemoveIf, which Add also calls, puts a copy in its place and parks the old list
 * until the outermost delivery ends.
 */
#include "framework/core/EventListeners.h"

#include <span>

using namespace engine;

bool EventListeners::Contains(const CallbackIdentity& identity) const {
  return std::ranges::any_of(list_, [&](const auto& listener) { return listener->Identity == identity; });
}

void EventListeners::Add(std::shared_ptr<EventListener> listener) {
  // Besides dropping ownerless listeners, this detaches the list from a running delivery, whose
  // buffer the push_back below could otherwise reallocate.
  RemoveIf([](const EventListener&) { return false; });
  hasOnce_ = hasOnce_ || listener->Once;
  list_.push_back(std::move(listener));
}

void EventListeners::RemoveIf(const std::function<bool(const EventListener&)>& chosen) {
  // Moving a vector keeps its buffer, so the span in Deliver stays valid.
  if (deliveries_ > 0) stillWalked_.push_back(std::exchange(list_, List(list_)));
  // They are released last: what a listener holds may use the bus while it goes.
  List removed;
  std::erase_if(list_, [&](const auto& listener) {
    const bool leaves = listener->OwnerIsGone() || chosen(*listener);
    if (leaves) removed.push_back(listener);
    return leaves;
  });
  hasOnce_ = std::ranges::any_of(list_, [](const auto& listener) { return listener->Once; });
}

void EventListeners::Deliver(const Shared<GameEvent>& event) {
  struct Delivery {
    EventListeners& Owner;
    ~Delivery() {
      // Runs after an exception too. The member is emptied before the old lists are destroyed.
      if (--Owner.deliveries_ == 0 && !Owner.stillWalked_.empty()) std::exchange(Owner.stillWalked_, {});
    }
  };
  ++deliveries_;
  const Delivery delivery{*this};
  for (const auto& listener : std::span(list_)) listener->Call(event);
}
