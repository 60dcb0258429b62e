#pragma once
#include <epoxy/gl.h>

#include <utility>

namespace engine {

// Owns an OpenGL object, which is made when its name is first asked for. The library's functions are variables.
template <auto* Generate, auto* Delete>
class GlName {
 public:
  GlName() = default;
  GlName(GlName&& other) noexcept : name_(std::exchange(other.name_, 0)) {}
  GlName& operator=(GlName&& other) noexcept {
    std::swap(name_, other.name_);
    return *this;
  }
  ~GlName() {
    if (name_) (*Delete)(1, &name_);
  }

  bool Exists() const { return name_ != 0; }
  GLuint operator*() {
    if (!name_) (*Generate)(1, &name_);
    return name_;
  }

 private:
  GLuint name_ = 0;
};

using GlBuffer = GlName<&glGenBuffers, &glDeleteBuffers>;
using GlVertexArray = GlName<&glGenVertexArrays, &glDeleteVertexArrays>;
using GlTexture = GlName<&glGenTextures, &glDeleteTextures>;
using GlRenderbuffer = GlName<&glGenRenderbuffers, &glDeleteRenderbuffers>;
using GlFramebuffer = GlName<&glGenFramebuffers, &glDeleteFramebuffers>;

}  // namespace engine
