#include "battle/actors/gauges/UIPowerBarCtrl.h"

#include "battle/actors/PlayerActor.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/weapons/Weapon.h"
#include "battle/weapons/skills/SkillSystem.h"
#include "data/config/StaticDataUtils.h"
#include "engine/base/types/Describe.h"
#include "engine/ui/graphics/Image.h"
#include "framework/core/events/battle/ActorEvents.h"
#include "framework/core/events/battle/WeaponEvents.h"
#include "framework/game/effects/EffectConfig.h"
#include "framework/game/effects/EffectSystem.h"
#include "framework/game/time/CoroutineSystem.h"
#include "framework/game/time/TimedCallbacks.h"
#include "game/progress/properties/GamePropSystem.h"

using namespace engine;

namespace {

constexpr float LeastFillSpeed = 0.1f, GreatestFillSpeed = 2;
constexpr float FillEffectTime = 2;

}  // namespace

void UIPowerBarCtrl::OnWake() {
  held_.Listen(On<&UIPowerBarCtrl::PlayerChangeBehaviorHandler>(this));
  held_.Listen(On<&UIPowerBarCtrl::SetPlayerPowerEventHandler>(this));
  facing_ = GetTransform().Rotation();
  bloom->Owner().SetActive(false);
  if (!powerBar) return;
  powerBar->SetKind(ImageKind::Radial);
  powerBar->SetFillOrigin(Edge::Left);
  powerBar->SetFillsClockwise(false);
}

void UIPowerBarCtrl::OnFrame() { GetTransform().SetRotation(facing_); }

void UIPowerBarCtrl::OnDestroy() {
  Holder::OnDestroy();
  charging_.Stop();
  reset_.Stop();
}

FloatCalculator& UIPowerBarCtrl::FillSpeedCalculator() {
  if (!fillSpeed_) fillSpeed_ = Share(FloatCalculator(powerBarFillSpeed, LeastFillSpeed, GreatestFillSpeed));
  return *fillSpeed_;
}

float UIPowerBarCtrl::PowerBarFillSpeed() {
  return FillSpeedCalculator().Value() * (1 + GamePropSystem::ValueOf(PropNameType::pAccumulationSpeed) * 0.01f);
}

void UIPowerBarCtrl::SetStartRate(float rate) { startRate_ = std::clamp(rate, 0.0f, 1.0f); }

float UIPowerBarCtrl::StartFill() const {
  return startRate_ >= 1 ? endValue : startRate_ * (endValue - startValue) + startValue;
}

void UIPowerBarCtrl::PlayerChangeBehaviorHandler(const PlayerChangeBehaviorEvent& event) {
  if (!Owner().ActiveInHierarchy() || bFilled) return;
  if (event.ToBehaviorState == PlayerBehaviorState::Run) {
    Log::Info("切换到Run:{0}", std::exchange(resetAsked_, false) ? "ResetPowerBar" : "");
    reset_.Stop();
    return AddPowerBar();
  }
  PausePowerBar();
  if (bReset && !std::exchange(resetAsked_, true)) {
    reset_ = GameHelper::Wait(resetWaitTime, On<&UIPowerBarCtrl::ResetPowerBar>(this));
  }
}

void UIPowerBarCtrl::SetPlayerPowerEventHandler(const SetPlayerPowerFillEvent&) {
  if (!Owner().ActiveInHierarchy()) return;
  FillPowerBar();
  EventManager::QueueEvent(PlayerPowerFilledEvent());
  onFilled();
}

void UIPowerBarCtrl::AddPowerBar() {
  if (powerBar) charging_ = CoroutineSystem::Instance()->Creat(Charge(), charging_);
}

void UIPowerBarCtrl::PausePowerBar() { charging_.Stop(); }

Routine UIPowerBarCtrl::Charge() {
  do {
    co_await NextFixedStep();
    if (!powerBar || bFilled) co_return;
    // A fresh charge takes the same time wherever it starts. One that began lower must still reach the end.
    const float length = startRate_ >= 1 ? endValue - startValue : endValue - StartFill();
    powerBar->SetFillAmount(powerBar->FillAmount() + Time::FixedStep * PowerBarFillSpeed() * length);
  } while (powerBar->FillAmount() < endValue);

  Log::Info("蓄力完成！");
  BecomeFull();
  EventManager::QueueEvent(PlayerPowerFilledEvent());
  PlayFillEffect();
  onFilled();
}

void UIPowerBarCtrl::FillPowerBar() {
  if (!bFilled) BecomeFull();
}

void UIPowerBarCtrl::BecomeFull() {
  SkillSystem::Instance().ReadySkill(SkillType::PowerSkill);
  reset_.Stop();
  powerBar->SetFillAmount(endValue);
  bloom->Owner().SetActive(true);
  bFilled = true;
}

void UIPowerBarCtrl::ResetPowerBar() {
  if (!powerBar) return;
  powerBar->SetFillAmount(StartFill());
  bloom->Owner().SetActive(false);
  bFilled = false;
}

void UIPowerBarCtrl::PlayFillEffect() {
  const Ref<PlayerActor> player = GameHelper::Player();
  const Ref<SceneObject> look = StaticDataUtils::Instance()->EffectConfigData->powerFillEffect;
  if (!player || !look) return;
  const Ref<SceneObject> effect = EffectSystem::Instance().PlayFromPrefab(look, player->GetTransform(), FillEffectTime);
  const Ref<Weapon> weapon = player->MainWeapon();
  const Transform& place = weapon && weapon->FireEffectPoint ? *weapon->FireEffectPoint : player->GetTransform();
  effect->GetTransform().SetPosition(place.Position());
}

DESCRIBE(UIPowerBarCtrl) {
  using T = UIPowerBarCtrl;
  type.Inherits<Component>()
      .Fields<&T::bReset, &T::resetWaitTime, &T::powerBarFillSpeed, &T::powerBar, &T::bloom, &T::onFilled>()
      .Field<&T::startRate_, &T::SetStartRate>("startRate")
      .State<&T::bFilled>()
      .Property<&T::StartRate, &T::SetStartRate>()
      .Properties<&T::FillSpeedCalculator, &T::PowerBarFillSpeed>()
      .Property<&T::StartFill>("fixstartValue")
      .Methods<&T::AddPowerBar, &T::PausePowerBar, &T::FillPowerBar, &T::ResetPowerBar, &T::PlayFillEffect,
               &T::PlayerChangeBehaviorHandler, &T::SetPlayerPowerEventHandler>();
}
