#pragma once
#include "battle/core/BattleEnums.h"
#include "battle/weapons/Summoned.h"

namespace engine {
class CapsuleCollider;
}

// A monster's mine. When it is stepped on or told to, a circle warns, and then lightning strikes it.
class DeceitfulThunder : public Summoned {
 public:
  float range = 1;
  float preTime = 1;          // seconds of warning
  float atkDamageFactor = 1;  // of its master's attack
  std::vector<ObjectType> triggerTypes{ObjectType::Player};
  std::vector<ObjectType> damageTypes{ObjectType::Player, ObjectType::Collider};
  float Damage = 0;

  engine::Ref<engine::CapsuleCollider> trigger;
  bool isOnWarning = false;

  // Arms it.
  void Init(int masterId) override;
  void TriggerAction(engine::Callback<> onEnd) override;
  void OnTriggerEnter(engine::Collider& other) override;

 protected:
  void OnWake() override;
  void OnEnable() override;

 private:
  engine::Routine Strike(engine::Callback<> onEnd);

  DESCRIBED(DeceitfulThunder)
};
