#pragma once
#include "data/design/DesignRow.h"

namespace Vantrel::Data::Model {

// Which fragments make a chip.
struct ChipPuzzleData : DataModelBase {
  int BiochipsID = 0;
  std::string BiochipsName;
  int BiochipsFragments = 0;
  int SynthesisQuantity = 0;
  int FragmentsConversion = 0;

  DESCRIBED(ChipPuzzleData)
};

// The same, as the item table asks for it.
struct ChipFragmentsData : DataModelBase {
  int BiochipsID = 0;
  int fragmentsConversion = 0;
  int FragmentId = 0;
  int SynthesisQuantity = 0;

  DESCRIBED(ChipFragmentsData)
};

// How many of an item make an exchange.
struct ChipExchangeData : DataModelBase {
  int ID = 0;
  std::string Name;
  int ExchangeNum = 0;

  DESCRIBED(ChipExchangeData)
};

// Which fragments make a chest.
struct ChestChipData : DataModelBase {
  int ItemId = 0;
  int ChipCount = 0;
  int ChestId = 0;
  std::string ChestName;

  DESCRIBED(ChestChipData)
};

}  // namespace Vantrel::Data::Model
