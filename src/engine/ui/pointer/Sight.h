#pragma once
#include "engine/scene/Component.h"

// What the player has had time to see. A press that comes just after a change was meant for what stood there before.
namespace engine::Sight {

// Seconds of pictures. However long a frame takes, as when it loads a page, it shows only one, and counts as a short
// one.
double Now();
// When the control that was clicked last went from under the pointer, with its window or alone. Long ago for a pointer
// that has moved elsewhere since.
double UncoveredAt(Vector2 pointer);

// Once a frame, before the pointers are followed.
void Advance();
void NoteClick(Ref<SceneObject> clicked, Vector2 pointer);

}  // namespace engine::Sight
