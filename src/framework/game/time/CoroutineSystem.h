#pragma once
#include "framework/core/MonoSingleton.h"

// The host of the timed routines of code that is no component. They outlive scene loads.
class CoroutineSystem : public MonoSingleton<CoroutineSystem> {
 public:
  // Kills `replaced`, then starts a routine that Kill and KillAll can stop.
  engine::RoutineHandle Creat(engine::Routine routine, engine::RoutineHandle replaced = nullptr);
  // The same, but nothing here can stop the new routine.
  engine::RoutineHandle SingleCreat(engine::Routine routine, engine::RoutineHandle replaced = nullptr);

  // A handle that Creat did not give is ignored.
  void Kill(engine::RoutineHandle routine);
  void KillList(std::vector<engine::RoutineHandle> routines);
  void KillAll();

 private:
  std::vector<engine::RoutineHandle> coroutines_;

  DESCRIBED(CoroutineSystem)
};
