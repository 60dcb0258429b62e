#pragma once
// Player-wide bonuses: the charging level ("recharge") and the technologies ("gifts").
#include "net/game/messages/Fields.h"

namespace Internet::Data {

struct PlayerRecharge : QuilletSerializable {
  int32_t Level = 0;
  int32_t CurExp = 0;

  DESCRIBED(PlayerRecharge)
};

struct UpgradeRecharge : QuilletSerializable {
  DESCRIBED(UpgradeRecharge)
};

struct PlayerGift : QuilletSerializable {
  MapOf<int32_t, int32_t> Gifts;  // technology id to level; below 1 is not learned

  DESCRIBED(PlayerGift)
};

struct UpgradePlayerGift : QuilletSerializable {
  int32_t ID = 0;

  DESCRIBED(UpgradePlayerGift)
};

// Pushed when technologies become available.
struct UnlockTechs : QuilletSerializable {
  ListOf<int32_t> Techs;

  DESCRIBED(UnlockTechs)
};

}  // namespace Internet::Data
