/*
 * Manages a renderer's materials, which are shared until someone asks for its own. Own then
 * replaces a slot's material with a copy and notes the source in `copies_`, so that later calls
 * find the copy and Uses still knows the source. The renderer owns these copies and destroys them
 * at its end. While enabled, it is also registered with Visibility.
 */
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
  // Goes through the copies alone, since other renderers may still use the shared materials.
  for (const auto& [copy, source] : copies_) {
    if (copy) copy->Destroy();
  }
}

void Renderer::SetSharedMaterial(Ref<Material> material) {
  if (SharedMaterials.empty()) SharedMaterials.emplace_back();
  SharedMaterials.front() = material;
}

Ref<Material> Renderer::OwnMaterial() { return Own(0); }

std::vector<Ref<Material>> Renderer::OwnMaterials() {
  // Slot 0 is always visited, so an empty list gets one material of its own.
  for (size_t slot = 0; slot == 0 || slot < SharedMaterials.size(); ++slot) Own(slot);
  return SharedMaterials;
}

bool Renderer::Uses(Ref<Material> material) const {
  return std::ranges::any_of(SharedMaterials, [&](const Ref<Material>& held) {
    // A slot that holds a copy also counts as using the material it was copied from.
    const OwnCopy* own = FindOwn(held);
    return held == material || (own && own->Source == material);
  });
}

const Renderer::OwnCopy* Renderer::FindOwn(Ref<Material> copy) const {
  const auto found = std::ranges::find(copies_, copy, &OwnCopy::Copy);
  return found == copies_.end() ? nullptr : &*found;
}

Ref<Material> Renderer::Own(size_t slot) {
  // Adds one slot at most, so `slot` must not exceed the size.
  if (slot == SharedMaterials.size()) SharedMaterials.emplace_back();
  Ref<Material>& material = SharedMaterials[slot];
  if (!material || !FindOwn(material)) {
    // The copy is of what MaterialAt gives for the slot, while the source is what the slot held,
    // which may be none. Both are taken before the slot is overwritten.
    material = copies_.emplace_back(OwnCopy{MaterialAt(slot).Copy(), material}).Copy;
    // A copy of a copy already ends with the mark and does not get it twice.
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
  for (size_t slot = 0; slot < SharedMaterials.size(); ++slot) {
    // The slots still name the original's own copies, which the original will destroy. This
    // renderer needs copies of its own.
    const OwnCopy* theirs = static_cast<const Renderer&>(original).FindOwn(SharedMaterials[slot]);
    if (!theirs) continue;
    Own(slot);
    // Own noted the original's copy as the source; the material behind that one is put in its
    // place, so that Uses still finds it.
    copies_.back().Source = theirs->Source;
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
