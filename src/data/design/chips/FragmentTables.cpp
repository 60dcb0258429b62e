/*
 * Ties four fragment tables to their source tables, two of them to BiochipsFragments, and finds a
 * chip's row from its fragment.
 */
#include "data/design/chips/FragmentTables.h"

#include "engine/base/types/Describe.h"

using namespace engine;

namespace Vantrel::Data::Table {

DESCRIBE(ChipPuzzleTable) { type.Inherits<KelvoTableBase>().Attribute(DataTableAttribute{"BiochipsFragments"}); }

// Walks the rows on each call and stops at the first match, so if two chips named one fragment,
// the later row would not be found. The getters built on it turn a missing row into 0.
Shared<ChipFragmentsData> ChipFragmentsTable::FindByFragment(int fragId) const {
  return FindFirst([&](const ChipFragmentsData& row) { return row.FragmentId == fragId; });
}

DESCRIBE(ChipFragmentsTable) {
  type.Inherits<KelvoTableBase>()
      .Attribute(DataTableAttribute{"BiochipsFragments"})
      .Methods<&ChipFragmentsTable::GetFragCountByFragid, &ChipFragmentsTable::GetChipIdByFragid>();
}

DESCRIBE(ChipExchangeTable) {
  type.Inherits<KelvoTableBase>()
      .Attribute(DataTableAttribute{"BiochipsExchange"})
      .Methods<&ChipExchangeTable::GetExchangeCount>();
}

DESCRIBE(ChestFragmentsTable) {
  type.Inherits<KelvoTableBase>()
      .Attribute(DataTableAttribute{"ChestFragments"})
      .Methods<&ChestFragmentsTable::CanUse>();
}

}  // namespace Vantrel::Data::Table
