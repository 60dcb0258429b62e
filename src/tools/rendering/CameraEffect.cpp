/*
 * Gives a camera targets just before it renders and takes them away right after, so that a derived
 * effect can work on the finished picture. Enabling hooks Begin and End to the camera's events,
 * and disabling unhooks them.
 */
#include "tools/rendering/CameraEffect.h"

#include "engine/base/types/Describe.h"
#include "engine/render/Graphics.h"
#include "engine/render/cameras/Camera.h"

using namespace engine;

BorrowedTexture::BorrowedTexture(int width, int height, TargetFormat format, bool hasDepth, int samples)
    : texture_(RenderTexture::GetTemporary(std::max(width, 1), std::max(height, 1), format, hasDepth, samples)) {}

BorrowedTexture BorrowedTexture::Drawn(Ref<Texture> source, Ref<Material> material, int pass, int width, int height,
                                       TargetFormat format) {
  BorrowedTexture target(width, height, format);
  Graphics::Blit(source, target.Get(), material, pass);
  return target;
}

void CameraEffect::OnEnable() {
  const Ref<Camera> camera = GetComponent<Camera>();
  camera->BeforeRender.Add(On<&CameraEffect::Begin>(this));
  camera->AfterRender.Add(On<&CameraEffect::End>(this));
}

void CameraEffect::OnDisable() {
  const Ref<Camera> camera = GetComponent<Camera>();
  // The camera may be gone before the effect is disabled, and then there is nothing to unhook
  // from.
  if (!camera) return;
  camera->BeforeRender.Remove(On<&CameraEffect::Begin>(this));
  camera->AfterRender.Remove(On<&CameraEffect::End>(this));
}

void CameraEffect::Begin() { BeforeRender(*GetComponent<Camera>()); }

void CameraEffect::End() {
  const Ref<Camera> camera = GetComponent<Camera>();
  // The targets go first, so that the camera no longer refers to pooled textures when AfterRender
  // hands them back.
  camera->Target = camera->SecondTarget = nullptr;
  AfterRender();
}

DESCRIBE(CameraEffect) { type.Inherits<Component>().Requires<Camera>(); }
