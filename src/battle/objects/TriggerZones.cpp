/*
 * Reacts to colliders tagged Player, provided the zone's filter lists that type. One zone sets
 * IsWait on the actor manager and clears it when the player enters; the other moves the player and
 * queues tutorial events. Both check Counts first.
 */
#include "battle/objects/TriggerZones.h"

#include "battle/actors/PlayerActor.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleActorMgr.h"
#include "battle/flow/queries/BattleQueries.h"
#include "engine/base/types/Describe.h"
#include "engine/physics/Collider.h"
#include "framework/core/EventManager.h"
#include "framework/core/events/GuideEvents.h"
#include "framework/game/extensions/Tags.h"

using namespace engine;

bool PlayerZone::Counts(const Collider& other) const {
  // Other types in the list have no effect, since the collider itself must be tagged Player.
  return ExtensionMethods::GetTagType(other.Owner()) == ObjectType::Player &&
         std::ranges::count(fillterTypes, ObjectType::Player) > 0;
}

void BattleClearTriggerDetect::Rearm() {
  timeCounter = 0;
  IsInit = false;
}

void BattleClearTriggerDetect::OnFixedStep() {
  // Two steps pass and the third sets the hold. If there is no ActorMgr by then, the count starts
  // over and the next try is three steps later.
  if (IsInit || ++timeCounter < 3) return;
  timeCounter = 0;
  if (!BattleUtils::ActorMgr) return;
  BattleUtils::ActorMgr->IsWait = true;
  IsInit = true;
}

void BattleClearTriggerDetect::OnTriggerEnter(Collider& other) {
  if (!Counts(other) || !GameHelper::Player()) return;
  BattleUtils::ActorMgr->IsWait = false;
}

void GuideTriggerDetect::OnTriggerEnter(Collider& other) {
  if (!Counts(other)) return;
  const Ref<PlayerActor> player = GameHelper::Player();
  // The collider may belong to a part of the player, so the whole actor is moved when there is
  // one.
  Transform& moved = player ? player->GetTransform() : other.GetTransform();
  moved.SetPosition(TargetTpPos);
  moved.SetForward(TargetTpForward);
  // The flag is exchanged only when a player exists, so an entry without one does not use up the
  // first.
  if (player && !std::exchange(hasEnter, true)) EventManager::QueueEvent(GuideTriggerEvent(guideId, true));
}

void GuideTriggerDetect::OnTriggerExit(Collider& other) {
  if (hasExit || !Counts(other) || !GameHelper::Player()) return;
  EventManager::QueueEvent(GuideTriggerEvent(guideId, false));
  hasExit = true;
}

DESCRIBE(PlayerZone) { type.Inherits<Component>().Fields<&PlayerZone::fillterTypes>(); }

DESCRIBE(BattleClearTriggerDetect) {
  type.Inherits<PlayerZone>().State<&BattleClearTriggerDetect::IsInit, &BattleClearTriggerDetect::timeCounter>();
}

DESCRIBE(GuideTriggerDetect) {
  using T = GuideTriggerDetect;
  type.Inherits<PlayerZone>()
      .Fields<&T::guideId, &T::IsNeedTeleport, &T::TargetTpPos, &T::TargetTpForward>()
      .State<&T::hasEnter, &T::hasExit>();
}
