#pragma once
#include "engine/base/math/Shapes.h"
#include "engine/render/renderers/SortingLayer.h"
#include "engine/scene/Component.h"
#include "engine/scene/CopyAware.h"

namespace engine {

class DrawQueue;
class Material;

// Shows something to the cameras while it is enabled. A subclass says where (WorldBounds) and what (Draw); if it
// overrides OnEnable or OnDisable, it calls these here too.
//
// The components of its object get OnBecameVisible, OnBecameInvisible and OnWillRender, provided there is a device.
class Renderer : public Component, public CopyAware {
 public:
  // By slot. Changing one of them changes all its users. Content writes "Materials: [Steel.mat, {Shader: Unlit}]".
  std::vector<Ref<Material>> SharedMaterials;
  engine::SortingLayer SortingLayer;
  int SortingOrder = 0;

  ~Renderer() override;

  // Of the first slot.
  Ref<Material> SharedMaterial() const { return SharedMaterials.empty() ? nullptr : SharedMaterials.front(); }
  void SetSharedMaterial(Ref<Material> material);
  // Puts copies into the slots, unless they hold this renderer's copies already, and gives them. They are named
  // "NAME (Instance)", and end with the renderer. A copy of the renderer gets copies of them.
  Ref<Material> OwnMaterial();
  std::vector<Ref<Material>> OwnMaterials();
  // Whether a slot holds it, or this renderer's copy of it.
  bool Uses(Ref<Material> material) const;

  // Whether a camera saw it in the last frame.
  bool IsVisible() const;
  // All that it draws lies inside.
  virtual Bounds WorldBounds() const = 0;
  // Called for each camera that sees the bounds. It changes nothing in the scene.
  virtual void Draw(DrawQueue& queue) = 0;

  static Bounds ToWorld(const Bounds& local, const Matrix4& pose) {
    const auto reach = [&](int axis, float size) {
      const Vector4& column = pose.Columns[axis];
      return Vector4{std::abs(column.x), std::abs(column.y), std::abs(column.z), std::abs(column.w)} * size;
    };
    const Vector4 size = reach(0, local.Size.x) + reach(1, local.Size.y) + reach(2, local.Size.z);
    return {pose.MultiplyPoint(local.Center), {size.x, size.y, size.z}};
  }

 protected:
  // A slot's material, or for an empty slot the default one of DefaultShader.
  const Material& MaterialAt(size_t slot) const {
    const Material* material = slot < SharedMaterials.size() ? SharedMaterials[slot].Get() : nullptr;
    return material ? *material : DefaultMaterial();
  }
  virtual std::string_view DefaultShader() const { return "Lit"; }

  void OnEnable() override;
  void OnDisable() override;

 private:
  friend class Visibility;

  struct OwnCopy {
    Ref<Material> Copy, Source;
  };

  const OwnCopy* FindOwn(Ref<Material> copy) const;
  const Material& DefaultMaterial() const;
  Ref<Material> Own(size_t slot);
  void OnCopied(const Component& original) override;

  std::vector<OwnCopy> copies_;
  mutable Ref<Material> default_;
  int place_ = -1;  // among the enabled ones

  DESCRIBED(Renderer)
};

}  // namespace engine
