/*
 * Puts one material in place of another on the object's renderer. Init only stores the pair; the
 * swap waits for Replace, which does nothing while either material or the renderer is missing.
 */
#include "battle/objects/parts/MatReplace.h"

#include "engine/base/types/Describe.h"
#include "engine/render/materials/Material.h"
#include "engine/render/renderers/Renderer.h"

using namespace engine;

void MatReplace::Init(Ref<Material> fromMaterial, Ref<Material> toMaterial) {
  from = fromMaterial;
  to = toMaterial;
}

void MatReplace::Replace() {
  const Ref<Renderer> renderer = GetComponent<Renderer>();
  if (!from || !to || !renderer) return;
  // Empty slots are skipped. Matching by part of the name also finds a copy with a longer name:
  // "Body" matches "Body (Instance)".
  const auto slot = std::ranges::find_if(renderer->SharedMaterials, [this](const Ref<Material>& material) {
    return material && material->Name.find(from->Name) != std::string::npos;
  });
  if (slot != renderer->SharedMaterials.end()) *slot = to;
}

DESCRIBE(MatReplace) {
  type.Inherits<Component>()
      .Fields<&MatReplace::from, &MatReplace::to>()
      .Methods<&MatReplace::Init, &MatReplace::Replace>();
}
