#pragma once
// What gathers while the player is away.
#include "net/game/messages/equipment/BagMessages.h"

namespace Internet::Data {

struct YieldStat : QuilletSerializable {
  bool IsUnLock = false;
  int32_t OverFlowedRecoverStaminaPoints = 0;  // stamina regained beyond the cap
  DateTime PersistOriginTime;                  // since when the time-based yield gathers

  DESCRIBED(YieldStat)
};

struct GetYieldStat : QuilletSerializable {
  DESCRIBED(GetYieldStat)
};

struct SettleOverFlowedRecoverStaminaYield : QuilletSerializable {
  DESCRIBED(SettleOverFlowedRecoverStaminaYield)
};

struct SettleOverFlowedRecoverStaminaYieldResp : QuilletSerializable {
  Shared<struct ItemAddInfo> ItemAddInfo;
  Shared<struct YieldStat> YieldStat;

  DESCRIBED(SettleOverFlowedRecoverStaminaYieldResp)
};

struct SettleTimePersistYield : QuilletSerializable {
  DESCRIBED(SettleTimePersistYield)
};

struct SettleTimePersistYieldResp : QuilletSerializable {
  Shared<struct ItemAddInfo> ItemAddInfo;
  Shared<struct YieldStat> YieldStat;

  DESCRIBED(SettleTimePersistYieldResp)
};

}  // namespace Internet::Data
