#pragma once
// What the player's skills and buffs deal, and damage to all that stands in a circle or on a line.
#include "battle/core/HitContract.h"
#include "engine/base/math/Vector.h"

class Actor;

namespace GameHelper {

// `factor` times the player's attack with its bonuses; without a player the attack is 0.
float GetSkillDamage(float factor);
// With the flat bonus of that kind of skill.
float GetSkillDamage(float factor, SkillType type);
// With the weapons' extra damage.
float GetInsideBaseDamage(float factor);
// What is left after `refindex` reflections.
float GetReflexDampingDamage(float damage, int refindex);

// Hurts and flashes the destructible objects, the player and the active enemies, as far as `targets` names Collider,
// Player and Enemy. An actor is within range when its capsule touches the circle on the floor.
void RangeDamage(const std::vector<ObjectType>& targets, float damageRange, float damage, engine::Vector3 point,
                 int sid, const DamageTagList& damageTags, AttackType attackType, const std::string& dmgName);
void RangeDamgeActor(float damageRange, float damage, engine::Ref<Actor> actor, engine::Vector3 point, int sid,
                     const DamageTagList& damageTags, AttackType attackType, const std::string& dmgName);
// Every active actor of the scene, on either side.
void RangeDamgeActor(float damageRange, float damage, engine::Vector3 point, int sid, const DamageTagList& damageTags,
                     AttackType attackType, const std::string& dmgName);
void RangeDamageCollider(float damageRange, float damage, engine::Vector3 point, int sid,
                         const DamageTagList& damageTags, AttackType attackType);

// Hurts what lies ahead of the player and has one of the tags `damageTypes`, once for each of its colliders.
void PlayerLineAttck(float distance, float damage, const std::vector<std::string>& damageTypes,
                     const DamageTagList& damageTags, const std::string& dmgName);

}  // namespace GameHelper
