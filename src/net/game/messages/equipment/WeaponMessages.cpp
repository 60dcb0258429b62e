/*
 * Describes weapons, their skills and the slot that strengthens whichever weapon is worn, plus the
 * requests that spend fragments or points on them.
 */
#include "net/game/messages/equipment/WeaponMessages.h"

#include "engine/base/types/Describe.h"

namespace Internet::Data {

DESCRIBE(Skill) {
  type.Inherits<QuilletSerializable>()
      .Message(12102)
      .Fields<&Skill::Id, &Skill::SkillType, &Skill::SkillLevel, &Skill::Activated>();
}

DESCRIBE(Weapon) {
  type.Inherits<QuilletSerializable>()
      .Message(12100)
      .Fields<&Weapon::Id, &Weapon::Code, &Weapon::WeaponType, &Weapon::StarLevel, &Weapon::Quality, &Weapon::Name,
              &Weapon::MainProps, &Weapon::CharProps, &Weapon::Skills, &Weapon::InnerProps, &Weapon::DebrisTransform,
              &Weapon::DebrisId, &Weapon::DebrisTransformNum, &Weapon::IsEquiped>();
}

DESCRIBE(WeaponRankUp) { type.Inherits<QuilletSerializable>().Message(12101).Fields<&WeaponRankUp::GainId>(); }

DESCRIBE(UsingWeaponFragment) {
  type.Inherits<QuilletSerializable>().Message(12103).Fields<&UsingWeaponFragment::FragmentId>();
}

// The three Potential maps share one key, so a serial number has to be looked up in each to get
// its property, level and next cost. SlotLevel counts from 1 in the main property formula: with
// BaseValue 100 and UpgradeValue 10, level 1 gives 100 and level 5 gives 140.
DESCRIBE(WeaponSlotStat) {
  type.Inherits<QuilletSerializable>()
      .Message(12104)
      .Fields<&WeaponSlotStat::SlotLevel, &WeaponSlotStat::SlotBreakthroughLevel, &WeaponSlotStat::Potential,
              &WeaponSlotStat::PotentialLevel, &WeaponSlotStat::NextRequiredPotentialPoints,
              &WeaponSlotStat::CorePotential, &WeaponSlotStat::CorePotentialLevel,
              &WeaponSlotStat::CurPotentialPoints>();
}

DESCRIBE(PromoteWeaponPotential) {
  type.Inherits<QuilletSerializable>().Message(12105).Fields<&PromoteWeaponPotential::SerialNum>();
}

}  // namespace Internet::Data
