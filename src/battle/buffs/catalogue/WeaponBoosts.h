#pragma once
// Changes of each weapon that the player has now, for as long as `held` keeps them.
#include "battle/buffs/Boosts.h"
#include "battle/weapons/FireBase.h"
#include "battle/weapons/Weapon.h"

namespace Boosts {

const std::vector<engine::Ref<Weapon>>& Weapons();

// By an operation that the opposite amount takes back: Add(held, &FireBase::AddReflexCount, 2).
template <class T>
void Add(Holdings& held, void (FireBase::*add)(T), T amount) {
  for (const engine::Ref<Weapon>& weapon : Weapons()) {
    (*weapon->Shooter.*add)(amount);
    Undo(held, weapon->Shooter, [add, amount](FireBase& shooter) { (shooter.*add)(-amount); });
  }
}

// These are by a factor on the present value.
void ShotSpeed(Holdings& held, float factor);
void ShotSpeed(Holdings& held, Weapon& weapon, float factor);
void ShotAcceleration(Holdings& held, float factor);
void RayWidth(Holdings& held, float factor);
// The shell grows with its explosion.
void Explosion(Holdings& held, float factor);
void AttackRange(Holdings& held, float factor);
// AttackSpeed that an attack already under way takes up.
void AttackSpeedForNow(Holdings& held, float factor);
// Has an attack that is under way follow the weapon's rhythm as it is now, and again at the end.
void Rhythm(Holdings& held);

// More bullets in a wider, even fan.
void Fan(Holdings& held, int bullets, float degrees);
// Afterwards they pass through nothing.
void Piercing(Holdings& held, int targets);

}  // namespace Boosts
