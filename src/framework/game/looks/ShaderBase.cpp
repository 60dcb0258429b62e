/*
 * Makes the shader and the material when they are first asked for, keeps them for later calls, and
 * destroys the material together with the component.
 */
#include "framework/game/looks/ShaderBase.h"

#include "engine/base/types/Describe.h"
#include "engine/render/materials/Material.h"

using engine::Ref;

Ref<engine::Shader> ShaderBase::Shader() {
  if (!shader_) shader_ = engine::Shader::Find(ShaderPath());
  return shader_;
}

Ref<engine::Material> ShaderBase::Material() {
  if (!material_) material_ = engine::Material::Create(ShaderPath());
  // Shader() must come first, as it fills the shader_ that the comparison reads. A material that
  // was given another shader is set back here.
  if (Shader() && shader_ != &material_->GetShader()) material_->SetShader(shader_);
  return material_;
}

void ShaderBase::OnDestroy() {
  if (material_) material_->Destroy();
}

DESCRIBE(ShaderBase) {
  type.Inherits<Component>().Properties<&ShaderBase::ShaderPath, &ShaderBase::Shader, &ShaderBase::Material>();
}
