#pragma once
// What a draw costs, and what it has brought.
#include "engine/base/Nullable.h"
#include "net/game/messages/Enumerations.h"

namespace Internet::Data {
struct Armor;
struct BioChip;
struct ItemAddInfo;
}  // namespace Internet::Data

// In the vouchers that the pool takes at the player's level.
struct DrawCost {
  int VoucherId = 0, DiamondsForVoucher = 0, Needed = 0, Owned = 0;

  DrawCost(Internet::Data::GACHA_POOL_TYPE pool, Internet::Data::GACHA_PATTERN pattern);
  bool IsCovered() const { return Owned >= Needed; }
};

// The one thing by which a draw is shown: its first armor, or else chip, or else item. A draw with a weapon has none.
struct DrawnThing {
  engine::Shared<Internet::Data::Armor> Armor;
  engine::Shared<Internet::Data::BioChip> Chip;
  int FragmentId = 0, FragmentCount = 0;

  explicit DrawnThing(const Internet::Data::ItemAddInfo& draw);

  // Empty for nothing, and for a fragment without a row.
  std::string Name() const;
  int Quality() const;
};
