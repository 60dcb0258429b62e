#pragma once
#include <vector>

#include "engine/scene/Component.h"
#include "engine/ui/pointer/PointerEvent.h"

namespace engine {
class ScrollView;
}

// Passes the drags on its element on to scroll views, so that dragging a cell scrolls the list behind it.
class UIEventInfiltrate : public engine::Component, public engine::IDragHandler {
 public:
  std::vector<engine::Ref<engine::ScrollView>> InfiltrateScrollList;

  // Unless it is listed already.
  void AddScroll(engine::Ref<engine::ScrollView> scroll);

  void OnBeginDrag(const engine::PointerEvent& event) override { PassOn(&IDragHandler::OnBeginDrag, event); }
  void OnDrag(const engine::PointerEvent& event) override { PassOn(&IDragHandler::OnDrag, event); }
  void OnEndDrag(const engine::PointerEvent& event) override { PassOn(&IDragHandler::OnEndDrag, event); }

 private:
  void PassOn(void (IDragHandler::*notice)(const engine::PointerEvent&), const engine::PointerEvent& event) const;

  DESCRIBED(UIEventInfiltrate)
};
