#pragma once
// The opening story, which is shown while a device loads the game for the first time.
#include "ui/framework/screen/HudBase.h"

namespace engine {
class VideoPlayer;
}
class DefaultPlot;
class SpinePlot;

// A story may do without any of its parts.
class UIPlotCanvasView : public HudView {
 public:
  engine::Ref<DefaultPlot> defaultPlot;
  engine::Ref<SpinePlot> spinePlot;
  engine::Ref<engine::Button> Btn_NextPlot;
  engine::Ref<engine::VideoPlayer> VP_BeginComic;

  // Plays the video.
  void Refresh(const engine::Args& args) override;
  void StopVideo();
  void OnClickNext();

  DESCRIBED(UIPlotCanvasView)
};

class UIPlotCanvasCtrl : public HudBase {
 public:
  engine::Ref<UIPlotCanvasView> View;

  void InitState() override;
  void ExitPlot();

  DESCRIBED(UIPlotCanvasCtrl)
};
