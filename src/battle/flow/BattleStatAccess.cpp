#include "battle/flow/BattleStatAccess.h"

#include "engine/base/types/Describe.h"

namespace GameHelper {

BattleStat GetMapFromBattleStat(const BattleStatMap& map, const std::string& key) {
  BattleStat entry = map ? map->ValueOr(key) : nullptr;
  entry.Ensure();
  return entry;
}

int GetIdFromBattleStat(const BattleStatMap& map, const std::string& key) { return GetMapFromBattleStat(map, key)->Id; }

float GetFloatFromBattleStat(const BattleStatMap& map, const std::string& key) {
  return GetMapFromBattleStat(map, key)->CustomFloat;
}

std::string GetStringFromBattleStat(const BattleStatMap& map, const std::string& key) {
  return GetMapFromBattleStat(map, key)->CustomStr.value_or("");
}

void SetMapFromBattleStat(const BattleStatMap& map, const std::string& key, BattleStat entry) {
  map->Set(key, std::move(entry));
}

void SetIdFromBattleStat(const BattleStatMap& map, const std::string& key, int id) { (*map)[key].Ensure().Id = id; }

void SetIntFromBattleStat(const BattleStatMap& map, const std::string& key, int count) {
  (*map)[key].Ensure().Count = count;
}

void SetFloatFromBattleStat(const BattleStatMap& map, const std::string& key, float value) {
  (*map)[key].Ensure().CustomFloat = value;
}

void SetStringFromBattleStat(const BattleStatMap& map, const std::string& key, const std::string& text) {
  (*map)[key].Ensure().CustomStr = text;
}

DESCRIBE_NAMESPACE(GameHelper) {
  type.Methods<&GetMapFromBattleStat, &GetIdFromBattleStat, &GetFloatFromBattleStat, &GetStringFromBattleStat,
               &SetMapFromBattleStat, &SetIdFromBattleStat, &SetIntFromBattleStat, &SetFloatFromBattleStat,
               &SetStringFromBattleStat>();
}

}  // namespace GameHelper
