#include "battle/actors/Shields.h"

#include "battle/actors/PlayerActor.h"
#include "battle/actors/gauges/ActorHpBar.h"
#include "battle/flow/queries/BattleQueries.h"
#include "data/config/StaticDataUtils.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/loop/Time.h"
#include "framework/game/effects/EffectConfig.h"
#include "framework/game/effects/EffectOperations.h"
#include "framework/game/effects/EffectSystem.h"
#include "framework/game/pool/ObjectPool.h"
#include "framework/game/time/TimedCallbacks.h"

using namespace engine;

namespace {

const EffectConfig& Effects() { return *StaticDataUtils::Instance()->EffectConfigData; }

Ref<SceneObject> Centred(Ref<SceneObject> effect, const Transform& bearer) {
  effect->GetTransform().SetPosition(bearer.Position().WithY(ShieldHeight));
  return effect;
}

Ref<SceneObject> CopyAround(Ref<SceneObject> effect, Transform& bearer) {
  return Centred(Instantiate(effect, bearer), bearer);
}

// Starts the wait anew, as one of the actor's.
void Restart(RoutineHandle& wait, Actor& actor, float delay, Callback<> then) {
  wait = GameHelper::Wait(delay, std::move(then), wait);
  actor.AddWait(wait);
}

}  // namespace

ActorShieldRemoveEvent::ActorShieldRemoveEvent(Ref<::Actor> actor, ::ShieldType shieldType)
    : Actor(actor), bPlayer(actor && actor == GameHelper::Player()), ShieldType(shieldType) {}

Ref<Actor> ShieldComponent::GetActor() const { return GetComponentInParent<Actor>(Inactive::Include); }

void ShieldComponent::PlayShieldEffect(float time) {
  bPlay = true;
  ShowOnly(shieldEffect);
  if (time <= hintTime) return;
  // The waits of earlier units go on: each asks whether the whole shield is about to end.
  hintWait_ = GameHelper::Wait(time - hintTime, On<&ShieldComponent::HintEffect>(this));
  GetActor()->AddWait(hintWait_);
}

void ShieldComponent::HintEffect() {
  constexpr float Rounding = 1e-3f;  // of the summed frame times
  const float left = GetActor()->Shield()->Duration();
  if (left > 0 && left <= 1 + Rounding) ShowOnly(hintEffect);
}

void ShieldComponent::BreakShieldEffect() {
  if (GetActor()->ShieldValue() > 0) return;
  ShowOnly(breakEffect);
  if (breakEffect) Restart(breakWait_, *GetActor(), 1, {this, [this] { breakEffect->SetActive(false); }});
  hintWait_.Stop();
}

void ShieldComponent::RemoveShieldEffect() {
  if (GetActor()->ShieldValue() <= 0) ShowOnly(nullptr);
}

void ShieldComponent::ShowOnly(Ref<SceneObject> effect) {
  for (const Ref<SceneObject>& look : {shieldEffect, hintEffect, breakEffect}) {
    if (look) look->SetActive(false);
  }
  if (effect) ExtensionMethods::StartAllEffect(effect);
}

void ShieldComponent::SetShieldInfo(Ref<Actor> actor, ShieldType shieldType, float time, Ref<SceneObject> shield,
                                    bool bNeedPlayBreak) {
  type = shieldType;
  ai = actor;
  shieldIns = shield;
  bPlayBreakEffect = bNeedPlayBreak;
  hintTime = actor->shieldHintTime;
  if (type == ShieldType::Value && actor.As<PlayerActor>() && actor->HpBar)
    actor->HpBar->UpdateShield(actor->ShieldValue());
  if (time >= hintTime) Restart(hintWait_, *actor, time - hintTime, On<&ShieldComponent::SwapForHint>(this));
}

void ShieldComponent::SwapForHint() {
  if (!ai || !Owner().ActiveSelf()) return;  // it was spent before its time
  const Ref<SceneObject> hint =
      type == ShieldType::Value ? Effects().valueShieldHintEffect : Effects().invincibleShieldHintEffect;
  hintIns = Centred(EffectSystem::Instance().PlayFromPrefab(hint, ai->GetTransform(), hintTime), ai->GetTransform());
  if (shieldIns) ObjectPool::Instance().RecycleObj(std::exchange(shieldIns, nullptr));
}

void ActorShield::OnWake() {
  Effect = CopyAround(Effects().valueShieldEffect, GetTransform())->GetComponent<ShieldComponent>();
}

Ref<Actor> ActorShield::GetActor() const { return GetComponent<Actor>(); }

float ActorShield::Value() const {
  float sum = 0;
  for (const ShieldUnit& unit : units_) sum += unit.Value;
  return sum;
}

int ActorShield::Count() const { return static_cast<int>(units_.size()); }

float ActorShield::Duration() const {
  float longest = 0;
  for (const ShieldUnit& unit : units_) {
    if (unit.bPermanent) return 0;
    longest = std::max(longest, unit.Duration);
  }
  return longest;
}

