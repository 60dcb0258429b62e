#pragma once
#include "engine/base/Callback.h"
#include "engine/base/Nullable.h"

class PlayerProp;

namespace Internet::Data {
struct Weapon;
}

// What the player's record asks of the property and equipment systems, which fill it in at start-up.
struct PlayerSystems {
  engine::Function<engine::Shared<PlayerProp>()> NewPlayerProp;
  engine::Callback<int> SetBaseProp;  // for that level

  engine::Function<int64_t()> EquippedWeapon;  // the item id of the weapon that is worn outside battle
  engine::Callback<engine::Shared<Internet::Data::Weapon>> SetDailyWeapon;

  static PlayerSystems& Get();
};
