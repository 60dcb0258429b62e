/*
 * Binds the fields of the player property rows to the columns of the design tables, one
 * description per row type. Key marks the field by which the row's table is looked up, and Column
 * gives the heading where it differs from the field's name. Fields passed to Columns have no
 * heading of their own here, so renaming one of them also touches its tie to the data.
 */
#include "data/design/properties/PropertyRows.h"

#include "engine/base/types/Describe.h"

namespace Vantrel::Data::Model {

// The key is the number of a PropNameType, so MaxHp is row 1 and pMaxHp row 2. Some headings say
// little about their field: "type" fills IsCaluCE, and "Variable" fills EnglishName.
DESCRIBE(PropTypeData) {
  type.Inherits<DataModelBase>()
      .Key<&PropTypeData::EnumID>("EnumID")
      .Columns<&PropTypeData::Name>()
      .Column<&PropTypeData::LocalizationID>("localizationID")
      .Column<&PropTypeData::IsShowInBoard>("Visible")
      .Column<&PropTypeData::EnglishName>("Variable")
      .Column<&PropTypeData::SortID>("sortID")
      .Column<&PropTypeData::RelationID>("relationID")
      .Column<&PropTypeData::IsCaluCE>("type")
      .Column<&PropTypeData::CEFactor>("aggressivity")
      .Columns<&PropTypeData::Upperlimit>();
}

// A lookup takes the player's level. The percent signs belong to the headings and are absent from
// the field names.
DESCRIBE(InitPropData) {
  type.Inherits<DataModelBase>()
      .Key<&InitPropData::Level>("Level")
      .Columns<&InitPropData::Exp, &InitPropData::MaxHp>()
      .Column<&InitPropData::Attack>("Atk")
      .Column<&InitPropData::BulletDamageDown>("BulletDef")
      .Column<&InitPropData::ColliderDamageDown>("ImpactDef")
      .Column<&InitPropData::CritRate>("Crit%")
      .Column<&InitPropData::CritDamage>("CritDmg%")
      .Column<&InitPropData::MoveSpeed>("Speed")
      .Column<&InitPropData::MissRate>("Dodge%")
      .Columns<&InitPropData::AccumulativeStamina, &InitPropData::StaminaAmount, &InitPropData::DecompositionLimits>();
}

// The key is ID, while GetRoleTechnologyConfig searches by GiftID, so the two numbers must not be
// swapped.
DESCRIBE(RoleTechnologyData) {
  type.Inherits<DataModelBase>()
      .Key<&RoleTechnologyData::ID>("ID")
      .Column<&RoleTechnologyData::ChapterID>("Chapter ID")
      .Columns<&RoleTechnologyData::GiftID, &RoleTechnologyData::GiftName, &RoleTechnologyData::GiftQuality,
               &RoleTechnologyData::MainProps, &RoleTechnologyData::MainpropsBasics, &RoleTechnologyData::Mainpropslift,
               &RoleTechnologyData::GiftLV, &RoleTechnologyData::LV, &RoleTechnologyData::Expend>();
}

// Keyed by its own ID; a technology and level pair cannot be passed to a lookup by key.
DESCRIBE(RoleTechnologyCosumeData) {
  type.Inherits<DataModelBase>()
      .Key<&RoleTechnologyCosumeData::ID>("ID")
      .Columns<&RoleTechnologyCosumeData::GiftID, &RoleTechnologyCosumeData::GiftLV, &RoleTechnologyCosumeData::Expend,
               &RoleTechnologyCosumeData::limitLV>();
}

// The key is ChargingLV although the row also has an Id, so a lookup takes a charging level.
DESCRIBE(RoleChargingData) {
  type.Inherits<DataModelBase>()
      .Column<&RoleChargingData::Id>("ID")
      .Columns<&RoleChargingData::Stage>()
      .Column<&RoleChargingData::PlayerLv>("LV")
      .Key<&RoleChargingData::ChargingLV>("ChargingLV")
      .Columns<&RoleChargingData::Expend, &RoleChargingData::ExpConsume, &RoleChargingData::ChargingBreach,
               &RoleChargingData::MainProps1, &RoleChargingData::Mainpropslift1, &RoleChargingData::MainProps2,
               &RoleChargingData::Mainpropslift2, &RoleChargingData::MainProps3, &RoleChargingData::Mainpropslift3,
               &RoleChargingData::NEWProps>();
}

}  // namespace Vantrel::Data::Model
