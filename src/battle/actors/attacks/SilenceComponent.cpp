/*
 * Answers the hit action of the BulletHit on the same object by silencing the current player for a
 * set time. A hit queues the silenced state as an event, plays two effects on the actor that was
 * hit, and gives the player a buff state and a timed buff. A wait of the same length then takes
 * back the event's state and the buff state.
 */
#include "battle/actors/attacks/SilenceComponent.h"

#include "battle/actors/ActorOperations.h"
#include "battle/actors/PlayerActor.h"
#include "battle/actors/attacks/IsolateComponent.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/weapons/bullets/BulletHit.h"
#include "data/config/StaticDataUtils.h"
#include "data/config/base/UIStaticData.h"
#include "engine/base/types/Describe.h"
#include "framework/core/EventManager.h"
#include "framework/core/events/battle/ActorEvents.h"
#include "framework/game/effects/EffectConfig.h"
#include "framework/game/effects/EffectSystem.h"
#include "framework/game/time/TimedCallbacks.h"

using namespace engine;

namespace {

// The counterpart of what OnHit sets without a duration. The timed buff and the effects were given
// theirs, so they are not touched here.
void EndSilence(Ref<PlayerActor> player) {
  EventManager::QueueEvent(PlayerChangeNegativeEvent(PlayerNegativeState::Normal));
  ExtensionMethods::RemoveActorBuffState(player, ActorBuffType::Silence);
}

}  // namespace

void SilenceComponent::OnStart() { GetComponent<BulletHit>()->NegativeAction.Add(On<&SilenceComponent::OnHit>(this)); }

void SilenceComponent::OnHit(Ref<Actor> actor) {
  const Ref<PlayerActor> player = GameHelper::Player();
  // Effects and buffs without a time would last for good.
  if (!player || time <= 0) return;
  EventManager::QueueEvent(PlayerChangeNegativeEvent(PlayerNegativeState::Silence));
  ShowOn(actor->GetTransform());
  ExtensionMethods::AddActorBuffState(player, ActorBuffType::Silence);
  ExtensionMethods::AddActorBuff(player, 60004, "PlayerSilenceState", time, true, 1,
                                 {StateType::Disadvantageous, "PlayerSilence", false});
  // The callback is tied to the player and captures nothing of this component, so the end of the
  // silence does not depend on the bullet still being there.
  player->AddWait(GameHelper::Wait(time, {player.Get(), [player] { EndSilence(player); }}));
}

void SilenceComponent::ShowOn(Transform& actor) const {
  const EffectConfig& config = *StaticDataUtils::Instance()->EffectConfigData;
  EffectSystem& effects = EffectSystem::Instance();
  effects.PlayFromPrefab(config.silenceEffect, actor, time)->GetTransform().SetLocalPosition(Vector3::Zero);
  const Ref<SceneObject> sign = effects.PlayFromPrefab(config.playerSilenceEffect, actor, time);
  // Init takes the sign's present parent as the target to follow, so it must run after the effect
  // was placed. It also resets the local pose by default, which would wipe out the offset if that
  // were set before it.
  sign->GetOrAddComponent<IsolateComponent>()->Init();
  sign->GetTransform().SetLocalPosition({1, 1.5f, 0});
}

DESCRIBE(SilenceComponent) {
  type.Inherits<Component>().Fields<&SilenceComponent::time>().Methods<&SilenceComponent::OnHit>();
}
