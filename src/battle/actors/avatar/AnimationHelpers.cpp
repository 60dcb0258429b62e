/*
 * Connects animation clips with the rest of the game in two ways. A weapon registers its own clips
 * with the player's animation when it starts, under fixed names. The menu receivers turn a clip's
 * event into a queued OnAnimationTriggerEvent, with a name set at their start that tells listeners
 * who sent it.
 */
#include "battle/actors/avatar/AnimationHelpers.h"

#include "battle/actors/PlayerActor.h"
#include "battle/flow/queries/BattleQueries.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/base/types/Describe.h"
#include "framework/core/events/battle/ActorEvents.h"

using namespace engine;

void WeaponAnimation::OnStart() {
  const Ref<PlayerActor> player = GameHelper::Player();
  if (!player || !player->Animation) return;
  const std::pair<Ref<AnimationClip>, const char*> clips[] = {
      {attackAnim, "ANI_Attack_01"}, {runAnim, "ANI_Run_01"}, {rollAnim, "ANI_Roll_01"}, {idleAnim, "ANI_Idle_01"}};
  for (const auto& [clip, standardName] : clips) {
    // Code that plays by the standard name gets the weapon's clip without knowing the weapon. An
    // unset clip registers nothing, so that name keeps what it had.
    if (clip) player->Animation->AddClip(clip, standardName);
  }
}

void TopAniEvent::OnEventTrigger(int frame) { EventManager::QueueEvent(OnAnimationTriggerEvent(objName, frame)); }

void RoleMenuAniEvent::OnEventTrigger(int frame) { EventManager::QueueEvent(OnAnimationTriggerEvent(objName, frame)); }

DESCRIBE(WeaponAnimation) {
  using T = WeaponAnimation;
  type.Inherits<Component>().Fields<&T::attackAnim, &T::runAnim, &T::rollAnim, &T::idleAnim, &T::bLoop>();
}

DESCRIBE(BaseAnimationEvent) {
  type.Inherits<Component>().Fields<&BaseAnimationEvent::objName>().Methods<&BaseAnimationEvent::OnEventTrigger>();
}

// The base registers OnEventTrigger, which is virtual, so a call through it reaches the override.
DESCRIBE(TopAniEvent) { type.Inherits<BaseAnimationEvent>(); }
DESCRIBE(RoleMenuAniEvent) { type.Inherits<BaseAnimationEvent>(); }
DESCRIBE(AnimationEvent) { type.Inherits<Component>().Methods<&AnimationEvent::_>(); }
