/*
 * Binds the setting rows to their columns and picks the key of each. The key's type has to agree
 * with the one that the row's table declares, which is a text for LocalizationData and an int for
 * the others.
 */
#include "data/design/settings/SettingRows.h"

#include "engine/base/types/Describe.h"

namespace Vantrel::Data::Model {

DESCRIBE(GameConfigData) {
  type.Inherits<DataModelBase>()
      .Key<&GameConfigData::Id>("Id")
      .Columns<&GameConfigData::Scope, &GameConfigData::Name, &GameConfigData::Value>();
}

// TimeTable::GetByType passes a TIME_TYPE's number as this ID, so the IDs have to follow that
// enumeration.
DESCRIBE(TimeConfigData) {
  type.Inherits<DataModelBase>()
      .Key<&TimeConfigData::ID>("ID")
      .Columns<&TimeConfigData::Type, &TimeConfigData::TimeParseType, &TimeConfigData::TimeValue,
               &TimeConfigData::RewardTime, &TimeConfigData::MaintainTime>();
}

DESCRIBE(RandNameData) {
  type.Inherits<DataModelBase>()
      .Key<&RandNameData::Id>("Id")
      .Columns<&RandNameData::PredecessorName, &RandNameData::SuccessorName>();
}

// Looked up by Field; Id is an ordinary column here.
DESCRIBE(LocalizationData) {
  type.Inherits<DataModelBase>()
      .Columns<&LocalizationData::Id>()
      .Key<&LocalizationData::Field>("Field")
      .Columns<&LocalizationData::Description, &LocalizationData::Content, &LocalizationData::MainHeading,
               &LocalizationData::Subtitle>();
}

DESCRIBE(Character) {
  type.Inherits<DataModelBase>()
      .Key<&Character::Id>("char_id")
      .Column<&Character::Name>("char_name")
      .Column<&Character::Atk>("char_atk")
      .Column<&Character::Def>("char_def")
      .Column<&Character::Speed>("char_speed")
      .Column<&Character::Rarity>("char_rarity");
}

}  // namespace Vantrel::Data::Model
