/*
 * Carries out render passes and draw calls with OpenGL. Begin binds and clears the targets of a
 * pass, and the Draw calls that follow use that pass until the next Begin. Each Draw picks a
 * program by shader, pass and variant, sets the fixed state, and leaves textures to GlTextures and
 * buffers to GlGeometry. When the targets do not fit together, the draws of that pass are skipped.
 * EndFrame shows the picture and drops what belongs to shaders, textures and geometry no longer in
 * use.
 */
#include "engine/render/gl/GlDevice.h"

#include <bit>

#include "engine/base/Log.h"
#include "engine/base/text/Text.h"
#include "engine/render/gl/GlGeometry.h"
#include "engine/render/gl/GlProgram.h"
#include "engine/render/gl/GlTextures.h"
#include "engine/render/materials/Material.h"

namespace engine {
namespace {

void Switch(GLenum feature, bool on) { on ? glEnable(feature) : glDisable(feature); }

// Alpha is blended apart from colour. In Alpha mode, 0.5 drawn over 0.5 gives 0.5 + 0.5 * 0.5 =
// 0.75, the coverage of both layers together; Additive and Multiply leave the target's alpha as it
// was.
void SetBlend(BlendMode blend) {
  Switch(GL_BLEND, blend != BlendMode::Opaque);
  if (blend == BlendMode::Alpha)
    glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  if (blend == BlendMode::Additive) glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE, GL_ZERO, GL_ONE);
  if (blend == BlendMode::Multiply) glBlendFuncSeparate(GL_DST_COLOR, GL_ZERO, GL_ZERO, GL_ONE);
}

int MostSamples() {
  // Stays 1 if the query fails.
  GLint most = 1;
  glGetIntegerv(GL_MAX_SAMPLES, &most);
  return std::max(most, 1);
}

bool DriverIsSoftware() {
  const auto* name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
  return name && (Text::Contains(name, "llvmpipe") || Text::Contains(name, "softpipe"));
}

// The programs of one pass of a shader, each made when it is first needed.
class PassPrograms {
 public:
  PassPrograms(const Shader& shader, int pass) : shader_(shader), pass_(pass) {
    const std::string text = shader.Common + shader.Passes.at(pass).Fragment;
    // A pass that mentions neither word gets the variant with 0 lights whatever the scene holds,
    // so a change in the number of lights compiles nothing new for it.
    isLit_ = Text::Contains(text, "Illuminate") || Text::Contains(text, "LightCount");
  }

  // None when the pass does not compile, which is reported once.
  GlProgram* For(const DrawCall& call, const Lighting& lighting) {
    if (isBroken_) return nullptr;
    const bool isWhite = call.TextureCount == 1 && !call.Textures[0] && !call.Material->MainTexture();
    // The number of textures is rounded up to a power of two, so that 3 and 4 share a program and
    // 5 to 8 share another. White alone counts as 0 textures.
    const GlProgram::Variant variant{isLit_ ? lighting.Count : 0,
                                     isWhite ? 0 : static_cast<int>(std::bit_ceil<unsigned>(call.TextureCount))};
    try {
      return &programs_.try_emplace(variant, shader_, shader_.Passes[pass_], variant).first->second;
    } catch (const std::runtime_error& error) {
      Log::Error("Pass {0} of the shader \"{1}\" does not compile: {2}", pass_, shader_.Name, error.what());
      // One variant that fails rules out the whole pass, so that the others are not tried and
      // reported in turn.
      isBroken_ = true;
      return nullptr;
    }
  }

 private:
  const Shader& shader_;
  int pass_;
  bool isLit_;
  bool isBroken_ = false;
  std::map<GlProgram::Variant, GlProgram> programs_;
};

class GlDevice : public RenderDevice {
 public:
  explicit GlDevice(std::unique_ptr<GlSurface> surface)
      : surface_(std::move(surface)), textures_(MostSamples(), !isSoftware_) {
    // Equal depth passes, so that a later pass over the same geometry is not rejected by the
    // first.
    glDepthFunc(GL_LEQUAL);
  }

