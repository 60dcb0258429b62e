#pragma once
#include <epoxy/gl.h>

#include "engine/render/device/RenderDevice.h"

namespace engine {

class GlTextures;

// A shader's pass, compiled.
class GlProgram {
 public:
  // Throws std::runtime_error with the compiler's first complaint.
  GlProgram(const Shader& shader, const ShaderPass& pass);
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
