#pragma once
#include "engine/ui/pointer/PointerEvent.h"

namespace engine {
class CanvasGroup;
}

// Beside a button whose click spends something, gives it up or exchanges it. In the half second after the button has
// come into sight, and under a hand that goes on where something else has just gone from under it, it takes no press:
// that was meant for what stood there before, unless the hand insists. Under the pointer, the button then looks so. It
// stands before the button, so that it hears of a press first.
class SpendGuard : public engine::Component, public engine::IPointerDownHandler, public engine::IPointerUpHandler {
 public:
  void OnPointerDown(const engine::PointerEvent& event) override;
  void OnPointerUp(const engine::PointerEvent&) override { isPressMistaken_ = false; }

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnFrame() override;

 private:
  bool IsTooNew() const;
  void Lock(bool lock);

  engine::Ref<engine::CanvasGroup> look_;
  double shownAt_ = 0;
  std::string words_;                   // once they change, it is another button to the player
  std::optional<double> firstMistake_;  // of a hand that is still clicking
  bool isLocked_ = false;
  bool isPressMistaken_ = false;  // also if it is held until the button can be used

  DESCRIBED(SpendGuard)
};
