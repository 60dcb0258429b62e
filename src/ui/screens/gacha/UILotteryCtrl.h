#pragma once
#include "engine/scene/Component.h"
#include "framework/core/Holder.h"
#include "net/game/messages/Enumerations.h"

namespace engine {
class ClipPlayer;
}
class GodFX_DelayAndLife;
class ParticleSystemCallback;
struct UIUpdateEvent;

// The effects of one quality. The "multiple" delays are for the draws of five after the first.
struct LotteryStageInfo {
  Internet::Data::QUALITY Quality{};
  engine::Ref<engine::SceneObject> StageObj;
  engine::Ref<GodFX_DelayAndLife> BoxEffectDelay;
  float BoxEffectSingleDelayTime = 0, BoxEffectMultipleDelayTime = 0;
  engine::Ref<GodFX_DelayAndLife> BeamEffectDelay;
  float BeamEffectSingleDelayTime = 0, BeamEffectMultipleDelayTime = 0;
  engine::Ref<::ParticleSystemCallback> ParticleSystemCallback;  // tells when it is over

  DESCRIBED(LotteryStageInfo)
};

// The box of one pool.
struct LotteryInfo {
  Internet::Data::GACHA_POOL_TYPE LottreyType{};
  engine::Ref<engine::SceneObject> LotteryObj;
  engine::Ref<engine::ClipPlayer> BoxAnimation;
  std::string BoxSingleAnimtionName, BoxMultipleAnimtionName;
  std::vector<LotteryStageInfo> StageInfos;

  DESCRIBED(LotteryInfo)
};

// Opens a box for the screens that are written in Lua. They ask with OnPlayLotteryAnim, and hear
// OnPlayLotteryAnimComplete unless they have cut it short with OnSkipLotteryAnim.
class UILotteryCtrl : public Holder<> {
 public:
  std::vector<LotteryInfo> lotteryInfos;
  int AllLotteryCount = 5;

  bool isSkip = false;
  int curLotteryCount = 0;  // from 1
  Internet::Data::GACHA_POOL_TYPE gachaPoolType{};
  Internet::Data::GACHA_PATTERN gachaPattern{};

  // A pool or a quality without a record is complete at once.
  void Play(Internet::Data::GACHA_POOL_TYPE lotteryType, Internet::Data::QUALITY quality,
            Internet::Data::GACHA_PATTERN lotteryPattern);
  void OnComplete();

 protected:
  void OnWake() override;

 private:
  void UIUpdateEventHandler(const UIUpdateEvent& e);

  DESCRIBED(UILotteryCtrl)
};
