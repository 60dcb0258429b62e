#pragma once
#include "data/design/DesignRow.h"

namespace Vantrel::Data::Model {

// A factor on a buff's base weight in one pool.
struct BuffWeightData : DataModelBase {
  int Id = 0;
  float WeightRate = 0;

  DESCRIBED(BuffWeightData)
};

// How fast a buff's weight grows in one chapter.
struct BuffChapterData : DataModelBase {
  int Id = 0;
  int BuffID = 0;
  int ChapterID = 0;
  float WeightRate = 0;

  DESCRIBED(BuffChapterData)
};

// The same for a weapon dungeon.
struct BuffWeaponFragData : DataModelBase {
  int Id = 0;
  int DifficultyID = 0;
  int BuffID = 0;
  float WeightRate = 0;

  DESCRIBED(BuffWeaponFragData)
};

}  // namespace Vantrel::Data::Model
