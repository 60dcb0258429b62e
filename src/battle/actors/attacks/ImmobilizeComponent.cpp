/*
 * Turns a touch by an object tagged Player, or a direct call, into two timed buffs on the current
 * player. The touch passes the component's own time, while a direct caller brings its own
 * duration.
 */
#include "battle/actors/attacks/ImmobilizeComponent.h"

#include "battle/actors/ActorOperations.h"
#include "battle/actors/PlayerActor.h"
#include "battle/flow/queries/BattleQueries.h"
#include "data/config/StaticDataUtils.h"
#include "data/config/base/UIStaticData.h"
#include "engine/base/types/Describe.h"
#include "engine/physics/Collider.h"
#include "framework/game/effects/EffectConfig.h"

using namespace engine;

void ImmobilizeComponent::OnTriggerEnter(Collider& other) {
  if (other.Owner().HasTag("Player")) SetPlayerImmobilize(time);
}

void ImmobilizeComponent::SetPlayerImmobilize(float immTime) {
  const Ref<PlayerActor> player = GameHelper::Player();
  // Checked before either buff is added, so the two come together or not at all. A duration of
  // zero or less, no player, or a roll in progress leaves the player as it was.
  if (immTime <= 0 || !player || player->BehaviorState == PlayerBehaviorState::Roll) return;
  const Ref<SceneObject> effect = StaticDataUtils::Instance()->EffectConfigData->immobilizeEffect;
  ExtensionMethods::AddActorBuff(player, 60001, "PlayerImmoBilize", immTime, false, 1, {effect});
  ExtensionMethods::AddActorBuff(player, 60004, "PlayerImmoBilizeState", immTime, false, 1,
                                 {StateType::Disadvantageous, "PlayerImmoBilize", false});
}

DESCRIBE(ImmobilizeComponent) {
  type.Inherits<Component>().Fields<&ImmobilizeComponent::time>().Methods<&ImmobilizeComponent::SetPlayerImmobilize>();
}
