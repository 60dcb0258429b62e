#pragma once
// The daily sign-in.
#include "net/game/messages/equipment/BagMessages.h"

namespace Internet::Data {

struct SignState : QuilletSerializable {
  bool Signed = false;   // today
  int32_t CycleSeq = 0;  // selects the rows of the reward table
  DateTime ContinueSignBefore;
  int32_t ContinueDayCount = 0;
  int32_t DayCount = 0;  // days signed in this cycle
  int32_t MaxDayCount = 0;
  MapOf<int32_t, bool> StageRewardState;  // stage day to whether its box was taken

  DESCRIBED(SignState)
};

struct GetSignState : QuilletSerializable {
  DESCRIBED(GetSignState)
};

struct SignAndGetReward : QuilletSerializable {
  DESCRIBED(SignAndGetReward)
};

struct SignAndGetRewardResp : QuilletSerializable {
  Shared<ItemAddInfo> DailyBonus;
  Shared<ItemAddInfo> ContinuousBonus;
  Shared<struct SignState> SignState;

  DESCRIBED(SignAndGetRewardResp)
};

struct GetSignStageReward : QuilletSerializable {
  int32_t StageDay = 0;

  DESCRIBED(GetSignStageReward)
};

struct GetSignStageRewardResp : QuilletSerializable {
  Shared<struct ItemAddInfo> ItemAddInfo;
  Shared<struct SignState> SignState;

  DESCRIBED(GetSignStageRewardResp)
};

}  // namespace Internet::Data
