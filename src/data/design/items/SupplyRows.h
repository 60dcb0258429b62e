#pragma once
#include "data/design/DesignRow.h"

namespace Vantrel::Data::Model {

// One line of a gacha pool's odds.
struct LotteryPreviewData : DataModelBase {
  int Id = 0;
  int PondType = 0;  // 1 weapon, 2 armor, 3 chip
  int Type = 0;      // 1 the item, 2 its fragments
  int Quality = 0;
  std::string EquipID;  // "id|..."
  float Prob = 0;       // percent
  int LowerLV = 0;
  int UpperLV = 0;  // an UpperLv

  DESCRIBED(LotteryPreviewData)
};

// A gacha pool's guarantee.
struct LotteryWeightData : DataModelBase {
  int DropoutID = 0;
  int RandomID = 0;
  int SpinCountTrigger = 0;
  std::string GuranteeProductPreview;

  DESCRIBED(LotteryWeightData)
};

// What a spin costs in one band of player levels.
struct VoucherCostData : DataModelBase {
  int Id = 0;
  int GachaPoolType = 0;  // 1 weapon, 2 chip, 3 armor
  int PlayerLevelMin = 0;
  int PlayerLeveMax = 0;  // excluded
  int VoucherNum = 0;
  int VoucherId = 0;
  int VoucherPriceDiamond = 0;
  int RandomID = 0;
  std::string SupplyBoxTitle;
  std::string Icon;
  std::string ArmorGrade;

  bool Applies(int poolType, int playerLevel) const {
    return GachaPoolType == poolType && PlayerLevelMin <= playerLevel && playerLevel < PlayerLeveMax;
  }

  DESCRIBED(VoucherCostData)
};

// One entry of a store.
struct ShopData : DataModelBase {
  int ShopId = 0;
  int ShopType = 0;
  int ShopShelvesId = 0;
  int PropType = 0;
  int PropId = 0;
  std::string PropName;
  float Weight = 0;
  int BuyNum = 0;
  int LimitNum = 0;
  int MoneyType = 0;
  int BuyPrice = 0;
  int DiscountPrice = 0;

  DESCRIBED(ShopData)
};

// One store.
struct ShopTimeData : DataModelBase {
  int ShopId = 0;
  std::string ShopName;
  std::string RefreshNeedDiamonds;
  int TimeCfgID = 0;
  std::string Coins;
  std::string BannerPath;
  int Sort = 0;

  DESCRIBED(ShopTimeData)
};

}  // namespace Vantrel::Data::Model
