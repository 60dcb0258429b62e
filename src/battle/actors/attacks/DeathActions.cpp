#include "battle/actors/attacks/DeathActions.h"

#include "battle/actors/PlayerActor.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleActorMgr.h"
#include "battle/flow/queries/BattleDamage.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/weapons/ShooterSystem.h"
#include "battle/weapons/Summoned.h"
#include "data/config/StaticDataUtils.h"
#include "engine/base/types/Describe.h"
#include "framework/game/effects/EffectConfig.h"
#include "framework/game/effects/EffectSystem.h"

using namespace engine;

void BloomComponent::OnDead() {
  const Ref<Actor> monster = GetComponent<Actor>();
  if (!monster) return;
  const Vector3 center = GetTransform().Position();
  const float damage = monster->BattleProperty.Atk();
  if (const Ref<PlayerActor> player = GameHelper::Player()) {
    GameHelper::RangeDamgeActor(bloomRange, damage, player, center, monster->ID, DamageTags, AttackType::NormalAttack,
                                "子弹伤害");
  }
  GameHelper::RangeDamageCollider(bloomRange, damage, center, monster->ID, DamageTags, AttackType::NormalAttack);

  const Ref<SceneObject> effect = prefab ? prefab : StaticDataUtils::Instance()->EffectConfigData->AIBloomEffect;
  if (!effect) return Log::Error("未配置怪物爆炸特效！");
  EffectSystem::Instance().PlayFromPrefab(effect, nullptr, 5)->GetTransform().SetPosition(center.WithY(0.2f));
}

void DeadBulletComponent::OnDead() {
  const Ref<FireBase> weapon = FirePos ? FirePos->GetComponentInChildren<FireBase>() : nullptr;
  const Ref<Actor> monster = GetComponent<Actor>();
  if (!weapon || !monster) return;
  if (const Ref<ShooterSystem> emitter = weapon.As<ShooterSystem>()) {
    if (const Ref<PlayerActor> player = GameHelper::Player()) emitter->SetTarget(player->Owner());
    emitter->bLoop = false;
  }
  weapon->FireBegin(monster->ID, AttackType::NormalAttack);
}

void CallMinionComponent::OnDead() {
  aiActor = GetComponent<Actor>();
  if (!aiActor) return;
  GameHelper::EnemyCallMinionList(monsterIdList, aiActor->ID, GetCallCenterPos(GetTransform().Position()), callRadius,
                                  hpFactor, atkFactor, height, maxSummonedCount, time, maxSummonedCountAction);
}

Vector3 CallCenterOf(CallCenterType type, Vector3 self) {
  if (type == CallCenterType::MapCenterPos) return GameHelper::GetMapCenterPoint(self.y);
  const Ref<PlayerActor> player = type == CallCenterType::PlayerPos ? GameHelper::Player() : nullptr;
  return player ? player->GetTransform().Position().WithY(self.y) : self;
}

Vector3 CallMinionComponent::GetCallCenterPos(Vector3 aiPos) const { return CallCenterOf(callCenter, aiPos); }

bool CallMinionComponent::RandomCall(Vector3 center, float range, int monsterId) {
  const std::optional<Vector3> point = GameHelper::DrawCallPlace(center, range);
  if (!point) return false;
  const Ref<Actor> minion = BattleUtils::ActorMgr->CallEnemyOne(monsterId, *point, hpFactor, atkFactor, false, true);
  if (minion) CreatOneSummoned(minion->Owner(), *point);
  return static_cast<bool>(minion);
}

void CallMinionComponent::CreatOneSummoned(Ref<SceneObject> ins, Vector3 targetPos) {
  const Ref<Summoned> summon = ins->GetOrAddComponent<Summoned>();
  if (time != 0 && height != 0) return GameHelper::CallEnemy(ins, targetPos.WithY(0.3f));
  if (!aiActor) aiActor = GetComponent<Actor>();
  SummonLimit{aiActor->ID, ins->Name(), maxSummonedCount, maxSummonedCountAction}.Add(summon);
  GameHelper::CallEnemy(ins, ins->GetTransform().Position());
}

void CallSummoedComponent::OnDead() {
  const Ref<Actor> monster = GetComponent<Actor>();
  if (!TargetSummonedPrefab || !monster || callCount != 1) return;
  const Vector3 here = GetTransform().Position();
  GameHelper::CallOneSummoned(TargetSummonedPrefab, here, here, height, Time, monster->ID);
}

DESCRIBE(BloomComponent) {
  using T = BloomComponent;
  type.Inherits<Component>().Implements<IDead>().Fields<&T::DamageTags, &T::bloomRange, &T::prefab>();
}

DESCRIBE(DeadBulletComponent) {
  type.Inherits<Component>().Implements<IDead>().Fields<&DeadBulletComponent::FirePos>();
}

DESCRIBE(CallMinionComponent) {
  using T = CallMinionComponent;
  type.Inherits<Component>()
      .Implements<IDead>()
      .Fields<&T::monsterIdList, &T::callCenter, &T::callRadius, &T::atkFactor, &T::hpFactor, &T::height, &T::time,
              &T::maxSummonedCount, &T::maxSummonedCountAction>()
      .State<&T::aiActor>()
      .Methods<&T::GetCallCenterPos, &T::RandomCall, &T::CreatOneSummoned>();
}

DESCRIBE(CallSummoedComponent) {
  using T = CallSummoedComponent;
  type.Inherits<Component>()
      .Implements<IDead>()
      .Fields<&T::TargetSummonedPrefab, &T::callCount, &T::height, &T::Time>();
}
