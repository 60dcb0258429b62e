#pragma once
#include "engine/scene/Component.h"

// A Deathrattle outlives its creator.
DESCRIBED_ENUM(ProductType, Normal, Deathrattle);

class IProduct {
 public:
  virtual ~IProduct() = default;
  virtual void OnRemove() = 0;
};

// Something that an actor leaves in the world: a bullet, a ground warning, an effect.
class Product : public engine::Component, public IProduct {
 public:
  using Recycler = void (*)(engine::Ref<engine::SceneObject> object);

  ProductType type = ProductType::Normal;
  int creatorID = 0;

  // Where the objects of removed products go; the framework says so at start-up. Without one they are destroyed.
  static void SetRecycler(Recycler recycler);

  void Init(int id, ProductType productType);
  // Takes the object out of the world.
  void OnRemove() override;

  DESCRIBED(Product)
};
