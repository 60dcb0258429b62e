#pragma once
#include "engine/base/Callback.h"
#include "engine/base/math/Color.h"
#include "engine/base/math/Shapes.h"
#include "engine/scene/Component.h"
#include "engine/scene/Layers.h"

namespace engine {

class RenderTexture;
class Shader;

// What a camera wipes before it draws: colour and depth, only the depth, or nothing.
DESCRIBED_ENUM(CameraClear, Background, Depth, Nothing);

// Looks along its object's forward axis, and draws in each frame while it is enabled.
//
// Viewport points run from (0, 0) at the bottom left of its picture to (1, 1); screen points are pixels from the bottom
// left of its target. The z of both is the distance ahead of the camera, and below 0 behind it.
class Camera : public Component {
 public:
  bool Orthographic = false;
  float OrthographicSize = 5;  // half the height
  float FieldOfView = 60;      // degrees, from bottom to top
  float NearClipPlane = 0.3f;
  float FarClipPlane = 1000;
  Rect Viewport{0, 0, 1, 1};  // its share of the target
  LayerMask CullingMask;
  CameraClear Clear = CameraClear::Background;
  Color Background{0.05f, 0.06f, 0.09f};
  float Depth = 0;             // lower ones draw first
  bool PostProcessing = true;  // whether the volumes' effects apply to its own picture, if it clears it

  // An overlay camera draws only as part of a stack: in its order, over the picture of the stack's owner.
  bool IsOverlay = false;
  std::vector<Ref<Camera>> Stack;

  Ref<RenderTexture> Target;        // none: the screen
  Ref<RenderTexture> SecondTarget;  // of the same size; shaders write each pixel's depth there, 0 near to 1 far
  Ref<RenderTexture> DepthTarget;   // whose depth buffer is used in place of the target's own
  Ref<Shader> ReplacementShader;    // draws everything, with each material's values

  // Around each drawing of its own picture, so both come before its stack. A listener may change the targets.
  Signal<> BeforeRender;
  Signal<> AfterRender;

  // The first enabled camera with the tag "MainCamera".
  static Ref<Camera> Main();
  // The enabled ones, by depth.
  static std::vector<Ref<Camera>> All();

  // Draws it now, also while it is disabled.
  void Render();

  // Appends it as an overlay, unless it is there already.
  void AddToStack(Ref<Camera> overlay);
  bool StackContains(Ref<Camera> overlay) const;
  // Kind, size, field of view and clip planes.
  void CopyProjection(const Camera& other);
  // All settings but the stack and the listeners, and the pose.
  void CopyFrom(const Camera& other);

  Rect PixelRect() const;
  float Aspect() const;
  // Camera space has z ahead, and ignores the object's scale.
  Matrix4 WorldToCamera() const;
  Matrix4 Projection() const { return ProjectionFor(Aspect()); }
  Matrix4 ProjectionFor(float aspect) const;
  // Half the width and height of what it sees at that distance.
  Vector2 HalfViewAt(float distance) const;

  Vector3 WorldToViewportPoint(Vector3 point) const;
  Vector3 ViewportToWorldPoint(Vector3 point) const;
  Vector3 ViewportToScreenPoint(Vector3 point) const;
  Vector3 ScreenToViewportPoint(Vector3 point) const;
  Vector3 WorldToScreenPoint(Vector3 point) const { return ViewportToScreenPoint(WorldToViewportPoint(point)); }
  Vector3 ScreenToWorldPoint(Vector3 point) const { return ViewportToWorldPoint(ScreenToViewportPoint(point)); }
  // From the near plane onwards.
  Ray ScreenPointToRay(Vector2 point) const;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  float HalfHeightAt(float distance) const;

  DESCRIBED(Camera)
};

}  // namespace engine
