#include "battle/core/Product.h"

#include "engine/base/types/Describe.h"
#include "engine/scene/Application.h"

using namespace engine;

namespace {
constinit Product::Recycler recycle = nullptr;
}

AT_STAGE(ForgetProductRecycler, Stage::EngineShutdown) { recycle = nullptr; }

void Product::SetRecycler(Recycler recycler) { recycle = recycler; }

void Product::Init(int id, ProductType productType) {
  type = productType;
  creatorID = id;
}

void Product::OnRemove() {
  if (!IsAlive() || !OwnerIfAny()) return;
  recycle ? recycle(Owner()) : Owner().Destroy();
}

DESCRIBE(Product) {
  type.Inherits<Component>()
      .Implements<IProduct>()
      .Fields<&Product::type, &Product::creatorID>()
      .Methods<&Product::Init, &Product::OnRemove>();
}
