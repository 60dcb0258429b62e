#pragma once
#include <map>

#include "engine/assets/Asset.h"
#include "engine/base/math/Color.h"
#include "engine/base/math/Vector.h"

namespace engine {

// A number, a vector or a colour. Content writes 0.5, [1, 1, 0, 0] or "#FF8800"; a list of three has a fourth of 1.
struct ShaderValue {
  float x = 0, y = 0, z = 0, w = 1;

  static std::optional<ShaderValue> TryParse(std::string_view text);

  DESCRIBED(ShaderValue)
};

template <class T>
using ByName = std::map<std::string, T, std::less<>>;

DESCRIBED_ENUM(BlendMode, Opaque, Alpha, Additive, Multiply);
// Which side of a triangle is left out.
DESCRIBED_ENUM(CullMode, Back, Front, Off);

// GLSL 3.30 without the version line, behind the declarations of gl/GlslPrelude.h. A blended pass writes no depth.
struct ShaderPass {
  std::string Fragment;  // defines vec4 Shade()
  std::string Vertex;    // may define vec3 Displace(vec3 worldPosition, vec3 worldNormal)
  BlendMode Blend = BlendMode::Opaque;
  CullMode Cull = CullMode::Back;
  bool DepthTest = true;
  std::string OnlyWith;  // the name of a value: renderers skip the pass while it is 0

  DESCRIBED(ShaderPass)
};

// How a material's surfaces are coloured. Renderers draw all passes in turn, a blit picks one.
//
// Built in, all with "_MainTex", "_Color" and "_Tiling_Offset": "Lit" (also "_Emission", "_Gloss", "_OutlineWidth" and
// "_OutlineColor"), "Unlit", and the blended, two-sided "Sprite", "UI", "Particle" and "Particle/Additive".
// The content's shader of the name "A/B" is the file "Shaders/A/B.asset".
class Shader : public Asset {
 public:
  ByName<ShaderValue> Values;         // with their defaults
  std::vector<std::string> Textures;  // white unless the material has one
  std::string Common;                 // GLSL that stands before each pass's Fragment
  std::vector<ShaderPass> Passes;

  // None when there is no such shader.
  static Ref<Shader> Find(std::string_view name);
  // Glaring magenta, in place of a shader that is missing or does not compile.
  static Shader& StandIn();

  bool HasProperty(std::string_view name) const;

  DESCRIBED(Shader)
};

}  // namespace engine
