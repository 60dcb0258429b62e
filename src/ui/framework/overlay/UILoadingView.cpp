#include "ui/framework/overlay/UILoadingView.h"

#include "engine/base/math/Curve.h"
#include "engine/base/system/Random.h"
#include "engine/base/types/Describe.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/graphics/Image.h"
#include "framework/game/config/AnimCurveObject.h"
#include "ui/framework/tween/ExitObj.h"

using namespace engine;

namespace {

constexpr float CreepEnd = 0.75f, CreepTime = 3;

}

void UILoadingView::Show() {
  if (Img_Bg && !RandBg.empty()) Img_Bg->SetSprite(RandBg[Random::Range(0, static_cast<int>(RandBg.size()))]);
  Owner().SetActive(true);
  IsEnd = false;
  ShowProgress(0);
  CurProgressTween = RunTo(CreepEnd, CreepTime, curve2);
}

void UILoadingView::ForeceEnd(float duration, Callback<> completecall) {
  ending_ = RunTo(1, duration, curve).OnComplete([this, completecall] {
    IsEnd = true;
    ExtensionMethods::ExitObj(Owner());
    completecall();
  });
}

Tween UILoadingView::RunTo(float share, float duration, const Ref<AnimCurveObject>& ease) {
  CurProgressTween.Kill();
  CancelEnd();
  const Tween run =
      Tweens::Between(progress_, share, duration, On<&UILoadingView::ShowProgress>(this), this).SetUnscaled();
  return Widgets::IsSet(ease) ? run.SetEase(ease->animationCurve) : run;
}

void UILoadingView::ShowProgress(float share) {
  progress_ = share;
  if (Widgets::IsSet(Img_ProgressHandle)) Img_ProgressHandle->SetFillAmount(share);
  Widgets::SetText(Text_ProgressRate, Format("{0}%", FloorToInt(share * 100)));
}

// Already now: a scene may change before the screen has started.
void UILoadiingCtrl::OnWake() {
  HudBase::OnWake();
  Owner().KeepAcrossScenes();
}

DESCRIBE(UILoadingView) {
  using V = UILoadingView;
  type.Inherits<HudView>()
      .Fields<&V::Img_ProgressHandle, &V::Text_ProgressRate, &V::curve, &V::curve2, &V::Img_Bg, &V::RandBg>()
      .State<&V::IsEnd, &V::CurProgressTween>()
      .Methods<&V::ForeceEnd>()
      .Defaults({nullptr});
}

DESCRIBE(UILoadiingCtrl) { type.Inherits<HudBase>().Fields<&UILoadiingCtrl::Btn_Back>(); }
