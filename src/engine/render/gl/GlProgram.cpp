/*
 * Compiles one variant of a shader's pass and feeds it its uniforms. The constructor builds both
 * stages, links them and lists the active uniforms that are not set by the pass. Use then sends
 * values in two rhythms: those of the pass once per pass number, those of the material with every
 * call. Names alone connect a uniform to its value, which is looked up in the call, the material,
 * the shader and last in fixed defaults.
 */
#include "engine/render/gl/GlProgram.h"

#include "engine/render/gl/GlTextures.h"
#include "engine/render/gl/GlslPrelude.h"
#include "engine/render/materials/Material.h"
#include "engine/scene/loop/Time.h"

namespace engine {
namespace {

// OpenGL reports an array under the name of its first element, hence the "[0]". An active uniform
// that is missing here counts as the material's, and Use would overwrite it with every call.
constexpr std::array<std::string_view, 9> PassUniforms = {"Seconds",       "Eye", "ViewProjection", "TargetSize",
                                                          "DepthPlane",    "Sky", "Ground",         "LightPlaces[0]",
                                                          "LightColors[0]"};
// So that the compiler counts the lines of the pass's own text.
constexpr const char* FirstLine = "\n#line 1\n";

// Keeps the first line only. Shaders and programs have getters of the same signature, so one
// function serves both.
std::string Complaint(GLuint object, PFNGLGETSHADERINFOLOGPROC getLog) {
  char log[512] = "";
  getLog(object, sizeof log, nullptr, log);
  const std::string_view text = log;
  return text.empty() ? "the driver gives no reason" : std::string(text.substr(0, text.find('\n')));
}

// Gives the complaint, if there is one.
std::string AttachStage(GLuint program, GLenum kind, std::initializer_list<const char*> sources) {
  const GLuint stage = glCreateShader(kind);
  glShaderSource(stage, sources.size(), sources.begin(), nullptr);
  glCompileShader(stage);
  GLint isCompiled;
  glGetShaderiv(stage, GL_COMPILE_STATUS, &isCompiled);
  std::string complaint = isCompiled ? "" : Complaint(stage, glGetShaderInfoLog);
  glAttachShader(program, stage);
  // Only marks the stage: while it is attached it lives on, and it goes with the program.
  glDeleteShader(stage);
  return complaint;
}

ShaderValue ValueOf(const DrawCall& call, const std::string& name) {
  // The material's value wins over the shader's own. The last resort is white for the colour, and
  // for the tiling a scale of 1 without offset.
  if (const ShaderValue* value = call.Material->FindValue(name)) return *value;
  if (const auto own = call.Shader->Values.find(name); own != call.Shader->Values.end()) return own->second;
  return name == "_Color"           ? ShaderValue{1, 1, 1, 1}
         : name == "_Tiling_Offset" ? ShaderValue{1, 1, 0, 0}
                                    : ShaderValue{0, 0, 0, 0};
}

// The call's textures are "_MainTex", and from the second on "Texture1", "Texture2"...
const Texture* TextureOf(const DrawCall& call, const std::string& name) {
  if (name == "_MainTex" && call.Textures[0]) return call.Textures[0];
  // "Texture3" gives index 3. The subtraction is unsigned, so a last character below '0' wraps to
  // a huge index and fails the comparison with the size. A name that does not match is looked up
  // in the material.
  if (const size_t index = name.back() - '0';
      name.size() == 8 && name.starts_with("Texture") && index < call.Textures.size())
    return call.Textures[index];
  return call.Material->FindTexture(name).Get();
}

}  // namespace

GlProgram::GlProgram(const Shader& shader, const ShaderPass& pass, Variant variant) : name_(glCreateProgram()) {
  const std::string constants =
      Format("const int LightCount = {0}, TextureCount = {1};\n", variant.Lights, variant.Textures);
  const char* displace = pass.Vertex.empty() ? Glsl::NoDisplacement : pass.Vertex.c_str();
  std::string complaint = AttachStage(name_, GL_VERTEX_SHADER, {Glsl::Both, FirstLine, displace, Glsl::VertexMain});
  // The fragment stage is compiled only if the vertex stage was, so the exception carries the
  // first complaint.
  if (complaint.empty()) {
    complaint = AttachStage(name_, GL_FRAGMENT_SHADER,
                            {Glsl::Both, constants.c_str(), Glsl::Fragment, FirstLine, shader.Common.c_str(), FirstLine,
                             pass.Fragment.c_str(), Glsl::FragmentMain});
  }
  if (complaint.empty()) {
    glLinkProgram(name_);
    GLint isLinked;
    glGetProgramiv(name_, GL_LINK_STATUS, &isLinked);
    if (isLinked) {
      FindUniforms();
      return;
    }
    complaint = Complaint(name_, glGetProgramInfoLog);
  }
  // A constructor that throws gets no destructor call, so the program has to be deleted here.
  glDeleteProgram(name_);
  throw std::runtime_error(complaint);
}

// Uniforms that the linker dropped as unused are not listed, so Use spends nothing on them.
void GlProgram::FindUniforms() {
  GLint count;
  glGetProgramiv(name_, GL_ACTIVE_UNIFORMS, &count);
  for (GLint i = 0; i < count; ++i) {
    char name[128];
    GLint size;
    GLenum type;
    glGetActiveUniform(name_, i, sizeof name, nullptr, &size, &type, name);
    if (std::ranges::count(PassUniforms, name) == 0)
      materialUniforms_.push_back({name, glGetUniformLocation(name_, name), type});
  }
}

void GlProgram::SetPassUniforms(const RenderPass& pass) const {
  // Gives -1 for a uniform that the program does not use, and OpenGL ignores values sent there. So
  // an unlit program can go through the same calls.
  const auto at = [this](const char* name) { return glGetUniformLocation(name_, name); };
  const Lighting& lighting = pass.Lighting;
  glUniform1f(at("Seconds"), Time::Now());
  glUniform3fv(at("Eye"), 1, &pass.Eye.x);
  glUniformMatrix4fv(at("ViewProjection"), 1, GL_FALSE, &pass.ViewProjection.Columns[0].x);
  glUniform2f(at("TargetSize"), pass.Target->Size().x, pass.Target->Size().y);
  glUniform4fv(at("DepthPlane"), 1, &pass.DepthPlane.x);
  glUniform4fv(at("Sky"), 1, &lighting.Sky.r);
  glUniform4fv(at("Ground"), 1, &lighting.Ground.r);
  glUniform4fv(at("LightPlaces"), lighting.Count, &lighting.Places[0].x);
  glUniform4fv(at("LightColors"), lighting.Count, &lighting.Colors[0].r);
}

void GlProgram::Use(const RenderPass& pass, uint64_t passNumber, const DrawCall& call, GlTextures& textures) {
  glUseProgram(name_);
  // A program keeps its uniforms while others are in use, so one setting per pass is enough. It
  // has to follow glUseProgram, as the values go to the current program.
  if (std::exchange(passNumber_, passNumber) != passNumber) SetPassUniforms(pass);
  // Units are handed out to samplers alone, in the order of the list: with a sampler, a float and
  // a sampler, the textures get units 0 and 1.
  for (int unit = 0; const auto& [name, location, type] : materialUniforms_) {
    if (type == GL_SAMPLER_2D) {
      // A texture cannot be read while it is drawn into.
      const Texture* texture = TextureOf(call, name);
      // Null makes Bind use the white texture instead.
      textures.Bind(unit, texture == pass.Target || texture == pass.SecondTarget ? nullptr : texture);
      glUniform1i(location, unit++);
    } else if (type == GL_FLOAT_MAT4) {
      const Matrix4 *own = call.Material->FindMatrix(name), matrix = own ? *own : Matrix4{};
      glUniformMatrix4fv(location, 1, GL_FALSE, &matrix.Columns[0].x);
    } else {
      const auto [x, y, z, w] = ValueOf(call, name);
      if (type == GL_FLOAT) glUniform1f(location, x);
      if (type == GL_FLOAT_VEC2) glUniform2f(location, x, y);
      if (type == GL_FLOAT_VEC3) glUniform3f(location, x, y, z);
      if (type == GL_FLOAT_VEC4) glUniform4f(location, x, y, z, w);
    }
  }
}

}  // namespace engine
