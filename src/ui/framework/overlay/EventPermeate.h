#pragma once
// What lets a tap through a tutorial's mask: to exactly one object, and only while the pointer is over it.
#include "engine/ui/pointer/PointerEvent.h"

class EventPermeate : public engine::Component,
                      public engine::IPointerDownHandler,
                      public engine::IPointerUpHandler,
                      public engine::IPointerClickHandler {
 public:
  engine::Ref<engine::SceneObject> target;

  void OnPointerDown(const engine::PointerEvent& event) override { Pass(engine::PointerEventKind::Down, event); }
  void OnPointerUp(const engine::PointerEvent& event) override { Pass(engine::PointerEventKind::Up, event); }
  void OnPointerClick(const engine::PointerEvent& event) override { Pass(engine::PointerEventKind::Click, event); }

 private:
  void Pass(engine::PointerEventKind kind, const engine::PointerEvent& event);

  DESCRIBED(EventPermeate)
};

// For the scripts' tutorial, which names its target by a path and hears of the click first.
class EventExecute : public engine::Component, public engine::IPointerClickHandler {
 public:
  std::string objName, maskName, emptymaskName;
  bool needExcute = false;                     // false swallows every click
  engine::Ref<engine::Transform> uiCanvasTrs;  // where the paths begin; without one, UISystem's canvas
  bool isMask = false;                         // the mask itself is the target, so nothing is passed on
  engine::Callback<> func;

  // No name, or that of either mask, makes the mask the target.
  void SetObjName(const std::string& name);
  void OnPointerClick(const engine::PointerEvent& event) override;

  DESCRIBED(EventExecute)
};

namespace GameHelper {

// Sets up the object's EventExecute, when it has one.
void SetExcuteObj(engine::Ref<engine::SceneObject> obj, const std::string& ObjName, engine::Callback<> func,
                  bool needExcute);

}  // namespace GameHelper
