#pragma once
#include "data/design/DesignRow.h"

namespace Vantrel::Data::Model {

// One weapon.
struct WeaponData : DataModelBase {
  int Id = 0;
  int Type = 0;
  int Quality = 0;      // 1 to 6
  int Coefficient = 0;  // of damage, in percent
  std::string Name;     // also its key in ResourceTable
  std::string Desc;
  std::string MainProps1;  // a name of PropTypeTable; empty for none
  float MainPropsBasics1 = 0;
  float MainPropsLift1 = 0;
  std::string MainProps2;
  float MainPropsBasics2 = 0;
  float MainPropsLift2 = 0;
  std::string MainProps3;
  float MainPropsBasics3 = 0;
  float MainPropsLift3 = 0;
  std::string MainProps4;
  float MainPropsBasics4 = 0;
  float MainPropsLift4 = 0;
  std::string MainProps5;
  float MainPropsBasics5 = 0;
  float MainPropsLift5 = 0;
  std::string MainProps6;
  float MainPropsBasics6 = 0;
  float MainPropsLift6 = 0;
  std::string Speciality1;
  float SpecialityBasics1 = 0;
  std::string Speciality2;
  float SpecialityBasics2 = 0;
  std::string Speciality3;
  float SpecialityBasics3 = 0;
  std::string Speciality4;
  float SpecialityBasics4 = 0;
  int InitEquipped = 0;  // 1: equipped from the start
  std::string SkillId;

  DESCRIBED(WeaponData)
};

// What it takes to raise an equipment slot to this level.
struct WeaponUpData : DataModelBase {
  int level = 0;
  int RoleLevel = 0;
  int weaponGoldCost = 0;
  std::string WeaponItemText;  // "item:count"
  int armorGoldCost = 0;
  std::string ArmorItemText;  // "item:count"

  // 0 when the level needs no material. These throw FormatError.
  int weaponMaterialId() const;
  int weaponMaterialCost() const;
  int armorMaterialId() const;
  int armorMaterialCost() const;

  DESCRIBED(WeaponUpData)
};

// One star step of a weapon; the next step has the next id.
struct WeaponStarData : DataModelBase {
  int id = 0;
  int weaponId = 0;
  int star = 0;
  int starLevel = 0;
  std::string name;
  float mainPropsLift1 = 0;
  float mainPropsLift2 = 0;
  float mainPropsLift3 = 0;
  float mainPropsLift4 = 0;
  float mainPropsLift5 = 0;
  std::string skillsText;
  std::string newPropsText;  // "property:value"
  std::string costText;      // "item:count"
  std::string skillUpText;   // "skill:skill reached|..."

  DESCRIBED(WeaponStarData)
};

// The player level that a star step requires.
struct WeaponStarReqLevelData : DataModelBase {
  int Id = 0;
  int ReqRoleLevel = 0;
  int Star = 0;
  int StarLevel = 0;

  DESCRIBED(WeaponStarReqLevelData)
};

// The battle parameters of one level of a skill.
struct WeaponSkillData : DataModelBase {
  std::string ID;  // "index_level"
  std::string Index;
  std::string Type;
  std::string Name;
  std::string Level;
  std::string StarLV;
  std::string ReqStar;
  std::string Param;  // "number|..."; an active skill begins with cooldown and energy
  std::string DamageTargets;
  std::string DamageTags;
  std::string Desc;
  std::string PreDes;
  std::string Icon;
  std::string Title;

  DESCRIBED(WeaponSkillData)
};

// How one level of a skill is shown.
struct SkillData : DataModelBase {
  int id = 0;  // the levels of one skill differ in the last digit
  std::string skillId;
  int type = 0;  // a SkillType
  int level = 0;
  int reqStar = 0;
  std::string name;
  std::string icon;
  std::string skillNameIcon;
  std::string desc1;  // a bar is a line break
  std::string desc2;

  DESCRIBED(SkillData)
};

// Which fragments make a weapon.
struct WeaponFragmentsData : DataModelBase {
  int WeaponId = 0;
  std::string WeaponName;
  int FragmentsConversion = 0;
  int FragmentId = 0;
  int Quantity = 0;

  DESCRIBED(WeaponFragmentsData)
};

}  // namespace Vantrel::Data::Model
