#include "ui/screens/start/Plots.h"

#include "engine/animation/skeleton/SkeletonPlayer.h"
#include "engine/base/types/Describe.h"
#include "engine/render/textures/Sprite.h"
#include "engine/tween/LookTweens.h"
#include "framework/core/events/ConnectionEvents.h"
#include "framework/game/config/PlotConfig.h"
#include "ui/framework/screen/HudHelper.h"

using namespace engine;

namespace {

constexpr int PlotEndedPoint = 102;
constexpr float CrossFadeTime = 0.6f;

}  // namespace

void PlotSystem::Rewind(Ref<PlotConfig> config) {
  mPlotConfig = config;
  IsExiting = false;
  Index = 0;
}

void PlotSystem::Exit() {
  if (!std::exchange(IsExiting, true)) EventManager::QueueEvent(BehaviorPointEvent(PlotEndedPoint));
}

void DefaultPlot::Init() { Rewind(configdata); }

void DefaultPlot::Play() {
  curPage_Index = 0;
  lastPageImg_Index = 1;
  OnClickNextPage();
}

void DefaultPlot::OnClickNextPage() {
  if (IsActing) return SkipOnePage();
  ClearPage();
  PlayCurPage();
}

void DefaultPlot::PlayCurPage() {
  if (Index >= std::ssize(configdata->comic)) return Exit();
  IsActing = true;
  const Ref<Graphic> coming = mTargetImgBuff.at(curPage_Index), going = mTargetImgBuff.at(lastPageImg_Index);
  mTargetImgBuff[curPage_Index]->SetSprite(configdata->comic.at(Index++));
  Tweens::Fade(going, 0, CrossFadeTime).SetEase(Ease::InExpo).OnComplete({this, [this] { IsActing = false; }});
  Tweens::Fade(coming, 1, CrossFadeTime).SetEase(Ease::OutExpo);
}

void DefaultPlot::SkipOnePage() {
  for (const Ref<Image>& slot : mTargetImgBuff) Tweens::Kill(slot);
  IsActing = false;
  mTargetImgBuff.at(lastPageImg_Index)->SetAlpha(0);
  mTargetImgBuff.at(curPage_Index)->SetAlpha(1);
}

void SpinePlot::Init() {
  Rewind(configdata);
  if (Text_NextPage) Text_NextPage->SetActive(false);
  InitSpine();
}

void SpinePlot::InitSpine() {
  skeletonGraphic->SetData(configdata->skeletonDataAsset);
  skeletonAniNames = configdata->skeletonDataAsset->AnimationNames();
  if (Index < std::ssize(skeletonAniNames)) skeletonGraphic->StartingAnimation = curPageAniName();
  skeletonGraphic->Completed.Add(On<&SpinePlot::OnPageEnded>(this));
}

void SpinePlot::OnPageEnded(int, const std::string&) {
  IsActing = false;
  if (Text_NextPage) Text_NextPage->SetActive(true);
  if (IsAutoPlay) Play();
}

std::string SpinePlot::curPageAniName() const {
  return skeletonAniNames.at(Index < std::ssize(skeletonAniNames) ? Index : 0);
}

void SpinePlot::OnClickNextPage() {
  if (!IsActing || IsAutoPlay) return PlayCurPage();
  skeletonGraphic->GetCurrent(0)->SetTime(curAniduration);
}

void SpinePlot::PlayCurPage() {
  if (Index >= std::ssize(skeletonAniNames)) {
    if (!IsLoop || skeletonAniNames.empty()) return Exit();
    Index = 0;
  }
  if (Text_NextPage) HudHelper::Hide(Text_NextPage);
  IsActing = true;
  curAniduration = skeletonGraphic->SetAnimation(0, curPageAniName(), false)->Length();
  ++Index;
}

void SpinePlot::Exit() {
  PlotSystem::Exit();
  if (Text_NextPage) Text_NextPage->SetActive(false);
}

DESCRIBE(PlotSystem) {
  using P = PlotSystem;
  type.Inherits<Component>()
      .Fields<&P::mPlotType, &P::IsLoop>()
      .State<&P::mPlotConfig, &P::IsExiting, &P::Index, &P::IsActing>()
      .Methods<&P::Init, &P::Play, &P::OnClickNextPage, &P::Exit>();
}

DESCRIBE(DefaultPlot) {
  using P = DefaultPlot;
  type.Inherits<PlotSystem>()
      .Fields<&P::configdata, &P::mTargetImgBuff>()
      .State<&P::curPage_Index, &P::lastPageImg_Index>()
      .Methods<&P::PlayCurPage, &P::SkipOnePage, &P::ClearPage>();
}

DESCRIBE(SpinePlot) {
  using P = SpinePlot;
  type.Inherits<PlotSystem>()
      .Fields<&P::Text_NextPage, &P::configdata, &P::skeletonGraphic, &P::IsAutoPlay>()
      .State<&P::skeletonAniNames, &P::curAniduration>()
      .Properties<&P::curPageAniName>()
      .Methods<&P::InitSpine, &P::PlayCurPage>();
}
