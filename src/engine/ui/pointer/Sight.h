#pragma once
#include "engine/scene/Component.h"

// What the player has had time to see. A press that comes just after a change was meant for what stood there before.
namespace engine::Sight {

constexpr double TimeToSee = 0.5;  // seconds

// Seconds of pictures. However long a frame takes, as when it loads a page, it shows only one, and counts as a short
// one.
double Now();
// Whether what the hand has used has just gone from under the pointer, and more clicks may come there without a look.
// That ends with a pause of about a second, and when the pointer moves on.
bool IsStillClicking();

// Once a frame, before the pointers are followed.
void Advance();
// Also of a press on nothing, and before anyone hears of it.
void NotePress(int pointerId, Vector2 place);
void NoteClick(Ref<SceneObject> clicked, Vector2 pointer);
// At the release of what was held or dragged, between these places. If it is covered, it has gone as well.
void NoteHold(Ref<SceneObject> held, Vector2 from, Vector2 to);
// Its next click would do another thing, so for the hand it has gone.
void NoteNewMeaning(const SceneObject& control);

}  // namespace engine::Sight
