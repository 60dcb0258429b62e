#pragma once
#include "engine/ui/RectTransform.h"

namespace engine {

// What lies at and below its object is neither drawn nor hit outside its rect. A turned mask draws within the upright
// box around it.
class RectMask : public RectComponent {
 protected:
  void OnEnable() override;
  void OnDisable() override { OnEnable(); }

  DESCRIBED(RectMask)
};

}  // namespace engine
