/*
 * Runs a ring of flamethrowers from setup to removal. The setters and Launch reach only the fires
 * in FlameList, so a script fills and tunes the list before it launches. The lifetime timer, the
 * clearing of the room and the entry into another all end in Remove.
 */
#include "battle/objects/devices/BlizzardDevice.h"

#include "battle/actors/PlayerActor.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/objects/devices/FlameTuning.h"
#include "battle/weapons/special/FlameSpraySystem.h"
#include "engine/base/types/Describe.h"
#include "engine/tween/TransformTweens.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "framework/game/time/TimedCallbacks.h"

using namespace engine;

void BlizzardDevice::OnWake() {
  AddOneFlame();
  held_.Listen<RoomClearEvent>({this, [this](const auto&) { Remove(); }});
  held_.Listen<EnterRoomEvent>({this, [this](const auto&) { Remove(); }});
}

void BlizzardDevice::AddOneFlame() {
  const std::vector<Ref<FireBase>> all = FlameListParent->GetComponentsInChildren<FireBase>();
  // Fires are taken in the order of the hierarchy, so the length is also the next index: with two
  // in use, all[2] follows.
  const size_t next = FlameList.size();
  if (std::ssize(FlameList) >= FlameListParent->ChildCount() || next >= all.size()) return;
  if (std::ranges::count(FlameList, all[next]) == 0) FlameList.push_back(all[next]);
}

void BlizzardDevice::RemoveOneFlame() {
  // Dropping the last one keeps the length equal to the next index.
  if (!FlameList.empty()) FlameList.pop_back();
}

void BlizzardDevice::SetFlameConfig(float range, float angle, int addCount, float atkSpeed) {
  if (addCount < 1 || FlameList.empty()) return;
  // Adds at most one a call: going from one fire to four takes three calls. A longer list is not
  // cut.
  if (std::ssize(FlameList) < addCount) AddOneFlame();
  for (const Ref<FireBase>& fire : FlameList) TuneFlame(fire, range, angle, atkSpeed);
}

void BlizzardDevice::SetDamage(float damage) {
  // The fraction is dropped: 12.9 becomes 12.
  for (const Ref<FireBase>& fire : FlameList) fire->SetDamage(Truncate(damage), 0, 0, 0);
}

void BlizzardDevice::SetDmgName(const std::string& dmgName) {
  for (const Ref<FireBase>& fire : FlameList) {
    if (const Ref<FlameSpraySystem> flame = fire.As<FlameSpraySystem>()) flame->SetDmgName(dmgName);
  }
}

void BlizzardDevice::Launch(float lifeTime, float startTime, float rotateTime) {
  // Needs a player, whose ID the fires are given.
  for (const Ref<FireBase>& fire : FlameList) fire->FireBegin(GameHelper::Player()->ID, AttackType::NormalAttack);
  // The 360 degrees are added to the present rotation; as an absolute target they would mean no
  // turn.
  Tweens::Rotate(FlameListParent, {0, 360, 0}, rotateTime, RotateMode::WorldAxisAdd)
      .SetDelay(startTime)
      .SetEase(Ease::Linear);
  // Held with the listeners, so that Remove lets go of it when the room ends first.
  held_.Keep(GameHelper::Wait(lifeTime, On<&BlizzardDevice::Remove>(this)));
}

void BlizzardDevice::Remove() {
  // The list is emptied first, so a second call finds no fire to shut again.
  for (const Ref<FireBase>& fire : std::exchange(FlameList, {})) {
    if (fire) fire->FireShut();
  }
  held_.Release();
  Owner().Destroy(0.1f);
}

DESCRIBE(BlizzardDevice) {
  using T = BlizzardDevice;
  type.Inherits<Component>()
      .Fields<&T::FlameListParent>()
      .State<&T::FlameList>()
      .Methods<&T::AddOneFlame, &T::RemoveOneFlame, &T::SetFlameConfig, &T::SetDamage, &T::SetDmgName, &T::Launch,
               &T::Remove>();
}
