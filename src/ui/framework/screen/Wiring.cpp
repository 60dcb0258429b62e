#include "ui/framework/screen/Wiring.h"

#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/controls/Toggle.h"

using namespace engine;

void Wiring::OnClick(const Ref<Button>& button, Callback<> action) {
  OnEvent(button, &Button::OnClick, std::move(action));
}

void Wiring::OnClick(const std::vector<Ref<Button>>& buttons, Callback<int> action) {
  for (int i = 0; i < std::ssize(buttons); ++i) OnClick(buttons[i], [action, i] { action(i); });
}

void Wiring::OnToggle(const Ref<Toggle>& toggle, Callback<bool> action) {
  OnEvent(toggle, &Toggle::OnValueChanged, std::move(action));
}

void Wiring::OnSlide(const Ref<Slider>& slider, Callback<float> action) {
  OnEvent(slider, &Slider::OnValueChanged, std::move(action));
}
