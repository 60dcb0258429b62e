#pragma once
#include "framework/ashgrove/common/SingletonBases.h"

namespace engine {
class RectTransform;
}

namespace Ashgrove::Common {
class PrefabPool;
}

namespace Ashgrove::View::Hud {

// What the markers of a scene share. A scene with a HudHost has exactly one.
class HudManager : public Common::Singleton::ComponentSingletonBase<HudManager> {
 public:
  engine::Ref<engine::Camera> viewPort;          // through which the hosts are seen
  engine::Ref<engine::RectTransform> hudCanvas;  // the markers' parent, on a canvas over the screen
  engine::Ref<Common::PrefabPool> hudPool;

  DESCRIBED(HudManager)
};

}  // namespace Ashgrove::View::Hud
