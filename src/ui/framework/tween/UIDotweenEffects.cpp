#include "ui/framework/tween/UIDotweenEffects.h"

#include "engine/base/math/Curve.h"
#include "engine/base/types/Describe.h"
#include "engine/tween/LookTweens.h"
#include "engine/tween/TransformTweens.h"
#include "framework/game/config/AnimCurveObject.h"

using namespace engine;

int UIDotweenEffectBase::configIndex() const {
  return std::min(ConfigIndex, static_cast<int>(configData->UIConfig.size()) - 1);
}

void UIDotweenEffectBase::ReadTiming(int table) {
  configData = UIDotweenConfig::At(table);
  if (configIndex() < 0) throw std::out_of_range(Format("Tween table {0} has no row {1}", table, ConfigIndex));
  Timing = configData->UIConfig[configIndex()];
  mCurTween.Kill();
}

void UIDotweenEffectBase::InitState() {
  if (configData) mCurTween = StateTween().SetDelay(Timing.DelayBeforeTime).SetUnscaled();
}

void UIDotweenEffectBase::Play() {
  Init();
  const Curve* curve = Timing.IsDefineCurve ? &Timing.curveObj->animationCurve : nullptr;
  InitState();
  mCurTween = MainTween().SetDelay(Timing.DelayInsideTime).SetLoops(Timing.LoopTimes, Timing.loopType).SetUnscaled();
  curve ? mCurTween.SetEase(*curve) : mCurTween.SetEase(Timing.easeType);
  mCurTween.OnComplete([weak = weak_from_this()] {
    if (const auto effect = weak.lock()) effect->OnDotComplete();
  });
}

void UIDotweenEffectBase::OnDotComplete() {
  if (IsExit) OnExitCallEditor();
}

Tween UIDotweenEffectBase::Animate(Property property, float end, float seconds) const {
  Transform& place = mTarget->GetTransform();
  if (property == Property::X) return Tweens::LocalMoveX(place, end, seconds);
  if (property == Property::Y) return Tweens::LocalMoveY(place, end, seconds);
  if (property == Property::Z) return Tweens::LocalMoveZ(place, end, seconds);
  const Ref<CanvasGroup> group = place.GetComponent<CanvasGroup>();
  const Ref<Graphic> graphic = place.GetComponent<Graphic>();
  if (!group == !graphic) return {};
  return group ? Tweens::Fade(group, end, seconds) : Tweens::Fade(graphic, end, seconds);
}

Tween UIDotweenEffectBase::Animate(Property property, Vector3 end, float seconds) const {
  Transform& place = mTarget->GetTransform();
  if (property == Property::Scale) return Tweens::Scale(place, end, seconds);
  if (property == Property::Rotation) return Tweens::LocalRotate(place, end, seconds);
  return Tweens::LocalMove(place, end, seconds);
}

DESCRIBE(UIDotweenEffectBase) {
  using E = UIDotweenEffectBase;
  type.Fields<&E::mTarget, &E::ConfigIndex>().Methods<&E::Init, &E::InitState, &E::Play>();
}

DESCRIBE(UIDotweenEffectLoclPos) {}
DESCRIBE(UIDotweenEffectFade) {}
DESCRIBE(UIDotweenEffectScale) {}
DESCRIBE(UIDotweenEffectLocalRotate) {}
DESCRIBE(UIDotweenEffectLocalMoveX) {}
DESCRIBE(UIDotweenEffectLocalMoveY) {}
DESCRIBE(UIDotweenEffectLocalMoveZ) {}
DESCRIBE(UIDotweenLocalMoveXFrom) {}
DESCRIBE(UIDotweenLocalMoveYFrom) {}
DESCRIBE(UIDotweenLocalMoveZFrom) {}
DESCRIBE(UIDotweenLocalPosFrom) {}
