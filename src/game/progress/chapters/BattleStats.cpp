#include "game/progress/chapters/BattleStats.h"

#include "engine/base/types/Describe.h"

namespace GameHelper {

int GetIntFromBattleStat(const BattleStatMap& map, const std::string& key) {
  const auto entry = map ? map->ValueOr(key) : nullptr;
  return entry ? entry->Count : 0;
}

DESCRIBE_NAMESPACE(GameHelper) { type.Methods<&GetIntFromBattleStat>(); }

}  // namespace GameHelper
