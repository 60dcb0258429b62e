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

// The back of a swollen copy shows as a rim.
constexpr const char* Swell = R"(
uniform float _OutlineWidth;
vec3 Displace(vec3 position, vec3 normal) { return position + normal * _OutlineWidth; })";
constexpr const char* Outline = "uniform vec4 _OutlineColor; vec4 Shade() { return _OutlineColor; }";

std::vector<ShaderPass> PassesOf(std::string_view name) {
  if (name == "Lit") return {{Lit}, {Outline, Swell, BlendMode::Opaque, CullMode::Front, true, "_OutlineWidth"}};
  if (name == "Unlit") return {{Unlit}};
  if (name == "Sprite" || name == "UI" || name == "Particle") return {{Unlit, "", BlendMode::Alpha, CullMode::Off}};
  if (name == "Particle/Additive") return {{Unlit, "", BlendMode::Additive, CullMode::Off}};
  if (name == "StandIn") return {{"vec4 Shade() { return vec4(1, 0, 1, 1); }", "", BlendMode::Opaque, CullMode::Off}};
  return {};
}

}  // namespace

Ref<Shader> BuiltInShader(std::string_view name) {
  static ByName<Ref<Shader>> made;
  if (const auto known = made.find(name); known != made.end() && known->second) return known->second;
  std::vector<ShaderPass> passes = PassesOf(name);
  if (passes.empty()) return nullptr;

  const Ref<Shader> shader = made[std::string(name)] = NewBuiltIn<Shader>(std::string(name));
  shader->Passes = std::move(passes);
  shader->Textures = {"_MainTex"};
  shader->Values = {{"_Color", {1, 1, 1, 1}}, {"_Tiling_Offset", {1, 1, 0, 0}}};
  if (name == "Lit")
    shader->Values.insert({{"_Emission", {}}, {"_Gloss", {0.3f}}, {"_OutlineWidth", {}}, {"_OutlineColor", {}}});
  return shader;
}

}  // namespace engine::detail
