#include "ui/framework/tween/VisibilityTweens.h"

#include "engine/base/types/Describe.h"
#include "engine/tween/LookTweens.h"
#include "engine/tween/TransformTweens.h"
#include "framework/game/config/AnimCurveObject.h"

using namespace engine;

void UIDoTweenVisible::OnEnable() { StartStep().OnComplete(On<&UIDoTweenVisible::Run>(this)); }

void UIDoTweenVisible::OnDisable() {
  if (KillAtDisable) CurTween.Kill();
}

Tween UIDoTweenVisible::StartStep() {
  using enum DoTweenVisible;
  const DoTweenVisible kind = CurDoTweenType;
  if (kind >= LocalMove && kind <= LocalMoveZ) return Tweens::LocalMove(GetTransform(), StartPos, 0);
  if (kind >= LocalScale && kind <= LocalScaleZ) return Tweens::Scale(GetTransform(), StartScale, 0);
  return kind == DoFade ? Tweens::Fade(Owner().GetOrAddComponent<CanvasGroup>(), StartAlpha, 0) : Tween();
}

Tween UIDoTweenVisible::MainTween() {
  Transform& place = GetTransform();
  switch (CurDoTweenType) {
    case DoTweenVisible::LocalMove:
      return Tweens::LocalMove(place, EndPos, Duration);
    case DoTweenVisible::LocalMoveX:
      return Tweens::LocalMoveX(place, EndPos.x, Duration);
    case DoTweenVisible::LocalMoveY:
      return Tweens::LocalMoveY(place, EndPos.y, Duration);
    case DoTweenVisible::LocalMoveZ:
      return Tweens::LocalMoveZ(place, EndPos.z, Duration);
    case DoTweenVisible::LocalScale:
      return Tweens::Scale(place, EndScale, Duration);
    case DoTweenVisible::LocalScaleX:
      return Tweens::ScaleX(place, EndScale.x, Duration);
    case DoTweenVisible::LocalScaleY:
      return Tweens::ScaleY(place, EndScale.y, Duration);
    case DoTweenVisible::LocalScaleZ:
      return Tweens::ScaleZ(place, EndScale.z, Duration);
    case DoTweenVisible::DoFade:
      return Tweens::Fade(GetComponent<CanvasGroup>(), EndAlpha, Duration);
    default:
      return {};
  }
}

void UIDoTweenVisible::Run() {
  const Curve* curve = EaseType == Ease::Unset ? &EaseCurveObj->animationCurve : nullptr;
  // One that began while the element was already hidden again would run beside the new one.
  if (KillAtDisable) CurTween.Kill();
  CurTween = MainTween().SetDelay(Delay).SetLoops(LoopTimes, CurLoopType);
  curve ? CurTween.SetEase(*curve) : CurTween.SetEase(EaseType);
}

void UIDoTweenVisable::OnDisable() {
  if (AutoKill) Tweens::Kill(GetTransform());
}

void CurveTweener::OnWake() {
  rect_ = RectTransform::Of(*this);
  if (!rect_) return;
  const Vector2 position = rect_->AnchoredPosition();
  initPosition = {position.x, position.y, 0};
}

void CurveTweener::OnEnable() {
  if (PlayAutomatically) Play();
}

void CurveTweener::OnDisable() {
  if (!rect_) return;
  Tweens::Kill(GetTransform());
  rect_->SetAnchoredPosition(initPosition.XY());
}

void CurveTweener::Play() {
  if (!rect_) return;
  rect_->SetAnchoredPosition((Form ? targetPosition : initPosition).XY());
  PlayOnDotween();
}

void CurveTweener::PlayOnDotween() {
  if (!rect_) return;
  Tweens::Kill(GetTransform());
  if (animationCurve.Keys.empty()) throw std::out_of_range(Format("The curve of \"{0}\" has no key", Owner().Path()));
  Tweens::AnchoredMove(rect_, (Form ? initPosition : targetPosition).XY(), animationCurve.EndTime())
      .SetTarget(GetTransform())
      .SetDelay(DelayTime)
      .SetEase(animationCurve);
}

DESCRIBE(UIDoTweenVisible) {
  using V = UIDoTweenVisible;
  type.Inherits<Component>()
      .Fields<&V::CurDoTweenType, &V::Duration, &V::Delay, &V::StartAlpha, &V::EndAlpha, &V::StartPos, &V::EndPos,
              &V::StartScale, &V::EndScale, &V::StartRotate, &V::EndRotate, &V::EaseType, &V::EaseCurveObj,
              &V::LoopTimes, &V::CurLoopType, &V::AutoKill, &V::KillAtDisable>()
      .State<&V::CurTween>()
      .Properties<&V::_Duration, &V::_Delay, &V::_StartAlpha, &V::_EndAlpha, &V::_StartPos, &V::_EndPos,
                  &V::_StartScale, &V::_EndScale, &V::_StartRotate, &V::_EndRotate, &V::_EaseType, &V::_EaseCurveObj,
                  &V::_LoopTimes, &V::_CurLoopType, &V::_AutoKill, &V::_KillAtDisable>();
}

DESCRIBE(UIDoTweenVisable) {
  using V = UIDoTweenVisable;
  type.Inherits<Component>()
      .Fields<&V::CurDoTweenType, &V::Duration, &V::StartPos, &V::EndPos, &V::StartScale, &V::EndScale, &V::StartRotate,
              &V::EndRotate, &V::EaseType, &V::AutoKill>()
      .Properties<&V::_Duration, &V::_StartPos, &V::_EndPos, &V::_StartScale, &V::_EndScale, &V::_StartRotate,
                  &V::_EndRotate, &V::_EaseType, &V::_AutoKill>();
}

DESCRIBE(CurveTweener) {
  using C = CurveTweener;
  type.Inherits<Component>()
      .Fields<&C::animationCurve, &C::PlayAutomatically, &C::Form, &C::DelayTime, &C::targetPosition>()
      .State<&C::initPosition>()
      .Methods<&C::Play, &C::PlayOnDotween>();
}
