#pragma once
#include "engine/base/Dictionary.h"
#include "engine/scene/Component.h"

namespace Touring {

using Amounts = engine::Dictionary<int32_t, int32_t>;

// The server's count of each item in the player's bag.
Amounts Held();
// What `more` has beyond `less`.
std::vector<int> Surplus(const Amounts& more, const Amounts& less);
// Cells leave out a count of one.
bool NamesAll(const std::string& texts, const std::vector<int>& amounts);

// Watches what the server takes: it must have stood on the screen when the player pressed.
namespace Till {

// For the rest of the program. Each answer then takes so many seconds, while the game goes on.
engine::Routine Watch(float answerDelay);
bool AwaitsAnswers();
int RequestsSeen();

void NotePress(std::string shown);
// The player means nothing new by it, so it must cost nothing.
void NoteSecondPress();

}  // namespace Till
}  // namespace Touring
