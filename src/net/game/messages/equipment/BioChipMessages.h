#pragma once
#include "net/game/messages/player/PlayerMessages.h"

namespace Internet::Data {

// An owned bio-chip.
struct BioChip : QuilletSerializable {
  int64_t Id = 0;  // its key in the bag
  Text Name;
  int32_t Code = 0;  // with StarNum, selects a row of the chip tables
  QUALITY Quality{};
  int32_t StarNum = 0;
  ListOf<Shared<PropInfo>> Props;
  int32_t OnSlot = 0;  // 0, or a number of BIO_CHIP_SLOT_TYPE
  int32_t OnSlotIdx = 0;
  bool DebrisTransform = false;  // it was gained as fragments instead
  int32_t DebrisId = 0;          // the fragments' item id
  int32_t DebrisTransformNum = 0;

  DESCRIBED(BioChip)
};

// An answer with StarNum 0 marks a rank-up.
struct IncreBioChipStarNum : QuilletSerializable {
  int64_t Id = 0;

  DESCRIBED(IncreBioChipStarNum)
};

struct UsingBioChipFragment : QuilletSerializable {
  int32_t FragmentId = 0;

  DESCRIBED(UsingBioChipFragment)
};

}  // namespace Internet::Data
