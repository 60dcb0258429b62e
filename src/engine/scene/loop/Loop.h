#pragma once
#include <functional>

// One frame, always in this order:
//   Input
//   for each fixed step that has come due: OnFixedStep hooks, Physics, routines that wait for a fixed step
//   OnFrame hooks, Behavior
//   due routines, finished tasks and other calls for the main thread
//   Tweens, Animation
//   OnLateFrame hooks, Cameras
//   Layout, Draw
//   routines that wait for the end of the frame, destructions, scene switch
namespace engine::Loop {

// Where the engine's services do their work.
enum class Phase { Input, Physics, Behavior, Tweens, Animation, Cameras, Layout, Draw, Count };

// Called at start-up; lasts until the application shuts down. Within a phase, a lower order comes first.
void Add(Phase phase, std::function<void()> work, int order = 0);

// Runs one frame that took `seconds`. Game time moves by at most `longest`, so that a stall is no leap in the game.
void Step(float seconds, float longest = 3600);

// The waits that are not yet due, also those of routines that were stopped.
size_t WaitCount();

// Forgets the services' work and all waits, and sets the time back.
void Reset();

}  // namespace engine::Loop
