/*
 * Keeps the room's list of traps and switches them on and off along with their place in it.
 */
#include "battle/objects/traps/TrapSystem.h"

#include "battle/objects/traps/Trap.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Scenes.h"

using namespace engine;

void TrapSystem::LoadTraps() { std::ranges::copy(Scenes::FindAll<Trap>(), std::back_inserter(current)); }

// The list is emptied before the first OnClose, so one that adds or removes traps can't upset the
// loop. What is added meanwhile stays for the next closing.
void TrapSystem::CloseTraps() {
  for (const Ref<Trap>& trap : std::exchange(current, {})) {
    if (trap) trap->OnClose();
  }
}

void TrapSystem::AddTrap(Ref<Trap> trap) {
  if (!trap || std::ranges::count(current, trap) > 0) return;
  trap->OnAdd();
  current.push_back(trap);
}

void TrapSystem::RemoveTrap(Ref<Trap> trap) {
  const auto listed = std::ranges::find(current, trap);
  if (listed == current.end()) return;
  current.erase(listed);
  if (trap) trap->OnClose();
}

DESCRIBE(TrapSystem) {
  type.State<&TrapSystem::current>()
      .Methods<&TrapSystem::LoadTraps, &TrapSystem::CloseTraps, &TrapSystem::AddTrap, &TrapSystem::RemoveTrap>();
}
