#pragma once
#include "ui/framework/screen/Wired.h"

// The base of dialogs with a switch and a volume for the music and for the sounds. A switch that is on means that they
// play; a muted one keeps its volume, and its slider is greyed.
class AudioControls : public Wired<> {
 public:
  engine::Ref<engine::Toggle> toggleBGM, toggleSound;
  engine::Ref<engine::Slider> sliderBGM, sliderSound;
  engine::Ref<engine::Image> fillBGM, fillSound, handleBGM, handleSound;
  engine::Ref<engine::Sprite> spSliderFill, spSliderFillDisable, spSliderHandle, spSliderHandleDisable;

  // Shows the stored settings. Whoever opens the dialog calls it.
  virtual void UpdateData();
  void EnableToggleBGM(bool bEnable) { Enable(sliderBGM, fillBGM, handleBGM, bEnable); }
  void EnableToggleSound(bool bEnable) { Enable(sliderSound, fillSound, handleSound, bEnable); }

 protected:
  void OnStart() override;

 private:
  void Enable(const engine::Ref<engine::Slider>& slider, const engine::Ref<engine::Image>& fill,
              const engine::Ref<engine::Image>& handle, bool enable) const;

  DESCRIBED(AudioControls)
};
