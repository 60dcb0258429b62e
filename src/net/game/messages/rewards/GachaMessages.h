#pragma once
#include "net/game/messages/equipment/BagMessages.h"

namespace Internet::Data {

struct PlayerGacha : QuilletSerializable {
  MapOf<GACHA_POOL_TYPE, int32_t> ValidFreeGachaSpinCount;  // a pool without an entry has no free draw
  MapOf<GACHA_POOL_TYPE, int32_t> GachaSpinCount;
  MapOf<GACHA_POOL_TYPE, DateTime> GachaRefreshTime;

  DESCRIBED(PlayerGacha)
};

struct GetGachaState : QuilletSerializable {
  DESCRIBED(GetGachaState)
};

struct GachaSpin : QuilletSerializable {
  GACHA_POOL_TYPE GachaPool{};
  GACHA_PATTERN GachaPattern{};
  bool TryDiamondPay = false;  // pay missing vouchers with diamonds

  DESCRIBED(GachaSpin)
};

struct GachaSpinResp : QuilletSerializable {
  GACHA_POOL_TYPE GachaPool{};
  GACHA_PATTERN GachaPattern{};
  ListOf<Shared<ItemAddInfo>> Product;  // one entry for each draw
  ListOf<Shared<ItemAddInfoFlag>> ProductFlag;

  DESCRIBED(GachaSpinResp)
};

struct PurchaseVoucher : QuilletSerializable {
  GACHA_POOL_TYPE GachaPoolType{};
  int32_t VoucherNum = 0;

  DESCRIBED(PurchaseVoucher)
};

}  // namespace Internet::Data
