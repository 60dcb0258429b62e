/*
 * Maps the weapon, slot upgrade, star and skill rows to their columns. Most values are taken as
 * they stand, and lists such as costs stay as text. The slot upgrade row goes further: its
 * material ids and counts are computed from "item:count" texts each time they are asked for.
 * Column names vary from row to row, even for the same idea.
 */
#include "data/design/equipment/WeaponRows.h"

#include "engine/base/text/Parse.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"

namespace Vantrel::Data::Model {

// Each of the six main properties has a name, a base value and a lift. The four specialities have
// no lift, so they carry just one number each.
DESCRIBE(WeaponData) {
  type.Inherits<DataModelBase>()
      .Key<&WeaponData::Id>("WeaponID")
      .Column<&WeaponData::Type>("WeaponType")
      .Columns<&WeaponData::Quality, &WeaponData::Coefficient, &WeaponData::Name>()
      .Column<&WeaponData::Desc>("WeaponDescription")
      .Columns<&WeaponData::MainProps1>()
      .Column<&WeaponData::MainPropsBasics1>("MainpropsBasics1")
      .Column<&WeaponData::MainPropsLift1>("Mainpropslift1")
      .Columns<&WeaponData::MainProps2>()
      .Column<&WeaponData::MainPropsBasics2>("MainpropsBasics2")
      .Column<&WeaponData::MainPropsLift2>("Mainpropslift2")
      .Columns<&WeaponData::MainProps3>()
      .Column<&WeaponData::MainPropsBasics3>("MainpropsBasics3")
      .Column<&WeaponData::MainPropsLift3>("Mainpropslift3")
      .Columns<&WeaponData::MainProps4>()
      .Column<&WeaponData::MainPropsBasics4>("MainpropsBasics4")
      .Column<&WeaponData::MainPropsLift4>("Mainpropslift4")
      .Columns<&WeaponData::MainProps5>()
      .Column<&WeaponData::MainPropsBasics5>("MainpropsBasics5")
      .Column<&WeaponData::MainPropsLift5>("Mainpropslift5")
      .Columns<&WeaponData::MainProps6>()
      .Column<&WeaponData::MainPropsBasics6>("MainpropsBasics6")
      .Column<&WeaponData::MainPropsLift6>("Mainpropslift6")
      .Columns<&WeaponData::Speciality1, &WeaponData::SpecialityBasics1, &WeaponData::Speciality2,
               &WeaponData::SpecialityBasics2, &WeaponData::Speciality3, &WeaponData::SpecialityBasics3,
               &WeaponData::Speciality4, &WeaponData::SpecialityBasics4>()
      .Column<&WeaponData::InitEquipped>("Equip")
      .Column<&WeaponData::SkillId>("SkillID");
}

// Reads one number of an "item:count" text: from "101:5", index 0 gives 101 and index 1 gives 5.
// The index must be 0 or 1, since two parts are all that is checked for.
static int MaterialPart(const std::string& text, size_t index) {
  const std::vector<std::string> parts = engine::Text::Split(text, ":");
  // An empty text, or one without a colon, has fewer than two parts and gives 0 before anything is
  // parsed. Just the part asked for is parsed, so a malformed count does not stop the id from
  // being read.
  return parts.size() < 2 ? 0 : engine::Parse<int>(parts[index]);
}

// These four split the text again on every call and store nothing, so they follow any change to
// the text.
int WeaponUpData::weaponMaterialId() const { return MaterialPart(WeaponItemText, 0); }
int WeaponUpData::weaponMaterialCost() const { return MaterialPart(WeaponItemText, 1); }
int WeaponUpData::armorMaterialId() const { return MaterialPart(ArmorItemText, 0); }
int WeaponUpData::armorMaterialCost() const { return MaterialPart(ArmorItemText, 1); }

// The two item texts are columns, while the four numbers taken from them are properties without a
// column of their own. The key is the slot level, so a row is fetched directly by the level to be
// reached.
DESCRIBE(WeaponUpData) {
  type.Inherits<DataModelBase>()
      .Key<&WeaponUpData::level>("EquipSlotLevel")
      .Column<&WeaponUpData::RoleLevel>("RolesLevel")
      .Column<&WeaponUpData::weaponGoldCost>("WeaponGold")
      .Column<&WeaponUpData::WeaponItemText>("WeaponItem")
      .Column<&WeaponUpData::armorGoldCost>("ArmorGold")
      .Column<&WeaponUpData::ArmorItemText>("ArmorItem")
      .Properties<&WeaponUpData::weaponMaterialId, &WeaponUpData::weaponMaterialCost, &WeaponUpData::armorMaterialId,
                  &WeaponUpData::armorMaterialCost>();
}

// There are lifts for five main properties, though WeaponData has six, so a star step has no lift
// for the sixth. Star and level within the star are separate columns, "StarType" and "StarLV".
DESCRIBE(WeaponStarData) {
  type.Inherits<DataModelBase>()
      .Key<&WeaponStarData::id>("ID")
      .Column<&WeaponStarData::weaponId>("WeaponID")
      .Column<&WeaponStarData::star>("StarType")
      .Column<&WeaponStarData::starLevel>("StarLV")
      .Column<&WeaponStarData::name>("Name")
      .Column<&WeaponStarData::mainPropsLift1>("Mainpropslift1")
      .Column<&WeaponStarData::mainPropsLift2>("Mainpropslift2")
      .Column<&WeaponStarData::mainPropsLift3>("Mainpropslift3")
      .Column<&WeaponStarData::mainPropsLift4>("Mainpropslift4")
      .Column<&WeaponStarData::mainPropsLift5>("Mainpropslift5")
      .Column<&WeaponStarData::skillsText>("SkillLV")
      .Column<&WeaponStarData::newPropsText>("NEWProps")
      .Column<&WeaponStarData::costText>("Expend")
      .Column<&WeaponStarData::skillUpText>("SkillLVShow");
}

// Star and star level are plain columns. The key is a separate id, so they can't be used to fetch
// a row directly.
DESCRIBE(WeaponStarReqLevelData) {
  type.Inherits<DataModelBase>()
      .Key<&WeaponStarReqLevelData::Id>("ID")
      .Column<&WeaponStarReqLevelData::ReqRoleLevel>("LV")
      .Column<&WeaponStarReqLevelData::Star>("StarType")
      .Column<&WeaponStarReqLevelData::StarLevel>("StarLV");
}

// The key is text that joins index and level, so level 3 of index 12 is "12_3". Level and the star
// columns are strings as well and must be parsed before they are compared as numbers.
DESCRIBE(WeaponSkillData) {
  type.Inherits<DataModelBase>()
      .Key<&WeaponSkillData::ID>("ID")
      .Columns<&WeaponSkillData::Index, &WeaponSkillData::Type, &WeaponSkillData::Name, &WeaponSkillData::Level,
               &WeaponSkillData::StarLV, &WeaponSkillData::ReqStar, &WeaponSkillData::Param,
               &WeaponSkillData::DamageTargets, &WeaponSkillData::DamageTags, &WeaponSkillData::Desc,
               &WeaponSkillData::PreDes, &WeaponSkillData::Icon, &WeaponSkillData::Title>();
}

// The two ids are crossed: the key id is stored as "SkillID", and skillId as "ID". reqStar is read
// from "StarLV", whereas WeaponSkillData has separate columns for StarLV and ReqStar.
DESCRIBE(SkillData) {
  type.Inherits<DataModelBase>()
      .Key<&SkillData::id>("SkillID")
      .Column<&SkillData::skillId>("ID")
      .Column<&SkillData::type>("SkillType")
      .Column<&SkillData::level>("SkillLV")
      .Column<&SkillData::reqStar>("StarLV")
      .Column<&SkillData::name>("Name")
      .Column<&SkillData::icon>("SkillIcon")
      .Column<&SkillData::skillNameIcon>("SkillNameIcon")
      .Column<&SkillData::desc1>("description1")
      .Column<&SkillData::desc2>("description2");
}

// The key is the weapon, so going from a fragment to its weapon takes a search. "WeaponFragments"
// holds the fragment's id, and "SynthesisQuantity" the number.
DESCRIBE(WeaponFragmentsData) {
  type.Inherits<DataModelBase>()
      .Key<&WeaponFragmentsData::WeaponId>("WeaponID")
      .Columns<&WeaponFragmentsData::WeaponName>()
      .Column<&WeaponFragmentsData::FragmentsConversion>("fragmentsConversion")
      .Column<&WeaponFragmentsData::FragmentId>("WeaponFragments")
      .Column<&WeaponFragmentsData::Quantity>("SynthesisQuantity");
}

}  // namespace Vantrel::Data::Model
