#include "ui/battle/UICamerasetView.h"

#include "engine/base/types/Describe.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Slider.h"
#include "framework/core/events/battle/ControlEvents.h"
#include "framework/game/account/GameSettings.h"

using namespace engine;

namespace {

float ValueAt(float position, Vector2 section) { return section.x + position * (section.y - section.x); }

float PositionOf(float value, Vector2 section) {
  return section.y == section.x ? 0 : (value - section.x) / (section.y - section.x);
}

}  // namespace

void UICamerasetView::OnWake() {
  HudView::OnWake();
  wired_.OnSlide(cameraD, On<&UICamerasetView::OnCameraHeightChanged>(this));
  wired_.OnSlide(cameraR, On<&UICamerasetView::OnCameraRotationChanged>(this));
  wired_.OnClick(reset, On<&UICamerasetView::OnResetClicked>(this));
  RefreshCameraSettings();
}

void UICamerasetView::RefreshCameraSettings() {
  const float distance = GameSettings::Instance()->GetBattleCameraD();
  const float rotation = GameSettings::Instance()->GetBattleCameraR();
  cameraD->SetValue(distance < 0 ? PositionOf(defaultD, heightSection) : distance);
  cameraR->SetValue(rotation < 0 ? PositionOf(defaultR, rotationSection) : rotation);
  UpdateCamera(cameraD->GetValue(), cameraR->GetValue());
}

void UICamerasetView::OnCameraHeightChanged(float position) {
  UpdateCamera(position, cameraR->GetValue());
  GameSettings::Instance()->SetBattleCameraD(position);
}

void UICamerasetView::OnCameraRotationChanged(float position) {
  UpdateCamera(cameraD->GetValue(), position);
  GameSettings::Instance()->SetBattleCameraR(position);
}

void UICamerasetView::OnResetClicked() {
  cameraD->SetValue(PositionOf(defaultD, heightSection));
  cameraR->SetValue(PositionOf(defaultR, rotationSection));
  UpdateCamera(cameraD->GetValue(), cameraR->GetValue());
  GameSettings::Instance()->SetBattleCameraD(cameraD->GetValue());
  GameSettings::Instance()->SetBattleCameraR(cameraR->GetValue());
}

void UICamerasetView::UpdateCamera(float distancePosition, float rotationPosition) const {
  EventManager::QueueEvent(
      UpdateCameraEvent(ValueAt(distancePosition, heightSection), ValueAt(rotationPosition, rotationSection)));
}

DESCRIBE(UICamerasetView) {
  using V = UICamerasetView;
  type.Inherits<HudView>()
      .Fields<&V::back, &V::reset, &V::cameraD, &V::cameraR, &V::defaultD, &V::defaultR, &V::heightSection,
              &V::rotationSection>()
      .Methods<&V::RefreshCameraSettings, &V::OnCameraHeightChanged, &V::OnCameraRotationChanged, &V::OnResetClicked>();
}
