#include "data/design/items/SupplyTables.h"

#include "data/player/PlayerData.h"
#include "engine/base/types/Describe.h"

using namespace engine;

namespace Vantrel::Data::Table {

void LotteryPreviewTable::Init() {
  MapIDToData.Fill(*this, [](const LotteryPreviewData& row) {
    return Ids{row.PondType, row.Type, row.Quality, row.UpperLV};
  });
}

Shared<LotteryPreviewData> LotteryPreviewTable::GetLotteryPreviewData(int probType, int type, int quality,
                                                                      int upperLv) {
  if (MapIDToData.empty()) Init();
  return MapIDToData.Find({probType, type, quality, upperLv});
}

UpperLv LotteryPreviewTable::ArmorSelect(int lv) const { return UpperLv{(std::clamp(lv / 10, 0, 4) + 1) * 10}; }

std::vector<Shared<LotteryPreviewData>> LotteryPreviewTable::GetLotteryPreviewDatas(int pondType) const {
  constexpr int armorPool = 2;
  const UpperLv band = pondType == armorPool ? ArmorSelect(PlayerData::LocalLevel()) : UpperLv::None;
  return FindAll(
      [&](const LotteryPreviewData& row) { return row.PondType == pondType && UpperLv{row.UpperLV} == band; });
}

DESCRIBE(LotteryPreviewTable) {
  type.Inherits<KelvoTableBase>()
      .Attribute(DataTableAttribute{"lottery_preview"})
      .Methods<&LotteryPreviewTable::Init, &LotteryPreviewTable::GetLotteryPreviewData,
               &LotteryPreviewTable::GetLotteryPreviewDatas, &LotteryPreviewTable::ArmorSelect>();
}

DESCRIBE(LotteryWeightTable) { type.Inherits<KelvoTableBase>().Attribute(DataTableAttribute{"lottery_weight"}); }

VoucherCostTable::Cost VoucherCostTable::GetVoucherCost(int poolType, int playerLevel) const {
  const Row band = FindFirst([&](const VoucherCostData& row) { return row.Applies(poolType, playerLevel); });
  return band ? Cost{band->VoucherId, band->VoucherNum} : Cost();
}

int VoucherCostTable::GetVoucherPriceDiamond(int voucherId) const {
  const Row band = FindFirst([&](const VoucherCostData& row) { return row.VoucherId == voucherId; });
  return OrBlank(band).VoucherPriceDiamond;
}

DESCRIBE(VoucherCostTable::Cost) { type.Fields<&Cost::VoucherId, &Cost::VoucherNum>(); }

DESCRIBE(VoucherCostTable) {
  type.Inherits<KelvoTableBase>()
      .Attribute(DataTableAttribute{"lottery"})
      .Methods<&VoucherCostTable::GetVoucherCost, &VoucherCostTable::GetVoucherPriceDiamond>();
}

DESCRIBE(ShopTable) { type.Inherits<KelvoTableBase>().Attribute(DataTableAttribute{"cargo"}); }

DESCRIBE(ShopTimeTable) { type.Inherits<KelvoTableBase>().Attribute(DataTableAttribute{"store_config"}); }

}  // namespace Vantrel::Data::Table
