#include "battle/actors/EnemyStaticData.h"

#include "battle/actors/Actor.h"
#include "engine/base/system/Random.h"
#include "engine/base/types/Describe.h"

using namespace engine;

Ref<Actor> EnemyGroupData::GetRandActor() const {
  return AIActors.empty() ? nullptr : AIActors[Random::Range(0, static_cast<int>(AIActors.size()))];
}

Shared<EnemyGroupData> EnemyStaticData::GetEnemyGroup(int id) const {
  const auto found = std::ranges::find(EnemyGroupDatas, id, [](const auto& group) { return group->ID; });
  return found == EnemyGroupDatas.end() ? nullptr : *found;
}

DESCRIBE(EnemyGroupData) {
  type.Fields<&EnemyGroupData::ID, &EnemyGroupData::AIActors>().Methods<&EnemyGroupData::GetRandActor>();
}

DESCRIBE(EnemyStaticData) {
  type.Inherits<Asset>().Fields<&EnemyStaticData::EnemyGroupDatas>().Methods<&EnemyStaticData::GetEnemyGroup>();
}
