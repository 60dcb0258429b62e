/*
 * Combines the groups above an object into one effect, and tells the components below when a group
 * changes.
 */
#include "engine/ui/canvas/CanvasGroup.h"

#include "engine/base/types/Describe.h"
#include "engine/scene/ComponentChecks.h"
#include "engine/ui/canvas/Canvas.h"

namespace engine {

CanvasGroup::Effect CanvasGroup::InEffect(const Transform& place) {
  Effect effect;
  for (const Ref<CanvasGroup>& group : place.GetComponentsInParent<CanvasGroup>(Inactive::Include)) {
    if (!group->Enabled()) continue;
    // Alphas multiply, so 0.5 within 0.5 gives 0.25, while a single false flag shuts off the whole
    // chain.
    effect = {effect.Alpha * group->alpha_, effect.Interactable && group->interactable_,
              effect.BlocksPointer && group->BlocksPointer};
  }
  return effect;
}

// The canvas tree needs no mark here, because it compares group alphas itself on each update.
// OnWake sends the initial value through here with the field at 1, which is what a refused NaN
// leaves.
void CanvasGroup::SetAlpha(float alpha) {
  if (!Accepts(*this, !std::isnan(alpha), "alpha")) return;
  alpha = Clamp01(alpha);
  if (std::exchange(alpha_, alpha) != alpha && IsActiveAndEnabled()) Announce();
}

void CanvasGroup::SetInteractable(bool interactable) {
  if (std::exchange(interactable_, interactable) != interactable) Announce();
}

void CanvasGroup::OnEnable() {
  // The tree's nodes hold only running groups, so switching one on or off means collecting them
  // again.
  Canvas::MarkTreeChanged(*this);
  if (Owner().ActiveInHierarchy()) Announce();
}

void CanvasGroup::Announce() { Canvas::NotifyTree(GetTransform(), &Component::OnCanvasGroupChanged); }

DESCRIBE(CanvasGroup) {
  using G = CanvasGroup;
  type.Inherits<Component>()
      .Field<&G::alpha_, &G::SetAlpha>("Alpha")
      .Field<&G::interactable_, &G::SetInteractable>("Interactable")
      .Fields<&G::BlocksPointer>();
}

}  // namespace engine
