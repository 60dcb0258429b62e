#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/loop/Time.h"

// Lets Escape press its object's button wherever a pointer could, and so only that of the topmost window. Where a window
// leaves others in reach, as the hub's bar, the one that came last is pressed.
class EscapeKey : public engine::Component {
 public:
  bool IsReached() const;

 protected:
  void OnEnable() override { shownSince_ = engine::Time::FrameCount(); }
  void OnFrame() override;
  // All have decided by now, so what one press uncovers is not pressed too.
  void OnLateFrame() override;

 private:
  int shownSince_ = 0;  // a frame
  bool isDue_ = false;

  DESCRIBED(EscapeKey)
};
