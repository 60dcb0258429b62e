#pragma once
#include "ui/framework/screen/HudView.h"

// The page with the battle camera's distance and pitch. What is stored are the sliders' positions, and waking applies
// them.
class UICamerasetView : public HudView {
 public:
  engine::Ref<engine::Button> back, reset;
  engine::Ref<engine::Slider> cameraD, cameraR;
  float defaultD = 0, defaultR = 0;                // a distance, and degrees
  engine::Vector2 heightSection, rotationSection;  // the same at the sliders' two ends

  void RefreshCameraSettings();
  void OnCameraHeightChanged(float position);
  void OnCameraRotationChanged(float position);
  void OnResetClicked();

 protected:
  void OnWake() override;

 private:
  void UpdateCamera(float distancePosition, float rotationPosition) const;

  DESCRIBED(UICamerasetView)
};
