/*
 * Shows the local player's mecha in the menu, dressed from the equipment in the player record.
 * Starting and each refresh event both go through Dress, which strips the avatar, builds it again
 * and applies its look; the animation is started only after that. Between these, dragging the
 * pointer turns the avatar.
 */
#include "battle/actors/avatar/MainMenuActor.h"

#include "battle/actors/avatar/ActorAnimation.h"
#include "battle/actors/avatar/ActorAvatarBuilder.h"
#include "data/player/PlayerData.h"
#include "engine/base/types/Describe.h"
#include "engine/input/Input.h"
#include "engine/ui/pointer/PointerDispatcher.h"
#include "framework/core/events/battle/ActorEvents.h"
#include "framework/game/account/PlayerModel.h"
#include "framework/game/looks/ModelLooks.h"

using namespace engine;

void MainMenuActor::OnWake() {
  Builder = GetComponentInChildren<ActorAvatarBuilder>();
  held_.Listen(On<&MainMenuActor::OnRefresh>(this));
}

void MainMenuActor::OnStart() {
  Dress();
  Avatar->GetComponent<ActorAnimation>()->BuildAnimation();
}

void MainMenuActor::OnRefresh(const ActorRefreshEvent& event) {
  const Shared<PlayerData> record = PlayerModel::LocalRecord();
  // Must come before Dress, which reads the equipped parts from this record.
  record->EquipPart(event.ItemID);
  Dress();
  // Comes after Dress, so the show hides the new weapon and not the removed one. Its event also
  // reaches the builder while the effects of the new outfit still wait for their delay.
  Avatar->GetComponent<ActorAnimation>()->OnReplaceEquip(record->Bag.GetActorPart(event.ItemID));
}

void MainMenuActor::Dress() {
  Builder->ClearAvatar();
  BuildAvatar();
  // Outline and glow are set again after each build, because the parts are new instances.
  SetAvatarShader();
}

void MainMenuActor::BuildAvatar() {
  Avatar = Builder->BuildAvatar(PlayerModel::LocalRecord()->GetEquipedActorParts(!bShowWeapon), true);
}

void MainMenuActor::SetAvatarShader() {
  GameHelper::SetAvatarOutline(GetTransform(), 0.6f);
  GameHelper::SetAvatarIntensity(GetTransform(), bloomValue);
}

void MainMenuActor::ReactivateAnimation() {
  if (!Avatar) return;
  const Ref<ActorAnimation> animation = Avatar->GetComponent<ActorAnimation>();
  animation->BuildAnimation();
  animation->ShowWeapon();
}

void MainMenuActor::ResetAvatarTransform() {
  if (!Avatar || !AvatarTransformOrg) return;
  // Takes back what dragging has turned. The reference's world pose is used as the local one, as
  // the builder does when it places the avatar.
  Avatar->GetTransform().SetLocalPosition(AvatarTransformOrg->Position());
  Avatar->GetTransform().SetLocalRotation(AvatarTransformOrg->Rotation());
}

// By frames, as the pointer moves: fixed steps would miss some of its way and count some twice.
void MainMenuActor::OnFrame() {
  // The minus makes the turn oppose the axis: a movement of 0.5 at a speed of 10 turns by -5. The
  // world's up axis keeps the turn level even if the avatar is tilted.
  if (IsDragged()) Avatar->GetTransform().Rotate(Vector3::Up, -Input::Axis("Mouse X") * rotateSpeed, Space::World);
}

bool MainMenuActor::IsDragged() const {
  // This check of Avatar is the one OnFrame relies on before it turns it.
  if (!canDragRotate || !Avatar || !PointerDispatcher::Current()) return false;
  // The frame of the press does not count, as its pointer movement may date from before the button
  // went down.
  return Input::ButtonHeld() && !Input::ButtonWentDown() && !Input::IsPointerOverUi();
}

DESCRIBE(MainMenuActor) {
  using T = MainMenuActor;
  type.Inherits<Component>()
      .Fields<&T::bShowWeapon, &T::bloomValue, &T::AvatarTransformOrg, &T::canDragRotate, &T::rotateSpeed>()
      .State<&T::Builder, &T::Avatar>()
      .Methods<&T::BuildAvatar, &T::SetAvatarShader, &T::EnableDragRotate, &T::ReactivateAnimation,
               &T::ResetAvatarTransform>();
}
