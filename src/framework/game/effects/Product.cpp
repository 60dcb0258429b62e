#include "framework/game/effects/Product.h"

#include "engine/base/types/Describe.h"
#include "framework/game/effects/EffectSystem.h"
#include "framework/game/pool/ObjectPool.h"

using namespace engine;

void Product::Init(int id, ProductType productType) {
  type = productType;
  creatorID = id;
}

void Product::OnRemove() {
  if (!IsAlive() || !OwnerIfAny()) return;
  EffectSystem& effects = EffectSystem::Instance();
  effects.IsPlayingCopy(Owner()) ? effects.RecycleInstance(Owner()) : ObjectPool::Instance().RecycleObj(Owner());
}

DESCRIBE(Product) {
  type.Inherits<Component>()
      .Implements<IProduct>()
      .Fields<&Product::type, &Product::creatorID>()
      .Methods<&Product::Init, &Product::OnRemove>();
}
