/*
 * Maps the armor rows to the columns of the design data. Each description names one key and then
 * the plain columns, with a string wherever the column's name differs from the member's. The same
 * idea can go by different column names in different rows, so a string can't be copied from one
 * description to another unchecked.
 */
#include "data/design/equipment/ArmorRows.h"

#include "engine/base/types/Describe.h"

namespace Vantrel::Data::Model {

// Rank is stored as "Grade" and Part as "PartTips". The main property columns have a small p in
// "MainpropsBasics1", while the sub property ones have a capital in "SubPropsBasics1".
DESCRIBE(ArmorData) {
  type.Inherits<DataModelBase>()
      .Key<&ArmorData::Id>("Id")
      .Column<&ArmorData::Rank>("Grade")
      .Columns<&ArmorData::Quality>()
      .Column<&ArmorData::Part>("PartTips")
      .Columns<&ArmorData::SlotNum>()
      .Column<&ArmorData::LevelReq>("ReqLv")
      .Columns<&ArmorData::Name>()
      .Column<&ArmorData::MainStat>("MainProps1")
      .Column<&ArmorData::MainStatValue>("MainpropsBasics1")
      .Column<&ArmorData::MainStatLevelUpValue>("Mainpropslift1")
      .Column<&ArmorData::SubStat>("SubProps1")
      .Column<&ArmorData::SubStatValue>("SubPropsBasics1")
      .Column<&ArmorData::SuitID>("SuitId")
      .Columns<&ArmorData::SubProps2, &ArmorData::SubPropsBasics2, &ArmorData::SubProps3, &ArmorData::SubPropsBasics3>()
      .Column<&ArmorData::IsInitEquipped>("Equip");
}

// The member Quality is bound to "QualityCap", not to a column called "Quality".
DESCRIBE(ArmorGrade) {
  type.Inherits<DataModelBase>()
      .Key<&ArmorGrade::Grade>("Grade")
      .Columns<&ArmorGrade::SlotNum>()
      .Column<&ArmorGrade::ReqLevel>("ReqLv")
      .Column<&ArmorGrade::Quality>("QualityCap");
}

// The key is the colour word, which matches the string key of ArmorQualityTable. Id is a plain
// column here, so a row can't be fetched by its number.
DESCRIBE(ArmorQuality) {
  type.Inherits<DataModelBase>()
      .Columns<&ArmorQuality::Id>()
      .Key<&ArmorQuality::Quality>("Quality")
      .Column<&ArmorQuality::SubPropNum>("ViceQuantity")
      .Columns<&ArmorQuality::QualityLvCap>();
}

// Holds three groups of name, base value, lift and break. The first break has no digit, so
// MainBreak belongs with MainProps1. The part is stored as "ArmorTips".
DESCRIBE(ArmorMainPropertyData) {
  type.Inherits<DataModelBase>()
      .Key<&ArmorMainPropertyData::Id>("Id")
      .Columns<&ArmorMainPropertyData::Grade, &ArmorMainPropertyData::Quality>()
      .Column<&ArmorMainPropertyData::QualityLevel>("Qualitylv")
      .Column<&ArmorMainPropertyData::EquipPart>("ArmorTips")
      .Columns<&ArmorMainPropertyData::MainProps1>()
      .Column<&ArmorMainPropertyData::MainPropsBasics1>("MainpropsBasics1")
      .Column<&ArmorMainPropertyData::MainPropsLift1>("Mainpropslift1")
      .Columns<&ArmorMainPropertyData::MainBreak, &ArmorMainPropertyData::MainProps2>()
      .Column<&ArmorMainPropertyData::MainPropsBasics2>("MainpropsBasics2")
      .Column<&ArmorMainPropertyData::MainPropsLift2>("Mainpropslift2")
      .Columns<&ArmorMainPropertyData::MainBreak2, &ArmorMainPropertyData::MainProps3>()
      .Column<&ArmorMainPropertyData::MainPropsBasics3>("MainpropsBasics3")
      .Column<&ArmorMainPropertyData::MainPropsLift3>("Mainpropslift3")
      .Columns<&ArmorMainPropertyData::MainBreak3>()
      .Column<&ArmorMainPropertyData::IsEquip>("Equip");
}

// The part is "PartTips" here and the quality level "QualityLV", though both serve the same lookup
// key as "ArmorTips" and "Qualitylv" in the main property row.
DESCRIBE(ArmorSubPropData) {
  type.Inherits<DataModelBase>()
      .Key<&ArmorSubPropData::Id>("ID")
      .Column<&ArmorSubPropData::Part>("PartTips")
      .Columns<&ArmorSubPropData::Grade, &ArmorSubPropData::Quality>()
      .Column<&ArmorSubPropData::QualityLevel>("QualityLV")
      .Column<&ArmorSubPropData::PropText>("Type");
}

// Quality is stored as "ArmorQuality". Expend stays as text, so whoever reads it has to split it.
DESCRIBE(ArmorReformExpendData) {
  type.Inherits<DataModelBase>()
      .Key<&ArmorReformExpendData::Id>("ID")
      .Columns<&ArmorReformExpendData::Grade>()
      .Column<&ArmorReformExpendData::Quality>("ArmorQuality")
      .Column<&ArmorReformExpendData::QualityLevel>("Qualitylv")
      .Columns<&ArmorReformExpendData::Expend>();
}

// Uses the same columns as the reform cost. The two rows are separate types, so a change to one
// description does not reach the other.
DESCRIBE(ArmorTuningExpendData) {
  type.Inherits<DataModelBase>()
      .Key<&ArmorTuningExpendData::Id>("ID")
      .Columns<&ArmorTuningExpendData::Grade>()
      .Column<&ArmorTuningExpendData::Quality>("ArmorQuality")
      .Column<&ArmorTuningExpendData::QualityLevel>("Qualitylv")
      .Columns<&ArmorTuningExpendData::Expend>();
}

// Has no quality level or part, so the yield is listed by grade and quality alone.
DESCRIBE(ArmorDecomposeData) {
  type.Inherits<DataModelBase>()
      .Key<&ArmorDecomposeData::Id>("Id")
      .Columns<&ArmorDecomposeData::Grade, &ArmorDecomposeData::Quality>()
      .Column<&ArmorDecomposeData::DecomposeItemText>("DecomposeItem");
}

}  // namespace Vantrel::Data::Model
