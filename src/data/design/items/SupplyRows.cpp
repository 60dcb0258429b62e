#include "data/design/items/SupplyRows.h"

#include "engine/base/types/Describe.h"

namespace Vantrel::Data::Model {

DESCRIBE(LotteryPreviewData) {
  type.Inherits<DataModelBase>()
      .Key<&LotteryPreviewData::Id>("ID")
      .Columns<&LotteryPreviewData::PondType, &LotteryPreviewData::Type, &LotteryPreviewData::Quality,
               &LotteryPreviewData::EquipID, &LotteryPreviewData::Prob, &LotteryPreviewData::LowerLV,
               &LotteryPreviewData::UpperLV>();
}

DESCRIBE(LotteryWeightData) {
  type.Inherits<DataModelBase>()
      .Key<&LotteryWeightData::DropoutID>("DropoutID")
      .Columns<&LotteryWeightData::RandomID, &LotteryWeightData::SpinCountTrigger,
               &LotteryWeightData::GuranteeProductPreview>();
}

DESCRIBE(VoucherCostData) {
  type.Inherits<DataModelBase>()
      .Key<&VoucherCostData::Id>("UniqueId")
      .Columns<&VoucherCostData::GachaPoolType>()
      .Column<&VoucherCostData::PlayerLevelMin>("LowerLV")
      .Column<&VoucherCostData::PlayerLeveMax>("UpperLV")
      .Column<&VoucherCostData::VoucherNum>("LotteriesExpend")
      .Column<&VoucherCostData::VoucherId>("LotteriesID")
      .Column<&VoucherCostData::VoucherPriceDiamond>("DiamondsExpend")
      .Columns<&VoucherCostData::RandomID>()
      .Column<&VoucherCostData::SupplyBoxTitle>("LotteriesDescription")
      .Columns<&VoucherCostData::Icon, &VoucherCostData::ArmorGrade>();
}

DESCRIBE(ShopData) {
  type.Inherits<DataModelBase>()
      .Key<&ShopData::ShopId>("UniqueId")
      .Column<&ShopData::ShopType>("StoreId")
      .Column<&ShopData::ShopShelvesId>("ShelfSeq")
      .Column<&ShopData::PropType>("ProductType")
      .Column<&ShopData::PropId>("ProductId")
      .Column<&ShopData::PropName>("Desc")
      .Columns<&ShopData::Weight>()
      .Column<&ShopData::BuyNum>("Batch")
      .Column<&ShopData::LimitNum>("Limit")
      .Column<&ShopData::MoneyType>("Currency")
      .Column<&ShopData::BuyPrice>("SellingPrice")
      .Columns<&ShopData::DiscountPrice>();
}

DESCRIBE(ShopTimeData) {
  type.Inherits<DataModelBase>()
      .Key<&ShopTimeData::ShopId>("StoreId")
      .Column<&ShopTimeData::ShopName>("Desc")
      .Column<&ShopTimeData::RefreshNeedDiamonds>("RefreshDiamond")
      .Columns<&ShopTimeData::TimeCfgID, &ShopTimeData::Coins, &ShopTimeData::BannerPath, &ShopTimeData::Sort>();
}

}  // namespace Vantrel::Data::Model
