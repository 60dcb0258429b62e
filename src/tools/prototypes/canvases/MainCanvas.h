#pragma once
// The early home screen and pause screen. Only the battle button is wired; a layout binds the others.
#include "tools/prototypes/SharedViews.h"

class WindowView;

namespace Prototype {

class MainCanvasView : public CanvasView {
 public:
  ButtonRef Battle, Event, Equip, Research, Strengthen, Intercourse, Shop;

  DESCRIBED(MainCanvasView)
};

class MainCanvasCtrl : public CtrlOf<MainCanvasView> {
 public:
  void InitState() override { View().Refresh({}); }
  void AddListeners() override;

  DESCRIBED(MainCanvasCtrl)
};

// Marks an object of the home screen's world.
class MainViewObj : public engine::Component {
  DESCRIBED(MainViewObj)
};

class PauseCanvasView : public HudView {
 public:
  engine::Ref<::WindowView> WindowView;
  ButtonRef Back, Quit;

  DESCRIBED(PauseCanvasView)
};

// Hidden until a layout's button shows its root.
class PauseCanvasCtrl : public CtrlOf<PauseCanvasView> {
 public:
  void InitState() override;

  DESCRIBED(PauseCanvasCtrl)
};

}  // namespace Prototype
