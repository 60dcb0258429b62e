#include "net/game/messages/rewards/YieldMessages.h"

#include "engine/base/types/Describe.h"

namespace Internet::Data {

DESCRIBE(YieldStat) {
  type.Inherits<QuilletSerializable>()
      .Message(13100)
      .Fields<&YieldStat::IsUnLock, &YieldStat::OverFlowedRecoverStaminaPoints, &YieldStat::PersistOriginTime>();
}

DESCRIBE(GetYieldStat) { type.Inherits<QuilletSerializable>().Message(13101); }

DESCRIBE(SettleOverFlowedRecoverStaminaYield) { type.Inherits<QuilletSerializable>().Message(13102); }

DESCRIBE(SettleOverFlowedRecoverStaminaYieldResp) {
  type.Inherits<QuilletSerializable>()
      .Message(13103)
      .Fields<&SettleOverFlowedRecoverStaminaYieldResp::ItemAddInfo,
              &SettleOverFlowedRecoverStaminaYieldResp::YieldStat>();
}

DESCRIBE(SettleTimePersistYield) { type.Inherits<QuilletSerializable>().Message(13104); }

DESCRIBE(SettleTimePersistYieldResp) {
  type.Inherits<QuilletSerializable>()
      .Message(13105)
      .Fields<&SettleTimePersistYieldResp::ItemAddInfo, &SettleTimePersistYieldResp::YieldStat>();
}

}  // namespace Internet::Data
