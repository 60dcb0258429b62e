/*
 * Raises OnClick for a primary pointer's click while the control is usable.
 */
#include "engine/ui/controls/Button.h"

#include "engine/base/types/Describe.h"

namespace engine {

void Button::OnPointerClick(const PointerEvent& event) {
  if (Takes(event)) OnClick();
}

DESCRIBE(Button) { type.Inherits<Selectable>().Fields<&Button::OnClick>(); }

}  // namespace engine
