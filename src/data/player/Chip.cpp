#include "data/player/Chip.h"

#include "engine/base/types/Describe.h"

DESCRIBE(ChipCell) { type.Fields<&ChipCell::x, &ChipCell::y>(); }

DESCRIBE(Chip) {
  type.Inherits<Item>()
      .Fields<&Chip::UseType, &Chip::PosType, &Chip::Icon, &Chip::Equip, &Chip::BuffIDList>()
      .Methods<&Chip::Clone>();
}
