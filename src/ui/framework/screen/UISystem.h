#pragma once
#include "engine/scene/Component.h"

namespace engine {
class Camera;
class Canvas;
class RawImage;
}  // namespace engine

// The root of the script-driven interface, which stays across scenes. It owns the interface camera.
class UISystem : public engine::Component {
 public:
  engine::Ref<engine::Camera> m_uiCam, m_mainCam;
  engine::Ref<engine::RawImage> m_battleRt;
  engine::Ref<engine::Canvas> m_uiCanvas;
  engine::Ref<engine::Transform> m_uiRoot, m_preloadPool;

  // Stacks the interface camera on the present main camera, if there is one, and gives it the same projection.
  void RefreshUICam();
  // A copy of the interface template of that name, under the preload pool.
  engine::Ref<engine::SceneObject> GetPrefabFromAb(const std::string& name);

 protected:
  void OnWake() override;

  DESCRIBED(UISystem)
};

namespace GameHelper {

// The root registers itself when it wakes. Getting it while there is none logs an error.
extern engine::Ref<UISystem> m_UISystem;
void SetUISystem(engine::Ref<UISystem> system);
engine::Ref<UISystem> GetUISystem();

}  // namespace GameHelper
