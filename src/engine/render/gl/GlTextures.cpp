/*
 * Keeps the device's copies of textures and render targets, and binds them for sampling, drawing
 * and copying. Whatever uses a texture goes through Prepare, which rebuilds the copy when its
 * version or layout has changed. Targets with several samples are drawn into a separate buffer,
 * and Attach marks them; PrepareToRead resolves them into the plain texture only when somebody
 * reads it. Three framebuffers serve for drawing, reading and resolving, with another for reading
 * depth, so that a resolve can happen in the midst of a pass.
 */
#include "engine/render/gl/GlTextures.h"

#include "engine/base/Log.h"

namespace engine {
namespace {

GLenum StorageOf(TargetFormat format) {
  return format == TargetFormat::Hdr ? GL_RGBA16F : format == TargetFormat::PackedHdr ? GL_R11F_G11F_B10F : GL_RGBA8;
}

// The pixel format describes only the data handed in. With null pixels it merely reserves storage,
// whatever the storage format.
void Store(GLenum storage, int width, int height, const void* pixels) {
  glTexImage2D(GL_TEXTURE_2D, 0, storage, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
}

void Store(GlRenderbuffer& buffer, GLenum storage, const Texture& size, int samples) {
  glBindRenderbuffer(GL_RENDERBUFFER, *buffer);
  // 0 asks for a buffer without multisampling, which is what a plain texture counts as when both
  // are attached together.
  glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples > 1 ? samples : 0, storage, size.Width(), size.Height());
}

// Only Trilinear may name mip levels here, since only then does Prepare make them; a texture that
// lacks them would be incomplete and could not be sampled.
void SetSampling(TextureFilter filter, TextureWrap wrap, bool blendsMipLevels) {
  const GLint near = filter == TextureFilter::Point ? GL_NEAREST : GL_LINEAR;
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, near);
  const GLint far = blendsMipLevels ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR_MIPMAP_NEAREST;
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, filter == TextureFilter::Trilinear ? far : near);
  for (const GLenum axis : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
    glTexParameteri(GL_TEXTURE_2D, axis, wrap == TextureWrap::Repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE);
}

void CopyAll(const Texture& size, int left = 0, int bottom = 0) {
  glBlitFramebuffer(0, 0, size.Width(), size.Height(), left, bottom, left + size.Width(), bottom + size.Height(),
                    GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

// Draws into another framebuffer for a moment, in the midst of a pass.
class Detour {
 public:
  // Restores the draw framebuffer alone; the one for reading stays as the code in between leaves
  // it.
  explicit Detour(GLuint framebuffer) {
    glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &former_);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, framebuffer);
  }
  ~Detour() { glBindFramebuffer(GL_DRAW_FRAMEBUFFER, former_); }

 private:
  GLint former_ = 0;
};

}  // namespace

// Expects the entry's texture to be bound, as Prepare does. New storage has undefined contents, so
// the colour is cleared before anybody can read it.
void GlTextures::Allocate(Entry& entry, const RenderTexture& target) {
  Store(StorageOf(target.Format), target.Width(), target.Height(), nullptr);
  if (target.HasDepth) Store(entry.Depth, GL_DEPTH_COMPONENT24, target, SamplesOf(target));

  const Detour detour(*resolving_);
  glFramebufferTexture2D(GL_DRAW_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, *entry.Pixels, 0);
  glClearBufferfv(GL_COLOR, 0, &Color::Clear.r);
}

// Leaves the texture bound to the active unit, which Bind relies on.
GlTextures::Entry& GlTextures::Prepare(const Texture& texture) {
  const auto* target = dynamic_cast<const RenderTexture*>(&texture);
  const Layout layout = target ? Layout{texture.Version(), target->Format, target->HasDepth, SamplesOf(*target)}
                               : Layout{texture.Version(), {}, false, 0};
  Entry& entry = entries_[&texture];
  const bool isStale = entry.Stored != layout;
  // Starts over with a new entry, so samples that were drawn in the old layout are not resolved
  // into the new texture.
  if (isStale) entry = {layout};
  glBindTexture(GL_TEXTURE_2D, *entry.Pixels);
  if (isStale)
    target ? Allocate(entry, *target) : Store(GL_RGBA8, texture.Width(), texture.Height(), texture.Pixels().Data());

  // A target gets no mip levels, because they would be out of date after each drawing. Trilinear
  // is therefore lowered to Bilinear for it.
  const std::pair sampling{target ? std::min(texture.Filter, TextureFilter::Bilinear) : texture.Filter, texture.Wrap};
  if (std::exchange(entry.Sampling, sampling) != sampling) {
    SetSampling(sampling.first, sampling.second, blendsMipLevels_);
    if (sampling.first == TextureFilter::Trilinear) glGenerateMipmap(GL_TEXTURE_2D);
  }
  return entry;
}

GlTextures::Entry& GlTextures::PrepareToRead(const Texture& texture) {
  Entry& entry = Prepare(texture);
  // The mark is taken back at once, so further reads cost no copy until Attach sets it again.
  if (std::exchange(entry.HasNewSamples, false)) {
    const Detour detour(*resolving_);
    glFramebufferTexture2D(GL_DRAW_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, *entry.Pixels, 0);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, *reading_);
    glFramebufferRenderbuffer(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, *entry.Samples);
    CopyAll(texture);
  }
  return entry;
}

