#include "ui/framework/overlay/ProgressDotLoadSlider.h"

#include "engine/base/types/Describe.h"
#include "engine/tween/LookTweens.h"
#include "ui/framework/screen/Widgets.h"

using namespace engine;

void ProgressDotLoadSlider::Fade(bool IsIn) {
  fade_.Kill();
  if (Widgets::IsSet(CanvasGroup_Slider)) fade_ = Tweens::Fade(CanvasGroup_Slider, IsIn, duration).SetUnscaled();
}

void ProgressDotLoadSlider::ResetSlider() {
  FourceShut = true;
  ++run_;
  LastProgressCount = indexer = ProgressRate = 0;
  for (const Ref<SceneObject>& dot : ProgressDotList) Widgets::SetActive(dot, false);
}

void ProgressDotLoadSlider::ForeceFlushToProgress() {
  FourceShut = true;
  if (LastProgressCount <= 0 || LastProgressCount > dotCount || LastProgressCount > std::ssize(ProgressDotList))
    return Log::Warning("[ProgressDot]  Warn: Invaild Count");
  ShowDots(LastProgressCount);
}

void ProgressDotLoadSlider::SetProgress(float pRate, Callback<> OnEndCall) {
  ForeceFlushToProgress();
  RunTo(FloorToInt(pRate * dotCount), std::move(OnEndCall)).Detach();
}

Task<> ProgressDotLoadSlider::RunTo(int target, Callback<> onEnd) {
  const Task<> lighting = DOSliderToProgress(target);
  const int run = run_;
  co_await lighting;
  if (run == run_) LastProgressCount = target;
  if (IsAlive()) onEnd();
}

Task<> ProgressDotLoadSlider::DOSliderToProgress(int pTargetCount) {
  if (pTargetCount < 0 || pTargetCount > dotCount) co_return;
  const int run = ++run_;
  FourceShut = false;
  while (run == run_ && !FourceShut && indexer < pTargetCount) co_await AsyncShowDot();
}

// A dot counts as soon as it is lit: a download overtakes the run in every frame.
Task<> ProgressDotLoadSlider::AsyncShowDot() {
  if (FourceShut) co_return;
  LastProgressCount = ++indexer;
  ShowDots(LastProgressCount);
  co_await RealSeconds(FloorToInt(asyncduration * 1000) / 1000.0f);
}

void ProgressDotLoadSlider::ShowDots(int count) {
  for (int i = 0; i < dotCount && i < std::ssize(ProgressDotList); ++i)
    Widgets::SetActive(ProgressDotList[i], i < count);
  const float rate = count / dotCount;
  Widgets::SetText(Text_Progress, Format("{0}%", rate > 1 ? 0 : FloorToInt(rate * 100)));
}

DESCRIBE(ProgressDotLoadSlider) {
  using S = ProgressDotLoadSlider;
  type.Inherits<Component>()
      .Fields<&S::Panel_Slider, &S::CanvasGroup_Slider, &S::ProgressDotList, &S::Text_Progress, &S::duration,
              &S::asyncduration, &S::dotCount>()
      .State<&S::ProgressRate, &S::LastProgressCount, &S::indexer, &S::FourceShut>()
      .Methods<&S::Show, &S::Hide, &S::Fade, &S::ResetSlider, &S::ForeceFlushToProgress, &S::DOSliderToProgress,
               &S::AsyncShowDot, &S::SetProgress>()
      .Defaults({nullptr});
}
