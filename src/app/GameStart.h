#pragma once
#include "engine/base/async/Task.h"

namespace GameStart {

// Brings the game up, offline: the event pump, the sound and the configuration assets, the design tables, the
// catalogue of parts, and the player's record with the models of progress. The scripts are not started. A step that
// fails is logged by its name, those after it do not run, and the result is false.
engine::Task<bool> Run();

}  // namespace GameStart
