#include "engine/ui/controls/Toggle.h"

#include "engine/base/types/Describe.h"
#include "engine/ui/graphics/Graphic.h"

namespace engine {

void Toggle::Switch(bool on, bool withNotice) {
  const bool changes = std::exchange(isOn_, on) != on;
  SetCheckmark(checkmark_);
  SetChosen(on);
  if (on && group_) {
    const Ref<Toggle> former = group_->ActiveToggle();
    group_->active_ = this;
    if (former && former != this && group_->Enabled()) former->Switch(false, withNotice);
  }
  // The former one's listeners may have switched this one back.
  if (changes && withNotice && isOn_ == on) OnValueChanged(on);
}

void Toggle::Join() {
  if (!isOn_ || !group_) return;
  const Ref<Toggle> active = group_->ActiveToggle();
  SetIsOn(!active || active == this || !group_->Enabled());
}

void Toggle::SetGroup(Ref<ToggleGroup> group) {
  group_ = group;
  Join();
}

void Toggle::SetCheckmark(Ref<Graphic> checkmark) {
  checkmark_ = checkmark;
  if (checkmark_) checkmark_->SetRendererAlpha(isOn_ ? 1 : 0);
}

void Toggle::OnPointerClick(const PointerEvent& event) {
  const bool staysOn = isOn_ && group_ && group_->Enabled() && !group_->AllowSwitchOff;
  if (Takes(event) && !staysOn) SetIsOn(!isOn_);
}

void Toggle::OnEnable() {
  Selectable::OnEnable();
  SetCheckmark(checkmark_);
  SetChosen(isOn_);
  if (const Ref<Transform> parent = GetTransform().Parent(); JoinsParent && !group_ && parent)
    group_ = parent->GetComponent<ToggleGroup>();
  Join();
}

Ref<Toggle> ToggleGroup::ActiveToggle() const {
  return active_ && active_->IsOn() && active_->Group() == this && !active_->Owner().IsDoomed() ? active_ : nullptr;
}

void ToggleGroup::SetAllOff() {
  if (const Ref<Toggle> active = ActiveToggle()) active->SetIsOn(false);
}

DESCRIBE(Toggle) {
  using T = Toggle;
  type.Inherits<Selectable>()
      .Field<&T::isOn_, &T::SetIsOn>("IsOn")
      .Field<&T::group_, &T::SetGroup>("Group")
      .Field<&T::checkmark_, &T::SetCheckmark>("Checkmark")
      .Fields<&T::OnValueChanged, &T::JoinsParent>()
      .Methods<&T::SetIsOn, &T::SetIsOnWithoutNotice>();
}

DESCRIBE(ToggleGroup) {
  using G = ToggleGroup;
  type.Inherits<Component>().Fields<&G::AllowSwitchOff>().Properties<&G::ActiveToggle>().Methods<&G::SetAllOff>();
}

}  // namespace engine
