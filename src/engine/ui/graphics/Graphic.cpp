#include "engine/ui/graphics/Graphic.h"

#include "engine/base/types/Describe.h"
#include "engine/render/materials/Material.h"
#include "engine/render/text/Font.h"
#include "engine/scene/ComponentChecks.h"
#include "engine/ui/canvas/Canvas.h"

namespace engine {

Triangles& Graphic::Shape::With(Ref<Texture> texture) {
  if (Layers.empty() || Layers.back().Texture != texture) Layers.push_back({.Texture = texture});
  return Layers.back().Triangles;
}

// Not in OnDestroy, which a graphic that never woke does not get.
Graphic::~Graphic() {
  if (ownMaterial_) ownMaterial_->Destroy();
}

void Graphic::SetColor(Color color) {
  if (Accepts(*this, std::isfinite(color.r + color.g + color.b + color.a), "colour")) ChangeShape(color_, color);
}

Ref<Material> Graphic::OwnMaterial() {
  if (ownMaterial_ && material_ == ownMaterial_) return ownMaterial_;
  if (ownMaterial_) ownMaterial_->Destroy();
  ownMaterial_ = material_ ? material_->Copy() : Material::Create("UI");
  SetMaterial(ownMaterial_);
  return ownMaterial_;
}

const Graphic::Shape& Graphic::GetShape(float pixelsPerUnit) {
  const std::pair wanted(pixelsPerUnit, Font::Generation());
  if (!std::exchange(shapeChanged_, false) && builtFor_ == wanted) return shape_;
  builtFor_ = wanted;
  shape_.Layers.clear();
  Guard([&] { Build(shape_, pixelsPerUnit); });
  std::erase_if(shape_.Layers, [](const CanvasBatch& layer) { return layer.Triangles.IsEmpty(); });

  Vector3 least = Vector3::Infinite, most = -Vector3::Infinite;
  for (const CanvasBatch& layer : shape_.Layers) {
    for (const Vertex& vertex : layer.Triangles.Vertices) {
      least = Min(least, vertex.Position);
      most = Max(most, vertex.Position);
    }
  }
  shape_.Bounds = shape_.Layers.empty() ? Rect{} : Rect{least.x, least.y, most.x - least.x, most.y - least.y};
  return shape_;
}

void Graphic::OnParentChanged() {
  if (drawnBy_) drawnBy_->tree_.MarkChanged();
  Canvas::MarkTreeChanged(*this);
}

void Graphic::OnEnable() {
  LayoutComponent::OnEnable();
  Graphic::OnParentChanged();
}

void Graphic::OnCopied(const Component& original) {
  if (material_ && material_ == static_cast<const Graphic&>(original).ownMaterial_) OwnMaterial();
}

DESCRIBE(Graphic) {
  using G = Graphic;
  type.Inherits<LayoutComponent>()
      .Field<&G::color_, &G::SetColor>("Color")
      .Field<&G::material_, &G::SetMaterial>("Material")
      .Fields<&G::TakesPointer>()
      .Property<&G::Alpha, &G::SetAlpha>()
      .Property<&G::RendererAlpha, &G::SetRendererAlpha>()
      .Methods<&G::OwnMaterial>();
}

}  // namespace engine
