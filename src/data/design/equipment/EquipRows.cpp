/*
 * Maps the looks, the resonance bonuses and the older equipment to their columns. Both resonance
 * rows give the same three member names to the numbered value columns, which lets one function
 * turn either of them into bonuses.
 */
#include "data/design/equipment/EquipRows.h"

#include "engine/base/types/Describe.h"

namespace Vantrel::Data::Model {

// The key is the name itself, so weapons and armor share one set of names.
DESCRIBE(ResourceData) {
  type.Inherits<DataModelBase>()
      .Key<&ResourceData::Name>("Name")
      .Column<&ResourceData::IconName>("Icon")
      .Column<&ResourceData::ModelName>("Model")
      .Column<&ResourceData::DesId>("Des")
      .Columns<&ResourceData::Animation>();
}

// The numbered columns get their meaning here: "Value1" is health, "Value2" attack and "Value3"
// damage reduction. Swapping two strings would swap the bonuses without an error.
DESCRIBE(ArmotResonanceData) {
  type.Inherits<DataModelBase>()
      .Key<&ArmotResonanceData::ID>("ID")
      .Columns<&ArmotResonanceData::PartsNum>()
      .Column<&ArmotResonanceData::ArmorStep>("Armorstep")
      .Columns<&ArmotResonanceData::Quality>()
      .Column<&ArmotResonanceData::ValueHP>("Value1")
      .Column<&ArmotResonanceData::ValueAttack>("Value2")
      .Column<&ArmotResonanceData::ValueReduceDamage>("Value3");
}

// Found by PartsLv rather than by grade and quality, with the three values in the same order.
DESCRIBE(EquipResonanceData) {
  type.Inherits<DataModelBase>()
      .Key<&EquipResonanceData::ID>("ID")
      .Columns<&EquipResonanceData::PartsNum, &EquipResonanceData::PartsLv>()
      .Column<&EquipResonanceData::ValueHP>("Value1")
      .Column<&EquipResonanceData::ValueAttack>("Value2")
      .Column<&EquipResonanceData::ValueReduceDamage>("Value3");
}

// Close to ArmorData but not equal: the columns here are "Slot" and "Suit", not "SlotNum" and
// "SuitId".
DESCRIBE(EquipData) {
  type.Inherits<DataModelBase>()
      .Key<&EquipData::Id>("Id")
      .Column<&EquipData::Rank>("Grade")
      .Columns<&EquipData::Quality>()
      .Column<&EquipData::Part>("PartTips")
      .Column<&EquipData::SlotCount>("Slot")
      .Column<&EquipData::LevelReq>("ReqLv")
      .Columns<&EquipData::Name>()
      .Column<&EquipData::MainStat>("MainProps1")
      .Column<&EquipData::MainStatValue>("MainpropsBasics1")
      .Column<&EquipData::SubStat>("SubProps1")
      .Column<&EquipData::SubStatValue>("SubPropsBasics1")
      .Column<&EquipData::SuitID>("Suit")
      .Column<&EquipData::IsInitEquipped>("Equip");
}

}  // namespace Vantrel::Data::Model
