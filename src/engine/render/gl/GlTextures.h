#pragma once
#include <unordered_map>

#include "engine/render/device/RenderDevice.h"
#include "engine/render/gl/GlName.h"

namespace engine {

// The device's side of textures and targets. Only BindTargets and the last two change which framebuffer is bound.
class GlTextures {
 public:
  explicit GlTextures(int mostSamples) : mostSamples_(mostSamples) {}

  // None is white.
  void Bind(int unit, const Texture* texture);
  // False when they don't fit together, which is reported once.
  bool BindTargets(const RenderPass& pass);
  Picture Read(const RenderTexture& texture);
  void CopyToWindow(const RenderTexture& texture);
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
    bool HasNewSamples = false;
  };

  int SamplesOf(const RenderTexture& target) const { return Clamp(target.Samples, 1, mostSamples_); }
  // Both leave the texture bound to the active unit.
  Entry& Prepare(const Texture& texture);
  Entry& PrepareToRead(const Texture& texture);
  void Allocate(Entry& entry, const RenderTexture& target);
  void Attach(GLenum place, const RenderTexture* target);
  void BindToRead(const RenderTexture& texture);

  int mostSamples_;
  std::unordered_map<Ref<const Texture>, Entry> entries_;
  GlTexture white_;
  GlFramebuffer drawing_, reading_, resolving_;
  bool reportedMisfit_ = false;
};

}  // namespace engine
