#pragma once
// What the skills that are written in code do alike.
#include "battle/weapons/skills/Skills.h"

class Bullet;
class FireBase;
class ShooterSystem;
struct AIActorDeadEvent;

namespace Casting {

inline constexpr float FloorHeight = 0.02f;  // of an effect that lies on the floor

// Of the Weapon on the skill's object.
engine::Ref<FireBase> WeaponSystemOf(const engine::Component& skill);
// A pooled copy at `position` that faces the target along the floor.
engine::Ref<engine::SceneObject> Launch(engine::Ref<engine::SceneObject> prefab, engine::Vector3 position,
                                        const engine::SceneObject& target);
// Starts its flight as the player's, and as one that the player's range does not end.
engine::Ref<Bullet> FlyAsSkillBullet(engine::SceneObject& object, float speed, AttackType attackType);
// Starts a skill's emitter anew for the player. Its bullets pierce, reflect and ricochet as the weapon's do.
void FireLike(const ShooterSystem& weapon, ShooterSystem& emitter, int damage, AttackType attackType);
// For a second, with the pose of the muzzle of the player's first weapon.
void PlayAtMuzzle(engine::Ref<engine::SceneObject> effect);

// The player's skill damage to all of these kinds within the circle.
void HitAround(const ActiveSkill& skill, const std::vector<ObjectType>& kinds, engine::Vector3 centre, float radius,
               float factor);
// To everything that takes direct damage at, above or below an obstacle.
void HitObstacle(ISkillDamage& hitter, const engine::SceneObject& obstacle, float factor);
bool IsDeathOf(const AIActorDeadEvent& event, engine::Ref<engine::SceneObject> monster);

}  // namespace Casting