  void Begin(const RenderPass& pass) override {
    pass_ = pass;
    // Counts from 1, while a new program holds 0, so its first use always sets the uniforms of the
    // pass.
    ++passNumber_;
    canDraw_ = textures_.BindTargets(pass);
    if (!canDraw_) return;

    const Vector2 least = Scale(pass.Viewport.Min(), pass.Target->Size()),
                  size = Scale(pass.Viewport.Size(), pass.Target->Size());
    const int left = RoundHalfUp(least.x), bottom = RoundHalfUp(least.y);
    const int width = RoundHalfUp(size.x), height = RoundHalfUp(size.y);
    glViewport(left, bottom, width, height);
    glScissor(left, bottom, width, height);
    // Clearing ignores the viewport but obeys the scissor, which therefore keeps it within this
    // camera's part of the target. It obeys the depth mask as well, which the last Draw may have
    // switched off.
    glEnable(GL_SCISSOR_TEST);
    glDepthMask(GL_TRUE);
    if (pass.ClearColor) glClearBufferfv(GL_COLOR, 0, &pass.ClearColor->r);
    if (pass.ClearColor && pass.SecondTarget) glClearBufferfv(GL_COLOR, 1, &Color::White.r);
    if (pass.ClearDepth && pass.DepthTarget) glClear(GL_DEPTH_BUFFER_BIT);
    // Copies between framebuffers obey the scissor too, and a texture that is resolved during the
    // pass has to be copied whole.
    glDisable(GL_SCISSOR_TEST);
    if (pass.DepthSource) textures_.CopyDepth(*pass.DepthSource, left, bottom, width, height);
  }

  void Draw(const DrawCall& call) override {
    if (!canDraw_) return;
    // The fleeting ones are small things in the world, which cover too few pixels to be worth more calls.
    if (isSoftware_ && call.TextureCount > 1 && !call.IsFleeting) return DrawTextureByTexture(call);
    GlProgram* program = ProgramsOf(*call.Shader, call.Pass).For(call, pass_.Lighting);
    if (!program) program = ProgramsOf(Shader::StandIn(), 0).For(call, pass_.Lighting);
    if (!program) return;
    program->Use(pass_, passNumber_, call, textures_);

    const ShaderPass& state = call.Shader->Passes[call.Pass];
    SetBlend(call.Blend);
    Switch(GL_DEPTH_TEST, state.DepthTest && pass_.DepthTarget);
    // What is blended tests depth but does not write it, so it hides nothing that is drawn after
    // it.
    glDepthMask(call.Blend == BlendMode::Opaque);
    Switch(GL_CULL_FACE, state.Cull != CullMode::Off);
    glCullFace(state.Cull == CullMode::Front ? GL_FRONT : GL_BACK);
    // Mirroring turns the winding of every triangle around, so the front side has to swap with it
    // or culling would remove the wrong faces.
    glFrontFace(call.IsMirrored ? GL_CCW : GL_CW);
    geometry_.Draw(call);
  }

  void EndFrame(const RenderTexture& screen) override {
    if (surface_->IsShown()) {
      textures_.CopyToWindow(screen, surface_->Margin());
      surface_->Swap();
    } else {
      glFinish();  // or frames would pile up in the driver
    }
    textures_.EndFrame();
    geometry_.EndFrame();
    // A key whose shader is gone tests false. The programs have to go with it, as PassPrograms
    // refers to the shader without keeping it.
    std::erase_if(programs_, [](const auto& entry) { return !entry.first.first; });
  }

  Picture Read(const RenderTexture& texture) override { return textures_.Read(texture); }
  bool Supports(TargetFormat) const override { return true; }
  bool IsSoftware() const override { return isSoftware_; }

 private:
  PassPrograms& ProgramsOf(const Shader& shader, int pass) {
    return programs_.try_emplace({&shader, pass}, shader, pass).first->second;
  }

  // Calls are cheap for a software driver, while a choice of textures costs it all of them in every pixel.
  void DrawTextureByTexture(const DrawCall& call) {
    const auto textureAt = [&](uint32_t index) {
      return static_cast<size_t>(call.Geometry->Vertices[call.Geometry->Indices[index]].TextureIndex);
    };
    DrawCall part = call;
    part.TextureCount = 1;
    for (const uint32_t end = call.FirstIndex + call.IndexCount; part.FirstIndex < end;
         part.FirstIndex += part.IndexCount) {
      const size_t texture = textureAt(part.FirstIndex);
      part.Textures = {call.Textures[texture]};
      part.IndexCount = 3;
      while (part.FirstIndex + part.IndexCount < end && textureAt(part.FirstIndex + part.IndexCount) == texture)
        part.IndexCount += 3;
      Draw(part);
    }
  }

  std::unique_ptr<GlSurface> surface_;  // first, so that it ends last
  // Has to stand between the surface, whose context answers the query, and the textures, whose
  // constructor is given the result.
  const bool isSoftware_ = DriverIsSoftware();
  GlTextures textures_;
  GlGeometry geometry_;
  std::map<std::pair<Ref<const Shader>, int>, PassPrograms> programs_;
  RenderPass pass_;
  uint64_t passNumber_ = 0;
  bool canDraw_ = false;
};

}  // namespace

std::unique_ptr<RenderDevice> MakeGlDevice(std::unique_ptr<GlSurface> surface) {
  return std::make_unique<GlDevice>(std::move(surface));
}

}  // namespace engine
