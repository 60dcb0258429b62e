#pragma once
// Starting and ending the particles, trails and weapons of an object.
#include <vector>

#include "battle/core/BattleEnums.h"
#include "engine/scene/Component.h"

namespace engine {
class ParticleSystem;
}

namespace ExtensionMethods {

// Activates the object, and starts every particle system and trail at or below it anew, inactive ones too.
void StartAllEffect(engine::Ref<engine::SceneObject> obj);
// Deactivates the particle systems' objects and disables the trails. Like the next one, it passes over objects that are
// tagged "EffectFillter".
void ShutAllEffect(engine::Ref<engine::SceneObject> obj);
// Stops and clears them, and switches nothing off.
void StopAllEffect(engine::Ref<engine::SceneObject> obj);

// Begins a new run. Unless `i` is negative, the audio node of the system's object hears of it.
void Play(engine::Ref<engine::ParticleSystem> ps, int i);
// Calls `action` at every start of the system. After the first run it goes on as a tracked routine of CoroutineSystem.
engine::Routine OnParticleSystemPlayed(engine::Ref<engine::ParticleSystem> ps, engine::Callback<> action);

}  // namespace ExtensionMethods

namespace GameHelper {

// A started copy from the pool, with its parent's pose. It plays until it is given to RecycleEffect.
engine::Ref<engine::SceneObject> CreatEffect(engine::Ref<engine::SceneObject> effect,
                                             engine::Ref<engine::Transform> parent);
void RecycleEffect(engine::Ref<engine::SceneObject> effect);
// Both skip what is gone; the first empties the list.
void RecycleEffect(std::vector<engine::Ref<engine::SceneObject>>& effects);
void RecycleEffectArray(std::vector<engine::Ref<engine::SceneObject>> effects);

// The weapon systems on the object itself, not those of its children.
void BeginAllFire(engine::Ref<engine::SceneObject> obj, int sourceId, AttackType attackType);
void ShutAllFire(engine::Ref<engine::SceneObject> obj);

}  // namespace GameHelper
