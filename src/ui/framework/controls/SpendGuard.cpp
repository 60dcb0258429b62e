#include "ui/framework/controls/SpendGuard.h"

#include "engine/base/types/Describe.h"
#include "engine/input/Input.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/pointer/Sight.h"

using namespace engine;

namespace {
constexpr double TimeToSee = 0.5;
}

void SpendGuard::OnEnable() {
  shownAt_ = Sight::Now();
  Lock(true);
}

bool SpendGuard::IsTooNewAt(Vector2 pointer) const {
  return Sight::Now() - std::max(shownAt_, Sight::UncoveredAt(pointer)) < TimeToSee;
}

void SpendGuard::OnPointerDown(const PointerEvent& event) {
  isPressMistaken_ = IsTooNewAt(event.Position);
  Lock(isPressMistaken_);
}

void SpendGuard::OnFrame() { Lock(isPressMistaken_ || IsTooNewAt(Input::PointerPosition())); }

void SpendGuard::Lock(bool lock) {
  const Ref<Button> button = GetComponent<Button>();
  if (!button || std::exchange(isLocked_, lock) == lock) return;
  lock ? button->Lock() : button->Unlock();
}

DESCRIBE(SpendGuard) { type.Inherits<Component>(); }
