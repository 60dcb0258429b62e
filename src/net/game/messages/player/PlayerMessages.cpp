/*
 * Describes the player's own figures: properties, level, stamina and the times that govern resets.
 * PropInfo is the shared building block, used here by PlayerBase and elsewhere by weapons, armors
 * and bio-chips. ChangeNickname is numbered 12021, apart from the 129xx range of the other types.
 */
#include "net/game/messages/player/PlayerMessages.h"

#include "engine/base/types/Describe.h"

namespace Internet::Data {

DESCRIBE(PropInfo) {
  type.Inherits<QuilletSerializable>()
      .Message(12902)
      .Fields<&PropInfo::PropType, &PropInfo::BaseValue, &PropInfo::UpgradeValue, &PropInfo::BreakthroughValue>();
}

// Props keeps each property in its separate parts, while TotalProps holds one plain number under
// the same kind of key.
DESCRIBE(PlayerBase) {
  type.Inherits<QuilletSerializable>()
      .Message(12903)
      .Fields<&PlayerBase::Nickname, &PlayerBase::Level, &PlayerBase::Props, &PlayerBase::TotalProps,
              &PlayerBase::PowerPt>();
}

DESCRIBE(ChangeNickname) { type.Inherits<QuilletSerializable>().Message(12021).Fields<&ChangeNickname::Nickname>(); }

DESCRIBE(PlayerLevelUp) { type.Inherits<QuilletSerializable>().Message(12904).Fields<&PlayerLevelUp::Level>(); }

// Both values are sent, so the change can be read without remembered state: Last 80 and Current 60
// mean that 20 were spent.
DESCRIBE(PlayerUpdateStamina) {
  type.Inherits<QuilletSerializable>()
      .Message(12905)
      .Fields<&PlayerUpdateStamina::Last, &PlayerUpdateStamina::Current, &PlayerUpdateStamina::RecoverSeconds>();
}

DESCRIBE(PlayerPurchaseStamina) {
  type.Inherits<QuilletSerializable>().Message(12906).Fields<&PlayerPurchaseStamina::Num>();
}

DESCRIBE(ActivityTime) {
  type.Inherits<QuilletSerializable>()
      .Message(12910)
      .Fields<&ActivityTime::On, &ActivityTime::Off, &ActivityTime::Reward, &ActivityTime::NextOn>();
}

// ActivityTime here is the member, a map from activity id to the type of the same name described
// above.
DESCRIBE(PlayerTime) {
  type.Inherits<QuilletSerializable>()
      .Message(12907)
      .Fields<&PlayerTime::CreatedAt, &PlayerTime::LastLogin, &PlayerTime::LastLogout, &PlayerTime::LastStaminaUpdate,
              &PlayerTime::NextDayUpdate, &PlayerTime::NextWeekUpdate, &PlayerTime::FakeTimeUpdate,
              &PlayerTime::ActivityTime, &PlayerTime::InstanceCntUpdate, &PlayerTime::NightmareBossRewardUpdate>();
}

DESCRIBE(GetPlayerTime) { type.Inherits<QuilletSerializable>().Message(12908); }

DESCRIBE(PlayerCount) {
  type.Inherits<QuilletSerializable>()
      .Message(12909)
      .Fields<&PlayerCount::ArmorDecomposeLimit, &PlayerCount::ArmorResetTime>();
}

}  // namespace Internet::Data
