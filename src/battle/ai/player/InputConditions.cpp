#include "battle/ai/player/InputConditions.h"

#include "battle/actors/FloatingJoystick.h"
#include "battle/actors/PlayerActor.h"
#include "battle/actors/gauges/UIRollBarCtrl.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Scenes.h"
#include "framework/core/EventDelegate.h"
#include "framework/core/events/battle/ControlEvents.h"
#include "framework/game/account/GameSettings.h"

using namespace engine;

namespace {

// The lower half of the setting is drawn together: no hand is quick enough for less than half the time.
float Sensitivity() {
  const float setting = GameSettings::Instance()->GetBattleRushSensitivity();
  return std::max(setting, (1 + setting) / 2);
}

// The stored listener leaves the bus, so that one flick never pays twice.
template <class Event>
void Replace(Callback<const Event&>& stored, Callback<const Event&> listener) {
  EventManager::RemoveListener(std::exchange(stored, listener));
  EventManager::AddListener(listener);
}

}  // namespace

// The HUD may still be hidden when the tree starts.
void IsJoyInput::OnInit() { stick_ = Scenes::FindFirst<FloatingJoystick>(Inactive::Include); }

TaskStatus IsJoyInput::OnTick() {
  return SucceedIf(stick_ && stick_->IsActiveAndEnabled() && Mecha()->BehaviorState != PlayerBehaviorState::Skill &&
                   stick_->Direction().SqrMagnitude() > 0.001f);
}

void IsJoyRoll::OnInit() {
  if (Mecha()->NegativeState == PlayerNegativeState::AllAstrict) return;
  stick_ = Scenes::FindFirst<FloatingJoystick>(Inactive::Include);
  EventDelegate& stored = EventDelegate::Instance();
  Replace(stored.JoyStickUpHandler, Listener<&IsJoyRoll::OnStickReleased>(this));
  Replace(stored.battleRushButtonClickedHandler, Listener<&IsJoyRoll::OnRushButton>(this));
}

TaskStatus IsJoyRoll::OnTick() {
  return SucceedIf(stick_ && Mecha()->BehaviorState != PlayerBehaviorState::Skill && isTriggered_);
}

void IsJoyRoll::OnStickReleased(const JoyStickUpEvent& event) {
  if (!Mecha() || !stick_ || GameSettings::Instance()->GetBattleRushButtonOn()) return;
  // The more sensitive, the slower may be what counts as a flick.
  const Vector2 push = stick_->LastPush();
  const bool isFlick =
      event.TouchTime < stick_->RollSensitivity * Sensitivity() && push.SqrMagnitude() > stick_->RollJoyDistance;
  if (isFlick) Trigger(FloatingJoystick::AsSeen(push));
}

void IsJoyRoll::OnRushButton(const BattleRushButtonClickedEvent&) {
  if (!Mecha() || Mecha()->BehaviorState == PlayerBehaviorState::Roll) return;
  // Pushed only just now, the stick has not turned the mecha yet.
  const Vector2 push = stick_ ? stick_->Direction() : Vector2::Zero;
  if (Trigger(push == Vector2::Zero ? GetTransform().Forward() : FloatingJoystick::AsSeen(push)))
    Log::Info("玩家冲刺！");
}

bool IsJoyRoll::Trigger(Vector3 direction) {
  PlayerActor& mecha = *Mecha();
  // During a skill no dash begins, and one that is paid for is on its way.
  if (isTriggered_ || mecha.BehaviorState == PlayerBehaviorState::Skill) return false;
  if (mecha.RollPoint() < mecha.eachRollPoint) {
    Log::Info("翻滚点数不够");
    if (mecha.RollBar) mecha.RollBar->SetNotEnoughAction();
    return false;
  }
  mecha.SetRollPoint(mecha.RollPoint() - mecha.eachRollPoint);
  if (mecha.RollBar) mecha.RollBar->UpdateBar();
  resultDirection.Set(direction.WithY(0).Normalized());
  return isTriggered_ = true;
}

DESCRIBE(IsJoyInput) { type.Inherits<ActorCondition>(); }
DESCRIBE(IsJoyRoll) { type.Inherits<ActorCondition>().Fields<&IsJoyRoll::resultDirection>(); }
