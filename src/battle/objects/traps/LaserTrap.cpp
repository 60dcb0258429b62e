/*
 * Fires a beam after a wait whose last part is a warning. The first shot also sets up the emitter,
 * and in a Loop it then starts listening for the end of the beam. Each such end starts the wait
 * for the next shot, so the rhythm follows the beam's real duration and not a fixed clock.
 */
#include "battle/objects/traps/LaserTrap.h"

#include "battle/weapons/special/EmissionRayCtrl.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/loop/Waits.h"
#include "framework/core/events/battle/WeaponEvents.h"

using namespace engine;

namespace {
constexpr int FenceRow = 50002;
}

void LaserTrap::OnWake() {
  if (interactable) StartRoutine(FirstShot());
}

Routine LaserTrap::FirstShot() {
  co_await WaitAndWarn(startDelay);
  if (!emission) co_return;
  emission->SetTargetType(TargetTypes);
  emission->Damage = Truncate(LevelDamage(FenceRow));
  emission->DmgName = RoomTrapDamage;
  emission->FireBegin(0, attackType());
  if (type == Type::Loop) held_.Listen(On<&LaserTrap::OnBeamShut>(this));
}

Routine LaserTrap::NextShot() {
  co_await WaitAndWarn(cycleDuring);
  if (emission) emission->FireBegin(0, attackType());
}

Routine LaserTrap::WaitAndWarn(float seconds) {
  // A wait of 3 with warnDuring 1 is 2 silent seconds and 1 of warning. A wait of 0.5 is all
  // warning, and the silent part is 0 instead of negative.
  const float warning = std::min(seconds, warnDuring);
  co_await Seconds(seconds - warning);
  if (emission) emission->BeginWarn();
  co_await Seconds(warning);
}

void LaserTrap::OnBeamShut(const EmissionShutEvent& event) {
  // Ends of other emitters' beams are ignored, as is any end while the fence is inactive.
  if (!emission || event.tar != &emission->Owner() || !Owner().ActiveInHierarchy()) return;
  // Leaves at most one shot pending, even if the event comes twice.
  StopRoutines();
  StartRoutine(NextShot());
}

void LaserTrap::OnClose() {
  Trap::OnClose();
  StopRoutines();
  // Let go before FireShut, so that a shut event from this closing cannot start another shot.
  held_.Release();
  if (emission) emission->FireShut();
}

DESCRIBE(LaserTrap) {
  using T = LaserTrap;
  type.Inherits<Trap>().Fields<&T::emission, &T::startDelay, &T::cycleDuring, &T::warnDuring, &T::tableData>();
}
