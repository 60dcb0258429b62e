#include "ui/framework/controls/SpendGuard.h"

#include "engine/base/types/Describe.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/pointer/Sight.h"
#include "engine/ui/text/Label.h"

using namespace engine;

namespace {
constexpr double Insistence = 3;  // seconds of clicks on it, after which they must mean it
}

void SpendGuard::OnEnable() {
  look_ = Owner().GetOrAddComponent<CanvasGroup>();
  shownAt_ = Sight::Now();
  firstMistake_.reset();
  Lock(true);
}

void SpendGuard::OnDisable() {
  isPressMistaken_ = false;
  Lock(false);
}

bool SpendGuard::IsTooNew() const {
  const bool insists = firstMistake_ && Sight::Now() - *firstMistake_ > Insistence;
  return Sight::Now() - shownAt_ < Sight::TimeToSee || (Sight::IsStillClicking() && !insists);
}

void SpendGuard::OnPointerDown(const PointerEvent&) {
  isPressMistaken_ = IsTooNew();
  if (isPressMistaken_ && !firstMistake_) firstMistake_ = Sight::Now();
  Lock(isPressMistaken_);
}

void SpendGuard::OnFrame() {
  const Ref<Label> label = GetComponentInChildren<Label>();
  if (label && label->GetText() != words_) {
    words_ = label->GetText();
    firstMistake_.reset();
    Sight::NoteNewMeaning(Owner());
  }
  if (!Sight::IsStillClicking()) firstMistake_.reset();
  Lock(isPressMistaken_ || IsTooNew());
}

void SpendGuard::Lock(bool lock) {
  const Ref<Button> button = GetComponent<Button>();
  if (!button) return;
  look_->SetInteractable(!lock || !button->IsHovered());
  if (std::exchange(isLocked_, lock) != lock) lock ? button->Lock() : button->Unlock();
}

DESCRIBE(SpendGuard) { type.Inherits<Component>(); }
