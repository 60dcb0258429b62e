#include "battle/objects/looks/ActorEffectComponent.h"

#include "battle/actors/Actor.h"
#include "engine/base/types/Describe.h"
#include "framework/game/pool/ObjectPool.h"

using namespace engine;

namespace {

void Park(Ref<SceneObject> effect) {
  if (effect) ObjectPool::Instance().RecycleObj(effect);
}

}  // namespace

Ref<Actor> ActorEffectComponent::GetActor() const { return GetComponent<Actor>(); }

Ref<SceneObject> ActorEffectComponent::AddEffectSingle(Ref<SceneObject> effectPref) {
  const std::string name = effectPref->Name();
  Ref<SceneObject> effect = MapNameToEffect.ValueOr(name).Effect;
  if (!effect) effect = ObjectPool::Instance().GetObj(effectPref);
  EffectUnit& unit = MapNameToEffect[name];
  unit = {effect, unit.Nick + 1};
  effect->GetTransform().SetPosition(GetTransform().Position());
  return effect;
}

void ActorEffectComponent::RemoveEffect(Ref<SceneObject> effect) {
  if (EffectUnit* unit = MapNameToEffect.Find(effect->Name())) {
    if (--unit->Nick > 0) return;
    const Ref<SceneObject> shared = unit->Effect;
    MapNameToEffect.Remove(effect->Name());
    effect = shared;
  }
  Park(effect);
}

void ActorEffectComponent::RemoveAllEffect() {
  for (const auto& [name, unit] : std::exchange(MapNameToEffect, {})) Park(unit.Effect);
}

DESCRIBE(EffectUnit) { type.Constructor<Ref<SceneObject>, int>().State<&EffectUnit::Effect, &EffectUnit::Nick>(); }

DESCRIBE(ActorEffectComponent) {
  using T = ActorEffectComponent;
  type.Inherits<Component>()
      .State<&T::MapNameToEffect>()
      .Property<&T::GetActor>("Actor")
      .Methods<&T::AddEffectSingle, &T::RemoveEffect, &T::RemoveAllEffect>();
}
