/*
 * Keeps a pooled marker over its host on the screen and times its return to the pool. Bind
 * supplies the host and offset that OnLateFrame reads through ToUIPosition, while Hide starts a
 * wait that ends in Despawn unless Show or OnSpawn stops it.
 */
#include "framework/ashgrove/view/HudObject.h"

#include "engine/base/types/Describe.h"
#include "engine/render/cameras/Camera.h"
#include "engine/ui/RectTransform.h"
#include "framework/ashgrove/view/HudHost.h"
#include "framework/ashgrove/view/HudManager.h"

using namespace engine;

namespace Ashgrove::View::Hud {

void HudObject::Bind(Ref<HudHost> host) {
  host_ = host;
  // Copied once, so a later change on the host shows only after another Bind.
  offset_ = host->offest.XY();
}

void HudObject::Hide() {
  // A repeated Hide starts its delay afresh; otherwise two waits would each despawn the marker.
  hiding_.Stop();
  // Under a hidden canvas no routine runs, and there is nothing to wait for.
  if (!Owner().ActiveInHierarchy()) return Despawn();
  hiding_ = StartRoutine(HideDelay());
}

Routine HudObject::HideDelay() {
  co_await Seconds(despawnDelay);
  Despawn();
}

Vector2 HudObject::ToUIPosition() const {
  if (!host_) return Vector2::Zero;
  // The offset is added after the projection, so it stays the same in pixels at every distance:
  // (400, 300) with (0, 20) gives (400, 320).
  return HudManager::I()->viewPort->WorldToScreenPoint(host_->GetTransform().Position()).XY() + offset_;
}

void HudObject::OnLateFrame() {
  const Vector2 pixel = ToUIPosition();
  GetTransform().SetPosition({pixel.x, pixel.y, 0});
}

DESCRIBE(IHudObject) {
  type.Methods<&IHudObject::GetSceneObject, &IHudObject::Bind, &IHudObject::Show, &IHudObject::Hide>();
}

DESCRIBE(HudObject) {
  type.Inherits<PrefabPoolObjectBase>()
      .Implements<IHudObject>()
      .Requires<RectTransform>()
      .Fields<&HudObject::despawnDelay>()
      .Methods<&HudObject::ToUIPosition>();
}

}  // namespace Ashgrove::View::Hud
