#pragma once
#include "net/game/messages/battle/ArchiveMessages.h"

// What a run keeps between its rooms, by key.
using BattleStatMap = Internet::Data::MapOf<std::string, engine::Shared<Internet::Data::MultiplexClientBattleStat>>;

namespace GameHelper {

// The entry's Count; 0 when there is none.
int GetIntFromBattleStat(const BattleStatMap& map, const std::string& key);

}  // namespace GameHelper
