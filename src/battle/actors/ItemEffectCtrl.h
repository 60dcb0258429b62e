#pragma once
#include "framework/core/Holder.h"

struct EnterRoomEvent;

// Plays a pooled effect that points somewhere, such as the trail of a roll. A new room stops all effects below it.
class ItemEffectCtrl : public Holder<> {
 public:
  engine::Ref<engine::Transform> EffectPoint;
  engine::Ref<engine::SceneObject> EffectPrefab;
  float directionOffse = 0;  // from the point, along the direction

  // A negative lifetime stands for the effect's own. `resetAction` runs just before it is parked.
  engine::Ref<engine::SceneObject> PlayEffect(engine::Vector3 direction, float lifeTime,
                                              engine::Callback<> resetAction = nullptr);

 protected:
  void OnStart() override;

 private:
  void OnEnterRoom(const EnterRoomEvent&);

  DESCRIBED(ItemEffectCtrl)
};

// Parks its object when its particle system reports that it has stopped.
class ParticleSystemAutoRecycle : public engine::Component {
 public:
  void OnParticlesStopped() override;

  DESCRIBED(ParticleSystemAutoRecycle)
};
