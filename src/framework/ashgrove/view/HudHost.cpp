/*
 * Takes a marker from the shared pool, binds it to this host and announces it; hiding runs the
 * other way. The host remembers only the latest marker.
 */
#include "framework/ashgrove/view/HudHost.h"

#include "engine/base/types/Describe.h"
#include "engine/ui/RectTransform.h"
#include "framework/ashgrove/pool/PrefabPool.h"
#include "framework/ashgrove/view/HudManager.h"

using namespace engine;

namespace Ashgrove::View::Hud {

// Needs the scene's HudManager, with its pool set, when the host wakes.
void HudHost::OnWake() { pool_ = HudManager::I()->hudPool; }

Ref<IHudObject> HudHost::Show() {
  const Ref<SceneObject> marker = pool_->Spawn(objectName);
  if (!marker) return nullptr;
  marker->GetTransform().SetParent(HudManager::I()->hudCanvas->GetTransform());
  // Stored before Bind and the signal, so listeners already get it from GetHud. The local copy is
  // returned even if one of them hides it.
  const Ref<IHudObject> hud = hud_ = marker->GetComponent<IHudObject>();
  hud->Bind(this);
  OnShowHud(hud);
  return hud;
}

Ref<IHudObject> HudHost::Hide() {
  const Ref<IHudObject> hud = hud_;
  if (!hud) return nullptr;
  hud->Hide();
  OnHideHud(hud);
  if (hud_ == hud) hud_ = nullptr;  // a listener may have shown the next one
  return hud;
}

DESCRIBE(HudHost) {
  type.Inherits<Component>()
      .Fields<&HudHost::objectName, &HudHost::offest>()
      .State<&HudHost::OnShowHud, &HudHost::OnHideHud>()
      .Methods<&HudHost::Show, &HudHost::Hide, &HudHost::GetHud>();
}

}  // namespace Ashgrove::View::Hud
