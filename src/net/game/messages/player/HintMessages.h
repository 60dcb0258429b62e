#pragma once
// The marks on what the player has not looked at yet. Each Set request dismisses marks of one kind and is answered with
// that kind's whole state.
#include "net/game/messages/Fields.h"

namespace Internet::Data {

struct ChallengeHintState : QuilletSerializable {
  MapOf<int32_t, bool> Data;  // by challenge id; true while new
  MapOf<int32_t, bool> IsSet;

  DESCRIBED(ChallengeHintState)
};

struct SetChallengeHintState : QuilletSerializable {
  int32_t Key = 0;

  DESCRIBED(SetChallengeHintState)
};

struct BioChipMainSlotHintState : QuilletSerializable {
  ListOf<bool> Data;  // by slot index

  DESCRIBED(BioChipMainSlotHintState)
};

struct SetBioChipMainSlotHintState : QuilletSerializable {
  DESCRIBED(SetBioChipMainSlotHintState)
};

struct NewWeaponHintState : QuilletSerializable {
  MapOf<int64_t, bool> Data;  // by bag id

  DESCRIBED(NewWeaponHintState)
};

struct SetNewWeaponHintState : QuilletSerializable {
  int64_t Id = 0;

  DESCRIBED(SetNewWeaponHintState)
};

struct UnlockTechHintState : QuilletSerializable {
  MapOf<int32_t, bool> Data;  // by technology id
  bool Tips = false;          // the unlock tip is still to be shown

  DESCRIBED(UnlockTechHintState)
};

struct SetTechHintState : QuilletSerializable {
  int32_t Key = 0;

  DESCRIBED(SetTechHintState)
};

struct OffTechHintUnlockTips : QuilletSerializable {
  DESCRIBED(OffTechHintUnlockTips)
};

struct NewBioChipHintState : QuilletSerializable {
  MapOf<int64_t, bool> Data;  // by bag id

  DESCRIBED(NewBioChipHintState)
};

struct SetNewBioChipHintState : QuilletSerializable {
  int64_t Id = 0;

  DESCRIBED(SetNewBioChipHintState)
};

struct HintState : QuilletSerializable {
  Shared<struct ChallengeHintState> ChallengeHintState;
  Shared<struct BioChipMainSlotHintState> BioChipMainSlotHintState;
  Shared<struct NewWeaponHintState> NewWeaponHintState;
  Shared<struct UnlockTechHintState> UnlockTechHintState;
  Shared<struct NewBioChipHintState> NewBioChipHintState;

  DESCRIBED(HintState)
};

}  // namespace Internet::Data
