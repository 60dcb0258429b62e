#pragma once
#include "engine/base/async/Task.h"
#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"

namespace engine {
class CanvasGroup;
class Label;
}  // namespace engine

// A row of dots that light up one after another, in real time, with a percentage. Each run goes on where the last one
// stopped; one that is overtaken ends when it next wakes, and lights nothing more.
class ProgressDotLoadSlider : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> Panel_Slider;
  engine::Ref<engine::CanvasGroup> CanvasGroup_Slider;
  std::vector<engine::Ref<engine::SceneObject>> ProgressDotList;
  engine::Ref<engine::Label> Text_Progress;
  float duration = 0.2f;       // of a fade
  float asyncduration = 0.1f;  // of a dot
  float dotCount = 30;

  int ProgressRate = 0;
  int LastProgressCount = 0;  // how far the last run has come
  int indexer = 0;            // the next dot
  bool FourceShut = false;    // stops the run after its present dot

  void Show() { Fade(true); }
  void Hide() { Fade(false); }
  void Fade(bool IsIn);
  void ResetSlider();
  // Stops the run, and shows LastProgressCount.
  void ForeceFlushToProgress();

  // The rate is 0 to 1. Calls back also when it was overtaken.
  void SetProgress(float pRate, engine::Callback<> OnEndCall = nullptr);
  engine::Task<> DOSliderToProgress(int pTargetCount);
  engine::Task<> AsyncShowDot();

 protected:
  void OnDestroy() override { FourceShut = true; }

 private:
  engine::Task<> RunTo(int target, engine::Callback<> onEnd);
  // That many, and none of the row's others.
  void ShowDots(int count);

  int run_ = 0;
  engine::Tween fade_;

  DESCRIBED(ProgressDotLoadSlider)
};
