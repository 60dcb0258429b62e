#pragma once
#include "engine/scene/Component.h"

class Actor;

// On a monster's bullet: its hit stops the player's weapons for a time. The end of one silence lifts a later one too.
class SilenceComponent : public engine::Component {
 public:
  float time = 2;  // seconds

  void OnHit(engine::Ref<Actor> actor);

 protected:
  void OnStart() override;

 private:
  void ShowOn(engine::Transform& actor) const;

  DESCRIBED(SilenceComponent)
};
