#pragma once
#include <vector>

#include "engine/base/Ref.h"
#include "framework/core/Singleton.h"

class Trap;

// The traps of this room, so that they can be closed together.
class TrapSystem : public Singleton<TrapSystem> {
 public:
  std::vector<engine::Ref<Trap>> current;  // one that has ended by itself stays listed

  // Appends the scene's active traps, listed already or not, without OnAdd.
  void LoadTraps();
  // Closes and forgets all.
  void CloseTraps();
  void AddTrap(engine::Ref<Trap> trap);
  // Closes it, if it is listed.
  void RemoveTrap(engine::Ref<Trap> trap);

  DESCRIBED(TrapSystem)
};
