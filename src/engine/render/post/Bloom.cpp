/*
 * Makes a blurred picture of the bright areas and leaves it, with a colour, in the finishing
 * material, which adds it to the scene. Select takes the bright parts into the largest level,
 * Shrink passes them down to ever smaller ones, and Spread adds each level back into the next
 * larger. The levels are temporary, and the material that draws them is made once and shared by
 * all Bloom effects.
 */
#include "engine/render/post/Bloom.h"

#include "engine/base/types/Describe.h"
#include "engine/render/BuiltIns.h"
#include "engine/render/Graphics.h"
#include "engine/render/materials/Material.h"

namespace engine {
namespace {

// The values are indices into the shader's Passes below, so both must keep the same order.
enum Pass { Select, Shrink, Spread };
constexpr int FewestLevels = 2;

// Averages four diagonal neighbours, `reach` texels of the source away in each direction.
constexpr const char* Blur = R"(
vec3 Blur(float reach) {
  vec2 step = reach / vec2(textureSize(_MainTex, 0));
  return (texture(_MainTex, Uv + step) + texture(_MainTex, Uv - step) + texture(_MainTex, Uv + vec2(step.x, -step.y)) +
          texture(_MainTex, Uv + vec2(-step.x, step.y))).rgb / 4;
})";
// Scales the whole colour, so its hue stays: with a threshold of 1, (2, 1, 0) has brightness 2 and
// becomes (1, 0.5, 0). The 0.001 avoids a division by 0 on black.
constexpr const char* Brightest = R"(
uniform float _Threshold;
vec4 Shade() {
  vec3 color = Blur(1);
  float brightness = max(color.r, max(color.g, color.b));
  return vec4(color * max(brightness - _Threshold, 0) / max(brightness, 0.001), 1);
})";
constexpr const char* Blurred = "vec4 Shade() { return vec4(Blur(1), 1); }";

Ref<Material> BloomMaterial() {
  static Ref<Material> material;
  if (!material) {
    const Ref<Shader> shader = detail::NewBuiltIn<Shader>("Bloom");
    shader->Common = Blur;
    shader->Passes = {{Brightest}, {Blurred}, {.Fragment = Blurred, .Blend = BlendMode::Additive}};
    detail::KeepUntilShutdown(material = Material::Create(shader));
  }
  return material;
}

}  // namespace

void Bloom::Prepare(RenderTexture& picture, Material& finish) const {
  const Ref<Material> material = BloomMaterial();
  material->SetFloat("_Threshold", Threshold);

  std::vector<Ref<RenderTexture>> levels;
  for (int level = 0; level < FewestLevels + Graphics::QualityLevel(); ++level) {
    // A picture 1920 wide gets levels of 480, 240, 120 and so on.
    const int divisor = 4 << level;
    levels.push_back(
        RenderTexture::GetTemporary(picture.Width() / divisor, picture.Height() / divisor, TargetFormat::Hdr));
    level == 0 ? Graphics::Blit(picture, levels[0], material, Select)
               : Graphics::Blit(levels[level - 1], levels[level], material, Shrink);
  }
  // Runs from the smallest up, so that each level already holds all smaller ones when it is added
  // to the next.
  for (size_t level = levels.size() - 1; level > 0; --level)
    Graphics::Blit(levels[level], levels[level - 1], material, Spread);

  finish.SetTexture("_Glow", levels.front());
  // The first level is now a sum over all levels; dividing by their number keeps the strength
  // alike at each quality. With 4 levels and an intensity of 1, the factor is 0.5.
  finish.SetColor("_GlowColor", Tint * (2 * Intensity / static_cast<float>(levels.size())));
  // No other effect draws, so nothing takes the first level before the finishing pass has read it.
  std::ranges::for_each(levels, RenderTexture::ReleaseTemporary);
}

DESCRIBE(Bloom) { type.Inherits<PostEffect>().Fields<&Bloom::Threshold, &Bloom::Intensity, &Bloom::Tint>(); }

}  // namespace engine
