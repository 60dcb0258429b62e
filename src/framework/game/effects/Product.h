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
  ProductType type = ProductType::Normal;
  int creatorID = 0;

  void Init(int id, ProductType productType);
  // Parks the object in the pool.
  void OnRemove() override;
  virtual bool IsBullet() const { return false; }

  DESCRIBED(Product)
};
