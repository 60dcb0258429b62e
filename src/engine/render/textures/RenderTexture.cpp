#include "engine/render/textures/RenderTexture.h"

#include "engine/base/types/Describe.h"
#include "engine/render/Graphics.h"
#include "engine/render/device/RenderDevice.h"
#include "engine/scene/Application.h"
#include "engine/scene/loop/Loop.h"
#include "engine/scene/loop/Time.h"

namespace engine {
namespace {

struct Pooled {
  Ref<RenderTexture> Texture;
  std::optional<int> RestingSince;
};
std::vector<Pooled> pool;

// Those that the last frame had no use for. While a window is resized, each frame leaves a hundred megabytes of them.
void DestroyRested() {
  std::erase_if(pool, [](const Pooled& entry) {
    if (entry.Texture && entry.RestingSince && *entry.RestingSince < Time::FrameCount() - 1)
      entry.Texture->Destroy();
    return !entry.Texture;
  });
}

}  // namespace

Ref<RenderTexture> RenderTexture::Create(int width, int height, TargetFormat format, bool hasDepth, int samples) {
  const Ref<RenderTexture> texture = New<RenderTexture>();
  texture->Resize(width, height);
  texture->Format = format;
  texture->HasDepth = hasDepth;
  texture->Samples = samples;
  return texture;
}

Ref<RenderTexture> RenderTexture::GetTemporary(int width, int height, TargetFormat format, bool hasDepth, int samples) {
  width = width == 0 ? 1 : width;
  height = height == 0 ? 1 : height;
  for (auto& [texture, restingSince] : pool) {
    if (texture && restingSince && texture->Width() == width && texture->Height() == height &&
        texture->Format == format && texture->HasDepth == hasDepth && texture->Samples == samples) {
      restingSince.reset();
      return texture;
    }
  }
  return pool.emplace_back(Create(width, height, format, hasDepth, samples)).Texture;
}

void RenderTexture::ReleaseTemporary(Ref<RenderTexture> texture) {
  if (!texture) return;
  const auto entry = std::ranges::find(pool, texture, &Pooled::Texture);
  if (entry == pool.end()) return Log::Error("The texture \"{0}\" is no temporary one", texture->Name);
  entry->RestingSince = Time::FrameCount();
}

Picture RenderTexture::Read() const {
  return Graphics::Device() ? Graphics::Device()->Read(*this) : Picture(Width(), Height());
}

AT_STAGE(TendTemporaryTextures, Stage::Engine) { Loop::Add(Loop::Phase::Draw, &DestroyRested, -100); }

AT_STAGE(DestroyTemporaryTextures, Stage::EngineShutdown) {
  for (const Pooled& entry : std::exchange(pool, {})) {
    if (entry.Texture) entry.Texture->Destroy();
  }
}

DESCRIBE(RenderTexture) {
  type.Inherits<Texture>()
      .Fields<&RenderTexture::Format, &RenderTexture::HasDepth, &RenderTexture::Samples>()
      .Methods<&RenderTexture::Create>()
      .Defaults({TargetFormat::Rgba32, true, 1})
      .Methods<&RenderTexture::ReleaseTemporary, &RenderTexture::GetTemporary>()
      .Defaults({TargetFormat::Rgba32, false, 1});
}

}  // namespace engine
