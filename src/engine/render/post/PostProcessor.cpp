/*
 * Chooses the effects that apply to a camera and gathers their values in a single material, whose
 * shader makes all of them in one pass. For picks one effect for each name from the enabled
 * volumes; Prepare then resets the material and lets each effect write to it. The material is
 * shared by all processors, so a pass must be drawn before the next Prepare.
 */
#include "engine/render/post/PostProcessor.h"

#include "engine/render/BuiltIns.h"
#include "engine/render/cameras/Camera.h"
#include "engine/render/materials/Material.h"
#include "engine/render/post/Volume.h"
#include "engine/scene/Roster.h"

namespace engine {
namespace {

// The order matters: glow comes before the filter, so exposure brightens it too, and the vignette
// after tonemapping, so its colour is not compressed. For a positive bulge the division holds the
// corners in place while the middle grows. Tonemapping leaves values up to 0.7 alone and bends the
// rest towards 1: 1.3 has an excess of 0.6 and becomes 0.7 + 0.3 * 0.6 / 0.9 = 0.9.
constexpr const char* Finish = R"(
uniform sampler2D _Glow;
uniform vec4 _GlowColor, _Filter, _Vignette;
uniform float _Bulge, _Fringe, _Contrast, _Saturation, _Tonemap, _Grain;
vec4 Shade() {
  vec2 outwards = Uv - 0.5;
  float far = dot(outwards, outwards) * 2;  // 1 in the corners
  vec2 uv = 0.5 + outwards * (1 + _Bulge * far) / (1 + max(_Bulge, 0));
  vec4 scene = texture(_MainTex, uv);
  vec3 color = scene.rgb;
  if (_Fringe != 0) {
    vec2 shift = outwards * far * _Fringe * 0.05;
    color.rb = vec2(texture(_MainTex, uv + shift).r, texture(_MainTex, uv - shift).b);
  }
  color = (color + texture(_Glow, uv).rgb * _GlowColor.rgb) * _Filter.rgb;
  color = mix(vec3(dot(color, vec3(0.299, 0.587, 0.114))), color, _Saturation);
  color = max((color - 0.5) * _Contrast + 0.5, 0);
  vec3 excess = max(color - 0.7, 0);
  color = mix(color, min(color, 0.7) + 0.3 * excess / (excess + 0.3), _Tonemap);
  color = mix(color, _Vignette.rgb, smoothstep(0.1, 1, far) * _Vignette.a);
  if (_Grain != 0) color *= 1 + (fract(sin(dot(Uv + fract(Seconds), vec2(127.1, 311.7))) * 43758.5) - 0.5) * _Grain;
  return vec4(color, scene.a);
})";

// With the values at which no effect does anything.
Material& NeutralFinish() {
  static Ref<Material> material;
  if (!material) {
    const Ref<Shader> shader = detail::NewBuiltIn<Shader>("Finish");
    shader->Passes = {{Finish}};
    // These are the values for which 0 would not be neutral: a contrast of 0, for one, turns every
    // colour into a grey of 0.5.
    shader->Values = {{"_Filter", {1, 1, 1}}, {"_Contrast", {1}}, {"_Saturation", {1}}};
    detail::KeepUntilShutdown(material = Material::Create(shader));
  }
  // Otherwise the effects of the camera prepared before would show in this one.
  material->ResetValues();
  return *material;
}

}  // namespace

PostProcessor PostProcessor::For(const Camera& camera) {
  std::vector<Volume*> volumes = detail::Roster<Volume>::All();
  // Lowest first, so that a higher volume's effect replaces a lower one's of the same name.
  std::ranges::stable_sort(volumes, {}, &Volume::Priority);
  PostProcessor processor;
  for (const Volume* volume : volumes) {
    if (!camera.CullingMask.Contains(volume->Owner().Layer())) continue;
    for (const Shared<PostEffect>& effect : volume->Effects) {
      // An inactive effect is passed over and does not hide an active one in a lower volume.
      if (effect && effect->Active) processor.effects_.Set(effect->Name(), effect);
    }
  }
  return processor;
}

const Material& PostProcessor::Prepare(RenderTexture& picture) const {
  Material& finish = NeutralFinish();
  // Bloom draws its levels from the picture here, before the finishing pass.
  for (const auto& [name, effect] : effects_) effect->Prepare(picture, finish);
  return finish;
}

}  // namespace engine
