#pragma once
#include "engine/scene/Component.h"

// Lets Escape press its object's button wherever a pointer could, and so only that of the topmost window.
class EscapeKey : public engine::Component {
 public:
  bool IsReached() const;

 protected:
  void OnFrame() override;
  // All have decided by now, so what one press uncovers is not pressed too.
  void OnLateFrame() override;

 private:
  bool isDue_ = false;

  DESCRIBED(EscapeKey)
};
