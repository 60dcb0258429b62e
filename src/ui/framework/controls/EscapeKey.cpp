/*
 * Turns a press of Escape into a click on the button of the same object. OnFrame decides whether
 * this key is due and OnLateFrame presses, so the decision is made before any button has changed
 * what is in reach. IsReached casts a ray at the button's place and asks who would get a click
 * there.
 */
#include "ui/framework/controls/EscapeKey.h"

#include "engine/base/types/Describe.h"
#include "engine/input/Input.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/ScreenPoints.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/pointer/PointerEvent.h"
#include "engine/ui/pointer/PointerRaycaster.h"

using namespace engine;

void EscapeKey::OnFrame() {
  const auto isBefore = [this](const Ref<EscapeKey>& other) {
    // A key does not precede itself, and two that were enabled in the same frame do not hold each
    // other back.
    return other->shownSince_ > shownSince_ && other->IsReached();
  };
  isDue_ = Input::KeyWentDown(KeyCode::Escape) && IsReached() &&
           std::ranges::none_of(Scenes::FindAll<EscapeKey>(), isBefore);
}

void EscapeKey::OnLateFrame() {
  if (std::exchange(isDue_, false)) GetComponent<Button>()->OnClick();
}

// At a corner: the middle of a panel that closes at a click lies under its window.
bool EscapeKey::IsReached() const {
  constexpr Vector2 Inset{12, 12};
  const Ref<Button> button = GetComponent<Button>();
  if (!button || !button->IsUsable()) return false;
  const Vector2 corner = RectTransform::Of(*this)->GetRect().Min() + Inset;
  const Vector2 pixel =
      ScreenPoints::FromWorld(GetTransform().TransformPoint({corner.x, corner.y, 0}), Canvas::Of(*this)->EventCamera());
  // The click must land on this very object; a handler on a parent or on something in front does
  // not count.
  return PointerEvents::FindHandler(PointerRaycaster::NearestAt(pixel).Target, PointerEventKind::Click) == &Owner();
}

DESCRIBE(EscapeKey) { type.Inherits<Component>(); }
