/*
 * Ties two switches and two volume sliders to GameSettings in both directions. OnStart wires the
 * controls so that a change goes straight into the settings, and UpdateData copies the stored
 * values back into the controls. A turned switch and UpdateData both go through Enable, which
 * greys a slider without touching its value. The settings hold a mute flag while the switch shows
 * the opposite, so the flag is negated each time it crosses.
 */
#include "ui/framework/controls/AudioControls.h"

#include "engine/base/types/Describe.h"
#include "engine/render/textures/Sprite.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/controls/Toggle.h"
#include "engine/ui/graphics/Image.h"
#include "framework/game/account/GameSettings.h"

using namespace engine;

void AudioControls::OnStart() {
  wired_.OnToggle(toggleBGM, [this](bool on) {
    GameSettings::Instance()->SetBGMMute(!on);
    EnableToggleBGM(on);
  });
  wired_.OnToggle(toggleSound, [this](bool on) {
    GameSettings::Instance()->SetSEMute(!on);
    EnableToggleSound(on);
  });
  wired_.OnSlide(sliderBGM, [](float volume) { GameSettings::Instance()->SetBGMVolume(volume); });
  wired_.OnSlide(sliderSound, [](float volume) { GameSettings::Instance()->SetSEVolume(volume); });
}

void AudioControls::UpdateData() {
  GameSettings& settings = *GameSettings::Instance();
  toggleBGM->SetIsOn(!settings.IsBGMMute());
  toggleSound->SetIsOn(!settings.IsSEMute());
  sliderBGM->SetValue(settings.GetBGMVolume());
  sliderSound->SetValue(settings.GetSEVolume());
  // Set directly from the switches, so that the sliders look right even when SetIsOn changed
  // nothing and no listener had a reason to run.
  EnableToggleBGM(toggleBGM->IsOn());
  EnableToggleSound(toggleSound->IsOn());
}

void AudioControls::Enable(const Ref<Slider>& slider, const Ref<Image>& fill, const Ref<Image>& handle,
                           bool enable) const {
  slider->SetInteractable(enable);
  Widgets::SetSprite(fill, enable ? spSliderFill : spSliderFillDisable);
  Widgets::SetSprite(handle, enable ? spSliderHandle : spSliderHandleDisable);
}

DESCRIBE(AudioControls) {
  using A = AudioControls;
  type.Inherits<Component>()
      .Fields<&A::toggleBGM, &A::toggleSound, &A::sliderBGM, &A::sliderSound, &A::fillBGM, &A::fillSound, &A::handleBGM,
              &A::handleSound, &A::spSliderFill, &A::spSliderFillDisable, &A::spSliderHandle,
              &A::spSliderHandleDisable>()
      .Methods<&A::UpdateData, &A::EnableToggleBGM, &A::EnableToggleSound>();
}
