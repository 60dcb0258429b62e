#include "engine/assets/Asset.h"

#include "engine/base/types/Copier.h"
#include "engine/base/types/Describe.h"

namespace engine {

void Asset::Destroy() {
  if (!IsAlive()) return;
  Retire();
  OnDestroy();
}

Ref<Asset> Asset::Clone() const {
  const TypeInfo& type = GetType();
  if (!type.NewObject) throw std::logic_error("a " + type.Name + " cannot be cloned");
  auto* copy = static_cast<Asset*>(type.NewObject());
  Copier().CopyFields(*this, *copy);
  copy->OnLoaded();
  return copy;
}

DESCRIBE(Asset) { type.Inherits<Object>().Fields<&Asset::Name>().Methods<&Asset::Destroy, &Asset::Clone>(); }
DESCRIBE(TextAsset) { type.Inherits<Asset>().Fields<&TextAsset::Text>(); }
DESCRIBE(CurveAsset) { type.Inherits<Asset>().Fields<&CurveAsset::Curve>(); }

}  // namespace engine
