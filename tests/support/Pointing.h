#pragma once
#include "engine/input/KeyCode.h"
#include "engine/scene/Component.h"

// Uses the UI as a person does: through the input feed, with frames in between. So a widget that is covered, masked or
// switched off gets nothing. Where the scenes have no pointer dispatcher at all, one is added.
namespace Pointing {

// The pixel of a point of the widget's rect, given in shares from its bottom left. Brings the layout up to date first.
engine::Vector2 PixelOf(const engine::Component& widget, engine::Vector2 share = {0.5f, 0.5f});

void Press(engine::Vector2 pixel);
void MoveTo(engine::Vector2 pixel);
void Release();

void Click(engine::Vector2 pixel);
inline void Click(const engine::Component& widget) { Click(PixelOf(widget)); }
// In ten even steps; it rests before the release, so that nothing glides on.
void Drag(engine::Vector2 from, engine::Vector2 to);
inline void Drag(const engine::Component& widget, engine::Vector2 pixels) {
  Drag(PixelOf(widget), PixelOf(widget) + pixels);
}

void Type(std::string text);
void Tap(engine::KeyCode key);

}  // namespace Pointing
