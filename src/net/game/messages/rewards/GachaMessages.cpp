#include "net/game/messages/rewards/GachaMessages.h"

#include "engine/base/types/Describe.h"

namespace Internet::Data {

DESCRIBE(PlayerGacha) {
  type.Inherits<QuilletSerializable>()
      .Message(13000)
      .Fields<&PlayerGacha::ValidFreeGachaSpinCount, &PlayerGacha::GachaSpinCount, &PlayerGacha::GachaRefreshTime>();
}

DESCRIBE(GetGachaState) { type.Inherits<QuilletSerializable>().Message(13001); }

DESCRIBE(GachaSpin) {
  type.Inherits<QuilletSerializable>()
      .Message(13002)
      .Fields<&GachaSpin::GachaPool, &GachaSpin::GachaPattern, &GachaSpin::TryDiamondPay>();
}

DESCRIBE(GachaSpinResp) {
  type.Inherits<QuilletSerializable>()
      .Message(13003)
      .Fields<&GachaSpinResp::GachaPool, &GachaSpinResp::GachaPattern, &GachaSpinResp::Product,
              &GachaSpinResp::ProductFlag>();
}

DESCRIBE(PurchaseVoucher) {
  type.Inherits<QuilletSerializable>()
      .Message(13004)
      .Fields<&PurchaseVoucher::GachaPoolType, &PurchaseVoucher::VoucherNum>();
}

}  // namespace Internet::Data
