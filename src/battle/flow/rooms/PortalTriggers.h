#pragma once
#include "engine/scene/Component.h"

namespace engine {
class CapsuleCollider;
}

// One of a pair of portals: the player who stands in it is moved to the other, and both cool down.
class PortalTriggers : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> Next;
  float startDelay = 0;  // seconds that the player must stand in it
  float coolDown = 2;
  // Shown while the player stands in it and while it is ready, and played at a departure and at an arrival.
  engine::Ref<engine::SceneObject> Eff_Start, Eff_Active, Eff_Go, Eff_Come;

  engine::Ref<engine::CapsuleCollider> NextCollider;
  float CDTimer = 0;   // it is ready at 0 and below
  float Duration = 0;  // for which the player has stood in it

  void Execution();
  void PlayPortalComeEffect();

  void OnTriggerEnter(engine::Collider& other) override;
  void OnTriggerStay(engine::Collider& other) override;
  void OnTriggerExit(engine::Collider& other) override;

 protected:
  void OnStart() override;
  void OnFrame() override;

 private:
  void CoolDown();

  DESCRIBED(PortalTriggers)
};

// Marks the object that holds a battle's items.
class BattleItemMgr : public engine::Component {
  DESCRIBED(BattleItemMgr)
};
