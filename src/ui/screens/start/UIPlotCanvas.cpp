/*
 * Plays and stops an opening video and hands clicks over to the story that shows the pages. The
 * controller hides its root when it is set up; leaving the plot fades that root out and stops the
 * video.
 */
#include "ui/screens/start/UIPlotCanvas.h"

#include "engine/base/types/Describe.h"
#include "engine/ui/controls/Button.h"
#include "engine/video/VideoPlayer.h"
#include "ui/framework/screen/HudHelper.h"
#include "ui/screens/start/Plots.h"

using namespace engine;

void UIPlotCanvasView::Refresh(const Args& args) {
  HudView::Refresh(args);
  if (!VP_BeginComic) return;
  VP_BeginComic->Owner().SetActive(true);
  VP_BeginComic->Play();
}

void UIPlotCanvasView::StopVideo() {
  if (!VP_BeginComic) return;
  VP_BeginComic->Stop();
  VP_BeginComic->Owner().SetActive(false);
}

void UIPlotCanvasView::OnClickNext() {
  if (Widgets::IsSet(spinePlot)) spinePlot->OnClickNextPage();
}

void UIPlotCanvasCtrl::InitState() {
  // ExitPlot uses View without a check, so this has to run first.
  View = HudView.As<UIPlotCanvasView>();
  Widgets::SetActive(Root, false);
}

void UIPlotCanvasCtrl::ExitPlot() {
  HudHelper::FadeOut(Root, {this, [this] { Root->SetActive(false); }}, 1);
  // Stands outside the callback above, which alone switches the root off.
  View->StopVideo();
}

DESCRIBE(UIPlotCanvasView) {
  using V = UIPlotCanvasView;
  type.Inherits<HudView>()
      .Fields<&V::defaultPlot, &V::spinePlot, &V::Btn_NextPlot, &V::VP_BeginComic>()
      .Methods<&V::OnClickNext>();
}

DESCRIBE(UIPlotCanvasCtrl) {
  type.Inherits<HudBase>().State<&UIPlotCanvasCtrl::View>().Methods<&UIPlotCanvasCtrl::ExitPlot>();
}
