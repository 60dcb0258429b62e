#pragma once
#include "engine/scene/Component.h"

namespace engine {
class Sprite;
}

DESCRIBED_ENUM(BattleRank, RankS, RankA, RankB, RankC);

// The pictures of a battle's ranks, for the scripts.
class BattleHudData : public engine::Component {
 public:
  struct RankData {
    BattleRank rank = BattleRank::RankS;
    engine::Ref<engine::Sprite> sprite;

    DESCRIBED(RankData)
  };

  std::vector<RankData> rankDatas = std::vector<RankData>(4);

  // Of the first entry with that rank, or none.
  engine::Ref<engine::Sprite> GetRankSprite(BattleRank rank) const;

  DESCRIBED(BattleHudData)
};
