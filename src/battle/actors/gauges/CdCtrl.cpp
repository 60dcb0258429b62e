#include "battle/actors/gauges/CdCtrl.h"

#include "engine/base/types/Describe.h"
#include "game/progress/properties/FloatCalculator.h"

using namespace engine;

void CdCtrl::Init(float cd) {
  baseCd_ = cd;
  timer = cd;
}

void CdCtrl::ResetCd() { timer = NotCD ? BaseCd().value_or(0) : 0; }

Optional<float> CdCtrl::BaseCd() {
  if (!baseCd_) return {};
  if (!CdCalculator) CdCalculator = Share(FloatCalculator(*baseCd_, Time::FixedStep, FloatCalculator::Unbounded));
  return CdCalculator->Value();
}

bool CdCtrl::IsComplete() { return baseCd_ && timer > *BaseCd(); }

Optional<float> CdCtrl::lastCd() {
  if (!baseCd_) return {};
  return IsComplete() ? 0 : *BaseCd() - timer;
}

FloatCalculator& CdCtrl::Speed(float minimumIfNew) {
  if (!CdSpeedCalculator) CdSpeedCalculator = Share(FloatCalculator(1, minimumIfNew, FloatCalculator::Unbounded));
  return *CdSpeedCalculator;
}

float CdCtrl::CdSpeed() { return Speed(0).Value(); }

int CdCtrl::AddCdSpeed(float factor) { return Speed(-FloatCalculator::Unbounded).AddValue(FloatType::value, factor); }

bool CdCtrl::RemoveCdSpeed(int id) { return Speed(-FloatCalculator::Unbounded).RemoveValue(id); }

void CdCtrl::OnFrame() {
  if (baseCd_ && !IsComplete()) timer += Time::Delta() * CdSpeed();
}

DESCRIBE(CdCtrl) {
  using T = CdCtrl;
  type.Inherits<Component>()
      .Fields<&T::NotCD>()
      .State<&T::timer, &T::CdCalculator, &T::CdSpeedCalculator>()
      .Properties<&T::BaseCd, &T::CdSpeed, &T::IsComplete, &T::lastCd>()
      .Methods<&T::Init, &T::ResetCd, &T::AddCdSpeed, &T::RemoveCdSpeed>();
}
