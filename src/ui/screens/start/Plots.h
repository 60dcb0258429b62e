#pragma once
// Stories that are told one page for each click.
#include <array>

#include "engine/scene/Component.h"

namespace engine {
class Image;
class SkeletonPlayer;
}  // namespace engine
class DefaultPlotConfig;
class PlotConfig;
class SpinePlotConfig;

DESCRIBED_ENUM(PlotType, Default = 1, Spine);

class PlotSystem : public engine::Component {
 public:
  PlotType mPlotType = PlotType::Default;
  engine::Ref<PlotConfig> mPlotConfig;
  bool IsExiting = false;
  bool IsLoop = false;    // only animations begin again
  int Index = 0;          // the next page
  bool IsActing = false;  // a page is on its way in

  // At waking.
  virtual void Init() = 0;
  virtual void Play() = 0;
  // Finishes a page that is on its way, or else shows the next.
  virtual void OnClickNextPage() = 0;
  // Reports the end, once.
  virtual void Exit();

 protected:
  void OnWake() override { Init(); }
  void Rewind(engine::Ref<PlotConfig> config);

  DESCRIBED(PlotSystem)
};

// A comic, whose pages cross-fade between two images.
class DefaultPlot : public PlotSystem {
 public:
  engine::Ref<DefaultPlotConfig> configdata;
  std::array<engine::Ref<engine::Image>, 2> mTargetImgBuff;
  int curPage_Index = 0, lastPageImg_Index = 1;  // among the two

  void Init() override;
  void Play() override;
  void OnClickNextPage() override;
  void PlayCurPage();
  void SkipOnePage();
  void ClearPage() { std::swap(curPage_Index, lastPageImg_Index); }

  DESCRIBED(DefaultPlot)
};

// Each animation of a flat figure is a page.
class SpinePlot : public PlotSystem {
 public:
  engine::Ref<engine::SceneObject> Text_NextPage;
  engine::Ref<SpinePlotConfig> configdata;
  engine::Ref<engine::SkeletonPlayer> skeletonGraphic;
  std::vector<std::string> skeletonAniNames;
  bool IsAutoPlay = false;
  float curAniduration = 0;

  void Init() override;
  void InitSpine();
  void Play() override { OnClickNextPage(); }
  void OnClickNextPage() override;
  void Exit() override;
  void PlayCurPage();
  std::string curPageAniName() const;

 private:
  void OnPageEnded(int track, const std::string& name);

  DESCRIBED(SpinePlot)
};
