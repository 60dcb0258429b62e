#pragma once
#include "engine/base/Nullable.h"
#include "engine/base/types/BindableEvent.h"
#include "engine/scene/Component.h"
#include "framework/core/Holder.h"

namespace engine {
class Image;
}

class FloatCalculator;
struct PlayerChangeBehaviorEvent;
struct SetPlayerPowerFillEvent;

// The ring at the mecha's feet. Running charges it; when it is full, the power skill is ready.
class UIPowerBarCtrl : public Holder<> {
 public:
  // The fill amounts of the empty and of the full ring: it is a third of a circle.
  static constexpr float startValue = 0.085f, endValue = 0.415f;

  bool bReset = true;  // standing still for resetWaitTime loses the charge
  float resetWaitTime = 0.5f;
  float powerBarFillSpeed = 0.3f;  // charges a second, before the modifiers
  engine::Ref<engine::Image> powerBar, bloom;
  engine::BindableEvent<> onFilled;

  bool bFilled = false;

  FloatCalculator& FillSpeedCalculator();
  float PowerBarFillSpeed();
  // The share of the ring that a fresh charge starts with, in 0..1. It shows from the next reset on.
  float StartRate() const { return startRate_; }
  void SetStartRate(float rate);

  void AddPowerBar();
  void PausePowerBar();
  void FillPowerBar();
  void ResetPowerBar();
  void PlayFillEffect();

  void PlayerChangeBehaviorHandler(const PlayerChangeBehaviorEvent& event);
  void SetPlayerPowerEventHandler(const SetPlayerPowerFillEvent& event);

 protected:
  void OnWake() override;
  void OnFrame() override;
  void OnDestroy() override;

 private:
  float StartFill() const;
  engine::Routine Charge();
  void BecomeFull();

  engine::Shared<FloatCalculator> fillSpeed_;
  float startRate_ = 0;
  engine::Quaternion facing_;
  engine::RoutineHandle charging_, reset_;
  bool resetAsked_ = false;  // since it last ran

  DESCRIBED(UIPowerBarCtrl)
};
