#pragma once
#include <unordered_map>

#include "engine/render/device/RenderDevice.h"
#include "engine/render/gl/GlName.h"

namespace engine {

// The device's side of textures and targets. Only BindTargets and CopyToWindow change what is drawn into.
class GlTextures {
 public:
  // Blending two mip levels doubles what a texture costs a software driver.
  GlTextures(int mostSamples, bool blendsMipLevels) : mostSamples_(mostSamples), blendsMipLevels_(blendsMipLevels) {}

  // None is white.
  void Bind(int unit, const Texture* texture);
  // False when they don't fit together, which is reported once.
  bool BindTargets(const RenderPass& pass);
  // Stretches its depth over that part of the bound targets, in pixels.
  void CopyDepth(const RenderTexture& source, int left, int bottom, int width, int height);
  Picture Read(const RenderTexture& texture);
  void CopyToWindow(const RenderTexture& texture, Vector2 margin);
  // Lets go of the textures that are gone.
  void EndFrame();

 private:
  // What makes a texture's storage out of date.
  using Layout = std::tuple<uint32_t, TargetFormat, bool, int>;

  struct Entry {
    Layout Stored{};
    std::optional<std::pair<TextureFilter, TextureWrap>> Sampling;
    GlTexture Pixels;
    GlRenderbuffer Samples, Depth;  // a target with several samples is drawn into the first
    int SampleCount = 1;            // with which its colour was last drawn
    bool HasNewSamples = false;
  };

  int SamplesOf(const RenderTexture& target) const { return Clamp(target.Samples, 1, mostSamples_); }
  // Both leave the texture bound to the active unit.
  Entry& Prepare(const Texture& texture);
  Entry& PrepareToRead(const Texture& texture);
  void Allocate(Entry& entry, const RenderTexture& target);
  void Resample(const RenderTexture& target, int samples);
  void Attach(GLenum place, const RenderTexture* target, int samples);
  void BindToRead(const RenderTexture& texture);

  int mostSamples_;
  bool blendsMipLevels_;
  std::unordered_map<Ref<const Texture>, Entry> entries_;
  GlTexture white_;
  GlFramebuffer drawing_, reading_, readingDepth_, resolving_;
  bool reportedMisfit_ = false;
};

}  // namespace engine
