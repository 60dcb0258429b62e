#pragma once
#include "engine/ui/pointer/PointerEvent.h"

namespace engine {

struct Pointer;

// Turns what one finger or mouse button does into events.
class PointerTrack {
 public:
  void Follow(const Pointer& pointer);
  // Ends the press, the drag and the hovering, without a click.
  void Cancel();
  // At a press: a control that the other pointer holds already gets one click, which is the other's.
  void YieldTo(const PointerTrack& other);

 private:
  void Hover(Ref<SceneObject> target);
  void Press();
  void Move();
  void StartDrag();
  void Release(bool mayClick);

  PointerEvent event_;
  std::vector<Ref<SceneObject>> hovered_;  // innermost first
  Ref<SceneObject> clicked_, dragged_;
  bool isDown_ = false;
  DragStart dragStart_ = DragStart::AfterAWay;
};

}  // namespace engine
