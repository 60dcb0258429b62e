/*
 * Passes each pointer event to the member for its kind, found by position in one table. Looking
 * up, checking for listeners and clearing all go through that table, so its order and length must
 * match the kinds.
 */
#include "engine/ui/pointer/EventTrigger.h"

#include "engine/base/types/Describe.h"

namespace engine {
namespace {

using T = EventTrigger;

// In the order of PointerEventKind.
constexpr std::array Entries = {&T::OnEnter,     &T::OnExit, &T::OnDown,    &T::OnUp,    &T::OnClick,
                                &T::OnBeginDrag, &T::OnDrag, &T::OnEndDrag, &T::OnScroll};

}  // namespace

// The bounds check of at() is what throws for a kind beyond the table.
EventTrigger::Entry& EventTrigger::EntryOf(PointerEventKind kind) { return this->*Entries.at(size_t(kind)); }

bool EventTrigger::Wants(PointerEventKind kind) const { return !(this->*Entries.at(size_t(kind))).IsEmpty(); }

void EventTrigger::Clear() {
  for (const auto entry : Entries) (this->*entry).Clear();
}

DESCRIBE(EventTrigger) {
  type.Inherits<Component>()
      .Fields<&T::OnEnter, &T::OnExit, &T::OnDown, &T::OnUp, &T::OnClick, &T::OnBeginDrag, &T::OnDrag, &T::OnEndDrag,
              &T::OnScroll>()
      .Methods<&T::Clear>();
}

}  // namespace engine
