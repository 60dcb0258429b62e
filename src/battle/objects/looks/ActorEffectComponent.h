#pragma once
#include "engine/base/Dictionary.h"
#include "engine/scene/Component.h"

class Actor;

struct EffectUnit {
  engine::Ref<engine::SceneObject> Effect;
  int Nick = 0;  // its users

  EffectUnit() = default;
  EffectUnit(engine::Ref<engine::SceneObject> effect, int nick) : Effect(effect), Nick(nick) {}

  DESCRIBED(EffectUnit)
};

// An actor's effects that several buffs share: one pooled copy of each template, for as long as it has a user.
class ActorEffectComponent : public engine::Component {
 public:
  engine::Dictionary<std::string, EffectUnit> MapNameToEffect;

  engine::Ref<Actor> GetActor() const;
  // Moves the copy to the actor.
  engine::Ref<engine::SceneObject> AddEffectSingle(engine::Ref<engine::SceneObject> effectPref);
  // One whose name it does not know goes to the pool at once.
  void RemoveEffect(engine::Ref<engine::SceneObject> effect);
  void RemoveAllEffect();

 protected:
  void OnDestroy() override { RemoveAllEffect(); }

  DESCRIBED(ActorEffectComponent)
};
