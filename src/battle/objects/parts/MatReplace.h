#pragma once
#include "engine/scene/Component.h"

namespace engine {
class Material;
}

// Swaps one material of its object's renderer on request.
class MatReplace : public engine::Component {
 public:
  engine::Ref<engine::Material> from, to;

  void Init(engine::Ref<engine::Material> fromMaterial, engine::Ref<engine::Material> toMaterial);
  // In the first slot whose material's name contains that of `from`.
  void Replace();

  DESCRIBED(MatReplace)
};
