/*
 * Describes the two player-wide growth systems, with numbers from 14000 for the charging level and
 * from 14100 for the technologies.
 */
#include "net/game/messages/player/GrowthMessages.h"

#include "engine/base/types/Describe.h"

namespace Internet::Data {

DESCRIBE(PlayerRecharge) {
  type.Inherits<QuilletSerializable>().Message(14000).Fields<&PlayerRecharge::Level, &PlayerRecharge::CurExp>();
}

// Has no Fields call because the struct has no members: a player has a single charging level, so
// nothing needs choosing.
DESCRIBE(UpgradeRecharge) { type.Inherits<QuilletSerializable>().Message(14001); }

DESCRIBE(PlayerGift) { type.Inherits<QuilletSerializable>().Message(14100).Fields<&PlayerGift::Gifts>(); }

DESCRIBE(UpgradePlayerGift) { type.Inherits<QuilletSerializable>().Message(14101).Fields<&UpgradePlayerGift::ID>(); }

DESCRIBE(UnlockTechs) { type.Inherits<QuilletSerializable>().Message(14102).Fields<&UnlockTechs::Techs>(); }

}  // namespace Internet::Data
