#pragma once
#include "battle/core/HitContract.h"
#include "battle/weapons/FireBase.h"
#include "battle/weapons/special/DamageRecord.h"

class Actor;

// A monster's trigger volume that hits whoever enters it, with the monster's attack, for as long as it is active.
class MeleeAtkSystem : public FireBase, public DamageRecord {
 public:
  DamageTagList DamageTags;
  std::vector<ObjectType> DamageTypes{ObjectType::Player};

  int sourceId = 0;
  engine::Ref<Actor> ai;

  int GetSourceId() const override { return sourceId; }
  void OnTriggerEnter(engine::Collider& other) override;

 protected:
  void OnStart() override;

  DESCRIBED(MeleeAtkSystem)
};
