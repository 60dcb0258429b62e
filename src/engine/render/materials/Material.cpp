/*
 * Keeps a material as the name of a shader plus the values that differ from its defaults. The
 * shader is looked up when something first needs it, and a change of name drops it again. The
 * getters report a name that neither side knows and then use the silent Find methods, which
 * drawing calls directly. A fingerprint of 0 means that none is taken yet, so whatever changes the
 * shader, the blend mode or a value has to set it back to 0, or the material would be grouped with
 * others by what it used to hold.
 */
#include "engine/render/materials/Material.h"

#include <bit>

#include "engine/base/Log.h"
#include "engine/base/types/Describe.h"
#include "engine/render/BuiltIns.h"
#include "engine/render/textures/Texture.h"

namespace engine {
namespace {

template <class T>
const T* Find(const ByName<T>& values, std::string_view name) {
  const auto found = values.find(name);
  return found == values.end() ? nullptr : &found->second;
}

// Takes the raw bytes, so T must hold no padding and no pointers to its content. Numbers that
// compare equal can still differ here, as 0 and -0 do.
template <class T>
void AppendBytes(std::string& bytes, const T& value) {
  bytes.append(reinterpret_cast<const char*>(&value), sizeof value);
}

}  // namespace

Ref<Material> Material::Create(Ref<Shader> shader) {
  const Ref<Material> material = New<Material>();
  material->SetShader(shader);
  material->Name = material->shaderName_;
  return material;
}

// Stores the name without looking for the shader, so a wrong one is reported only at the first
// GetShader.
Ref<Material> Material::Create(std::string_view shaderName) {
  const Ref<Material> material = New<Material>();
  material->Name = material->shaderName_ = shaderName;
  return material;
}

Ref<Material> Material::Copy() const {
  const Ref<Material> copy = Clone().As<Material>();
  // The shader and the matrices are not among the fields described below, so they are handed over
  // by hand. Passing the shader itself also keeps one that cannot be found by its name.
  copy->shader_ = GetShader();
  copy->matrices_ = matrices_;
  return copy;
}

Ref<Material> Material::Default(std::string_view shaderName) {
  static ByName<Ref<Material>> made;
  if (const Ref<Material>* known = Find(made, shaderName); known && *known) return *known;
  const Ref<Material> material = made[std::string(shaderName)] = Create(shaderName);
  detail::KeepUntilShutdown(material);
  return material;
}

Shader& Material::GetShader() const {
  if (!shader_) {
    fingerprint_ = 0;
    shader_ = Shader::Find(shaderName_);
    if (!shader_ || shader_->Passes.empty()) {
      Log::Error("The material \"{0}\" finds no shader \"{1}\"", Name, shaderName_);
      shader_ = Shader::StandIn();
    }
  }
  return *shader_;
}

// SetShaderName clears shader_, so the reference has to be stored after it. With null or a shader
// without passes it stays empty, and the next GetShader searches by name.
void Material::SetShader(Ref<Shader> shader) {
  SetShaderName(shader ? shader->Name : "");
  if (shader && !shader->Passes.empty()) shader_ = shader;
}

void Material::SetShaderName(std::string_view name) {
  shaderName_ = name;
  shader_ = nullptr;
  fingerprint_ = 0;
}

// The argument of value_or is evaluated in either case, so a pass number out of range throws even
// when the material has a blend mode of its own.
BlendMode Material::Blend(int pass) const { return blend_.value_or(GetShader().Passes.at(pass).Blend); }

void Material::SetBlend(BlendMode blend) {
  blend_ = blend;
  fingerprint_ = 0;
}

bool Material::HasProperty(std::string_view name) const {
  return values_.contains(name) || textures_.contains(name) || matrices_.contains(name) ||
         GetShader().HasProperty(name);
}

void Material::Expect(std::string_view name) const {
  if (!HasProperty(name)) Log::Error("The material \"{0}\" has no value \"{1}\"", Name, name);
}

// Works because SetColor stores red, green, blue and alpha as x, y, z and w.
Color Material::GetColor(std::string_view name) const { return std::bit_cast<Color>(GetVector(name)); }

Vector4 Material::GetVector(std::string_view name) const {
  Expect(name);
  const ShaderValue* value = FindValue(name);
  return value ? std::bit_cast<Vector4>(*value) : Vector4{};
}

Matrix4 Material::GetMatrix(std::string_view name) const {
  Expect(name);
  const Matrix4* matrix = FindMatrix(name);
  return matrix ? *matrix : Matrix4{};
}

Ref<Texture> Material::GetTexture(std::string_view name) const {
  Expect(name);
  return FindTexture(name);
}

void Material::SetVector(std::string_view name, Vector4 vector) {
  // One test for four numbers: an infinity or NaN in any of them carries into the sum, and
  // opposite infinities give NaN instead of cancelling out.
  if (!std::isfinite(vector.x + vector.y + vector.z + vector.w))
    return Log::Error("The value \"{0}\" of the material \"{1}\" must be finite", name, Name);
  values_[std::string(name)] = std::bit_cast<ShaderValue>(vector);
  fingerprint_ = 0;
}

void Material::SetMatrix(std::string_view name, const Matrix4& matrix) {
  matrices_[std::string(name)] = matrix;
  fingerprint_ = 0;
}

void Material::SetTexture(std::string_view name, Ref<Texture> texture) {
  textures_[std::string(name)] = texture;
  fingerprint_ = 0;
}

// Leaves the shader and the blend mode as they are. SetValues also resets the fingerprint on
// behalf of the two lists cleared here.
void Material::ResetValues() {
  matrices_.clear();
  textures_.clear();
  SetValues({});
}

void Material::SetValues(ByName<ShaderValue> values) {
  values_ = std::move(values);
  fingerprint_ = 0;
}

void Material::SetTextures(ByName<Ref<Texture>> textures) {
  textures_ = std::move(textures);
  fingerprint_ = 0;
}

// The material's own value wins over the shader's default; null when neither has the name. The
// pointer leads into one of their maps, so it must not be kept across a change.
const ShaderValue* Material::FindValue(std::string_view name) const {
  const ShaderValue* own = Find(values_, name);
  return own ? own : Find(GetShader().Values, name);
}

const Matrix4* Material::FindMatrix(std::string_view name) const { return Find(matrices_, name); }

// A name set to null and a name never set look the same to the caller.
Ref<Texture> Material::FindTexture(std::string_view name) const {
  const Ref<Texture>* texture = Find(textures_, name);
  return texture ? *texture : nullptr;
}

// Joins the bytes of all that the material holds and hashes them. The maps are sorted by name, so
// the order in which values were set does not matter. A value set to the shader's default still
// counts as different from one not set. The last bit is forced to 1 so that no result is the 0
// that means "not taken": a hash of 6 becomes 7.
uint64_t Material::TakeFingerprint() const {
  std::string bytes;
  AppendBytes(bytes, GetShader().InstanceId());
  // -1 keeps a material without a blend mode apart from one that sets its shader's mode
  // explicitly.
  AppendBytes(bytes, blend_ ? static_cast<int>(*blend_) : -1);
  for (const auto& [name, value] : values_) AppendBytes(bytes += name, value);
  for (const auto& [name, matrix] : matrices_) AppendBytes(bytes += name, matrix);
  for (const auto& [name, texture] : textures_) AppendBytes(bytes += name, texture.InstanceId());
  return std::hash<std::string>()(bytes) | 1;
}

DESCRIBE(Material) {
  type.Inherits<Asset>()
      .Field<&Material::shaderName_, &Material::SetShaderName>("Shader")
      .Field<&Material::blend_, &Material::SetBlend>("Blend")
      .Field<&Material::values_, &Material::SetValues>("Values")
      .Field<&Material::textures_, &Material::SetTextures>("Textures")
      .Property<&Material::MainColor, &Material::SetMainColor>()
      .Property<&Material::MainTexture, &Material::SetMainTexture>()
      .Method<Overload<Ref<Material>(Ref<Shader>)>(&Material::Create)>("Create")
      .Method<Overload<Ref<Material>(std::string_view)>(&Material::Create)>("Create")
      .Methods<&Material::Copy, &Material::GetShader, &Material::SetShader, &Material::HasProperty, &Material::GetFloat,
               &Material::GetColor, &Material::GetVector, &Material::GetTexture, &Material::SetFloat,
               &Material::SetColor, &Material::SetVector, &Material::SetTexture>();
}

}  // namespace engine
