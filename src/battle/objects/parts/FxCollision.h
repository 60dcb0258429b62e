#pragma once
#include "battle/core/BattleEnums.h"
#include "engine/scene/Component.h"

// Makes its object's particles hurt the actors that they hit.
class FxCollision : public engine::Component {
 public:
  float Damage = 0;
  std::vector<ObjectType> Targets;
  std::string DmgName;

  void Set(float damage, std::vector<ObjectType> target);
  void OnParticleCollision(engine::SceneObject& other) override;

  DESCRIBED(FxCollision)
};