void GlTextures::Bind(int unit, const Texture* texture) {
  glActiveTexture(GL_TEXTURE0 + unit);
  if (texture && texture->IsAlive()) {
    PrepareToRead(*texture);
    return;
  }
  // Has to be asked before the next line, where taking the name creates it.
  const bool isNew = !white_.Exists();
  glBindTexture(GL_TEXTURE_2D, *white_);
  if (isNew) {
    Store(GL_RGBA8, 1, 1, Picture(1, 1, Color::White).Data());
    SetSampling(TextureFilter::Point, TextureWrap::Clamp, false);
  }
}

// Keeps the picture.
void GlTextures::Resample(const RenderTexture& target, int samples) {
  Entry& entry = PrepareToRead(target);
  entry.SampleCount = samples;
  if (samples == 1) return;
  Store(entry.Samples, StorageOf(target.Format), target, samples);
  BindToRead(target);
  const Detour detour(*resolving_);
  glFramebufferRenderbuffer(GL_DRAW_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, *entry.Samples);
  CopyAll(target);
}

// The framebuffer is shared by all passes, so a missing target has to be detached, or the one of
// an earlier pass would stay. Colour follows the given number of samples, while depth keeps the
// one it was allocated with.
void GlTextures::Attach(GLenum place, const RenderTexture* target, int samples) {
  Entry* entry = target ? &Prepare(*target) : nullptr;
  if (entry && place != GL_DEPTH_ATTACHMENT && entry->SampleCount != samples) Resample(*target, samples);
  if (entry && place == GL_DEPTH_ATTACHMENT) {
    glFramebufferRenderbuffer(GL_DRAW_FRAMEBUFFER, place, GL_RENDERBUFFER, *entry->Depth);
  } else if (entry && samples > 1) {
    glFramebufferRenderbuffer(GL_DRAW_FRAMEBUFFER, place, GL_RENDERBUFFER, *entry->Samples);
    entry->HasNewSamples = true;
  } else {
    glFramebufferTexture2D(GL_DRAW_FRAMEBUFFER, place, GL_TEXTURE_2D, entry ? *entry->Pixels : 0, 0);
  }
}

bool GlTextures::BindTargets(const RenderPass& pass) {
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, *drawing_);
  // All need the same number of samples, and a depth buffer cannot be converted without loss.
  const int samples = SamplesOf(pass.DepthTarget ? *pass.DepthTarget : *pass.Target);
  Attach(GL_COLOR_ATTACHMENT0, pass.Target, samples);
  Attach(GL_COLOR_ATTACHMENT1, pass.SecondTarget, samples);
  Attach(GL_DEPTH_ATTACHMENT, pass.DepthTarget, samples);
  const GLenum colors[] = {GL_COLOR_ATTACHMENT0, GL_COLOR_ATTACHMENT1};
  glDrawBuffers(pass.SecondTarget ? 2 : 1, colors);
  if (glCheckFramebufferStatus(GL_DRAW_FRAMEBUFFER) == GL_FRAMEBUFFER_COMPLETE) return true;
  // Reported once for the device, not once for each target, as this could otherwise come up in
  // every frame.
  if (!std::exchange(reportedMisfit_, true))
    Log::Error("Nothing can be drawn into \"{0}\": it does not fit the device or its other targets", pass.Target->Name);
  return false;
}

void GlTextures::CopyDepth(const RenderTexture& source, int left, int bottom, int width, int height) {
  Entry& entry = Prepare(source);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, *readingDepth_);
  glFramebufferRenderbuffer(GL_READ_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, *entry.Depth);
  // This framebuffer has no colour, and with a read buffer selected it would count as incomplete.
  // Depth can only be copied with GL_NEAREST.
  glReadBuffer(GL_NONE);
  glBlitFramebuffer(0, 0, source.Width(), source.Height(), left, bottom, left + width, bottom + height,
                    GL_DEPTH_BUFFER_BIT, GL_NEAREST);
}

void GlTextures::BindToRead(const RenderTexture& texture) {
  Entry& entry = PrepareToRead(texture);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, *reading_);
  glFramebufferTexture2D(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, *entry.Pixels, 0);
}

Picture GlTextures::Read(const RenderTexture& texture) {
  BindToRead(texture);
  Picture picture(texture.Width(), texture.Height());
  // A pixel takes four bytes, which fits the default row alignment for every width. Values of a
  // target with a wider range are clamped to 0 to 1.
  glReadPixels(0, 0, picture.Width(), picture.Height(), GL_RGBA, GL_UNSIGNED_BYTE, picture.Data());
  return picture;
}

void GlTextures::CopyToWindow(const RenderTexture& texture, Vector2 margin) {
  BindToRead(texture);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
  // Blackens the whole window first, as the copy leaves the margin untouched: with a margin of 10
  // and 0, the picture starts at column 10.
  glClearBufferfv(GL_COLOR, 0, &Color::Black.r);
  CopyAll(texture, Truncate(margin.x), Truncate(margin.y));
}

void GlTextures::EndFrame() {
  // A key tests false once its texture is gone.
  std::erase_if(entries_, [](const auto& entry) { return !entry.first; });
}

}  // namespace engine
