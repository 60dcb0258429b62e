#pragma once
#include "data/design/DesignTable.h"
#include "data/design/RowIndex.h"
#include "data/design/chips/ChipRows.h"

namespace Vantrel::Data::Table {

class ChipTable : public KelvoTable<int, ChipData> {
  DESCRIBED(ChipTable)
};

class ChipStarTable : public KelvoTable<int, ChipStarData> {
 public:
  struct Ids {
    int ChipId;
    int ChipStar;

    auto operator<=>(const Ids&) const = default;
  };

  RowIndex<Ids, ChipStarData> MapIDToData;

  void Init();
  Row GetChipStarData(int chipId, int star);
  // None unless `star` itself has a row. Star 15 is its own next one, and star 0 its own last.
  Row GetChipNextStarData(int chipId, int star);
  Row GetChipLastStarData(int chipId, int star);
  // Whether the player's level allows the next star.
  bool GetIsUnLockByLv(int chipId, int star);

  DESCRIBED(ChipStarTable)
};

class ChipSlotTable : public KelvoTable<int, ChipSlotData> {
 public:
  struct Ids {
    int BioChipSlotType;
    int Vacancy;

    auto operator<=>(const Ids&) const = default;
  };

  RowIndex<Ids, ChipSlotData> MapIDToData;

  void Init();
  Row GetChipSlotData(int slotType, int vacancy);

  DESCRIBED(ChipSlotTable)
};

class ChipFusionTable : public KelvoTable<int, ChipFusionData> {
  DESCRIBED(ChipFusionTable)
};

class MasteryTable : public KelvoTable<int, MasteryData> {
 public:
  // Throws for a level outside 1 to 5.
  std::string GetDescription(int id, int lv) const;
  std::vector<std::string> GetAllDescription(int id) const;

  DESCRIBED(MasteryTable)
};

}  // namespace Vantrel::Data::Table
