/*
 * Describes an owned bio-chip and the two requests that spend something on chips, with their
 * message numbers and members.
 */
#include "net/game/messages/equipment/BioChipMessages.h"

#include "engine/base/types/Describe.h"

namespace Internet::Data {

DESCRIBE(BioChip) {
  type.Inherits<QuilletSerializable>()
      .Message(12300)
      .Fields<&BioChip::Id, &BioChip::Name, &BioChip::Code, &BioChip::Quality, &BioChip::StarNum, &BioChip::Props,
              &BioChip::OnSlot, &BioChip::OnSlotIdx, &BioChip::DebrisTransform, &BioChip::DebrisId,
              &BioChip::DebrisTransformNum>();
}

DESCRIBE(IncreBioChipStarNum) {
  type.Inherits<QuilletSerializable>().Message(12301).Fields<&IncreBioChipStarNum::Id>();
}

// Takes a 32-bit item id, since fragments are counted items; IncreBioChipStarNum takes the 64-bit
// bag id of one chip.
DESCRIBE(UsingBioChipFragment) {
  type.Inherits<QuilletSerializable>().Message(12302).Fields<&UsingBioChipFragment::FragmentId>();
}

}  // namespace Internet::Data
