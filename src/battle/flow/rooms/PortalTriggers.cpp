#include "battle/flow/rooms/PortalTriggers.h"

#include "battle/actors/PlayerActor.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleActorMgr.h"
#include "battle/flow/rooms/PTDoorCtrl.h"
#include "engine/base/types/Describe.h"
#include "engine/physics/colliders/CapsuleCollider.h"
#include "framework/core/events/battle/ActorEvents.h"

using namespace engine;

namespace {

void Restart(SceneObject& effect) {
  effect.SetActive(false);
  effect.SetActive(true);
}

}  // namespace

void PortalTriggers::OnStart() {
  NextCollider = Next->GetComponent<CapsuleCollider>();
  for (const Ref<SceneObject>& effect : {Eff_Start, Eff_Go, Eff_Come}) effect->SetActive(false);
  Eff_Active->SetActive(true);
}

void PortalTriggers::OnFrame() {
  CDTimer -= Time::Delta();
  if (CDTimer <= 0) Eff_Active->SetActive(true);
}

void PortalTriggers::OnTriggerEnter(Collider& other) {
  if (IsPlayerAvatar(other) && CDTimer <= 0) Eff_Start->SetActive(true);
}

void PortalTriggers::OnTriggerStay(Collider& other) {
  if (!IsPlayerAvatar(other) || CDTimer > 0) return;
  Duration += Time::Delta();
  if (Duration < startDelay) return;
  Duration = 0;
  Execution();
}

void PortalTriggers::OnTriggerExit(Collider& other) {
  if (!IsPlayerAvatar(other)) return;
  Eff_Start->SetActive(false);
  Duration = 0;
}

void PortalTriggers::Execution() {
  PortalTriggers& other = *Next->GetComponent<PortalTriggers>();
  CoolDown();
  other.CoolDown();
  Restart(*Eff_Go);
  BattleUtils::ActorMgr->PlayerActor->GetTransform().SetPosition(Next->GetTransform().Position());
  EventManager::QueueEvent(PlayerChangeBehaviorEvent(PlayerBehaviorState::Skill));
  other.PlayPortalComeEffect();
}

void PortalTriggers::CoolDown() {
  CDTimer = coolDown;
  Eff_Active->SetActive(false);
}

void PortalTriggers::PlayPortalComeEffect() { Restart(*Eff_Come); }

DESCRIBE(PortalTriggers) {
  using T = PortalTriggers;
  type.Inherits<Component>()
      .Fields<&T::Next, &T::startDelay, &T::coolDown, &T::Eff_Start, &T::Eff_Active, &T::Eff_Go, &T::Eff_Come>()
      .State<&T::NextCollider, &T::CDTimer, &T::Duration>()
      .Methods<&T::Execution, &T::PlayPortalComeEffect>();
}

DESCRIBE(BattleItemMgr) { type.Inherits<Component>(); }
