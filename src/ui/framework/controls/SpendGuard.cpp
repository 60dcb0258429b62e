#include "ui/framework/controls/SpendGuard.h"

#include "engine/base/types/Describe.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/pointer/Sight.h"
#include "engine/ui/text/Label.h"

using namespace engine;

void SpendGuard::OnEnable() {
  look_ = Owner().GetOrAddComponent<CanvasGroup>();
  shownAt_ = Sight::Now();
  Lock(true);
}

bool SpendGuard::IsTooNew() const { return Sight::Now() - shownAt_ < Sight::TimeToSee || Sight::IsStillClicking(); }

void SpendGuard::OnPointerDown(const PointerEvent&) {
  isPressMistaken_ = IsTooNew();
  Lock(isPressMistaken_);
}

void SpendGuard::OnFrame() {
  const Ref<Label> label = GetComponentInChildren<Label>();
  if (label && label->GetText() != words_) {
    words_ = label->GetText();
    Sight::NoteNewMeaning(Owner());
  }
  Lock(isPressMistaken_ || IsTooNew());
}

void SpendGuard::Lock(bool lock) {
  const Ref<Button> button = GetComponent<Button>();
  if (!button) return;
  look_->SetInteractable(!lock || !button->IsHovered());
  if (std::exchange(isLocked_, lock) != lock) lock ? button->Lock() : button->Unlock();
}

DESCRIBE(SpendGuard) { type.Inherits<Component>(); }
