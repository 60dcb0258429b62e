#include "battle/weapons/skills/ShockWaveSkill.h"

#include "battle/actors/AIActor.h"
#include "battle/actors/PlayerActor.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/queries/BattleDamage.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/flow/queries/Probes.h"
#include "battle/weapons/FireBase.h"
#include "battle/weapons/skills/Casting.h"
#include "data/config/StaticDataUtils.h"
#include "engine/base/types/Describe.h"
#include "framework/core/events/battle/ActorEvents.h"
#include "framework/game/effects/EffectConfig.h"
#include "framework/game/effects/EffectOperations.h"
#include "framework/game/effects/EffectSystem.h"
#include "framework/game/extensions/Tags.h"

using namespace engine;
using GameHelper::Player;

void ShockWaveSkill::OnWake() { shooter = Casting::WeaponSystemOf(*this); }

void ShockWaveSkill::OnSkill(Ref<SceneObject> target) {
  if (!target) return;
  SceneObject& wave = *Casting::Launch(prefab, shooter->GetTransform().Position(), *target);
  Player()->GetTransform().SetForward(wave.GetTransform().Forward());
  ExtensionMethods::StartAllEffect(wave);
  wave.GetTransform().SetLocalScale({width * 0.5f, 1, 1});
  wave.GetComponent<ShockWave>()->Set(speed, damageFactor, distance, distance);
}

void ShockWave::OnWake() {
  held_.Listen<AIActorDeadEvent>([this](const AIActorDeadEvent& event) {
    std::erase_if(triggerAIActors, std::bind_front(Casting::IsDeathOf, event));
  });
}

void ShockWave::Set(float newSpeed, float damageFactor, float newDistance, float newRepelForce) {
  speed = newSpeed;
  dfactor = damageFactor;
  distance = newDistance;
  repelForce = newRepelForce;
  timer = 0;
}

void ShockWave::OnFrame() {
  timer += Time::Delta();
  if (timer > time()) return OnRemove();
  GetTransform().Translate(GetTransform().Forward() * (speed * Time::Delta()), Space::World);
}

void ShockWave::OnTriggerEnter(Collider& other) {
  if (!IsActiveAndEnabled()) return;
  const ObjectType kind = ExtensionMethods::GetTagType(other.Owner());
  if (kind == ObjectType::Enemy) {
    HitMonster(other.Owner());
  } else if (kind == ObjectType::Collider) {
    Casting::HitObstacle(*this, other.Owner(), dfactor);
  } else if (kind == ObjectType::GroundBox) {
    PlayHitEffect();
    Remove();
  }
}

void ShockWave::HitMonster(const SceneObject& touched) {
  const Ref<AIActor> monster = touched.GetComponentInParent<AIActor>();
  if (!monster || std::ranges::count(triggerAIActors, Ref(&monster->Owner()))) return;
  if (BattleUtils::LogHits) Log::Info("敌人碰到冲击波，即将传递伤害！");
  triggerAIActors.emplace_back(monster->Owner());
  SendDamage(monster, dfactor);
  monster->OnHitReAction(GetTransform().Forward(), repelForce);
}

void ShockWave::SendDamage(Ref<IDirectDamage> target, float factor) {
  if (!Player()) return;
  const float damage = GameHelper::GetSkillDamage(factor, SkillType::PowerSkill);
  target->DirectDamage(damage, {}, Player()->ID, AttackType::PowerAttack, DmgName);
}

void ShockWave::PlayHitEffect() const {
  const Vector3 place = GetTransform().Position();
  const auto wall = GameHelper::CheckCollider(place, GetTransform().Forward(), 1, true, 3, 1);
  if (!wall || (wall->Point - place).WithY(0).SqrMagnitude() > 0.5f) return;
  const Ref<SceneObject> effect = StaticDataUtils::Instance()->EffectConfigData->artilleryPowerSkillHitEffect;
  EffectSystem::Instance().PlayFromPrefab(effect, nullptr, 1)->GetTransform().SetPosition(wall->Point);
}

void ShockWave::Remove() {
  triggerAIActors.clear();
  GameHelper::RecycleEffect(Owner());
}

void ShockWave::OnDisable() { ExtensionMethods::ShutAllEffect(Owner()); }

DESCRIBE(ShockWaveSkill) {
  using S = ShockWaveSkill;
  type.Inherits<PowerSkill>()
      .Fields<&S::prefab, &S::distance, &S::width, &S::speed, &S::damageFactor>()
      .State<&S::shooter>();
}

DESCRIBE(ShockWave) {
  using W = ShockWave;
  type.Inherits<Product>()
      .Implements<ISkillDamage>()
      .Fields<&W::speed, &W::dfactor, &W::distance, &W::repelForce, &W::DmgName>()
      .State<&W::timer, &W::triggerAIActors>()
      .Properties<&W::time>()
      .Methods<&W::Set, &W::PlayHitEffect, &W::Remove>();
}
