#include "battle/buffs/catalogue/WeaponBoosts.h"

#include "battle/actors/PlayerActor.h"
#include "battle/flow/queries/BattleQueries.h"
#include "framework/core/events/battle/WeaponEvents.h"

using namespace engine;

namespace {

void AddShare(Holdings& held, float (FireBase::*byFactor)(float), void (FireBase::*byValue)(float), float factor) {
  for (const Ref<Weapon>& weapon : Boosts::Weapons()) {
    const float gain = (*weapon->Shooter.*byFactor)(factor);
    Boosts::Undo(held, weapon->Shooter, [byValue, gain](FireBase& shooter) { (shooter.*byValue)(-gain); });
  }
}

}  // namespace

const std::vector<Ref<Weapon>>& Boosts::Weapons() { return GameHelper::Player()->CurWeapons; }

void Boosts::ShotSpeed(Holdings& held, float factor) {
  for (const Ref<Weapon>& weapon : Weapons()) ShotSpeed(held, *weapon, factor);
}

void Boosts::ShotSpeed(Holdings& held, Weapon& weapon, float factor) {
  const int id = weapon.Shooter->AddInitSpeedFactor(factor);
  Undo(held, weapon.Shooter, [id](FireBase& shooter) { shooter.RemoveSpeedValue(id); });
}

void Boosts::ShotAcceleration(Holdings& held, float factor) {
  AddShare(held, &FireBase::AddAcceleration, &FireBase::AddAccelerationValue, factor);
}

void Boosts::RayWidth(Holdings& held, float factor) {
  AddShare(held, &FireBase::AddRayWidthFactor, &FireBase::AddRayWidthValue, factor);
}

void Boosts::Explosion(Holdings& held, float factor) {
  AddShare(held, &FireBase::AddExplosionRangeFactor, &FireBase::AddExplosionRangeValue, factor);
  AddShare(held, &FireBase::AddBulletSizeFactor, &FireBase::AddBulletSizeValue, factor);
}

void Boosts::AttackRange(Holdings& held, float factor) {
  for (const Ref<Weapon>& weapon : Weapons()) {
    const float gain = weapon->Property.attackRange() * factor;
    weapon->Property.SetAttackRange(weapon->Property.attackRange() + gain);
    Undo(held, weapon,
         [gain](Weapon& longer) { longer.Property.SetAttackRange(longer.Property.attackRange() - gain); });
  }
}

void Boosts::AttackSpeedForNow(Holdings& held, float factor) {
  AttackSpeed(held, factor);
  Rhythm(held);
}

void Boosts::Rhythm(Holdings& held) {
  const auto tell = [](PlayerActor&) { EventManager::QueueEvent(UpdateAttackPropEvent()); };
  tell(*GameHelper::Player());
  Undo(held, GameHelper::Player(), tell);
}

void Boosts::Fan(Holdings& held, int bullets, float degrees) {
  Add(held, &FireBase::AddBulletCount, bullets);
  for (const Ref<Weapon>& weapon : Weapons()) {
    weapon->Shooter->AddRangeAngle(degrees, true);
    Undo(held, weapon->Shooter, [degrees](FireBase& shooter) { shooter.AddRangeAngle(-degrees, true); });
  }
}

void Boosts::Piercing(Holdings& held, int targets) {
  for (const Ref<Weapon>& weapon : Weapons()) {
    weapon->Shooter->SetThroughCount(targets);
    Undo(held, weapon->Shooter, [](FireBase& shooter) { shooter.SetThroughCount(0); });
  }
}
