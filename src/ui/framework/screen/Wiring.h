#pragma once
#include "framework/core/Holdings.h"
#include "ui/framework/screen/Widgets.h"

namespace engine {
class Button;
class Slider;
class Toggle;
}  // namespace engine

// Holdings that also take controls. Release takes back exactly what was added here, so a control keeps its sound and
// its tween. A control that the layout lacks is reported once and skipped.
//
//   wired_.OnClick(btnBack, On<&Bag::Close>(this));
//   wired_.OnToggle(btnDay, [this](bool on) { tabDay->SetActive(on); });
//   wired_.Listen(On<&Bag::OnUpdate>(this));
class Wiring : public Holdings {
 public:
  void OnClick(const engine::Ref<engine::Button>& button, engine::Callback<> action);
  // The action gets the button's place in the list.
  void OnClick(const std::vector<engine::Ref<engine::Button>>& buttons, engine::Callback<int> action);
  void OnToggle(const engine::Ref<engine::Toggle>& toggle, engine::Callback<bool> action);
  void OnSlide(const engine::Ref<engine::Slider>& slider, engine::Callback<float> action);

  // Any event of any component: OnEvent(dropDown, &DropDown::onValueChanged, ...).
  template <class T, class Event, class Base>
  void OnEvent(const engine::Ref<T>& source, Event Base::*event, typename Event::Listener action) {
    if (!Widgets::IsSet(source) || !((*source).*event).Add(action)) return;
    OnRelease([source, event, action] {
      if (source) ((*source).*event).Remove(action);
    });
  }
};
