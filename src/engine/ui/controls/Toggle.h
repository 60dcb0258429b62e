#pragma once
#include "engine/base/types/BindableEvent.h"
#include "engine/ui/controls/Selectable.h"

namespace engine {

class ToggleGroup;

class Toggle : public Selectable, public IPointerClickHandler {
 public:
  // For a click and for code alike, when the state really changes. The group's others go off first.
  BindableEvent<bool> OnValueChanged;
  bool JoinsParent = false;  // without a group, it takes that of its parent when it is enabled

  bool IsOn() const { return isOn_; }
  void SetIsOn(bool on) { Switch(on, true); }
  void SetIsOnWithoutNotice(bool on) { Switch(on, false); }
  // A toggle that is on goes off when it joins a group in which another one is.
  Ref<ToggleGroup> Group() const { return group_; }
  void SetGroup(Ref<ToggleGroup> group);
  // Seen only while it is on.
  Ref<Graphic> Checkmark() const { return checkmark_; }
  void SetCheckmark(Ref<Graphic> checkmark);

  void OnPointerClick(const PointerEvent& event) override;

 protected:
  void OnEnable() override;

 private:
  void Switch(bool on, bool withNotice);
  void Join();

  bool isOn_ = false;
  Ref<ToggleGroup> group_;
  Ref<Graphic> checkmark_;

  DESCRIBED(Toggle)
};

// At most one of its toggles is on, while it is enabled. Code may always switch that one off.
class ToggleGroup : public Component {
 public:
  bool AllowSwitchOff = false;  // by a click

  // None when all are off.
  Ref<Toggle> ActiveToggle() const;
  void SetAllOff();

 private:
  friend class Toggle;

  Ref<Toggle> active_;

  DESCRIBED(ToggleGroup)
};

}  // namespace engine
