#pragma once
#include "battle/objects/traps/Trap.h"
#include "engine/base/Dictionary.h"

// The player's ball of ice, fire or lightning. It hurts the monsters that it touches, and melts away.
class ElementBall : public Trap {
 public:
  DESCRIBED_ENUM(ElementType, Ice, Flame, Lightning);

  engine::Ref<engine::SceneObject> elementPrefab;  // its look, of radius 1
  engine::Ref<engine::SceneObject> ClosePrefab;
  float damage = 23.3f;
  ElementType elementType = ElementType::Ice;
  float lifeTime = 10;
  float minRadius = 0.2f;  // its scale at the end
  float addRadius = 0.2f;  // how far it reaches beyond Init's range
  float damageDur = 0.5f;  // seconds between two hits on one monster
  float speed = 5;

  void Init(float givenDamage, float range, float life) override;
  void SetDamageDur(float seconds) { damageDur = seconds; }
  void OnClose() override;

 protected:
  void OnWake() override;
  void OnStart() override;
  void OnFixedStep() override;
  void OnStay(engine::Collider& other) override;

 private:
  struct Cooldown {
    int MonsterId;
    float Left;
  };

  std::vector<Cooldown> cooldowns_;

  DESCRIBED(ElementBall)
};
