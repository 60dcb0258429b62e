#pragma once
#include <vector>

#include "battle/core/EquipEnums.h"
#include "data/player/Item.h"
#include "engine/base/Nullable.h"
#include "engine/base/Ref.h"

namespace engine {
class SceneObject;
}

DESCRIBED_ENUM(ChipUseType, None, Atk, Def, Core, Sp);

// A cell of the chip-shape board.
struct ChipCell {
  int x = 0;
  int y = 0;

  bool operator==(const ChipCell&) const = default;

  DESCRIBED(ChipCell)
};

// A piece for the chip-shape board.
struct Chip : Item {
  ChipUseType UseType = ChipUseType::None;
  ChipPosType PosType = ChipPosType::S1;
  engine::Ref<engine::SceneObject> Icon;
  engine::Ref<engine::SceneObject> Equip;  // the template of its placed form
  std::vector<int> BuffIDList;

  engine::Shared<Chip> Clone() const { return engine::Share(*this); }

  DESCRIBED(Chip)
};
