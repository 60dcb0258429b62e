#include "ui/widgets/popups/OutUsedEvent.h"

#include "engine/base/types/Describe.h"
#include "engine/tween/TransformTweens.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "framework/game/looks/ModelLooks.h"
#include "ui/framework/screen/HudHelper.h"

using namespace engine;

void OutUsedEvent::SizeUpAndFadeOut() {
  Owner().GetOrAddComponent<CanvasGroup>()->SetAlpha(1);
  HudHelper::FadeOut(Owner(), {this, [this] { Owner().SetActive(false); }}, initTime, initEase);
  GetTransform().SetLocalScale(Vector3::One);
  Tweens::Scale(GetTransform(), 1.5f, initTime).SetEase(initEase);
}

void OutUsedEvent::OnEnable() {
  if (PlaysWhenEnabled) SizeUpAndFadeOut();
}

void OutUsedEvent::Grow(float damageDownPercent) {
  const auto glow = [this](float value) { GameHelper::SetShaderProperty(GetTransform(), "_int", value); };
  if (damageDownPercent == 0) return glow(0);
  glow(initValue);
  Tweens::Between(initValue, 0, initTime, glow, this);
}

DESCRIBE(OutUsedEvent) {
  using T = OutUsedEvent;
  type.Inherits<Component>().Fields<&T::initTime, &T::initEase, &T::initValue, &T::PlaysWhenEnabled>();
  type.Methods<&T::SizeUpAndFadeOut, &T::Grow>();
}
