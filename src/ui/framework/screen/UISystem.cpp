#include "ui/framework/screen/UISystem.h"

#include "engine/base/types/Describe.h"
#include "engine/render/cameras/Camera.h"
#include "engine/scene/Instantiate.h"
#include "framework/game/resources/Resources.h"
#include "ui/framework/screen/Widgets.h"

using namespace engine;

void UISystem::OnWake() {
  GameHelper::SetUISystem(this);
  Owner().KeepAcrossScenes();
  RefreshUICam();
}

void UISystem::RefreshUICam() {
  m_mainCam = Camera::Main();
  if (!m_mainCam || !Widgets::IsSet(m_uiCam)) return;
  m_mainCam->AddToStack(m_uiCam);
  m_uiCam->CopyProjection(*m_mainCam);
}

Ref<SceneObject> UISystem::GetPrefabFromAb(const std::string& name) {
  return Instantiate(GameHelper::LoadUiPrefab(name), m_preloadPool);
}

DESCRIBE(UISystem) {
  using U = UISystem;
  type.Inherits<Component>()
      .Fields<&U::m_uiCam, &U::m_mainCam, &U::m_battleRt, &U::m_uiCanvas, &U::m_uiRoot, &U::m_preloadPool>()
      .Methods<&U::RefreshUICam, &U::GetPrefabFromAb>();
}

namespace GameHelper {

constinit Ref<UISystem> m_UISystem;

void SetUISystem(Ref<UISystem> system) { m_UISystem = system; }

Ref<UISystem> GetUISystem() {
  if (!m_UISystem) Log::Error("当前UISystem还未实例化,无法获取！");
  return m_UISystem;
}

DESCRIBE_NAMESPACE(GameHelper) { type.Methods<&SetUISystem, &GetUISystem>(); }

}  // namespace GameHelper
