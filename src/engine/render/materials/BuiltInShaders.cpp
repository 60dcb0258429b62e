/*
 * Makes the engine's own shaders on demand. PassesOf turns a name into passes of GLSL, and
 * BuiltInShader wraps them in a Shader with default values and keeps it, so that later calls for
 * the name share one object. A name without passes gives null, on which Shader::Find goes on to
 * the content's files.
 */
#include "engine/render/materials/BuiltInShaders.h"

#include "engine/render/BuiltIns.h"

namespace engine::detail {
namespace {

constexpr const char* Unlit = "vec4 Shade() { return Surface(); }";

constexpr const char* Lit = R"(
uniform vec4 _Emission;
uniform float _Gloss;
vec4 Shade() {
  vec4 surface = Surface();
  return vec4(Illuminate(surface.rgb, _Gloss) + _Emission.rgb, surface.a);
})";

// The back of a swollen copy shows as a rim. Its width is in hundredths of a unit.
constexpr const char* Swell = R"(
uniform float _OutlineWidth;
vec3 Displace(vec3 position, vec3 normal) { return position + normal * _OutlineWidth * 0.01; })";
constexpr const char* Outline = "uniform vec4 _OutlineColor; vec4 Shade() { return _OutlineColor; }";

// Each vertex picks one of the draw call's textures, so that images and texts go in one call.
constexpr const char* Widgets = R"(
uniform sampler2D Texture1, Texture2, Texture3, Texture4, Texture5, Texture6, Texture7;
vec4 Shade() {
  if (TextureCount < 2) return Surface();
  vec2 uv = Uv * _Tiling_Offset.xy + _Tiling_Offset.zw, dx = dFdx(uv), dy = dFdy(uv);
  vec4 texel;
  if (TextureIndex == 0) texel = textureGrad(_MainTex, uv, dx, dy);
  else if (TextureCount == 2 || TextureIndex == 1) texel = textureGrad(Texture1, uv, dx, dy);
  else if (TextureIndex == 2) texel = textureGrad(Texture2, uv, dx, dy);
  else if (TextureCount == 4 || TextureIndex == 3) texel = textureGrad(Texture3, uv, dx, dy);
  else if (TextureIndex == 4) texel = textureGrad(Texture4, uv, dx, dy);
  else if (TextureIndex == 5) texel = textureGrad(Texture5, uv, dx, dy);
  else if (TextureIndex == 6) texel = textureGrad(Texture6, uv, dx, dy);
  else texel = textureGrad(Texture7, uv, dx, dy);
  return texel * Tint * _Color;
})";

// The order of the passes is the order of drawing. Lit's second pass pushes the surface outwards
// and leaves out its front faces, so the depth test hides the rest behind the body except at the
// rim. A width of 2 swells by 0.02 units, and at 0 OnlyWith skips the pass.
std::vector<ShaderPass> PassesOf(std::string_view name) {
  if (name == "Lit") return {{Lit}, {Outline, Swell, BlendMode::Opaque, CullMode::Front, true, "_OutlineWidth"}};
  if (name == "Unlit") return {{Unlit}};
  if (name == "UI") return {{Widgets, "", BlendMode::Alpha, CullMode::Off}};
  if (name == "Sprite" || name == "Particle") return {{Unlit, "", BlendMode::Alpha, CullMode::Off}};
  if (name == "Particle/Additive") return {{Unlit, "", BlendMode::Additive, CullMode::Off}};
  if (name == "StandIn") return {{"vec4 Shade() { return vec4(1, 0, 1, 1); }", "", BlendMode::Opaque, CullMode::Off}};
  return {};
}

}  // namespace

Ref<Shader> BuiltInShader(std::string_view name) {
  static ByName<Ref<Shader>> made;
  // An entry whose reference is empty counts as not made, and is filled again below.
  if (const auto known = made.find(name); known != made.end() && known->second) return known->second;
  std::vector<ShaderPass> passes = PassesOf(name);
  // Tested before the map is written to, so that unknown names leave no entries behind.
  if (passes.empty()) return nullptr;

  const Ref<Shader> shader = made[std::string(name)] = NewBuiltIn<Shader>(std::string(name));
  shader->Passes = std::move(passes);
  shader->Textures = {"_MainTex"};
  // Neutral values: white leaves the texture's colour alone, and the tiling multiplies uv by 1 and
  // adds 0.
  shader->Values = {{"_Color", {1, 1, 1, 1}}, {"_Tiling_Offset", {1, 1, 0, 0}}};
  // An empty ShaderValue is (0, 0, 0, 1): no glow, no outline, and opaque black once a width is
  // set. A gloss of 0.3 gives Illuminate an exponent of 8 + 0.3 * 80 = 32.
  if (name == "Lit")
    shader->Values.insert({{"_Emission", {}}, {"_Gloss", {0.3f}}, {"_OutlineWidth", {}}, {"_OutlineColor", {}}});
  return shader;
}

}  // namespace engine::detail
