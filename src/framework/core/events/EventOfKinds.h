#pragma once
#include <utility>

#include "framework/core/GameEvent.h"

template <class Field, class Class>
Field FieldBehind(Field Class::*);

// The base of an event class that serves many kinds, each of which fills a few of its fields.
template <class Event>
struct EventOfKinds : GameEvent {
  // An event of that kind with the named fields set, in their order.
  template <auto... Members, class Self = Event>
  static Event With(decltype(Self::type) kind, decltype(FieldBehind(Members))... values) {
    Event event(kind);
    ((event.*Members = std::move(values)), ...);
    return event;
  }
};
