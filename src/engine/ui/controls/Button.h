#pragma once
#include "engine/base/types/BindableEvent.h"
#include "engine/ui/controls/Selectable.h"

namespace engine {

// Takes clicks on its object's graphics and on those of its descendants.
class Button : public Selectable, public IPointerClickHandler {
 public:
  BindableEvent<> OnClick;

  void OnPointerClick(const PointerEvent& event) override;

  DESCRIBED(Button)
};

}  // namespace engine
