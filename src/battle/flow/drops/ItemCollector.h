#pragma once
#include "engine/scene/Component.h"
#include "framework/core/Holder.h"

class ItemObject;

// On the player. Draws in the drops that touch its trigger, and all of them when a room is cleared.
class ItemCollector : public Holder<> {
 public:
  engine::Ref<engine::SceneObject> GetVFX;
  float GetDistance = 0.2f;                          // a drop nearer than this is taken
  std::vector<engine::Ref<ItemObject>> ItemObjects;  // on their way

  void Collect(engine::Ref<engine::Collider> collider);
  // Uses it, if it is of that type.
  void ItemGetAction(engine::Ref<ItemObject> item);
  // Also what still lies or flies, which then only looks as if it were yet to be taken.
  void UseAll();

  void OnTriggerEnter(engine::Collider& other) override;

 protected:
  void OnWake() override;
  void OnFrame() override;

 private:
  void GatherSoon(bool withTimedPickups);
  void Gather(bool withTimedPickups);
  void Attract(ItemObject& item);
  bool HasArrived(const ItemObject& item) const;
  void Take(ItemObject& item);

  DESCRIBED(ItemCollector)
};
