#pragma once
#include "engine/scene/Component.h"

class AIActor;

// Swells its monster as it loses HP. The speed follows the square of the growth.
class MonsterInjuredInflation : public engine::Component {
 public:
  float amplification = 1;  // the growth at no HP
  bool movespeedFollow = true;

  engine::Ref<AIActor> monster;
  engine::Vector3 initialSize;
  float initialSpeed = 0;
  float HPLostRate = 0;

  // The monster calls it when its HP has dropped.
  void Check();

 protected:
  void OnStart() override;

  DESCRIBED(MonsterInjuredInflation)
};
