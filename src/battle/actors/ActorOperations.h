#pragma once
// What buffs, traps, tasks and scripts do to an actor. Whoever adds a layer removes it.
#include <string>
#include <vector>

#include "battle/core/BattleEnums.h"
#include "engine/base/types/Value.h"

class AIActor;
class Actor;
enum class MonsterType : int32_t;

namespace ExtensionMethods {

// Fades to that clip of its first clip player, if it has one.
void PlayAnimation(engine::Ref<Actor> actor, const std::string& aniName);
// Whether the player's weapon reaches its rim; false without a player.
bool IsOnPlayerRange(engine::Ref<AIActor> actor);

void AddDmgImmune(engine::Ref<Actor> actor);
void RemoveDmgImmune(engine::Ref<Actor> actor);
void AddAllImmune(engine::Ref<Actor> actor);
void RemoveAllImmune(engine::Ref<Actor> actor);
// With the extra damage that the actor takes.
int DamageUp(engine::Ref<Actor> actor, int damage);

// It neither walks nor is pushed. Ignores an actor that is gone.
void Immobilize(engine::Ref<Actor> actor, bool bOn);
// Its tree is paused, and goes on afterwards where it stood.
void NotAction(engine::Ref<Actor> actor, bool bOn);
void SetBehaviorTreeState(engine::Ref<Actor> actor, bool bState);
void SetNavMeshAgentState(engine::Ref<Actor> actor, bool bState);
// It neither acts nor is touched.
void SetConstraintState(engine::Ref<Actor> actor, bool bConstraint);

// The first layer of a type is announced to the HUD.
void AddActorBuffState(engine::Ref<Actor> actor, ActorBuffType type);
void RemoveActorBuffState(engine::Ref<Actor> actor, ActorBuffType type);
// The lasting state that the HUD knows by that name; Null for what only happens, as a dodge.
ActorBuffType StateNamed(const std::string& stateName);
bool CheckActorBuffState(engine::Ref<Actor> actor, ActorBuffType type);
// Each type once, without Null.
std::vector<ActorBuffType> GetActorBuffTypeList(engine::Ref<Actor> actor);

// The scripts' buffs. The last one ends all of that name.
void AddActorBuff(engine::Ref<Actor> actor, int buffId, const std::string& buffName, float time, bool isSingle,
                  float tick, const engine::Args& param = {});
void RemoveActorOneBuff(engine::Ref<Actor> actor, const std::string& buffName);
void RemoveActorBuff(engine::Ref<Actor> actor, const std::string& buffName);

}  // namespace ExtensionMethods

// With the player's bonus against that kind of monster. To scripts it is a method of GamePropSystem.
float SetDamageFormEnemyType(float damage, MonsterType type);
