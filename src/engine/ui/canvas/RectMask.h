#pragma once
#include "engine/ui/RectTransform.h"

namespace engine {

// What lies at and below its object is neither drawn nor hit outside its rect. A turned mask draws within the upright
// box around it.
class RectMask : public RectComponent {
 public:
  void OnRectChanged() override { resized_ = true; }

 protected:
  void OnEnable() override;
  void OnDisable() override { OnEnable(); }

 private:
  friend class CanvasTree;

  bool resized_ = false;

  DESCRIBED(RectMask)
};

}  // namespace engine
