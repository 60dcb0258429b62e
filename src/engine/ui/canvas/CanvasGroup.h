#pragma once
#include "engine/scene/Component.h"

namespace engine {

// Fades, and shuts off, everything at and below its object. Groups within groups add up.
class CanvasGroup : public Component {
 public:
  struct Effect {
    float Alpha = 1;
    bool Interactable = true;
    bool BlocksPointer = true;
  };

  // False lets the pointer through to what lies behind.
  bool BlocksPointer = true;

  // Of the enabled groups from this object upwards.
  static Effect InEffect(const Transform& place);

  float Alpha() const { return alpha_; }
  // Clamped to 0..1.
  void SetAlpha(float alpha);
  // False makes the controls unusable, and look so.
  bool Interactable() const { return interactable_; }
  void SetInteractable(bool interactable);

 protected:
  void OnWake() override { SetAlpha(std::exchange(alpha_, 1.0f)); }
  void OnEnable() override;
  void OnDisable() override { OnEnable(); }

 private:
  void Announce();

  float alpha_ = 1;
  bool interactable_ = true;

  DESCRIBED(CanvasGroup)
};

}  // namespace engine
