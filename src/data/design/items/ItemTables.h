#pragma once
#include "data/design/DesignTable.h"
#include "data/design/items/ItemRows.h"

namespace Vantrel::Data::Table {

class ItemTable : public KelvoTable<int, ItemData> {
 public:
  DESCRIBED_ENUM(ItemType, Coin = 1, Exp, Energy, Diamond, Other, Puzzle);
  DESCRIBED_ENUM(ItemTag, Coin = 1, Exp, Stamina, Diamond, StaminaDrug, WeaponFragment, BioChipFragment, Chest,
                 LevelItem, ChestChip, ChipExchange, EndlessCoin, ChipCoin, WeaponCoin, WeaponFragChest, hole, Other);

  // Other for an unknown word.
  ItemType GetItemType(int id) const;
  // Throws KeyNotFound for an unknown word.
  ItemTag GetItemTag(int id) const;
  // The items with that category word of which there are any. An id without a row is logged and skipped.
  std::vector<Row> GetItemsByType(const engine::Dictionary<int, int>& countsById, const std::string& type) const;
  // How many of this fragment make the whole; 0 for any other item.
  int GetFragCount(int id) const;

  DESCRIBED(ItemTable)
};

class ItemSkipTable : public KelvoTable<int, ItemSkipData> {
  DESCRIBED(ItemSkipTable)
};

class RewardGroupTable : public KelvoTable<int, RewardGroupData> {
  DESCRIBED(RewardGroupTable)
};

class RewardWeightTable : public KelvoTable<int, RewardWeightData> {
  DESCRIBED(RewardWeightTable)
};

}  // namespace Vantrel::Data::Table
