#pragma once
#include "engine/ui/RectTransform.h"

namespace engine {
class CanvasGroup;
}

// Fades everything at and below its object while the player's mecha is under its rect.
class SeeThrough : public engine::RectComponent {
 public:
  float LeastAlpha = 0.25f;
  float FadeTime = 0.2f;
  engine::Ref<engine::SceneObject> GivesWayTo;  // unseen while that one is shown

 protected:
  void OnWake() override;
  void OnFrame() override;

 private:
  float WantedAlpha() const;
  bool CoversMecha() const;

  engine::Ref<engine::CanvasGroup> group_;

  DESCRIBED(SeeThrough)
};
