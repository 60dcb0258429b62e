#pragma once
#include "framework/ashgrove/view/HudObject.h"

namespace Ashgrove::View::Hud {

// On an object in the world: shows a marker from the HudManager's pool that follows it over the screen.
class HudHost : public engine::Component {
 public:
  std::string objectName;  // the marker's template
  engine::Vector3 offest;  // in pixels; z plays no part
  engine::Signal<engine::Ref<IHudObject>> OnShowHud;
  engine::Signal<engine::Ref<IHudObject>> OnHideHud;

  // Always takes a new marker, and forgets one that it shows already. None when the pool has none.
  virtual engine::Ref<IHudObject> Show();
  // Gives the marker that was shown, if any.
  virtual engine::Ref<IHudObject> Hide();
  engine::Ref<IHudObject> GetHud() const { return hud_; }

 protected:
  void OnWake() override;

 private:
  engine::Ref<Common::PrefabPool> pool_;
  engine::Ref<IHudObject> hud_;

  DESCRIBED(HudHost)
};

}  // namespace Ashgrove::View::Hud
