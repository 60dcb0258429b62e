#pragma once
// Changes that last for as long as `held` keeps them. What has gone by then is left alone.
#include "data/design/properties/PropNameType.h"
#include "framework/core/Holdings.h"
#include "game/progress/properties/FloatCalculator.h"

namespace Boosts {

// `undo(*target)` runs at the release, if the target still lives.
template <class T, class F>
void Undo(Holdings& held, engine::Ref<T> target, F undo) {
  held.OnRelease([target, undo] {
    if (target) undo(*target);
  });
}

// On a stack that lives as long as `owner` does.
void Modifier(Holdings& held, engine::Ref<engine::Object> owner, FloatCalculator& stack, FloatType type, float value);
// On the property's in-battle layer. A percent property counts in points.
void Property(Holdings& held, PropNameType property, float value);

// These need a player. 0.2 is a fifth more.
void MoveSpeed(Holdings& held, float factor);
// Of each weapon that it has now.
void AttackSpeed(Holdings& held, float factor);
void RollRegeneration(Holdings& held, float factor);

}  // namespace Boosts
