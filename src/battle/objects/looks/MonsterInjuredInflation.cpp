#include "battle/objects/looks/MonsterInjuredInflation.h"

#include "battle/actors/AIActor.h"
#include "engine/base/types/Describe.h"
#include "game/progress/properties/FloatCalculator.h"

using namespace engine;

void MonsterInjuredInflation::OnStart() {
  monster = GetComponent<AIActor>();
  initialSize = GetTransform().LocalScale();
  initialSpeed = monster->BattleProperty.MoveSpeed();
}

void MonsterInjuredInflation::Check() {
  if (!monster || monster->Property.MaxHP <= 0) return;
  BattleActorProperty& stats = monster->BattleProperty;
  const float lost = 1 - stats.HP / monster->Property.MaxHP;
  if (std::exchange(HPLostRate, lost) == lost) return;
  const float growth = 1 + lost * amplification;
  GetTransform().SetLocalScale(initialSize * growth);
  if (!movespeedFollow) return;
  stats.MoveSpeedCalculator()->AddValue(FloatType::value, growth * growth * initialSpeed - stats.MoveSpeed());
}

DESCRIBE(MonsterInjuredInflation) {
  using T = MonsterInjuredInflation;
  type.Inherits<Component>()
      .Fields<&T::amplification, &T::movespeedFollow>()
      .State<&T::monster, &T::initialSize, &T::initialSpeed, &T::HPLostRate>()
      .Methods<&T::Check>();
}
