#pragma once
// Reading and writing a run's stat map. A key that is absent reads as 0 or empty, and is added when it is written.
#include "game/progress/chapters/BattleStats.h"

namespace GameHelper {

using BattleStat = engine::Shared<Internet::Data::MultiplexClientBattleStat>;

// For an absent key a new entry, which is not added.
BattleStat GetMapFromBattleStat(const BattleStatMap& map, const std::string& key);
int GetIdFromBattleStat(const BattleStatMap& map, const std::string& key);
float GetFloatFromBattleStat(const BattleStatMap& map, const std::string& key);
std::string GetStringFromBattleStat(const BattleStatMap& map, const std::string& key);

void SetMapFromBattleStat(const BattleStatMap& map, const std::string& key, BattleStat entry);
void SetIdFromBattleStat(const BattleStatMap& map, const std::string& key, int id);
void SetIntFromBattleStat(const BattleStatMap& map, const std::string& key, int count);
void SetFloatFromBattleStat(const BattleStatMap& map, const std::string& key, float value);
void SetStringFromBattleStat(const BattleStatMap& map, const std::string& key, const std::string& text);

}  // namespace GameHelper
