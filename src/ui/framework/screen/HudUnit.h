#pragma once
#include "engine/ui/RectTransform.h"

// A list item that copies itself. A copy goes when it is disabled, so such a list empties itself.
class HudUnit : public engine::Component {
 public:
  bool bCloned = false;

  // Under the same parent.
  engine::Ref<HudUnit> Clone();
  // Only a copy.
  void Destroy();

 protected:
  void OnDisable() override { Destroy(); }
  void OnDestroy() override { Destroy(); }

  DESCRIBED(HudUnit)
};

// Whenever it is enabled, centres its panel and makes it as high as the screen has pixels, in its own proportions.
class HudScaler : public engine::RectComponent {
 public:
  int ScreenWidth() const;
  int ScreenHeight() const;
  void ResetScale();

 protected:
  void OnEnable() override { ResetScale(); }

  DESCRIBED(HudScaler)
};
