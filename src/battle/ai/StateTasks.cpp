#include "battle/ai/StateTasks.h"

#include "battle/actors/ActorOperations.h"
#include "battle/actors/Shields.h"
#include "battle/objects/DestructibleObj.h"
#include "data/config/StaticDataUtils.h"
#include "engine/base/types/Describe.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Scenes.h"
#include "engine/tween/Tweens.h"
#include "framework/core/events/battle/ActorEvents.h"
#include "framework/game/effects/EffectConfig.h"
#include "framework/game/effects/EffectSystem.h"
#include "framework/game/extensions/Tags.h"

using namespace engine;

namespace {

constexpr float BreakEffectSeconds = 2;

const EffectConfig& Effects() { return *StaticDataUtils::Instance()->EffectConfigData; }

// Answers a hit that leaves no number.
void Quiver(Transform& shield, Vector3 size) {
  const auto swell = [&shield, size](float share) { shield.SetLocalScale(size * share); };
  Tweens::Between(1.15f, 1.0f, 0.2f, swell, shield);
}

// Past invincibility, and without a dying action.
void Kill(AIActor& monster) { monster.SetHp(0, true); }

}  // namespace

void AIIntoDefenseState::Begin() {
  shieldLeft_ = sinceHealing_ = 0;
  if (!Monster()) return Fail();
  shieldLeft_ = Monster()->Property.MaxHP * *HpShieldAddFactor;
  Monster()->Shield()->EffectEnable = false;
  shieldId_ = Monster()->Shield()->AddShield(shieldLeft_, 0);
  looks_.clear();
  for (const Ref<SceneObject>& effect : {Effects().aiHpShieldEffect, Effects().aiLoopCureEffect}) {
    const Ref<SceneObject> look = Show(effect, *Time);
    looks_.emplace_back(look, look->GetTransform().LocalScale());
  }
  ThisRun.Listen(On<&AIIntoDefenseState::OnShieldChanged>(this));
}

TaskStatus AIIntoDefenseState::Step() {
  sinceHealing_ += engine::Time::Delta();
  if (sinceHealing_ > 1 && shieldLeft_ > 0) {
    AIActor& monster = *Monster();
    monster.SetHp(monster.BattleProperty.HP + monster.Property.MaxHP * *PerSecondHpAddFactor);
    sinceHealing_ = 0;
  }
  return RunFor(*Time);
}

void AIIntoDefenseState::End() {
  if (shieldLeft_ > 0 && Monster()) Monster()->Shield()->RemoveShield(shieldId_, true);
}

// Only losses count: the news of this very shield comes after the listening has begun.
void AIIntoDefenseState::OnShieldChanged(const HpShieldChangeEvent& event) {
  const float loss = event.lastHpShield - event.curHpShield;
  if (event.Actor != OwnActor() || loss <= 0 || shieldLeft_ <= 0) return;
  shieldLeft_ -= loss;
  const bool isBroken = shieldLeft_ <= 0;
  for (const auto& [look, size] : looks_) {
    // One that ended while the tree was paused may be another's by now.
    if (!look || !look->GetTransform().IsChildOf(GetTransform())) continue;
    isBroken ? EffectSystem::Instance().RecycleInstance(look) : Quiver(look->GetTransform(), size);
  }
  if (isBroken) Show(Effects().aiHpShieldBreakEffect, BreakEffectSeconds);
}

Ref<SceneObject> AIIntoDefenseState::Show(Ref<SceneObject> effect, float seconds) const {
  const Ref<SceneObject> shown = EffectSystem::Instance().PlayFromPrefab(effect, GetTransform(), seconds);
  shown->GetTransform().SetPosition(Position().WithY(ShieldHeight));
  return shown;
}

TaskStatus AIAttackStartAction::Step() { return Monster() ? RunUntil(Monster()->AttackStart()) : TaskStatus::Failure; }

void AIAttackEndAction::Begin() { Monster() ? Monster()->AttackEnd() : Fail(); }

void ChangeAiState::Begin() {
  if (Monster()) Monster()->InitAIState = State;
}

void SetAIDead::Begin() {
  if (Monster()) Kill(*Monster());
}

TaskStatus SetAIDead::Step() { return Monster() ? TaskStatus::Running : TaskStatus::Failure; }

void BloomSlef::Begin() { Monster() ? Kill(*Monster()) : Fail(); }

void ImmediatelyDie::Begin() {
  for (const Ref<SceneObject>& target : std::vector(*Targets)) {
    if (!target) continue;
    if (const Ref<AIActor> monster = target->GetComponentInChildren<AIActor>()) Kill(*monster);
    if (const Ref<DestructibleObj> obstacle = target->GetComponentInChildren<DestructibleObj>()) obstacle->SetHp(0);
  }
}

void Invincible::Begin() {
  if (!OwnActor()) return;
  *IsOn ? ExtensionMethods::AddAllImmune(OwnActor()) : ExtensionMethods::RemoveAllImmune(OwnActor());
}

void FrontInvincible::Begin() {
  if (Monster()) Monster()->isFrontAttackInvalid = *IsOn;
}

void SetAIDamageDown::Begin() { Monster() ? Monster()->SetDamageDownPercent(*percent * 0.01f) : Fail(); }

void SetPierce::Begin() {
  const Ref<Collider> own = GetComponent<Collider>();
  if (!own) return;
  for (const Ref<SceneObject>& obstacle : Scenes::FindAllWithTag(ExtensionMethods::GetTagType(ObjectType::Collider))) {
    if (const Ref<Collider> other = obstacle->GetComponent<Collider>()) Physics::IgnoreCollision(*own, *other, IsOn);
  }
}

DESCRIBE(AIIntoDefenseState) {
  using T = AIIntoDefenseState;
  type.Inherits<ActorTask>().Fields<&T::Time, &T::HpShieldAddFactor, &T::PerSecondHpAddFactor>();
}
DESCRIBE(AIAttackStartAction) { type.Inherits<ActorTask>(); }
DESCRIBE(AIAttackEndAction) { type.Inherits<ActorTask>(); }
DESCRIBE(ChangeAiState) { type.Inherits<ActorTask>().Fields<&ChangeAiState::State>(); }
DESCRIBE(SetAIDead) { type.Inherits<ActorTask>(); }
DESCRIBE(BloomSlef) { type.Inherits<ActorTask>(); }
DESCRIBE(ImmediatelyDie) { type.Inherits<ActorTask>().Field<&ImmediatelyDie::Targets>("目标集合"); }
DESCRIBE(Invincible) { type.Inherits<ActorTask>().Field<&Invincible::IsOn>("无敌"); }
DESCRIBE(FrontInvincible) { type.Inherits<ActorTask>().Field<&FrontInvincible::IsOn>("举盾"); }
DESCRIBE(SetAIDamageDown) { type.Inherits<ActorTask>().Fields<&SetAIDamageDown::percent>(); }
DESCRIBE(SetPierce) { type.Inherits<ActorTask>().Field<&SetPierce::IsOn>("设置穿透状态"); }
DESCRIBE(HitRecover) { type.Inherits<ActorTask>().Fields<&HitRecover::bOnHit>(); }
