#include "battle/actors/ActorStats.h"

#include "engine/base/types/Describe.h"
#include "framework/game/config/DemoConfig.h"
#include "game/progress/properties/FloatCalculator.h"

using namespace engine;

namespace {

const Shared<FloatCalculator>& StackOn(Shared<FloatCalculator>& stack, float base) {
  if (!stack) stack = Share(FloatCalculator(base, 0, FloatCalculator::Unbounded));
  return stack;
}

}  // namespace

float BattleActorProperty::Atk() { return AtkCalculator()->Value(); }

float BattleActorProperty::MoveSpeed() { return MoveSpeedCalculator()->Value(); }

const Shared<FloatCalculator>& BattleActorProperty::AtkCalculator() { return StackOn(atk_, mAtk); }

const Shared<FloatCalculator>& BattleActorProperty::MoveSpeedCalculator() { return StackOn(moveSpeed_, mMoveSpeed); }

void BattleActorProperty::SetAtk(float value) { StackOn(atk_, value)->SetValue(value); }

void BattleActorProperty::AddAtk(float value) { StackOn(atk_, value)->AddValue(FloatType::value, value); }

void AIActorProperty::SetAIPropDef() {
  RemoteAIPatrolSpeed = DemoDataProperty::RemoteAIPatrolSpeed;
  AIPerMaxMoveDistance = DemoDataProperty::AIPerMaxMoveDistance;
  AISkillDistance = DemoDataProperty::AIPoundDistance;
  AIPoundSpeed = DemoDataProperty::AIPoundSpeed;
  AIHitTime = DemoDataProperty::AIHitTime;
  AIHitDistance = DemoDataProperty::AIHitDistance;
  AIAttackLineTime = DemoDataProperty::AIAttackLineTime;
}

DESCRIBE(ActorProperty) { type.Fields<&ActorProperty::MaxHP>(); }

DESCRIBE(BattleActorProperty) {
  using T = BattleActorProperty;
  type.Fields<&T::HP, &T::AtkRate, &T::KillCure, &T::mMoveSpeed, &T::mAtk>()
      .Properties<&T::Atk, &T::MoveSpeed>()
      .Property<&T::AtkCalculator, &T::SetAtkCalculator>()
      .Property<&T::MoveSpeedCalculator, &T::SetMoveSpeedCalculator>()
      .Methods<&T::SetAtk, &T::AddAtk>();
}

DESCRIBE(AIActorProperty) {
  using T = AIActorProperty;
  type.Fields<&T::mass, &T::atkWait, &T::repelTime, &T::RemoteAIPatrolSpeed, &T::AIPerMaxMoveDistance,
              &T::AISkillDistance, &T::AIPoundSpeed, &T::AIHitTime, &T::AIHitDistance, &T::AIAttackLineTime,
              &T::AnimationSpeed, &T::HpbarHeight>()
      .Methods<&T::SetAIPropDef>();
}
