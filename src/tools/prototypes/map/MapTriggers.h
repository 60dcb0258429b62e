#pragma once
// Triggers in the battle's map, for the player to walk into.
#include "engine/scene/Component.h"

class Weapon;

namespace Prototype {

// Rolls four offers, once, and has the shop shown. Nothing can be bought.
class MapShopEnter : public engine::Component {
 public:
  std::vector<int> Options;

  void RefreshUI();
  void OnTriggerEnter(engine::Collider& other) override;

  DESCRIBED(MapShopEnter)
};

// Shows the reset button while the player stands at its weapons.
class WeaponMapObj : public engine::Component {
 public:
  std::vector<engine::Ref<Weapon>> ObjWeapon;

  void OnTriggerEnter(engine::Collider& other) override;
  void OnTriggerExit(engine::Collider& other) override;

  DESCRIBED(WeaponMapObj)
};

// Opens the console.
class ConsoleTrigger : public engine::Component {
 public:
  void OnTriggerEnter(engine::Collider& other) override;

  DESCRIBED(ConsoleTrigger)
};

}  // namespace Prototype
