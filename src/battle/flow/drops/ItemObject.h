#pragma once
#include "engine/scene/Component.h"

DESCRIBED_ENUM(DropItemType, UnCollectable, Collectable_Useable, Collectable_NoUse);

// What a drop does, once, when it is collected.
class InsideItem {
 public:
  virtual ~InsideItem() = default;

  bool HasUsed = false;
  int value = 0;  // this piece's share of the dropped amount

  void Use();

 protected:
  virtual void TakeEffect() = 0;

  DESCRIBED(InsideItem)
};

// A drop that lies on the floor or flies to its collector. Its parent, the carrier that threw it, goes with it.
class ItemObject : public engine::Component {
 public:
  engine::Vector3 Velocity;
  engine::Ref<engine::SceneObject> Target;
  bool bFollow = false;
  bool IsDoneAnimation = false;  // it has landed
  bool IsRotate = false;
  DropItemType Type{};
  float Delay = 1;  // seconds until it may fly
  bool bGet = false;

  // Moves all that is seen of it to this place beside it. That closes in again as the drop flies.
  void ShowAside(engine::Vector3 offset, float seconds);

 protected:
  void OnFrame() override;
  void OnDestroy() override;

  DESCRIBED(ItemObject)
};
