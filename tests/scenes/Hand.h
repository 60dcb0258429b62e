#pragma once
#include "engine/input/InputFeed.h"
#include "engine/ui/ScreenPoints.h"
#include "engine/ui/canvas/Canvas.h"

// Presses a widget through the input feed, as a player would.
inline engine::Routine Use(engine::Ref<engine::Component> widget, float restAfter, float holdTime = 0,
                           engine::Vector2 drag = {}) {
  using namespace engine;
  const Vector2 pixel = ScreenPoints::FromWorld(widget->GetTransform().Position(), Canvas::Of(*widget)->EventCamera());
  InputFeed::MouseDown(pixel);
  for (const float share : {0.0f, 0.25f, 0.5f, 1.0f}) {
    InputFeed::MouseMove(pixel + drag * share);
    co_await RealSeconds(holdTime / 4);
  }
  InputFeed::MouseUp(pixel + drag);
  co_await RealSeconds(restAfter);
}
