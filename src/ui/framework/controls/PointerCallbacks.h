#pragma once
// Pointer events as callbacks, for screens and scripts. Each Add replaces the callback that was set before.
#include "engine/ui/pointer/PointerEvent.h"

// Tells short presses from long ones, in game time.
class ButtonExtension : public engine::Component,
                        public engine::IPointerDownHandler,
                        public engine::IPointerUpHandler,
                        public engine::IPointerExitHandler {
 public:
  float delay = 0.2f;        // a press that lasts longer is long
  bool isSufferDrag = true;  // a lift that ends a drag calls nothing

  bool isDown = false, islongpress = false;
  float downTimer = 0;
  engine::Callback<> pressCallBack, longPressCallBack, liftCallBack, longPressLiftCallBack, exitCallBack;

  void AddPressListener(engine::Callback<> callback) { pressCallBack = std::move(callback); }
  void AddLongPressListener(engine::Callback<> callback) { longPressCallBack = std::move(callback); }
  // Both lifts come also when the pointer has left the control.
  void AddLiftListener(engine::Callback<> callback) { liftCallBack = std::move(callback); }
  void AddLongPressLiftListener(engine::Callback<> callback) { longPressLiftCallBack = std::move(callback); }
  // Also called when it is disabled or destroyed.
  void AddExitListener(engine::Callback<> callback) { exitCallBack = std::move(callback); }
  // All but the exit's.
  void RemoveAllListeners();
  void SetIsSufferDrag(bool value) { isSufferDrag = value; }

  void OnPointerDown(const engine::PointerEvent& event) override;
  void OnPointerUp(const engine::PointerEvent& event) override;
  void OnPointerExit(const engine::PointerEvent&) override { Leave(); }

 protected:
  void OnFrame() override;
  void OnDisable() override { Leave(); }
  void OnDestroy() override { Leave(); }

 private:
  void Leave();

  DESCRIBED(ButtonExtension)
};

class UIEventListener : public engine::Component,
                        public engine::IPointerEnterHandler,
                        public engine::IPointerExitHandler {
 public:
  engine::Callback<> callbackEnter, callbackExit;

  void OnPointerEnter(const engine::PointerEvent&) override { callbackEnter(); }
  void OnPointerExit(const engine::PointerEvent&) override { callbackExit(); }

  DESCRIBED(UIEventListener)
};

class DragExtension : public engine::Component, public engine::IDragHandler {
 public:
  using Listener = engine::Callback<const engine::PointerEvent&>;

  Listener onBeginDrag, onDrag, onEndDrag;

  void AddBeginDragListener(Listener callback) { onBeginDrag = std::move(callback); }
  void AddDragListener(Listener callback) { onDrag = std::move(callback); }
  void AddEndDragListener(Listener callback) { onEndDrag = std::move(callback); }
  void RemoveAllListenner() { onBeginDrag = onDrag = onEndDrag = nullptr; }

  void OnBeginDrag(const engine::PointerEvent& event) override { onBeginDrag(event); }
  void OnDrag(const engine::PointerEvent& event) override { onDrag(event); }
  void OnEndDrag(const engine::PointerEvent& event) override { onEndDrag(event); }

 protected:
  void OnDestroy() override { RemoveAllListenner(); }

  DESCRIBED(DragExtension)
};
