#pragma once
#include "engine/base/math/Matrix.h"
#include "engine/render/materials/Shader.h"

namespace engine {

class Texture;

// A shader with values by name. Colours may exceed 1. In content, as a file or in place:
//
//   {Shader: Lit, Blend: Alpha, Values: {_Color: "#FF880080", _Gloss: 0.8}, Textures: {_MainTex: Floor.png}}
//
// Materials that hold the same are drawn together, so a copy costs nothing until it differs.
class Material : public Asset {
 public:
  // Like a copy, it belongs to its maker. A shader that is missing is reported once, and shows as the stand-in.
  static Ref<Material> Create(Ref<Shader> shader);
  static Ref<Material> Create(std::string_view shaderName);
  Ref<Material> Copy() const;
  // The shader's defaults, shared by everyone and not to be changed: Material::Default("Particle").
  static Ref<Material> Default(std::string_view shaderName);

  Shader& GetShader() const;
  void SetShader(Ref<Shader> shader);
  // The shader's, unless the material has one of its own.
  BlendMode Blend(int pass = 0) const;
  void SetBlend(BlendMode blend);

  // Whether the shader declares it or the material holds it. Any name can be set; reading one that it does not have is
  // an error and gives zero. A value that is not finite is refused with an error.
  bool HasProperty(std::string_view name) const;
  float GetFloat(std::string_view name) const { return GetVector(name).x; }
  Color GetColor(std::string_view name) const;
  Vector4 GetVector(std::string_view name) const;
  Matrix4 GetMatrix(std::string_view name) const;
  Ref<Texture> GetTexture(std::string_view name) const;
  void SetFloat(std::string_view name, float value) { SetVector(name, {value}); }
  void SetColor(std::string_view name, Color color) { SetVector(name, {color.r, color.g, color.b, color.a}); }
  void SetVector(std::string_view name, Vector4 vector);
  void SetMatrix(std::string_view name, const Matrix4& matrix);
  void SetTexture(std::string_view name, Ref<Texture> texture);
  // Back to the shader's defaults.
  void ResetValues();

  Color MainColor() const { return GetColor("_Color"); }
  void SetMainColor(Color color) { SetColor("_Color", color); }
  Ref<Texture> MainTexture() const { return FindTexture("_MainTex"); }
  void SetMainTexture(Ref<Texture> texture) { SetTexture("_MainTex", texture); }

  // Without errors, for those who draw.
  const ShaderValue* FindValue(std::string_view name) const;
  const Matrix4* FindMatrix(std::string_view name) const;
  Ref<Texture> FindTexture(std::string_view name) const;
  // The same for materials that draw alike.
  uint64_t Fingerprint() const { return fingerprint_ ? fingerprint_ : fingerprint_ = TakeFingerprint(); }

 private:
  void SetShaderName(std::string_view name);
  void SetValues(ByName<ShaderValue> values);
  void SetTextures(ByName<Ref<Texture>> textures);
  void Expect(std::string_view name) const;
  uint64_t TakeFingerprint() const;

  std::string shaderName_ = "Lit";
  mutable Ref<Shader> shader_;  // found when first needed
  std::optional<BlendMode> blend_;
  ByName<ShaderValue> values_;
  ByName<Matrix4> matrices_;
  ByName<Ref<Texture>> textures_;
  mutable uint64_t fingerprint_ = 0;

  DESCRIBED(Material)
};

}  // namespace engine
