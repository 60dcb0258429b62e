/*
 * Turns the settings of the simple effects into uniforms of the one finishing material. None of
 * these draws or reads the picture; the finishing shader does the work later. Each writes uniforms
 * that no other effect here writes, which is why they can be prepared in any order.
 */
#include "engine/render/post/PostEffect.h"

#include "engine/base/types/Describe.h"
#include "engine/render/materials/Material.h"

namespace engine {

// PostProcessor keys effects by this and Volume::Find compares with it, so two effects of one
// class count as the same.
std::string PostEffect::Name() const { return GetType().Name; }

void ChromaticAberration::Prepare(RenderTexture&, Material& finish) const { finish.SetFloat("_Fringe", Intensity); }

void ColorAdjustments::Prepare(RenderTexture&, Material& finish) const {
  // An exposure of 1 gives a factor of 2, 0 gives 1 and -1 gives 0.5.
  finish.SetColor("_Filter", Filter * std::exp2(Exposure));
  finish.SetFloat("_Contrast", Contrast);
  finish.SetFloat("_Saturation", Saturation);
}

void FilmGrain::Prepare(RenderTexture&, Material& finish) const { finish.SetFloat("_Grain", Intensity); }

void LensDistortion::Prepare(RenderTexture&, Material& finish) const { finish.SetFloat("_Bulge", Intensity); }

// The shader uses this as a blend weight, so 1 is the full curve and 0 leaves colours as they are.
void Tonemapping::Prepare(RenderTexture&, Material& finish) const { finish.SetFloat("_Tonemap", 1); }

void Vignette::Prepare(RenderTexture&, Material& finish) const {
  // The alpha carries the strength: the shader multiplies its fade towards the corners by it.
  finish.SetColor("_Vignette", Color.WithAlpha(Intensity));
}

DESCRIBE(PostEffect) { type.Fields<&PostEffect::Active>().Properties<&PostEffect::Name>(); }
DESCRIBE(ChromaticAberration) { type.Inherits<PostEffect>().Fields<&ChromaticAberration::Intensity>(); }
DESCRIBE(ColorAdjustments) {
  type.Inherits<PostEffect>()
      .Fields<&ColorAdjustments::Exposure, &ColorAdjustments::Contrast, &ColorAdjustments::Saturation,
              &ColorAdjustments::Filter>();
}
DESCRIBE(FilmGrain) { type.Inherits<PostEffect>().Fields<&FilmGrain::Intensity>(); }
DESCRIBE(LensDistortion) { type.Inherits<PostEffect>().Fields<&LensDistortion::Intensity>(); }
DESCRIBE(Tonemapping) { type.Inherits<PostEffect>(); }
DESCRIBE(Vignette) { type.Inherits<PostEffect>().Fields<&Vignette::Color, &Vignette::Intensity>(); }

}  // namespace engine
