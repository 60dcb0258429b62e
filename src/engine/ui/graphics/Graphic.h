#pragma once
#include "engine/render/renderers/CanvasDrawable.h"
#include "engine/scene/CopyAware.h"
#include "engine/ui/layout/Layout.h"

namespace engine {

class Canvas;

// Something that a canvas draws in its object's rect; an object has at most one.
class Graphic : public LayoutComponent, public CopyAware {
 public:
  // Whether the pointer hits its rect, seen or not.
  bool TakesPointer = true;

  ~Graphic() override;

  // A colour that is not finite is refused with an error.
  Color GetColor() const { return color_; }
  void SetColor(Color color);
  float Alpha() const { return color_.a; }
  void SetAlpha(float alpha) { SetColor(color_.WithAlpha(alpha)); }
  // Two more factors on the colour, which are not stored: the first is a control's look, the second is for fading.
  Color Tint() const { return tint_; }
  void SetTint(Color tint) { ChangeLook(tint_, tint); }
  float RendererAlpha() const { return rendererAlpha_; }
  void SetRendererAlpha(float alpha) { ChangeLook(rendererAlpha_, Clamp01(alpha)); }

  // None for the plain one. It stays its maker's.
  Ref<Material> GetMaterial() const { return material_; }
  void SetMaterial(Ref<Material> material) { ChangeLook(material_, material); }
  // From the first call on a copy, which only this graphic uses and which goes with it. A copy of the graphic gets
  // a copy of that.
  Ref<Material> OwnMaterial();

  void OnRectChanged() override { MarkShapeChanged(); }
  void OnParentChanged() override;

 protected:
  // Triangles in the object's space, from back to front.
  struct Shape {
    std::vector<CanvasBatch> Layers;
    Rect Bounds;

    // The last layer, or a new one when that has another texture.
    Triangles& With(Ref<Texture> texture);
  };

  Graphic() = default;

  // `pixelsPerUnit` is the canvas's.
  virtual void Build(Shape& shape, float pixelsPerUnit) = 0;
  void MarkShapeChanged() { shapeChanged_ = lookChanged_ = true; }
  template <class T>
  void ChangeShape(T& field, T value) {
    if (std::exchange(field, value) != value) MarkShapeChanged();
  }

  // Content fills the fields directly, so they go through their setters once.
  void OnWake() override { SetColor(std::exchange(color_, Color::White)); }
  void OnEnable() override;
  void OnDisable() override { OnEnable(); }

 private:
  friend class CanvasTree;

  template <class T>
  void ChangeLook(T& field, T value) {
    if (std::exchange(field, value) != value) lookChanged_ = true;
  }
  const Shape& GetShape(float pixelsPerUnit);
  void OnCopied(const Component& original) override;

  bool lookChanged_ = true;
  bool shapeChanged_ = true;
  Color color_ = Color::White;
  Ref<Material> material_;

  Color tint_ = Color::White;
  float rendererAlpha_ = 1;
  Ref<Material> ownMaterial_;
  Ref<Canvas> drawnBy_;
  Shape shape_;
  std::pair<float, int> builtFor_;  // pixels per unit and generation of glyphs

  DESCRIBED(Graphic)
};

}  // namespace engine
