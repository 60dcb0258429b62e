#pragma once
// Changes that last for as long as `held` keeps them. What has gone by then is left alone.
#include "data/design/properties/PropNameType.h"
#include "framework/core/Holdings.h"
#include "game/progress/properties/FloatCalculator.h"

namespace engine {
class SceneObject;
}

namespace Boosts {

// `undo(*target)` runs at the release, if the target still lives.
template <class T, class F>
void Undo(Holdings& held, engine::Ref<T> target, F undo) {
  held.OnRelease([target, undo] {
    if (target) undo(*target);
  });
}

// On a stack that lives as long as `owner` does.
void Modifier(Holdings& held, engine::Ref<engine::Object> owner, FloatCalculator& stack, FloatType type, float value,
              const char* failure = "属性移除失败！");
// On the property's in-battle layer. A percent property counts in points.
void Property(Holdings& held, PropNameType property, float value);
// The same for a percent property, by a factor: 0.2 is 20 points.
void Points(Holdings& held, PropNameType property, float factor);

// These need a player. 0.2 is a fifth more.
void MoveSpeed(Holdings& held, float factor);
void Attack(Holdings& held, float factor);
// Points of pDamageUp, which the weapons take at once and not only at their next shot.
void DamageAtOnce(Holdings& held, float factor);
// A copy of the template on the player.
void Show(Holdings& held, engine::Ref<engine::SceneObject> effect);
// Of each weapon that it has now.
void AttackSpeed(Holdings& held, float factor);
void RollRegeneration(Holdings& held, float factor);

}  // namespace Boosts
