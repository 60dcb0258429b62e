#pragma once
#include "net/game/messages/player/PlayerMessages.h"

namespace Internet::Data {

struct Skill : QuilletSerializable {
  int32_t Id = 0;  // a row of the skill table
  SKILL_TYPE SkillType{};
  int32_t SkillLevel = 0;
  bool Activated = false;

  DESCRIBED(Skill)
};

// An owned weapon.
struct Weapon : QuilletSerializable {
  int64_t Id = 0;    // its key in the bag
  int32_t Code = 0;  // a row of the weapon table
  WEAPON_TYPE WeaponType{};
  int32_t StarLevel = 0;
  QUALITY Quality{};
  Text Name;                           // also the key of its icon
  ListOf<Shared<PropInfo>> MainProps;  // grow with the weapon slot's level
  ListOf<Shared<PropInfo>> CharProps;  // speciality properties
  MapOf<SKILL_TYPE, Shared<Skill>> Skills;
  ListOf<Shared<PropInfo>> InnerProps;
  bool DebrisTransform = false;  // it was gained as fragments instead
  int32_t DebrisId = 0;          // the fragments' item id
  int32_t DebrisTransformNum = 0;
  bool IsEquiped = false;

  DESCRIBED(Weapon)
};

// Raises a weapon's star level.
struct WeaponRankUp : QuilletSerializable {
  int64_t GainId = 0;  // the weapon's bag id

  DESCRIBED(WeaponRankUp)
};

struct UsingWeaponFragment : QuilletSerializable {
  int32_t FragmentId = 0;

  DESCRIBED(UsingWeaponFragment)
};

struct WeaponSlotStat : QuilletSerializable {
  int32_t SlotLevel = 0;  // a main property is worth BaseValue + UpgradeValue * (SlotLevel - 1)
  int32_t SlotBreakthroughLevel = 0;
  MapOf<POTENTIAL_SERIAL_NUM, Shared<PropInfo>> Potential;
  MapOf<POTENTIAL_SERIAL_NUM, int32_t> PotentialLevel;
  MapOf<POTENTIAL_SERIAL_NUM, int32_t> NextRequiredPotentialPoints;
  ListOf<Shared<PropInfo>> CorePotential;
  int32_t CorePotentialLevel = 0;
  int32_t CurPotentialPoints = 0;

  DESCRIBED(WeaponSlotStat)
};

struct PromoteWeaponPotential : QuilletSerializable {
  POTENTIAL_SERIAL_NUM SerialNum{};

  DESCRIBED(PromoteWeaponPotential)
};

}  // namespace Internet::Data
