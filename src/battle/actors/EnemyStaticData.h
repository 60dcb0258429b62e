#pragma once
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/base/Nullable.h"

class Actor;

struct EnemyGroupData {
  int ID = 0;
  std::vector<engine::Ref<Actor>> AIActors;

  // None when there are none.
  engine::Ref<Actor> GetRandActor() const;

  DESCRIBED(EnemyGroupData)
};

// Groups of monsters' templates, from before the design tables.
class EnemyStaticData : public engine::Asset {
 public:
  std::vector<engine::Shared<EnemyGroupData>> EnemyGroupDatas;

  // The first with that id, or none.
  engine::Shared<EnemyGroupData> GetEnemyGroup(int id) const;

  DESCRIBED(EnemyStaticData)
};
