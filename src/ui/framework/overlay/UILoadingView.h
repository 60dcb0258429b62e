#pragma once
#include "ui/framework/screen/HudBase.h"

class AnimCurveObject;

// The loading screen, in real time: its bar creeps to 75 % by itself, and is driven to the end when the scene is there.
class UILoadingView : public HudView {
 public:
  engine::Ref<engine::Image> Img_ProgressHandle;
  engine::Ref<engine::Label> Text_ProgressRate;
  engine::Ref<AnimCurveObject> curve, curve2;  // the eases of the last run and of the creep
  engine::Ref<engine::Image> Img_Bg;
  std::vector<engine::Ref<engine::Sprite>> RandBg;

  bool IsEnd = true;
  engine::Tween CurProgressTween;  // the creep

  void Show();
  void Refresh(const engine::Args& args) override { Unpack(args, &UILoadingView::Show); }
  // Fills the bar, closes the view and calls back.
  void ForeceEnd(float duration, engine::Callback<> completecall = nullptr);
  // The view stays open, and that callback never comes.
  void CancelEnd() { ending_.Kill(); }

 private:
  engine::Tween RunTo(float share, float duration, const engine::Ref<AnimCurveObject>& ease);
  void ShowProgress(float share);

  float progress_ = 0;
  engine::Tween ending_;

  DESCRIBED(UILoadingView)
};

// The one loading screen serves every scene change.
class UILoadiingCtrl : public HudBase {
 public:
  engine::Ref<engine::Button> Btn_Back;  // not wired

 protected:
  void OnWake() override;

  DESCRIBED(UILoadiingCtrl)
};
