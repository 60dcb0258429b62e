#include "battle/actors/ActorOperations.h"

#include "battle/actors/AIActor.h"
#include "battle/actors/MoveComponent.h"
#include "battle/actors/PlayerActor.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/weapons/Weapon.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/base/types/Describe.h"
#include "engine/behavior/BehaviorTree.h"
#include "engine/navigation/NavAgent.h"
#include "engine/physics/Collider.h"
#include "framework/core/events/battle/ActorEvents.h"
#include "framework/game/motion/ClipOperations.h"
#include "framework/game/motion/NavOperations.h"
#include "game/progress/chapters/ChapterEnums.h"
#include "game/progress/properties/GamePropSystem.h"
#include "scripting/lua/CallLuaSystem.h"

using namespace engine;

namespace ExtensionMethods {
namespace {

constexpr std::pair<ActorBuffType, const char*> StateNames[] = {{ActorBuffType::Immobilize, "定身"},
                                                                {ActorBuffType::SlowDown, "减速"},
                                                                {ActorBuffType::Fragile, "脆弱"},
                                                                {ActorBuffType::Burn, "燃烧"},
                                                                {ActorBuffType::Silence, "缴械"}};

void RunTree(Ref<BehaviorTree> tree, bool running) {
  if (tree) running ? tree->Play() : tree->Pause();
}

}  // namespace

void PlayAnimation(Ref<Actor> actor, const std::string& aniName) {
  if (const Ref<ClipPlayer> player = actor->GetComponentInChildren<ClipPlayer>()) {
    PlayAnimationWithSpeed(player, aniName, 1, ClipPlayer::DefaultFade);
  }
}

bool IsOnPlayerRange(Ref<AIActor> actor) {
  const Ref<PlayerActor> player = GameHelper::Player();
  if (!player) return false;
  const float reach = GameHelper::GetCurrentAttackRange() + actor->Radius();
  return (actor->GetTransform().Position() - player->GetTransform().Position()).SqrMagnitude() <= reach * reach;
}

void AddDmgImmune(Ref<Actor> actor) { ++actor->DmgImmune; }

void RemoveDmgImmune(Ref<Actor> actor) { actor->DmgImmune = std::max(1, actor->DmgImmune) - 1; }

void AddAllImmune(Ref<Actor> actor) {
  Log::Info("[受击免疫]添加1层");
  ++actor->AllImmune;
}

void RemoveAllImmune(Ref<Actor> actor) {
  Log::Info("[受击免疫]移除1层");
  actor->AllImmune = std::max(1, actor->AllImmune) - 1;
}

int DamageUp(Ref<Actor> actor, int damage) {
  return Truncate(actor->DamagUpValue().Value() + damage + actor->DamagUpFactor().Value() * damage * 0.01f);
}

void Immobilize(Ref<Actor> actor, bool bOn) {
  if (!actor) return;
  actor->Mover()->SetCanMainMove(!bOn);
  actor->Mover()->SetCanParalMove(!bOn);
}

void NotAction(Ref<Actor> actor, bool bOn) { SetBehaviorTreeState(actor, !bOn); }

void SetBehaviorTreeState(Ref<Actor> actor, bool bState) {
  RunTree(actor->GetComponentInChildren<BehaviorTree>(), bState);
}

void SetNavMeshAgentState(Ref<Actor> actor, bool bState) {
  const Ref<NavAgent> agent = actor->GetComponentInChildren<NavAgent>();
  if (agent) bState ? StartAgent(agent, agent->Destination()) : StopAgent(agent);
}

void SetConstraintState(Ref<Actor> actor, bool bConstraint) {
  for (const Ref<Collider>& collider : actor->GetComponentsInChildren<Collider>()) collider->SetEnabled(!bConstraint);
  RunTree(actor->GetComponent<BehaviorTree>(), !bConstraint);
}

void AddActorBuffState(Ref<Actor> actor, ActorBuffType type) {
  for (const auto& [named, stateName] : StateNames) {
    if (named == type && !actor->HasBuff(type)) EventManager::QueueEvent(ActorAddStateEvent(actor, stateName));
  }
  actor->BuffList.push_back(type);
}

void RemoveActorBuffState(Ref<Actor> actor, ActorBuffType type) {
  if (actor->HasBuff(type)) actor->BuffList.erase(std::ranges::find(actor->BuffList, type));
}

ActorBuffType StateNamed(const std::string& stateName) {
  for (const auto& [named, name] : StateNames) {
    if (name == stateName) return named;
  }
  return ActorBuffType::Null;
}

bool CheckActorBuffState(Ref<Actor> actor, ActorBuffType type) { return actor->HasBuff(type); }

std::vector<ActorBuffType> GetActorBuffTypeList(Ref<Actor> actor) {
  std::vector<ActorBuffType> types;
  for (const ActorBuffType type : actor->BuffList) {
    if (type != ActorBuffType::Null && std::ranges::count(types, type) == 0) types.push_back(type);
  }
  return types;
}

void AddActorBuff(Ref<Actor> actor, int buffId, const std::string& buffName, float time, bool isSingle, float tick,
                  const Args& param) {
  CallLuaSystem::Instance().CallFunctionWithActorAddBuff("AddActorBuff", actor, buffId, buffName, time, isSingle, tick,
                                                         param);
}

void RemoveActorOneBuff(Ref<Actor> actor, const std::string& buffName) {
  CallLuaSystem::Instance().CallFunctionWithActorRemoveBuff("RemoveActorOneBuff", actor, buffName);
}

void RemoveActorBuff(Ref<Actor> actor, const std::string& buffName) {
  CallLuaSystem::Instance().CallFunctionWithActorRemoveBuff("RemoveActorBuff", actor, buffName);
}

DESCRIBE_NAMESPACE(ExtensionMethods) {
  type.Extensions<&PlayAnimation, &IsOnPlayerRange, &AddDmgImmune, &RemoveDmgImmune, &AddAllImmune, &RemoveAllImmune,
                  &DamageUp, &Immobilize, &NotAction, &SetBehaviorTreeState, &SetNavMeshAgentState, &SetConstraintState,
                  &AddActorBuffState, &RemoveActorBuffState, &CheckActorBuffState, &GetActorBuffTypeList, &AddActorBuff,
                  &RemoveActorOneBuff, &RemoveActorBuff>();
}

}  // namespace ExtensionMethods

