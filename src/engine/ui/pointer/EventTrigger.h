#pragma once
#include "engine/base/types/BindableEvent.h"
#include "engine/ui/pointer/PointerEvent.h"

namespace engine {

// Pointer events for layouts and scripts. A kind without listeners passes on to the ancestors.
class EventTrigger : public Component, public IPointerListener {
 public:
  using Entry = BindableEvent<const PointerEvent&>;

  Entry OnEnter, OnExit, OnDown, OnUp, OnClick, OnBeginDrag, OnDrag, OnEndDrag, OnScroll;

  // Throws std::out_of_range.
  Entry& EntryOf(PointerEventKind kind);
  // Removes what code added, for every kind.
  void Clear();

  bool Wants(PointerEventKind kind) const override;
  void OnPointerEvent(PointerEventKind kind, const PointerEvent& event) override { EntryOf(kind)(event); }

  DESCRIBED(EventTrigger)
};

}  // namespace engine
