/*
 * Starts routines on a lasting host and tracks those begun with Creat, so that they can be stopped
 * one by one or all together. SingleCreat does the starting for both, and Kill acts only on
 * tracked handles.
 */
#include "framework/game/time/CoroutineSystem.h"

#include "engine/base/types/Describe.h"

using namespace engine;

RoutineHandle CoroutineSystem::Creat(Routine routine, RoutineHandle replaced) {
  const RoutineHandle started = SingleCreat(std::move(routine), replaced);
  // Ended routines are dropped only when the list would grow, which keeps starting cheap.
  if (coroutines_.size() == coroutines_.capacity()) {
    std::erase_if(coroutines_, [](const RoutineHandle& tracked) { return !tracked.IsRunning(); });
    // With 8 slots full and 6 routines ended, 2 stay and the room suffices; with all 8 running it
    // grows to 16.
    coroutines_.reserve(coroutines_.size() * 2);
  }
  coroutines_.push_back(started);
  return started;
}

RoutineHandle CoroutineSystem::SingleCreat(Routine routine, RoutineHandle replaced) {
  Kill(replaced);
  return StartRoutine(std::move(routine));
}

void CoroutineSystem::Kill(RoutineHandle routine) {
  // What is replaced was mostly started a short while ago.
  if (routine.IsRunning() && std::find(coroutines_.rbegin(), coroutines_.rend(), routine) != coroutines_.rend()) {
    routine.Stop();
  }
}

void CoroutineSystem::KillList(std::vector<RoutineHandle> routines) {
  for (const RoutineHandle& routine : routines) Kill(routine);
}

void CoroutineSystem::KillAll() {
  // The list is emptied before the first stop, so nothing that a stop sets off can change the list
  // being walked.
  for (const RoutineHandle& routine : std::exchange(coroutines_, {})) routine.Stop();
}

DESCRIBE(CoroutineSystem) {
  type.Methods<&CoroutineSystem::Kill, &CoroutineSystem::KillList, &CoroutineSystem::KillAll>();
}
