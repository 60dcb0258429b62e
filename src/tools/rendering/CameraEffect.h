#pragma once
#include "engine/render/textures/RenderTexture.h"
#include "engine/scene/Component.h"

namespace engine {
class Material;
}

// A texture of the temporary pool, to which it goes back when it is dropped or replaced.
class BorrowedTexture {
 public:
  BorrowedTexture() = default;
  // No side is shorter than 1.
  BorrowedTexture(int width, int height, engine::TargetFormat format = engine::TargetFormat::Rgba32,
                  bool hasDepth = false, int samples = 1);
  BorrowedTexture(BorrowedTexture&& other) noexcept : texture_(std::exchange(other.texture_, nullptr)) {}
  BorrowedTexture& operator=(BorrowedTexture other) noexcept {
    std::swap(texture_, other.texture_);
    return *this;
  }
  ~BorrowedTexture() { engine::RenderTexture::ReleaseTemporary(texture_); }

  // One that shows `source` through a pass of the material.
  static BorrowedTexture Drawn(engine::Ref<engine::Texture> source, engine::Ref<engine::Material> material, int pass,
                               int width, int height, engine::TargetFormat format = engine::TargetFormat::Rgba32);

  engine::Ref<engine::RenderTexture> Get() const { return texture_; }
  engine::RenderTexture* operator->() const { return &*texture_; }

 private:
  engine::Ref<engine::RenderTexture> texture_;
};

// Works on the picture of its object's camera while it is enabled. The cameras stacked on that one are left alone.
class CameraEffect : public engine::Component {
 protected:
  // The first gives the camera its targets. It has none again when the second brings the picture to the screen.
  virtual void BeforeRender(engine::Camera& camera) = 0;
  virtual void AfterRender() = 0;

  void OnEnable() override;
  void OnDisable() override;

 private:
  void Begin();
  void End();

  DESCRIBED(CameraEffect)
};