int ActorShield::AddShield(float value, float time) {
  units_.push_back({++lastId_, value, time, time <= 0});
  GetActor()->UpdateShield(Value());
  if (EffectEnable && Effect) Effect->PlayShieldEffect(time);
  return lastId_;
}

void ActorShield::RemoveShield(int id, bool bBreak) {
  if (std::erase_if(units_, [id](const ShieldUnit& unit) { return unit.ID == id; }) > 0) AfterLoss(bBreak);
}

void ActorShield::Deduct(float value) {
  for (ShieldUnit& unit : units_) {
    unit.Value -= value;
    if (unit.Value >= 0) break;
    value = -unit.Value;
  }
  const bool spentAny = std::erase_if(units_, [](const ShieldUnit& unit) { return unit.Value <= 0; }) > 0;
  GetActor()->UpdateShield(Value());
  // Otherwise a shield that was spent to the last point would be shown for good.
  if (spentAny && EffectEnable && Effect) Effect->BreakShieldEffect();
}

void ActorShield::Clear() {
  units_.clear();
  AfterLoss(true);
}

void ActorShield::AfterLoss(bool bBreak) {
  GetActor()->UpdateShield(Value());
  if (!units_.empty()) return;
  if (EffectEnable && Effect) bBreak ? Effect->BreakShieldEffect() : Effect->RemoveShieldEffect();
  EventManager::QueueEvent(ActorShieldRemoveEvent(GetActor(), ShieldType::Value));
}

void ActorShield::OnFrame() {
  for (ShieldUnit& unit : units_) {
    if (!unit.bPermanent) unit.Duration -= Time::Delta();
  }
  const auto isOver = [](const ShieldUnit& unit) { return !unit.bPermanent && unit.Duration <= 0; };
  if (std::erase_if(units_, isOver) > 0) AfterLoss(false);
}

Ref<Actor> ActorInvincibleShield::GetActor() const { return GetComponentInParent<Actor>(Inactive::Include); }

void ActorInvincibleShield::AddInvincible(float time) {
  if (!InvincibleEffect) {
    InvincibleEffect = CopyAround(Effects().invincibleEffect, GetTransform());
    InvincibleHintEffect = CopyAround(Effects().invincibleShieldHintEffect, GetTransform());
  }
  InvincibleEffect->SetActive(true);
  HideHint();
  hintWait_.Stop();
  if (time > HintTime) Restart(hintWait_, *GetActor(), time - HintTime, On<&ActorInvincibleShield::ShowHint>(this));
  if (time > 0) Restart(closeWait_, *GetActor(), time, On<&ActorInvincibleShield::Close>(this));
}

void ActorInvincibleShield::ShowHint() {
  ExtensionMethods::StartAllEffect(InvincibleHintEffect);
  InvincibleEffect->SetActive(false);
  EventManager::QueueEvent(ActorShieldRemoveEvent(GetActor(), ShieldType::Invincible));
}

void ActorInvincibleShield::HideHint() {
  ExtensionMethods::StopAllEffect(InvincibleHintEffect);
  InvincibleHintEffect->SetActive(false);
}

void ActorInvincibleShield::Close() {
  InvincibleEffect->SetActive(false);
  HideHint();
}

DESCRIBE(ActorShieldRemoveEvent) {
  using T = ActorShieldRemoveEvent;
  type.Inherits<GameEvent>().Fields<&T::Actor, &T::bPlayer, &T::ShieldType>().Constructor<Ref<::Actor>, ::ShieldType>();
}

DESCRIBE(ShieldUnit) {
  type.Fields<&ShieldUnit::ID, &ShieldUnit::Value, &ShieldUnit::Duration, &ShieldUnit::bPermanent>();
}

DESCRIBE(ShieldComponent) {
  using T = ShieldComponent;
  type.Inherits<Component>()
      .Fields<&T::shieldEffect, &T::hintEffect, &T::breakEffect, &T::hintTime, &T::bPlayBreakEffect, &T::type>()
      .State<&T::bPlay, &T::ai, &T::shieldIns, &T::hintIns>()
      .Property<&T::GetActor>("Actor")
      .Methods<&T::PlayShieldEffect, &T::HintEffect, &T::BreakShieldEffect, &T::RemoveShieldEffect,
               &T::SetShieldInfo>();
}

DESCRIBE(ActorShield) {
  using T = ActorShield;
  type.Inherits<Component>()
      .Fields<&T::EffectEnable>()
      .State<&T::Effect>()
      .Property<&T::GetActor>("Actor")
      .Properties<&T::ShieldList, &T::Value, &T::Count, &T::Duration>()
      .Methods<&T::AddShield, &T::RemoveShield, &T::Remove, &T::Deduct, &T::Clear>();
}

DESCRIBE(ActorInvincibleShield) {
  using T = ActorInvincibleShield;
  type.Inherits<Component>()
      .Fields<&T::HintTime>()
      .State<&T::InvincibleEffect, &T::InvincibleHintEffect>()
      .Property<&T::GetActor>("Actor")
      .Methods<&T::AddInvincible>();
}

DESCRIBE(ShieldCollider) { type.Inherits<Component>().Implements<IHit>(); }
