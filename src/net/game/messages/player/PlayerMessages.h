#pragma once
// The player's name, level, properties, stamina and times.
#include "net/game/messages/Fields.h"

namespace Internet::Data {

// One property value of a player, weapon, armor or bio-chip.
struct PropInfo : QuilletSerializable {
  int32_t PropType = 0;  // an id of the table of property types
  float BaseValue = 0;
  float UpgradeValue = 0;
  float BreakthroughValue = 0;

  DESCRIBED(PropInfo)
};

struct PlayerBase : QuilletSerializable {
  Text Nickname;
  int32_t Level = 0;
  MapOf<int32_t, Shared<PropInfo>> Props;  // by property type
  MapOf<int32_t, float> TotalProps;        // by property type
  float PowerPt = 0;                       // combat power

  DESCRIBED(PlayerBase)
};

struct ChangeNickname : QuilletSerializable {
  Text Nickname;

  DESCRIBED(ChangeNickname)
};

struct PlayerLevelUp : QuilletSerializable {
  int32_t Level = 0;

  DESCRIBED(PlayerLevelUp)
};

struct PlayerUpdateStamina : QuilletSerializable {
  int32_t Last = 0;  // before the change
  int32_t Current = 0;
  int32_t RecoverSeconds = 0;

  DESCRIBED(PlayerUpdateStamina)
};

struct PlayerPurchaseStamina : QuilletSerializable {
  int32_t Num = 0;

  DESCRIBED(PlayerPurchaseStamina)
};

// When an activity is open.
struct ActivityTime : QuilletSerializable {
  DateTime On;
  DateTime Off;
  DateTime Reward;
  DateTime NextOn;

  DESCRIBED(ActivityTime)
};

struct PlayerTime : QuilletSerializable {
  DateTime CreatedAt;
  DateTime LastLogin;  // sets the client's server clock at login
  DateTime LastLogout;
  DateTime LastStaminaUpdate;
  DateTime NextDayUpdate;
  DateTime NextWeekUpdate;
  DateTime FakeTimeUpdate;
  MapOf<int32_t, Shared<struct ActivityTime>> ActivityTime;  // by activity id
  DateTime InstanceCntUpdate;
  DateTime NightmareBossRewardUpdate;

  DESCRIBED(PlayerTime)
};

struct GetPlayerTime : QuilletSerializable {
  DESCRIBED(GetPlayerTime)
};

struct PlayerCount : QuilletSerializable {
  MapOf<int32_t, int32_t> ArmorDecomposeLimit;
  DateTime ArmorResetTime;

  DESCRIBED(PlayerCount)
};

}  // namespace Internet::Data
