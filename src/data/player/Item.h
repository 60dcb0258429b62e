#pragma once
#include <string>

#include "engine/base/types/Described.h"

DESCRIBED_ENUM(EnumItemLv, White, Blue, Orange, Count);

// Something in the player's local bag.
struct Item {
  int64_t ItemID = 0;
  std::string Name;

  DESCRIBED(Item)
};
