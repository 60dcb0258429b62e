/*
 * Behaviour-tree tasks and conditions that pick the player's target, turn the mecha towards it and
 * switch its behaviour state. The lock-on task reads the present lock from ActorMgr, queues events
 * to change it, and puts what it found into shared variables for other tasks. Idling and running
 * also decide whether the weapon keeps firing. Most of the work happens once, in Begin; only the
 * turn goes on from tick to tick.
 */
#include "battle/ai/player/PlayerTasks.h"

#include "battle/actors/AIActor.h"
#include "battle/actors/PlayerActor.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleActorMgr.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/weapons/Weapon.h"
#include "battle/weapons/bullets/Movers.h"
#include "engine/base/types/Describe.h"
#include "framework/core/events/battle/ActorEvents.h"
#include "framework/core/events/battle/DamageEvents.h"

using namespace engine;
using BattleUtils::ActorMgr;

namespace {

constexpr float AimedDegrees = 3;

void Enter(PlayerBehaviorState state) { EventManager::QueueEvent(PlayerChangeBehaviorEvent(state)); }

Ref<ShootRangeComponent> RangeRing(const PlayerActor& mecha) {
  return mecha.shootRange ? mecha.shootRange->GetComponent<ShootRangeComponent>() : nullptr;
}

// The ring flickers only when there is a monster to be near; in an empty room the whole object is
// switched off.
void ShowRangeAmongMonsters(const PlayerActor& mecha) {
  const bool shown = !ActorMgr->MapIDtoEnemyActor.empty();
  if (mecha.shootRange) mecha.shootRange->SetActive(shown);
  if (const Ref<ShootRangeComponent> ring = RangeRing(mecha); ring && shown) ring->SetFlicker();
}

void HideRange(const PlayerActor& mecha) {
  if (mecha.shootRange) mecha.shootRange->SetActive(false);
  if (const Ref<ShootRangeComponent> ring = RangeRing(mecha)) ring->CloseFilcker();
}

// Only the first entry of the list is unlocked. The check must stay, as front() on an empty vector
// is undefined.
void Unlock() {
  const std::vector<int>& locked = ActorMgr->CurrentLookedOnEnemy;
  if (!locked.empty()) EventManager::QueueEvent(RemoveAILockEvent(locked.front()));
}

}  // namespace

// When the candidate is locked already, only its position is refreshed: the return leaves the
// other two results as they were, and queues no second lock. For a new candidate the removal of
// the old lock is queued ahead of the new one.
void PlayerUpdateLookonAction::Begin() {
  const Ref<SceneObject> candidate = Candidate();
  if (candidate) {
    ResultAttackTargetPos.Set(candidate->GetTransform().Position());
    const Ref<Actor> monster = candidate->GetComponent<Actor>();
    if (std::ranges::count(ActorMgr->CurrentLookedOnEnemy, monster->ID) > 0) return;
    Unlock();
    EventManager::QueueEvent(CreatAILockEvent(monster));
    HideRange(*Mecha());
  } else {
    Unlock();
    ShowRangeAmongMonsters(*Mecha());
  }
  ResultAttackTarget.Set(candidate);
  ResultAnyTargetFinded.Set(static_cast<bool>(candidate));
}

// A silenced mecha, or one in a skill, gets no candidate even with a monster near, so Begin drops
// the lock it had.
Ref<SceneObject> PlayerUpdateLookonAction::Candidate() const {
  const Ref<SceneObject> nearest = ActorMgr->FindLatestEnemyFromPlayer(nullptr, ActorMgr->IsPlayerThroughWeapon());
  const bool mayAim =
      Mecha()->NegativeState != PlayerNegativeState::Silence && Mecha()->BehaviorState != PlayerBehaviorState::Skill;
  return mayAim ? nearest : nullptr;
}

