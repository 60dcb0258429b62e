#include "engine/render/gl/GlDevice.h"

#include "engine/base/Log.h"
#include "engine/base/text/Text.h"
#include "engine/render/gl/GlGeometry.h"
#include "engine/render/gl/GlProgram.h"
#include "engine/render/gl/GlTextures.h"

namespace engine {
namespace {

void Switch(GLenum feature, bool on) { on ? glEnable(feature) : glDisable(feature); }

void SetBlend(BlendMode blend) {
  Switch(GL_BLEND, blend != BlendMode::Opaque);
  if (blend == BlendMode::Alpha)
    glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  if (blend == BlendMode::Additive) glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE, GL_ZERO, GL_ONE);
  if (blend == BlendMode::Multiply) glBlendFuncSeparate(GL_DST_COLOR, GL_ZERO, GL_ZERO, GL_ONE);
}

int MostSamples() {
  GLint most = 1;
  glGetIntegerv(GL_MAX_SAMPLES, &most);
  return std::max(most, 1);
}

class GlDevice : public RenderDevice {
 public:
  explicit GlDevice(std::unique_ptr<GlSurface> surface) : surface_(std::move(surface)), textures_(MostSamples()) {
    glDepthFunc(GL_LEQUAL);
  }

  void Begin(const RenderPass& pass) override {
    pass_ = pass;
    ++passNumber_;
    canDraw_ = textures_.BindTargets(pass);
    if (!canDraw_) return;

    const Vector2 least = Scale(pass.Viewport.Min(), pass.Target->Size()),
                  size = Scale(pass.Viewport.Size(), pass.Target->Size());
    glViewport(RoundHalfUp(least.x), RoundHalfUp(least.y), RoundHalfUp(size.x), RoundHalfUp(size.y));
    glScissor(RoundHalfUp(least.x), RoundHalfUp(least.y), RoundHalfUp(size.x), RoundHalfUp(size.y));
    glEnable(GL_SCISSOR_TEST);
    glDepthMask(GL_TRUE);
    if (pass.ClearColor) glClearBufferfv(GL_COLOR, 0, &pass.ClearColor->r);
    if (pass.ClearColor && pass.SecondTarget) glClearBufferfv(GL_COLOR, 1, &Color::White.r);
    if (pass.ClearDepth && pass.DepthTarget) glClear(GL_DEPTH_BUFFER_BIT);
    glDisable(GL_SCISSOR_TEST);
  }

  void Draw(const DrawCall& call) override {
    if (!canDraw_) return;
    GlProgram* program = ProgramOf(*call.Shader, call.Pass);
    if (!program) program = ProgramOf(Shader::StandIn(), 0);
    if (!program) return;
    program->Use(pass_, passNumber_, call, textures_);

    const ShaderPass& state = call.Shader->Passes[call.Pass];
    SetBlend(call.Blend);
    Switch(GL_DEPTH_TEST, state.DepthTest && pass_.DepthTarget);
    glDepthMask(call.Blend == BlendMode::Opaque);
    Switch(GL_CULL_FACE, state.Cull != CullMode::Off);
    glCullFace(state.Cull == CullMode::Front ? GL_FRONT : GL_BACK);
    glFrontFace(call.IsMirrored ? GL_CCW : GL_CW);
    geometry_.Draw(call);
  }

  void EndFrame(const RenderTexture& screen) override {
    if (surface_->IsShown()) {
      textures_.CopyToWindow(screen);
      surface_->Swap();
    } else {
      glFinish();  // or frames would pile up in the driver
    }
    textures_.EndFrame();
    geometry_.EndFrame();
    std::erase_if(programs_, [](const auto& entry) { return !entry.first.first; });
  }

  Picture Read(const RenderTexture& texture) override { return textures_.Read(texture); }
  bool Supports(TargetFormat) const override { return true; }
  bool IsSoftware() const override {
    const auto* name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    return name && (Text::Contains(name, "llvmpipe") || Text::Contains(name, "softpipe"));
  }

 private:
  // None when it does not compile, which is reported once.
  GlProgram* ProgramOf(const Shader& shader, int pass) {
    const auto [entry, isNew] = programs_.try_emplace({&shader, pass});
    try {
      if (isNew) entry->second = std::make_unique<GlProgram>(shader, shader.Passes.at(pass));
    } catch (const std::runtime_error& error) {
      Log::Error("Pass {0} of the shader \"{1}\" does not compile: {2}", pass, shader.Name, error.what());
    }
    return entry->second.get();
  }

  std::unique_ptr<GlSurface> surface_;  // first, so that it ends last
  GlTextures textures_;
  GlGeometry geometry_;
  std::map<std::pair<Ref<const Shader>, int>, std::unique_ptr<GlProgram>> programs_;
  RenderPass pass_;
  uint64_t passNumber_ = 0;
  bool canDraw_ = false;
};

}  // namespace

std::unique_ptr<RenderDevice> MakeGlDevice(std::unique_ptr<GlSurface> surface) {
  return std::make_unique<GlDevice>(std::move(surface));
}

}  // namespace engine
