#pragma once
#include "engine/base/math/Color.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/pointer/Focus.h"
#include "engine/ui/pointer/PointerEvent.h"

namespace engine {

class Graphic;
class Sprite;

DESCRIBED_ENUM(ControlLook, Normal, Highlighted, Pressed, Selected, Disabled);

// What the target image shows in place of its own sprite. A look without one shows Normal, tinted.
struct LookSprites {
  Ref<Sprite> Normal, Highlighted, Pressed, Selected, Disabled;

  DESCRIBED(LookSprites)
};

struct LookTints {
  Color Normal = Color::White;
  Color Highlighted{0.94f, 0.94f, 0.94f};
  Color Pressed{0.75f, 0.75f, 0.75f};
  Color Selected = Color::White;
  Color Disabled{0.75f, 0.75f, 0.75f, 0.5f};

  DESCRIBED(LookTints)
};

// A graphic on a control, such as its text, that is tinted by whether the control is chosen and fades when it is
// disabled.
struct LookPart {
  Ref<engine::Graphic> Graphic;
  Color Plain = Color::White;
  Color Chosen = Color::White;

  DESCRIBED(LookPart)
};

// What all controls share: whether they can be used, and how they look meanwhile.
class Selectable : public RectComponent,
                   public IPointerEnterHandler,
                   public IPointerExitHandler,
                   public IPointerDownHandler,
                   public IPointerUpHandler,
                   public IFocusHandler {
 public:
  // The control's own flag.
  bool Interactable() const { return interactable_; }
  void SetInteractable(bool interactable);
  // While locks outnumber unlocks it takes no input, but keeps its flag and its look.
  void Lock() { ++locks_; }
  void Unlock() { locks_ = std::max(locks_ - 1, 0); }
  bool IsLocked() const { return locks_ > 0; }
  bool IsHovered() const { return hovered_; }
  // Enabled, interactable, not locked, and in no canvas group that forbids it.
  bool IsUsable() const { return IsActiveAndEnabled() && !IsLocked() && IsAllowed(); }

  // What shows the look; without one, the object's own graphic.
  Ref<Graphic> TargetGraphic() const;
  void SetTargetGraphic(Ref<Graphic> graphic);
  const LookSprites& Sprites() const { return sprites_; }
  void SetSprites(const LookSprites& sprites);
  const LookTints& Tints() const { return tints_; }
  void SetTints(const LookTints& tints);
  ControlLook Look() const;
  // Lights its parts: a toggle that is on, or the button of the page that is shown.
  bool IsChosen() const { return chosen_; }
  void SetChosen(bool chosen);

  bool IsFocused() const { return Focus::Current() == OwnerIfAny(); }
  void SetFocused(bool focused);

  void OnPointerEnter(const PointerEvent& event) override;
  void OnPointerExit(const PointerEvent& event) override;
  void OnPointerDown(const PointerEvent& event) override;
  void OnPointerUp(const PointerEvent& event) override;
  void OnFocusChanged(bool /*focused*/) override { ShowLook(); }
  void OnCanvasChanged() override { ShowLook(); }
  void OnCanvasGroupChanged() override;
  void OnParentChanged() override { ShowLook(); }

 protected:
  void OnEnable() override { ShowLook(); }
  void OnDisable() override;

  bool Takes(const PointerEvent& event) const { return event.IsPrimary() && IsUsable(); }

 private:
  bool IsAllowed() const;
  void ShowLook();
  void ShowParts();

  bool interactable_ = true;
  Ref<Graphic> target_;
  LookSprites sprites_;
  LookTints tints_;
  std::vector<LookPart> parts_;
  bool chosen_ = false;

  ControlLook shownLook_ = ControlLook::Normal;
  int locks_ = 0;
  bool hovered_ = false;
  bool pressed_ = false;

  DESCRIBED(Selectable)
};

}  // namespace engine
