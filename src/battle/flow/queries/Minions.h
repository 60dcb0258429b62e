#pragma once
// How a monster calls others.
#include "engine/scene/Component.h"

DESCRIBED_ENUM(ReachMaxSummonedCountAction, GiveUpSummoned, TriggerFirstSummoned);

class Summoned;

// How many summons of one kind a monster may have.
struct SummonLimit {
  int MasterId;
  std::string Kind;
  int Most;
  ReachMaxSummonedCountAction AtMost;

  bool GivesUp() const;
  // Registers it, which may set off the oldest.
  void Add(engine::Ref<Summoned> summoned) const;
};

namespace GameHelper {

// One draw within `range`; none when that place is not walkable or holds an obstacle.
std::optional<engine::Vector3> DrawCallPlace(engine::Vector3 center, float range);
// One of each id for the monster `enemyId`. One for which a hundred draws find no place is left out.
void EnemyCallMinionList(const std::vector<int>& monsterIdList, int enemyId, engine::Vector3 pos, float range,
                         float hpFactor, float atkFactor, float height, int maxSummonedCount, float time,
                         ReachMaxSummonedCountAction maxSummonedCountAction);
// Draws one place within `range`; false when that is not walkable. With a `height` and a `time` the minion appears
// there, and is not counted among the caller's summons. Otherwise it appears at `pos`, and is.
bool EnemyCallMinion(int monsterId, int enemyId, engine::Vector3 pos, float range, float hpFactor, float atkFactor,
                     float height, int maxSummonedCount, float time,
                     ReachMaxSummonedCountAction maxSummonedCountAction);
// Hides it, and shows it at `targetPos` after the call's effect.
void CallEnemy(engine::Ref<engine::SceneObject> ins, engine::Vector3 targetPos);
// Throws a pooled copy of the template in an arc, as a summon of the monster `monsterId`.
engine::Ref<engine::SceneObject> CallOneSummoned(engine::Ref<engine::SceneObject> prefab, engine::Vector3 startPos,
                                                 engine::Vector3 targetPos, float height, float time, int monsterId);

}  // namespace GameHelper
