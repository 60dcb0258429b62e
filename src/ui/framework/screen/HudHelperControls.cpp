#include "engine/base/types/Describe.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Toggle.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/pointer/EventTrigger.h"
#include "framework/game/extensions/Hierarchy.h"
#include "ui/framework/screen/HudHelper.h"

using namespace engine;

namespace HudHelper {
namespace {

Toggles SwitchedOn(Ref<ToggleGroup> group) {
  const Ref<Toggle> on = group->ActiveToggle();
  return on ? Toggles{on} : Toggles{};
}

}  // namespace

void ButtonListAddListener(const Buttons& buttons, Callback<Ref<Button>> action) {
  for (const Ref<Button>& button : buttons) button->OnClick.Add([=] { action(button); });
}

void ButtonListAddListener(const Buttons& buttons, Callback<int> action) {
  for (int i = 0; i < std::ssize(buttons); ++i) buttons[i]->OnClick.Add([=] { action(i); });
}

void ButtonListRemoveListener(const Buttons& buttons) {
  for (const Ref<Button>& button : buttons) {
    if (button) button->OnClick.Clear();
  }
}

void MaskSelect(const Buttons& buttons, Callback<Ref<Button>> action) {
  for (const Ref<Button>& button : buttons) button->Owner().SetActive(true);
  ButtonListAddListener(buttons, [buttons, action](Ref<Button> chosen) {
    action(chosen);
    ButtonListRemoveListener(buttons);
    for (const Ref<Button>& button : buttons) {
      if (button) button->Owner().SetActive(false);
    }
  });
}

void ToggleListAddListener(const Toggles& toggles, Callback<Ref<Toggle>, bool> action) {
  for (const Ref<Toggle>& toggle : toggles) toggle->OnValueChanged.Add([=](bool on) { action(toggle, on); });
}

void ToggleListAddListener(const Toggles& toggles, Callback<int, bool> action) {
  for (int i = 0; i < std::ssize(toggles); ++i) toggles[i]->OnValueChanged.Add([=](bool on) { action(i, on); });
}

void ToggleListRemoveListener(const Toggles& toggles) {
  for (const Ref<Toggle>& toggle : toggles) {
    if (toggle) toggle->OnValueChanged.Clear();
  }
}

void AddListener(Ref<ToggleGroup> group, Callback<Ref<Toggle>, bool> action) {
  ToggleListAddListener(SwitchedOn(group), std::move(action));
}

void AddListener(Ref<ToggleGroup> group, Callback<int, bool> action) {
  AddListener(group, [action](Ref<Toggle> toggle, bool on) { action(ExtensionMethods::GetParentIdx(toggle), on); });
}

void RemoveListener(Ref<ToggleGroup> group) { ToggleListRemoveListener(SwitchedOn(group)); }

void SetIdxOn(Ref<ToggleGroup> group, int idx) {
  const Transform& parent = group->GetTransform();
  if (idx < 0 || idx >= parent.ChildCount()) return;
  if (const Ref<Toggle> toggle = parent.GetChild(idx).GetComponent<Toggle>()) toggle->SetIsOn(true);
}

Ref<Toggle> GetFirstOn(Ref<ToggleGroup> group) { return group->ActiveToggle(); }

void AddTriggerListener(Ref<Canvas>, Ref<Component> obj, PointerEventKind kind, Callback<const PointerEvent&> action) {
  obj->Owner().GetOrAddComponent<EventTrigger>()->EntryOf(kind).Add(std::move(action));
}

void RemoveTriggerListener(Ref<Canvas>, Ref<Component> obj) {
  if (const Ref<EventTrigger> trigger = obj ? obj->GetComponent<EventTrigger>() : nullptr) trigger->Clear();
}

void SetSprite(Ref<Selectable> control, Ref<Sprite> picture) {
  if (const Ref<Image> image = control->TargetGraphic().As<Image>()) image->SetSprite(picture);
}

void SetSpriteState(Ref<Selectable> control, Ref<Sprite> normal, const LookSprites& pictures) {
  SetSprite(control, normal);
  control->SetSprites(pictures);
}

void SetSpriteState(Ref<Selectable> control, Ref<Sprite> normal, Ref<Sprite> highlight, Ref<Sprite> press,
                    Ref<Sprite> select, Ref<Sprite> disable) {
  SetSpriteState(control, normal, {nullptr, highlight, press, select, disable});
}

DESCRIBE_NAMESPACE(HudHelper) {
  type.Methods<&ButtonListRemoveListener, &MaskSelect, &ToggleListRemoveListener, &SetIdxOn, &GetFirstOn,
               &AddTriggerListener, &RemoveTriggerListener, &SetSprite>();
}

}  // namespace HudHelper
