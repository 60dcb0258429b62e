/*
 * Turns the state of pointer, focus and canvas groups into one look, and shows it on a target
 * graphic and on the control's parts. Handlers change their flag and call ShowLook, which asks
 * Look for the state that wins, remembers it and sets the sprite and tint. Locks play no part in
 * the look, only in whether input is taken.
 */
#include "engine/ui/controls/Selectable.h"

#include "engine/base/types/Describe.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/graphics/Image.h"

namespace engine {
namespace {

constexpr float DisabledPartAlpha = 0.45f;

template <class Looks>
auto Pick(const Looks& looks, ControlLook look) {
  // The order has to be that of ControlLook, whose value is the index.
  return std::array{looks.Normal, looks.Highlighted, looks.Pressed, looks.Selected, looks.Disabled}[size_t(look)];
}

void Show(Ref<Graphic> graphic, Ref<Sprite> sprite, Color tint) {
  if (graphic) graphic->SetTint(tint);
  if (const auto image = graphic.As<Image>()) image->SetOverrideSprite(sprite);
}

}  // namespace

// Leaves out the locks, so that Look does not show a locked control as disabled.
bool Selectable::IsAllowed() const { return interactable_ && CanvasGroup::InEffect(GetTransform()).Interactable; }

void Selectable::SetInteractable(bool interactable) {
  interactable_ = interactable;
  if (!interactable) SetFocused(false);
  ShowLook();
}

Ref<Graphic> Selectable::TargetGraphic() const { return target_ ? target_ : GetComponent<Graphic>(); }

void Selectable::SetTargetGraphic(Ref<Graphic> graphic) {
  // Takes the look off the former target, which ShowLook no longer reaches once target_ has
  // changed.
  Show(TargetGraphic(), nullptr, Color::White);
  target_ = graphic;
  ShowLook();
}

void Selectable::SetSprites(const LookSprites& sprites) {
  sprites_ = sprites;
  ShowLook();
}

void Selectable::SetTints(const LookTints& tints) {
  tints_ = tints;
  ShowLook();
}

// The first state that holds wins, so a control that is pressed, focused and hovered at once shows
// Pressed.
ControlLook Selectable::Look() const {
  if (!IsActiveAndEnabled()) return ControlLook::Normal;
  if (!IsAllowed()) return ControlLook::Disabled;
  if (pressed_) return ControlLook::Pressed;
  if (IsFocused()) return ControlLook::Selected;
  return hovered_ ? ControlLook::Highlighted : ControlLook::Normal;
}

void Selectable::ShowLook() {
  const ControlLook look = shownLook_ = Look();
  const Ref<Sprite> sprite = Pick(sprites_, look);
  // A look with a sprite of its own is shown untinted. Pressed without one shows the Normal sprite
  // in the Pressed tint.
  Show(TargetGraphic(), sprite ? sprite : sprites_.Normal, sprite ? Color::White : Pick(tints_, look));
  ShowParts();
}

void Selectable::ShowParts() {
  // A chosen control's parts keep their full alpha even when it is disabled. Otherwise a part's
  // alpha of 0.8 becomes 0.8 * 0.45 = 0.36.
  const float alpha = shownLook_ == ControlLook::Disabled && !chosen_ ? DisabledPartAlpha : 1;
  for (const LookPart& part : parts_) {
    const Color tint = chosen_ ? part.Chosen : part.Plain;
    if (part.Graphic) part.Graphic->SetTint(tint.WithAlpha(tint.a * alpha));
  }
}

void Selectable::SetChosen(bool chosen) {
  chosen_ = chosen;
  ShowParts();
}

// A fade comes here every frame, and must leave alone a sprite or tint that others have set.
void Selectable::OnCanvasGroupChanged() {
  if (Look() != shownLook_) ShowLook();
}

void Selectable::SetFocused(bool focused) {
  // Without the check, a control that gives up a focus it does not have would take it from
  // another.
  if (focused != IsFocused()) Focus::Set(focused ? &Owner() : nullptr);
}

void Selectable::OnPointerEnter(const PointerEvent&) {
  hovered_ = true;
  ShowLook();
}

void Selectable::OnPointerExit(const PointerEvent&) {
  hovered_ = false;
  ShowLook();
}

void Selectable::OnPointerDown(const PointerEvent& event) {
  if (!Takes(event)) return;
  pressed_ = true;
  ShowLook();
  SetFocused(true);
}

void Selectable::OnPointerUp(const PointerEvent& event) {
  // Does not ask Takes, so that a control that was locked during the press still comes up again.
  if (event.IsPrimary()) pressed_ = false;
  ShowLook();
}

void Selectable::OnDisable() {
  // The pointer's exit or release may not reach a disabled control, and a flag left set would show
  // when it is enabled again.
  hovered_ = pressed_ = false;
  ShowLook();
  SetFocused(false);
}

DESCRIBE(LookSprites) {
  using L = LookSprites;
  type.Fields<&L::Normal, &L::Highlighted, &L::Pressed, &L::Selected, &L::Disabled>();
}

DESCRIBE(LookTints) {
  using L = LookTints;
  type.Fields<&L::Normal, &L::Highlighted, &L::Pressed, &L::Selected, &L::Disabled>();
}

DESCRIBE(LookPart) { type.Fields<&LookPart::Graphic, &LookPart::Plain, &LookPart::Chosen>(); }

DESCRIBE(Selectable) {
  using S = Selectable;
  type.Inherits<RectComponent>()
      .Field<&S::interactable_, &S::SetInteractable>("Interactable")
      .Field<&S::target_, &S::SetTargetGraphic>("Target")
      .Field<&S::sprites_, &S::SetSprites>("Sprites")
      .Field<&S::tints_, &S::SetTints>("Tints")
      .Field<&S::parts_>("Parts")
      .Field<&S::chosen_, &S::SetChosen>("Chosen")
      .Property<&S::IsFocused, &S::SetFocused>()
      .Properties<&S::IsLocked, &S::IsUsable, &S::Look, &S::TargetGraphic>()
      .Methods<&S::SetInteractable, &S::Lock, &S::Unlock>();
}

}  // namespace engine
