#pragma once
#include <functional>

#include "app/Options.h"
#include "engine/base/Ref.h"

class UIMainCtrl;

// Takes the game's real road from the start screen to the hub, on the fast clock and by the pointer. A step that does
// not get where it should throws.
namespace HomeRoad {

// Runs frames until `done`, for a minute of game time at most.
void PlayUntil(const std::function<bool()>& done);

// Opens the first scene as the program does.
void Launch(const Options& options = {});
void PressStart();
// Until the hub is seen and takes clicks.
engine::Ref<UIMainCtrl> AwaitHub();
// In the window that a new player is shown.
void GiveName(const std::string& name);
// All of them, for a new player.
engine::Ref<UIMainCtrl> GoHome();

}  // namespace HomeRoad
