/*
 * Drives the coat's colour with two tweens on one material instance. OnWake adds that instance to
 * the renderer and must have run before either fade, since both write to it.
 */
#include "framework/game/looks/SolidTransparentCtrl.h"

#include "engine/base/types/Describe.h"
#include "engine/tween/LookTweens.h"
#include "framework/game/extensions/Components.h"

using namespace engine;

void SolidTransparentCtrl::OnWake() {
  instanceMat = ExtensionMethods::AddMaterial(GetComponentInChildren<Renderer>(), Material());
  instanceMat->SetMainColor(nullColor);
}

void SolidTransparentCtrl::FadeIn(Callback<> complete) {
  // Both tweens tint the same main colour, so a fade-out still running would pull against the new
  // rise.
  fadeIn_.Kill();
  fadeOut_.Kill();
  // By default 0.1 seconds of rise and 0.2 of fall just fill the rest of 0.3.
  restsUntil_ = Time::Now() + restTime;
  instanceMat->SetMainColor(nullColor);
  fadeIn_ = Tweens::Tint(instanceMat, transparentColor, fadeInTime).OnComplete(std::move(complete));
}

void SolidTransparentCtrl::FadeOut(Callback<> complete) {
  fadeOut_.Kill();
  fadeOut_ = Tweens::Tint(instanceMat, nullColor, fadeOutTime).OnComplete(std::move(complete));
}

DESCRIBE(SolidTransparentCtrl) {
  using T = SolidTransparentCtrl;
  type.Inherits<ShaderBase>()
      .Fields<&T::transparentColor, &T::fadeInTime, &T::fadeOutTime, &T::restTime, &T::nullColor>()
      .State<&T::instanceMat>();
  type.Methods<&T::FadeIn>().Defaults({nullptr});
  type.Methods<&T::FadeOut>().Defaults({nullptr});
}
