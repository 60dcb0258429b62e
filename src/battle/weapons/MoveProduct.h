#pragma once
#include "engine/scene/Component.h"
#include "framework/core/Holder.h"

// Carries an object of a script or a skill straight across the room, until it meets a wall or the room is left.
class MoveProduct : public Holder<> {
 public:
  bool Activate = true;
  float Speed = 0;
  float Tick = 0;  // seconds between two calls of TickAction
  engine::Callback<> TickAction;
  float timer = 0;

  void Init(float speed, float tick, engine::Callback<> tickAction);
  // Parks the object.
  void OnRemove();
  void OnTriggerEnter(engine::Collider& other) override;

 protected:
  void OnStart() override;
  void OnFrame() override;

  DESCRIBED(MoveProduct)
};
