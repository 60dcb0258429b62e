/*
 * Finds shaders by name and reads a shader value from text. Built-in names are tried first, so a
 * content file called Lit is not reached through Find. What it returns may be null, and
 * Material::GetShader then falls back on StandIn.
 */
#include "engine/render/materials/Shader.h"

#include "engine/assets/Assets.h"
#include "engine/base/text/Parse.h"
#include "engine/base/types/Describe.h"
#include "engine/render/materials/BuiltInShaders.h"

namespace engine {

std::optional<ShaderValue> ShaderValue::TryParse(std::string_view text) {
  // A plain number sets w to 0 rather than to the member's default of 1: "0.5" becomes (0.5, 0, 0,
  // 0).
  if (const auto number = engine::TryParse<float>(text)) return ShaderValue{*number, 0, 0, 0};
  if (const auto color = Color::TryParse(text)) return ShaderValue{color->r, color->g, color->b, color->a};
  return std::nullopt;
}

Ref<Shader> Shader::Find(std::string_view name) {
  if (const Ref<Shader> builtIn = detail::BuiltInShader(name)) return builtIn;
  const Ref<Shader> shader = Assets::Load<Shader>(Format("Shaders/{0}.asset", name));
  // The name asked for is stored because Material::SetShader keeps it, and a later search has to
  // lead back here.
  if (shader) shader->Name = name;
  return shader;
}

Shader& Shader::StandIn() { return *detail::BuiltInShader("StandIn"); }

bool Shader::HasProperty(std::string_view name) const {
  return Values.contains(name) || std::ranges::find(Textures, name) != Textures.end();
}

DESCRIBE(ShaderValue) {
  type.Fields<&ShaderValue::x, &ShaderValue::y, &ShaderValue::z, &ShaderValue::w>().Text<&ShaderValue::TryParse>();
}

DESCRIBE(ShaderPass) {
  type.Fields<&ShaderPass::Fragment, &ShaderPass::Vertex, &ShaderPass::Blend, &ShaderPass::Cull, &ShaderPass::DepthTest,
              &ShaderPass::OnlyWith>();
}

DESCRIBE(Shader) {
  type.Inherits<Asset>()
      .Fields<&Shader::Values, &Shader::Textures, &Shader::Common, &Shader::Passes>()
      .Methods<&Shader::Find, &Shader::HasProperty>();
}

}  // namespace engine
