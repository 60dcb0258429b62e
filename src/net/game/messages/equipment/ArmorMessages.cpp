/*
 * Describes the armor messages: the pieces themselves, their tuning, the chromes set into them and
 * the slots they are worn in. Requests name a piece by its id, except for charging, which names a
 * slot. The ids fill 12200 to 12213 without a gap but do not follow the order of the definitions,
 * so look through the whole file before giving out a new one.
 */
#include "net/game/messages/equipment/ArmorMessages.h"

#include "engine/base/types/Describe.h"

namespace Internet::Data {

DESCRIBE(ArmorChrome) {
  type.Inherits<QuilletSerializable>()
      .Message(12208)
      .Fields<&ArmorChrome::Id, &ArmorChrome::Quality, &ArmorChrome::PropType, &ArmorChrome::PropVal,
              &ArmorChrome::Num>();
}

// Chromes and SlotNum belong to the piece, while charge and breakthrough levels are kept by slot
// in ArmorSlotStat.
DESCRIBE(Armor) {
  type.Inherits<QuilletSerializable>()
      .Message(12200)
      .Fields<&Armor::Id, &Armor::Code, &Armor::Grade, &Armor::InitialQuality, &Armor::Quality, &Armor::QualityLevel,
              &Armor::RemoldItems, &Armor::Name, &Armor::ReqLv, &Armor::ViceAmount, &Armor::ArmorType,
              &Armor::MainProps, &Armor::SubProps, &Armor::SlotNum, &Armor::Chromes, &Armor::SuitId,
              &Armor::IsEquiped>();
}

DESCRIBE(ArmorTuningProp) {
  type.Inherits<QuilletSerializable>().Message(12201).Fields<&ArmorTuningProp::Id, &ArmorTuningProp::Props>();
}

// Differs from SetArmorTuningProp only in its id, 12202 against 12203. Neither carries properties;
// those are in ArmorTuningProp.
DESCRIBE(GetArmorTuningProp) { type.Inherits<QuilletSerializable>().Message(12202).Fields<&GetArmorTuningProp::Id>(); }

DESCRIBE(SetArmorTuningProp) { type.Inherits<QuilletSerializable>().Message(12203).Fields<&SetArmorTuningProp::Id>(); }

DESCRIBE(ArmorRemold) { type.Inherits<QuilletSerializable>().Message(12204).Fields<&ArmorRemold::Id>(); }

// Takes several pieces at once, unlike the requests above, which name one.
DESCRIBE(DecomposeArmor) { type.Inherits<QuilletSerializable>().Message(12213).Fields<&DecomposeArmor::ArmorIds>(); }

DESCRIBE(ArmorChromes) { type.Inherits<QuilletSerializable>().Message(12209).Fields<&ArmorChromes::Chromes>(); }

DESCRIBE(GetAvailableArmorChrome) {
  type.Inherits<QuilletSerializable>().Message(12210).Fields<&GetAvailableArmorChrome::ArmorId>();
}

// Needs the piece, the position on it and the chrome to put there.
DESCRIBE(OnArmorChrome) {
  type.Inherits<QuilletSerializable>()
      .Message(12211)
      .Fields<&OnArmorChrome::ArmorId, &OnArmorChrome::ArmorChromeSlotIndex, &OnArmorChrome::ArmorChromeId>();
}

// The piece and the position are enough to find the chrome, so its id is not sent.
DESCRIBE(OffArmorChrome) {
  type.Inherits<QuilletSerializable>()
      .Message(12212)
      .Fields<&OffArmorChrome::ArmorId, &OffArmorChrome::ArmorChromeSlotIndex>();
}

DESCRIBE(ArmorSlotStat) {
  type.Inherits<QuilletSerializable>()
      .Message(12205)
      .Fields<&ArmorSlotStat::ArmorSlotType, &ArmorSlotStat::SlotLevel, &ArmorSlotStat::SlotBreakthroughLevel,
              &ArmorSlotStat::MainPropGainRate, &ArmorSlotStat::ChargeLevel, &ArmorSlotStat::ChargeFailedExp,
              &ArmorSlotStat::ChargeFailedExpCap>();
}

// Carries no piece's id, because the charge belongs to the slot.
DESCRIBE(ChargeArmorSlot) {
  type.Inherits<QuilletSerializable>()
      .Message(12207)
      .Fields<&ChargeArmorSlot::ArmorSlot, &ChargeArmorSlot::ArmorChargeType>();
}

// Pairs the outcome with the slot's whole state, so a reader can replace its copy and need not
// work out the new level or failure experience.
DESCRIBE(ArmorSlotCharge) {
  type.Inherits<QuilletSerializable>()
      .Message(12206)
      .Fields<&ArmorSlotCharge::ArmorSlotStat, &ArmorSlotCharge::Result>();
}

}  // namespace Internet::Data