// An empty target passes too. When cover hides the target, the nearest monster is tested in the
// same way: if that one is hidden as well, a switch would gain nothing and the target is kept.
TaskStatus IsTargetWorthAiming::OnTick() {
  const Vector3 eye = GetTransform().Position();
  if (!*target || ActorMgr->IsPlayerThroughWeapon() || !ActorMgr->IsEnemyOcclused(*target, eye)) {
    return TaskStatus::Success;
  }
  return SucceedIf(ActorMgr->IsEnemyOcclused(ActorMgr->FindLatestEnemyFromPlayer(), eye));
}

// Without a main weapon resultAtkSpeed keeps its former value.
void PlayerAim::Begin() {
  Enter(PlayerBehaviorState::Shoot);
  if (const Ref<Weapon> weapon = Mecha()->MainWeapon()) resultAtkSpeed.Set(weapon->animationAtkSpeed());
  Mecha()->OnAim();
}

// Writes the object to turn back into rotationObj, so Step can use it without another check. The
// rate is read once, and a weapon changed during the turn does not alter it.
void PlayerTurnTo::Begin() {
  const Ref<Weapon> weapon = GameHelper::Player() ? GameHelper::Player()->MainWeapon() : nullptr;
  if (!weapon) return Fail();
  rotationObj.Set(OrOwner(rotationObj));
  turnRate_ = weapon->Property.palstance;
}

TaskStatus PlayerTurnTo::Step() {
  if (!*target) return TaskStatus::Failure;
  Transform& turned = (*rotationObj)->GetTransform();
  const Vector3 to = FlatDirectionTo((*target)->GetTransform().Position());
  // Measured before this tick's turn, so the last tick still turns. With steps of 3.6 degrees and
  // a start 10 degrees off, the ticks measure 10, 6.4 and 2.8, and the third ends the task.
  const bool isAimed = Angle(turned.Forward(), to) < AimedDegrees;
  turned.SetRotation(RotateTowards(turned.Rotation(), Quaternion::LookRotation(to), Time::Delta() * turnRate_));
  return RunUntil(isAimed);
}

// The weapon is shut only when no monster is found; otherwise it stays as the last task left it,
// so standing still need not interrupt the fire.
void playerIdle::Begin() {
  Enter(PlayerBehaviorState::Idle);
  ShowRangeAmongMonsters(*Mecha());
  if (!ActorMgr->FindLatestEnemyFromPlayer()) Mecha()->FireShut();
}

void PlayerRun::Begin() {
  Enter(PlayerBehaviorState::Run);
  Mecha()->FireShut();
}

// Releasing first keeps a repeated OnInit from listening twice. The flag then holds what the
// latest event said until another one comes.
void IsPlayerOnHit::OnInit() {
  held_.Release();
  held_.Listen<PlayerOnHitEvent>([this](const PlayerOnHitEvent& event) { isPushed_ = event.bOnHit; });
}

TaskStatus IsPlayerInState::OnTick() { return SucceedIf(Mecha()->BehaviorState == State); }

DESCRIBE(PlayerUpdateLookonAction) {
  using T = PlayerUpdateLookonAction;
  type.Inherits<ActorTask>().Fields<&T::ResultAnyTargetFinded, &T::ResultAttackTarget, &T::ResultAttackTargetPos>();
}
DESCRIBE(IsTargetWorthAiming) { type.Inherits<ActorCondition>().Fields<&IsTargetWorthAiming::target>(); }
DESCRIBE(PlayerAim) { type.Inherits<ActorTask>().Fields<&PlayerAim::resultAtkSpeed>(); }
DESCRIBE(PlayerTurnTo) { type.Inherits<ActorTask>().Fields<&PlayerTurnTo::target, &PlayerTurnTo::rotationObj>(); }
DESCRIBE(playerIdle) { type.Inherits<ActorTask>(); }
DESCRIBE(PlayerRun) { type.Inherits<ActorTask>(); }
DESCRIBE(PlayerDead) { type.Inherits<ActorTask>(); }
DESCRIBE(PlayerOnHit) { type.Inherits<ActorTask>(); }
DESCRIBE(IsPlayerOnHit) { type.Inherits<ActorCondition>(); }
DESCRIBE(IsPlayerInState) { type.Inherits<ActorCondition>().Fields<&IsPlayerInState::State>(); }
