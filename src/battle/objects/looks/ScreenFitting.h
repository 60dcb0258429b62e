#pragma once
// Components that fit a picture to the screen.
#include "engine/scene/Component.h"

namespace engine {
class Camera;
class RawImage;
class RenderTexture;
}  // namespace engine

// On the battle's camera: shows its picture in an image of the UI, smaller at the lower quality levels.
class BattleCamToRt : public engine::Component {
 public:
  static inline engine::Ref<BattleCamToRt> instance;  // the last one that woke

  engine::Ref<engine::Camera> battleCam;
  engine::Ref<engine::RenderTexture> rt;
  engine::Ref<engine::RawImage> rawImage;

  // The UI's camera becomes a main camera.
  void Init();

 protected:
  void OnWake() override;
  void OnDestroy() override;

  DESCRIBED(BattleCamToRt)
};

// Makes its canvas keep its width on a screen that is wider than the reference, and else its height.
class FixCanvasTool : public engine::Component {
 protected:
  void OnWake() override;

  DESCRIBED(FixCanvasTool)
};
