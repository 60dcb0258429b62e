#pragma once
#include "engine/base/Callback.h"

class Actor;

// Which actor is the player's, for the layers below the battle.
namespace CurrentPlayer {

// The battle says where to ask; it lasts until the application shuts down.
void SetSource(engine::Function<engine::Ref<Actor>()> source);
// None outside a battle.
engine::Ref<Actor> Get();

}  // namespace CurrentPlayer
