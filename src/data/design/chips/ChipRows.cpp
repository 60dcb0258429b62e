/*
 * Binds the members of five row structs to the columns of their design tables. A member given to
 * Key or Column comes with the column's text, while those given to Columns come without one and go
 * by their own spelling, so renaming such a member means giving it a text. Two tables are read
 * through two structs each, Biochips as ChipData and MasteryData, Biochips_vacancy as ChipSlotData
 * and ChipFusionData, so a change to their columns concerns both.
 */
#include "data/design/chips/ChipRows.h"

#include "engine/base/types/Describe.h"

namespace Vantrel::Data::Model {

DESCRIBE(ChipData) {
  type.Inherits<DataModelBase>()
      .Key<&ChipData::Id>("id")
      .Column<&ChipData::Name>("name")
      .Column<&ChipData::Icon>("icon")
      .Columns<&ChipData::Quality>()
      .Column<&ChipData::Type>("type")
      .Columns<&ChipData::StarLV, &ChipData::MainProps>()
      .Column<&ChipData::Description>("description")
      .Column<&ChipData::EffectDivision>("BiochipsDescription")
      .Columns<&ChipData::BiochipsLVCeiling>();
}

// The key is the row's own ID, not the chip's: BiochipsID repeats for each star of a chip, and
// ChipStarTable finds a row by it together with BiochipsStar.
DESCRIBE(ChipStarData) {
  type.Inherits<DataModelBase>()
      .Key<&ChipStarData::Id>("ID")
      .Columns<&ChipStarData::LV, &ChipStarData::BiochipsQuality, &ChipStarData::BiochipsStar,
               &ChipStarData::BiochipsID, &ChipStarData::Name, &ChipStarData::MainProps1, &ChipStarData::Mainpropslift1,
               &ChipStarData::MainProps2, &ChipStarData::Mainpropslift2, &ChipStarData::MainProps3,
               &ChipStarData::Mainpropslift3>()
      .Column<&ChipStarData::Description>("description")
      .Columns<&ChipStarData::MiniDescription, &ChipStarData::EffectParam, &ChipStarData::ChipEffectID,
               &ChipStarData::Expend>();
}

DESCRIBE(ChipSlotData) {
  type.Inherits<DataModelBase>()
      .Key<&ChipSlotData::Id>("id")
      .Columns<&ChipSlotData::BioChipSlotType, &ChipSlotData::Vacancy, &ChipSlotData::UnlockItemm,
               &ChipSlotData::AccountLV>();
}

// UnlockItem needs its column spelled out, since the data has UnlockItemm, which ChipSlotData
// keeps as its member's name.
DESCRIBE(ChipFusionData) {
  type.Inherits<DataModelBase>()
      .Key<&ChipFusionData::ID>("id")
      .Columns<&ChipFusionData::BioChipSlotType, &ChipFusionData::Vacancy>()
      .Column<&ChipFusionData::UnlockItem>("UnlockItemm")
      .Columns<&ChipFusionData::AccountLV>();
}

// Quality reads the numeric class column, whereas the text Quality of ChipData reads another
// column of the same table.
DESCRIBE(MasteryData) {
  type.Inherits<DataModelBase>()
      .Key<&MasteryData::Id>("id")
      .Column<&MasteryData::Name>("name")
      .Column<&MasteryData::Type>("type")
      .Column<&MasteryData::Quality>("class")
      .Column<&MasteryData::Level>("level")
      .Column<&MasteryData::IconName>("icon")
      .Column<&MasteryData::Description1>("description1")
      .Column<&MasteryData::Description2>("description2")
      .Column<&MasteryData::Description3>("description3")
      .Column<&MasteryData::Description4>("description4")
      .Column<&MasteryData::Description5>("description5");
}

}  // namespace Vantrel::Data::Model
