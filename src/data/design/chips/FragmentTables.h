/*
 * Tells from an item's id which chip it makes and how many of it are needed. The number getters
 * pass their row through OrBlank, so an unknown id ends in 0, while CanUse tests the key before it
 * reads the row.
 */
#pragma once
#include "data/design/DesignTable.h"
#include "data/design/chips/FragmentRows.h"

namespace Vantrel::Data::Table {

class ChipPuzzleTable : public KelvoTable<int, ChipPuzzleData> {
  DESCRIBED(ChipPuzzleTable)
};

class ChipFragmentsTable : public KelvoTable<int, ChipFragmentsData> {
 public:
  // 0 for an item that is no such fragment.
  int GetFragCountByFragid(int fragId) const { return OrBlank(FindByFragment(fragId)).SynthesisQuantity; }
  // Also 0 when no row matches, so test the result before using it as a chip's id.
  int GetChipIdByFragid(int fragId) const { return OrBlank(FindByFragment(fragId)).BiochipsID; }
  Row FindByFragment(int fragId) const;

  DESCRIBED(ChipFragmentsTable)
};

class ChipExchangeTable : public KelvoTable<int, ChipExchangeData> {
 public:
  // 0 for an id without a row, so a caller that divides by the count must test it first.
  int GetExchangeCount(int id) const { return OrBlank(GetInfo(id)).ExchangeNum; }

  DESCRIBED(ChipExchangeTable)
};

class ChestFragmentsTable : public KelvoTable<int, ChestChipData> {
 public:
  // Always true of an item that is no chest fragment.
  bool CanUse(int itemId, int count) const { return !CheckKey(itemId) || count >= GetInfo(itemId)->ChipCount; }

  DESCRIBED(ChestFragmentsTable)
};

}  // namespace Vantrel::Data::Table
