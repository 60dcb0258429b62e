#pragma once
#include "engine/ui/pointer/PointerEvent.h"

// Beside a button whose click spends something, or gives it up. In the half second after the button has come into
// sight, or under a hand that has just clicked something else away, it takes no press: that was meant for what stood
// there before. It stands before the button, so that it hears of a press first.
class SpendGuard : public engine::Component, public engine::IPointerDownHandler, public engine::IPointerUpHandler {
 public:
  void OnPointerDown(const engine::PointerEvent& event) override;
  void OnPointerUp(const engine::PointerEvent&) override { isPressMistaken_ = false; }

 protected:
  void OnEnable() override;
  void OnDisable() override { Lock(false); }
  void OnFrame() override;

 private:
  bool IsTooNewAt(engine::Vector2 pointer) const;
  void Lock(bool lock);

  double shownAt_ = 0;
  bool isLocked_ = false;
  bool isPressMistaken_ = false;  // also if it is held until the button can be used

  DESCRIBED(SpendGuard)
};
