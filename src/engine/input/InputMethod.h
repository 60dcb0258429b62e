#pragma once
#include "engine/base/math/Shapes.h"

// The desktop's help with Chinese and the like. It gets each key before the game does and keeps what may begin a word,
// so it is on only while a text is edited.
namespace engine::InputMethod {

// To be asked for in each frame. Its list of characters opens beside the field, which is in pixels from the screen's
// bottom left.
void Serve(Rect field);
// The field that has asked since the last call.
std::optional<Rect> TakeField();

}  // namespace engine::InputMethod
