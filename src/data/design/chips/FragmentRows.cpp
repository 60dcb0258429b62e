/*
 * Binds four fragment and exchange row structs to their columns. ChipPuzzleData and
 * ChipFragmentsData both read the BiochipsFragments table with the chip as key, so a change to its
 * columns concerns both.
 */
#include "data/design/chips/FragmentRows.h"

#include "engine/base/types/Describe.h"

namespace Vantrel::Data::Model {

DESCRIBE(ChipPuzzleData) {
  type.Inherits<DataModelBase>()
      .Key<&ChipPuzzleData::BiochipsID>("BiochipsID")
      .Columns<&ChipPuzzleData::BiochipsName, &ChipPuzzleData::BiochipsFragments, &ChipPuzzleData::SynthesisQuantity>()
      .Column<&ChipPuzzleData::FragmentsConversion>("fragmentsConversion");
}

// The fragment is an ordinary column, not the key, so going from a fragment to its chip takes a
// search.
DESCRIBE(ChipFragmentsData) {
  type.Inherits<DataModelBase>()
      .Key<&ChipFragmentsData::BiochipsID>("BiochipsID")
      .Columns<&ChipFragmentsData::fragmentsConversion>()
      .Column<&ChipFragmentsData::FragmentId>("BiochipsFragments")
      .Columns<&ChipFragmentsData::SynthesisQuantity>();
}

DESCRIBE(ChipExchangeData) {
  type.Inherits<DataModelBase>()
      .Key<&ChipExchangeData::ID>("id")
      .Column<&ChipExchangeData::Name>("name")
      .Columns<&ChipExchangeData::ExchangeNum>();
}

// The key is the item rather than the chest, which lets CanUse go straight from an item to the
// count it needs.
DESCRIBE(ChestChipData) {
  type.Inherits<DataModelBase>()
      .Key<&ChestChipData::ItemId>("ChestFragments")
      .Column<&ChestChipData::ChipCount>("SynthesisQuantity")
      .Column<&ChestChipData::ChestId>("ChestID")
      .Columns<&ChestChipData::ChestName>();
}

}  // namespace Vantrel::Data::Model
