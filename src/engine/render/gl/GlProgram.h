#pragma once
#include <epoxy/gl.h>

#include "engine/render/device/RenderDevice.h"

namespace engine {

class GlTextures;

// A shader's pass, compiled.
class GlProgram {
 public:
  // What a program is made for. A software driver runs every branch and gathers every indexed uniform for each pixel,
  // so these are constants in the program's text.
  struct Variant {
    int Lights = 0;
    int Textures = 0;  // 0 when there is only white; from 2 on, the vertices pick among at most so many

    auto operator<=>(const Variant&) const = default;
  };

  // Throws std::runtime_error with the compiler's first complaint.
  GlProgram(const Shader& shader, const ShaderPass& pass, Variant variant);
  ~GlProgram() { glDeleteProgram(name_); }
  GlProgram(const GlProgram&) = delete;

  // `passNumber` differs from pass to pass.
  void Use(const RenderPass& pass, uint64_t passNumber, const DrawCall& call, GlTextures& textures);

 private:
  struct Uniform {
    std::string Name;
    GLint Location;
    GLenum Type;
  };

  void FindUniforms();
  void SetPassUniforms(const RenderPass& pass) const;

  GLuint name_;
  std::vector<Uniform> materialUniforms_;
  uint64_t passNumber_ = 0;
};

}  // namespace engine
