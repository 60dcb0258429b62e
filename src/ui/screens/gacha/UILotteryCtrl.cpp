#include "ui/screens/gacha/UILotteryCtrl.h"

#include "battle/objects/looks/GodFX_DelayAndLife.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/base/text/Parse.h"
#include "engine/base/types/Describe.h"
#include "framework/core/events/UIUpdateEvent.h"
#include "framework/game/effects/ParticleComponents.h"

using namespace engine;
using namespace Internet::Data;

namespace {

void PlayAfter(GodFX_DelayAndLife& effect, float delay) {
  effect.StartDelay = delay;
  effect.Play();
}

}  // namespace

void UILotteryCtrl::OnWake() { held_.Listen(On<&UILotteryCtrl::UIUpdateEventHandler>(this)); }

void UILotteryCtrl::UIUpdateEventHandler(const UIUpdateEvent& e) {
  if (e.type == UIEventType::OnSkipLotteryAnim) {
    isSkip = true;
    OnComplete();
  } else if (e.type == UIEventType::OnPlayLotteryAnim) {
    isSkip = false;
    gachaPoolType = e.lotteryType;
    gachaPattern = static_cast<GACHA_PATTERN>(e.longParam1);
    curLotteryCount = Parse<int>(*e.strParm) + 1;
    Play(gachaPoolType, QUALITY{e.intParam1}, gachaPattern);
  }
}

void UILotteryCtrl::Play(GACHA_POOL_TYPE lotteryType, QUALITY quality, GACHA_PATTERN lotteryPattern) {
  const LotteryInfo* pool = nullptr;
  for (const LotteryInfo& info : lotteryInfos) {
    info.LotteryObj->SetActive(info.LottreyType == lotteryType);
    if (info.LottreyType == lotteryType) pool = &info;
  }
  if (!pool) return OnComplete();

  const bool multiple = lotteryPattern == GACHA_PATTERN::MUTIL && curLotteryCount >= 2;
  pool->BoxAnimation->Stop();
  pool->BoxAnimation->Play(multiple ? pool->BoxMultipleAnimtionName : pool->BoxSingleAnimtionName);

  const LotteryStageInfo* stage = nullptr;
  for (const LotteryStageInfo& info : pool->StageInfos) {
    info.StageObj->SetActive(false);  // so that the same quality twice in a row plays, and ends, twice
    info.StageObj->SetActive(info.Quality == quality);
    if (info.Quality == quality) stage = &info;
  }
  if (!stage) return OnComplete();

  PlayAfter(*stage->BoxEffectDelay, multiple ? stage->BoxEffectMultipleDelayTime : stage->BoxEffectSingleDelayTime);
  PlayAfter(*stage->BeamEffectDelay, multiple ? stage->BeamEffectMultipleDelayTime : stage->BeamEffectSingleDelayTime);
  stage->ParticleSystemCallback->AddCallback(On<&UILotteryCtrl::OnComplete>(this));
}

void UILotteryCtrl::OnComplete() {
  const bool isLast = isSkip || gachaPattern == GACHA_PATTERN::SINGLE ||
                      (gachaPattern == GACHA_PATTERN::MUTIL && curLotteryCount >= AllLotteryCount);
  for (const LotteryInfo& info : lotteryInfos) {
    if (isLast && info.LottreyType == gachaPoolType) info.LotteryObj->SetActive(false);
    for (const LotteryStageInfo& stage : info.StageInfos) stage.ParticleSystemCallback->RemoveCallBack();
  }
  if (!isSkip) EventManager::QueueEvent(UIUpdateEvent(UIEventType::OnPlayLotteryAnimComplete));
}

DESCRIBE(LotteryStageInfo) {
  using T = LotteryStageInfo;
  type.Fields<&T::Quality, &T::StageObj, &T::BoxEffectDelay, &T::BoxEffectSingleDelayTime,
              &T::BoxEffectMultipleDelayTime, &T::BeamEffectDelay, &T::BeamEffectSingleDelayTime,
              &T::BeamEffectMultipleDelayTime, &T::ParticleSystemCallback>();
}

DESCRIBE(LotteryInfo) {
  using T = LotteryInfo;
  type.Fields<&T::LottreyType, &T::LotteryObj, &T::BoxAnimation, &T::BoxSingleAnimtionName, &T::BoxMultipleAnimtionName,
              &T::StageInfos>();
}

DESCRIBE(UILotteryCtrl) {
  using T = UILotteryCtrl;
  type.Inherits<Component>()
      .Fields<&T::lotteryInfos, &T::AllLotteryCount>()
      .State<&T::isSkip, &T::curLotteryCount, &T::gachaPoolType, &T::gachaPattern>()
      .Methods<&T::Play, &T::OnComplete>();
}
