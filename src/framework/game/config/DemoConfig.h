#pragma once
#include "engine/assets/Asset.h"
#include "engine/scene/Component.h"

// Tuning values of the battle.
class DemoConfig : public engine::Asset {
 public:
  float PlayerHitTime = 0;
  float HitDistance = 0.2f;
  float RollDistance = 8;
  float RunSpeed = 5;
  float PlayerPerShootTime = 0.3f;
  float RemoteAIPatrolSpeed = 5;
  float AIPerMaxMoveDistance = 10;
  float AIPoundDistance = 3;
  float AIPoundSpeed = 30;
  float RollSensitivity = 0.2f;
  float AIHitTime = 0.2f;
  float AIHitDistance = 0.1f;
  float RollJoyDistance = 0.9f;
  float AIAttackLineTime = 0.5f;
  float PlayerHitCD = 0.2f;

  DESCRIBED(DemoConfig)
};

// Makes its configuration's values the game's when it wakes. RollSpeed receives RollDistance.
class DemoDataProperty : public engine::Component {
 public:
  engine::Ref<DemoConfig> Config;

  static inline float PlayerHitTime, HitDistance, RollSpeed, RunSpeed, PlayerPerShootTime, RemoteAIPatrolSpeed,
      AIPerMaxMoveDistance, AIPoundDistance, AIPoundSpeed, RollSensitivity, AIHitTime, AIHitDistance, RollJoyDistance,
      AIAttackLineTime, PlayerHitCD;

 protected:
  void OnWake() override;

  DESCRIBED(DemoDataProperty)
};
