#pragma once
#include "data/design/DesignTable.h"
#include "data/design/RowIndex.h"
#include "data/design/items/SupplyRows.h"

namespace Vantrel::Data::Table {

// The bands of player levels in the armor pool; None stands for the other pools.
DESCRIBED_ENUM(UpperLv, None = 999, L1 = 10, L2 = 20, L3 = 30, L4 = 40, L5 = 50);

class LotteryPreviewTable : public KelvoTable<int, LotteryPreviewData> {
 public:
  struct Ids {
    int ProbType;
    int Type;
    int Quality;
    int UpperLV;

    auto operator<=>(const Ids&) const = default;
  };

  RowIndex<Ids, LotteryPreviewData> MapIDToData;

  void Init();
  Row GetLotteryPreviewData(int probType, int type, int quality, int upperLv);
  // Of the armor pool, only the rows for the player's level.
  std::vector<Row> GetLotteryPreviewDatas(int pondType) const;
  UpperLv ArmorSelect(int lv) const;

  DESCRIBED(LotteryPreviewTable)
};

class LotteryWeightTable : public KelvoTable<int, LotteryWeightData> {
  DESCRIBED(LotteryWeightTable)
};

class VoucherCostTable : public KelvoTable<int, VoucherCostData> {
 public:
  struct Cost {
    int VoucherId = 0;
    int VoucherNum = 0;  // for one spin

    DESCRIBED(Cost)
  };

  // Zeros when no row matches.
  Cost GetVoucherCost(int poolType, int playerLevel) const;
  int GetVoucherPriceDiamond(int voucherId) const;

  DESCRIBED(VoucherCostTable)
};

class ShopTable : public KelvoTable<int, ShopData> {
  DESCRIBED(ShopTable)
};

class ShopTimeTable : public KelvoTable<int, ShopTimeData> {
  DESCRIBED(ShopTimeTable)
};

}  // namespace Vantrel::Data::Table
