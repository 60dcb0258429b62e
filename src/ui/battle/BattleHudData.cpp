#include "ui/battle/BattleHudData.h"

#include "engine/base/types/Describe.h"
#include "engine/render/textures/Sprite.h"

using namespace engine;

Ref<Sprite> BattleHudData::GetRankSprite(BattleRank rank) const {
  const auto found = std::ranges::find(rankDatas, rank, &RankData::rank);
  return found == rankDatas.end() ? nullptr : found->sprite;
}

DESCRIBE(BattleHudData::RankData) { type.Fields<&RankData::rank, &RankData::sprite>(); }

DESCRIBE(BattleHudData) {
  type.Inherits<Component>().Fields<&BattleHudData::rankDatas>().Methods<&BattleHudData::GetRankSprite>();
}
