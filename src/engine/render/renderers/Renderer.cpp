#include "engine/render/renderers/Renderer.h"

#include "engine/base/types/Describe.h"
#include "engine/render/frame/Visibility.h"
#include "engine/render/materials/Material.h"

namespace engine {
namespace {
constexpr std::string_view CopyMark = " (Instance)";
}

// Not in OnDestroy, which a renderer that never woke does not get.
Renderer::~Renderer() {
  for (const Ref<Material>& copy : copies_) {
    if (copy) copy->Destroy();
  }
}

void Renderer::SetSharedMaterial(Ref<Material> material) {
  if (SharedMaterials.empty()) SharedMaterials.emplace_back();
  SharedMaterials.front() = material;
}

Ref<Material> Renderer::OwnMaterial() { return Own(0); }

std::vector<Ref<Material>> Renderer::OwnMaterials() {
  for (size_t slot = 0; slot == 0 || slot < SharedMaterials.size(); ++slot) Own(slot);
  return SharedMaterials;
}

Ref<Material> Renderer::Own(size_t slot) {
  if (slot == SharedMaterials.size()) SharedMaterials.emplace_back();
  Ref<Material>& material = SharedMaterials[slot];
  if (!material || std::ranges::find(copies_, material) == copies_.end()) {
    material = copies_.emplace_back(MaterialAt(slot).Copy());
    if (!material->Name.ends_with(CopyMark)) material->Name += CopyMark;
  }
  return material;
}

const Material& Renderer::DefaultMaterial() const {
  if (!default_) default_ = Material::Default(DefaultShader());
  return *default_;
}

bool Renderer::IsVisible() const { return Visibility::IsVisible(*this); }

void Renderer::OnCopied(const Component& original) {
  const std::vector<Ref<Material>>& owned = static_cast<const Renderer&>(original).copies_;
  for (size_t slot = 0; slot < SharedMaterials.size(); ++slot) {
    if (std::ranges::count(owned, SharedMaterials[slot]) > 0) Own(slot);
  }
}

void Renderer::OnEnable() { Visibility::Add(*this); }
void Renderer::OnDisable() { Visibility::Remove(*this); }

DESCRIBE(Renderer) {
  type.Inherits<Component>()
      .Field<&Renderer::SharedMaterials>("Materials")
      .Fields<&Renderer::SortingLayer, &Renderer::SortingOrder>()
      .Property<&Renderer::SharedMaterial, &Renderer::SetSharedMaterial>()
      .Properties<&Renderer::IsVisible, &Renderer::WorldBounds>()
      .Methods<&Renderer::OwnMaterial, &Renderer::OwnMaterials>();
}

}  // namespace engine
