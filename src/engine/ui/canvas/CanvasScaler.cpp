/*
 * Derives a canvas's scale factor from the screen's size against a reference, and refits the
 * canvas when enabled.
 */
#include "engine/ui/canvas/CanvasScaler.h"

#include "engine/base/types/Describe.h"
#include "engine/ui/canvas/Canvas.h"

namespace engine {

float CanvasScaler::FactorFor(Vector2 screen) const {
  const float match = Clamp01(Match);
  // A weighted geometric mean: 1440 by 1280 against 720 by 1280 gives 2 at match 0, 1 at match 1
  // and about 1.41 at 0.5.
  const float factor =
      std::pow(screen.x / ReferenceResolution.x, 1 - match) * std::pow(screen.y / ReferenceResolution.y, match);
  return std::isfinite(factor) && factor > 0 ? factor : 1;
}

void CanvasScaler::OnEnable() {
  if (!(ReferenceResolution.x > 0 && ReferenceResolution.y > 0))
    Log::Error("The reference resolution of \"{0}\" cannot be {1}", Owner().Path(), ReferenceResolution);
  if (const Ref<Canvas> canvas = GetComponent<Canvas>()) canvas->Fit();
}

DESCRIBE(CanvasScaler) {
  type.Inherits<Component>().Fields<&CanvasScaler::ReferenceResolution, &CanvasScaler::Match>();
}

}  // namespace engine
