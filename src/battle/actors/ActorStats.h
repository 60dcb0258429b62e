#pragma once
// An actor's numbers.
#include "engine/base/Nullable.h"
#include "engine/base/types/Described.h"

class FloatCalculator;

struct ActorProperty {
  float MaxHP = 0;

  DESCRIBED(ActorProperty)
};

// Attack and speed are changed through their stacks of modifiers. A stack takes its base when it is first used: a base
// written after that is not seen.
class BattleActorProperty {
 public:
  float HP = 0;
  float AtkRate = 0;
  int KillCure = 0;
  float mMoveSpeed = 0;
  float mAtk = 0;

  float Atk();
  float MoveSpeed();
  const engine::Shared<FloatCalculator>& AtkCalculator();
  const engine::Shared<FloatCalculator>& MoveSpeedCalculator();
  // Sets the stack's value; its modifiers are not applied again.
  void SetAtk(float value);
  // A flat modifier that cannot be taken back.
  void AddAtk(float value);

 private:
  void SetAtkCalculator(engine::Shared<FloatCalculator> stack) { atk_ = std::move(stack); }
  void SetMoveSpeedCalculator(engine::Shared<FloatCalculator> stack) { moveSpeed_ = std::move(stack); }

  engine::Shared<FloatCalculator> moveSpeed_, atk_;

  DESCRIBED(BattleActorProperty)
};

// A monster's tuning, set in its template.
struct AIActorProperty {
  float mass = 10;         // divides the knock-back force
  float atkWait = 2;       // seconds between two attacks
  float repelTime = 0.3f;  // seconds that a hit reaction lasts; without any, there is no knock-back either
  float RemoteAIPatrolSpeed = 0, AIPerMaxMoveDistance = 0, AISkillDistance = 0, AIPoundSpeed = 0;
  float AIHitTime = 0, AIHitDistance = 0, AIAttackLineTime = 0;
  float AnimationSpeed = 0;
  float HpbarHeight = 0;  // 0 stands for 2

  // Takes the tuning that all monsters share in place of the template's.
  void SetAIPropDef();

  DESCRIBED(AIActorProperty)
};
