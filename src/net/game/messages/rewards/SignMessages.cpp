#include "net/game/messages/rewards/SignMessages.h"

#include "engine/base/types/Describe.h"

namespace Internet::Data {

DESCRIBE(SignState) {
  type.Inherits<QuilletSerializable>()
      .Message(13500)
      .Fields<&SignState::Signed, &SignState::CycleSeq, &SignState::ContinueSignBefore, &SignState::ContinueDayCount,
              &SignState::DayCount, &SignState::MaxDayCount, &SignState::StageRewardState>();
}

DESCRIBE(GetSignState) { type.Inherits<QuilletSerializable>().Message(13501); }

DESCRIBE(SignAndGetReward) { type.Inherits<QuilletSerializable>().Message(13502); }

DESCRIBE(SignAndGetRewardResp) {
  type.Inherits<QuilletSerializable>()
      .Message(13503)
      .Fields<&SignAndGetRewardResp::DailyBonus, &SignAndGetRewardResp::ContinuousBonus,
              &SignAndGetRewardResp::SignState>();
}

DESCRIBE(GetSignStageReward) {
  type.Inherits<QuilletSerializable>().Message(13504).Fields<&GetSignStageReward::StageDay>();
}

DESCRIBE(GetSignStageRewardResp) {
  type.Inherits<QuilletSerializable>()
      .Message(13505)
      .Fields<&GetSignStageRewardResp::ItemAddInfo, &GetSignStageRewardResp::SignState>();
}

}  // namespace Internet::Data
