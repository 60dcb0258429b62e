/*
 * Describes the marks for unseen things, one state type for each kind, and the requests that
 * dismiss them. A state's number is followed directly by that of its Set request, as with 13705
 * and 13706 for new weapons. HintState, numbered 13700, nests all five states so that they can
 * travel together.
 */
#include "net/game/messages/player/HintMessages.h"

#include "engine/base/types/Describe.h"

namespace Internet::Data {

DESCRIBE(ChallengeHintState) {
  type.Inherits<QuilletSerializable>().Message(13701).Fields<&ChallengeHintState::Data, &ChallengeHintState::IsSet>();
}

DESCRIBE(SetChallengeHintState) {
  type.Inherits<QuilletSerializable>().Message(13702).Fields<&SetChallengeHintState::Key>();
}

DESCRIBE(BioChipMainSlotHintState) {
  type.Inherits<QuilletSerializable>().Message(13703).Fields<&BioChipMainSlotHintState::Data>();
}

// Carries no slot index, so unlike the keyed Set requests it cannot single out one entry of the
// state's list.
DESCRIBE(SetBioChipMainSlotHintState) { type.Inherits<QuilletSerializable>().Message(13704); }

DESCRIBE(NewWeaponHintState) {
  type.Inherits<QuilletSerializable>().Message(13705).Fields<&NewWeaponHintState::Data>();
}

DESCRIBE(SetNewWeaponHintState) {
  type.Inherits<QuilletSerializable>().Message(13706).Fields<&SetNewWeaponHintState::Id>();
}

DESCRIBE(UnlockTechHintState) {
  type.Inherits<QuilletSerializable>().Message(13707).Fields<&UnlockTechHintState::Data, &UnlockTechHintState::Tips>();
}

DESCRIBE(SetTechHintState) { type.Inherits<QuilletSerializable>().Message(13708).Fields<&SetTechHintState::Key>(); }

// Needs no key: Tips is one flag for the whole technology state, separate from the marks in Data
// that SetTechHintState addresses.
DESCRIBE(OffTechHintUnlockTips) { type.Inherits<QuilletSerializable>().Message(13709); }

DESCRIBE(NewBioChipHintState) {
  type.Inherits<QuilletSerializable>().Message(13710).Fields<&NewBioChipHintState::Data>();
}

DESCRIBE(SetNewBioChipHintState) {
  type.Inherits<QuilletSerializable>().Message(13711).Fields<&SetNewBioChipHintState::Id>();
}

DESCRIBE(HintState) {
  type.Inherits<QuilletSerializable>()
      .Message(13700)
      .Fields<&HintState::ChallengeHintState, &HintState::BioChipMainSlotHintState, &HintState::NewWeaponHintState,
              &HintState::UnlockTechHintState, &HintState::NewBioChipHintState>();
}

}  // namespace Internet::Data