namespace {

float BonusAgainst(MonsterType type) {
  if (type == MonsterType::Boss || type == MonsterType::Elite) return GamePropSystem::ValueOf(PropNameType::ForBossAtt);
  return type == MonsterType::Normal ? GamePropSystem::ValueOf(PropNameType::ForOrdinaryAtt) : 0;
}

float AsMethod(GamePropSystem&, float damage, MonsterType type) { return SetDamageFormEnemyType(damage, type); }

}  // namespace

float SetDamageFormEnemyType(float damage, MonsterType type) {
  const Ref<PlayerActor> player = GameHelper::Player();
  if (!player || !player->MainWeapon()) return damage;
  const float bonus = BonusAgainst(type);
  const float rate = player->MainWeapon()->GetSingelBulletDamageRate();
  const float percentUp = GamePropSystem::ValueOf(PropNameType::pDamageUp);
  const float result = damage + bonus * rate * (1 + percentUp * 0.01f);
  if (GamePropSystem::LogFormulas) {
    Log::Info(
        "【装备副属性】对敌人类型伤害公式:[结果]{0} = [武器普通攻击伤害]{1} + [对敌人类型攻击加成固定值]{2} * "
        "[子弹伤害修正系数]{3} * (1 + [百分比增伤%{4} * 0.01])",
        result, damage, bonus, rate, percentUp);
  }
  return result;
}

DESCRIBE_NAMESPACE(ExtensionMethods) { type.Extension<&AsMethod>("SetDamageFormEnemyType"); }
