#pragma once
#include <span>

#include "engine/base/math/Matrix.h"
#include "engine/render/materials/Shader.h"
#include "engine/render/meshes/Triangles.h"
#include "engine/render/textures/RenderTexture.h"

namespace engine {

class Material;

struct Lighting {
  static constexpr int MostLights = 8;

  Color Sky, Ground;  // the light that comes from everywhere, on faces that look up and down
  int Count = 0;
  // A point light's position and range, or the direction towards a directional one and 0.
  std::array<Vector4, MostLights> Places;
  std::array<Color, MostLights> Colors;
};

// A run of draw calls into one target, seen from one place.
struct RenderPass {
  const RenderTexture* Target = nullptr;
  const RenderTexture* SecondTarget = nullptr;
  const RenderTexture* DepthTarget = nullptr;  // none: no depth is tested
  Rect Viewport{0, 0, 1, 1};                   // in fractions of the target
  std::optional<Color> ClearColor;
  bool ClearDepth = false;
  const RenderTexture* DepthSource = nullptr;  // its depth is copied into the viewport first; it has as many samples

  Matrix4 ViewProjection;
  Vector3 Eye;
  Vector4 DepthPlane;  // times a point of the world: 0 on the near plane and 1 on the far one
  engine::Lighting Lighting;
};

struct DrawInstance {
  Matrix4 Pose;
  Color Tint = Color::White;
};

struct DrawCall {
  static constexpr size_t MostTextures = 8;

  const engine::Geometry* Geometry = nullptr;
  bool IsFleeting = false;  // the geometry is not worth keeping beyond this frame
  uint32_t FirstIndex = 0, IndexCount = 0;
  std::span<const DrawInstance> Instances;
  bool IsMirrored = false;  // by the instances' poses

  const engine::Material* Material = nullptr;
  // The first takes the place of the material's "_MainTex"; only the shader "UI" reads the others.
  std::array<const Texture*, MostTextures> Textures{};
  int TextureCount = 1;                    // how many of them the vertices pick from
  const engine::Shader* Shader = nullptr;  // the material's, or one in its place
  int Pass = 0;
  BlendMode Blend = BlendMode::Opaque;
};

// What turns draw calls into pixels. It draws into textures only: the screen is one, which it shows at the frame's end.
// It learns of assets as they are used, and lets go of what it holds for them when they are gone.
class RenderDevice {
 public:
  virtual ~RenderDevice() = default;

  virtual void Begin(const RenderPass& pass) = 0;
  virtual void Draw(const DrawCall& call) = 0;
  virtual void EndFrame(const RenderTexture& screen) = 0;
  virtual Picture Read(const RenderTexture& texture) = 0;
  virtual bool Supports(TargetFormat format) const = 0;
  // Whether the processor does the drawing.
  virtual bool IsSoftware() const { return false; }
};

}  // namespace engine
