/*
 * Plays the avatar's standing clips and a sequence that presents a newly equipped part.
 * BuildAnimation is the resting point: it cancels a running show and loops either the weapon's
 * stand or the plain one, which may be broken by a random idle clip. OnReplaceEquip leaves it for
 * the armor clip, whose end starts the weapon clip, whose end returns to BuildAnimation. The wait
 * in showEnd_ drives these steps and also holds back the random idle.
 */
#include "battle/actors/avatar/ActorAnimation.h"

#include "data/config/StaticDataUtils.h"
#include "data/player/PlayerData.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/base/system/Random.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/loop/Time.h"
#include "framework/core/EventManager.h"
#include "framework/core/events/battle/ActorEvents.h"
#include "framework/game/account/PlayerModel.h"
#include "framework/game/time/TimedCallbacks.h"

using namespace engine;

namespace {

constexpr size_t WeaponStand = 2, WeaponShow = 5;  // in a weapon style's clips
constexpr int IdlePercent = 70;

Ref<AnimationClip> WeaponClip(size_t index) {
  const std::string style = PlayerModel::LocalRecord()->GetActorAnimationName();
  return StaticDataUtils::Instance()->GetActorAnimations(style).at(index);
}

}  // namespace

ClipPlayer& ActorAnimation::Player() const { return *GetComponent<ClipPlayer>(); }

void ActorAnimation::FadeTo(Clip clip, WrapMode wrap) {
  // The player finds clips by name, so another clip under the same name has to be replaced before
  // the state and the fade can refer to this one.
  if (Player().GetClip(clip->Name) != clip) Player().AddClip(clip);
  Player().State(clip->Name)->Wrap = wrap;
  Player().CrossFade(clip->Name);
}

void ActorAnimation::BuildAnimation() {
  // A show still waiting for its end would otherwise start its next clip over the stand.
  showEnd_.Stop();
  ShowWeapon();
  if (bShowWeapon) return FadeTo(WeaponClip(WeaponStand), WrapMode::Loop);
  if (IdleAnimation) bRandomIdle = true;
  FadeTo(LoopAnimation, WrapMode::Loop);
}

void ActorAnimation::OnFrame() {
  if (!bRandomIdle || !IdleAnimation || showEnd_.IsRunning()) return;
  IdleTime += Time::Delta();
  if (IdleTime <= LoopTime) return;
  // Starting below zero adds the clip's length to the next interval, even when the roll below
  // plays nothing. With a LoopTime of 5 and a clip of 2 seconds, the count restarts at -2 and the
  // next chance comes after about 7 seconds.
  IdleTime = -IdleAnimation->Length();
  if (Random::Range(0, 100) >= IdlePercent) return;
  FadeTo(IdleAnimation, WrapMode::Once);
  // The idle clip runs once, so the loop is queued behind it to keep the avatar from stopping
  // there.
  Player().CrossFadeQueued(LoopAnimation->Name);
}

void ActorAnimation::ShowWeapon() {
  if (weapon) weapon->SetActive(true);
}

void ActorAnimation::OnReplaceEquip(Shared<ActorPart> part) {
  if (!part) return;
  const Clip show = ShowClipOf(part->PartType);
  // A part type without a show, such as a weapon, or an armor clip that is not set goes straight
  // to standing.
  if (!show) return BuildAnimation();
  // Hidden while the armor is shown; OnAniArmorShowEnd brings it back, and so does BuildAnimation
  // if the show is cut short.
  if (weapon) weapon->SetActive(false);
  Player().Stop();
  Show(show, {this, [this, type = part->PartType] { OnAniArmorShowEnd(static_cast<int>(type)); }});
  // Announces the length of both clips, so that listeners can wait for the whole show: 2 seconds
  // of armor and 1.5 of weapon give 3.5.
  EventManager::QueueEvent(PlayerShowPartEvent(show->Length() + WeaponClip(WeaponShow)->Length()));
}

ActorAnimation::Clip ActorAnimation::ShowClipOf(PartType type) const {
  switch (type) {
    case PartType::Body:
      return aniBodyShow;
    case PartType::Arm:
      return aniArmShow;
    case PartType::Leg:
      return aniLegShow;
    case PartType::Headdress:
      return aniHeadShow;
    default:
      return nullptr;
  }
}

void ActorAnimation::OnAniArmorShowEnd(int) {
  Log::Info("OnAniArmorShowEnd...............................................");
  ShowWeapon();
  Show(WeaponClip(WeaponShow), On<&ActorAnimation::OnAniWeaponShowEnd>(this));
}

void ActorAnimation::Show(Clip clip, Callback<> atEnd) {
  FadeTo(clip, WrapMode::ClampForever);
  // Starts at the first frame, so that the wait of one clip length ends together with the clip.
  Player().Rewind(clip->Name);
  // An event added to the clip would stay there, for every player of it.
  showEnd_ = GameHelper::Wait(clip->Length(), std::move(atEnd), showEnd_);
}

DESCRIBE(ActorAnimation) {
  using T = ActorAnimation;
  type.Inherits<Component>()
      .Fields<&T::LoopAnimation, &T::IdleAnimation, &T::LoopTime, &T::bShowWeapon, &T::IdleRate, &T::bRandomIdle,
              &T::aniArmShow, &T::aniLegShow, &T::aniHeadShow, &T::aniBodyShow>()
      .State<&T::IdleTime, &T::weapon>()
      .Methods<&T::BuildAnimation, &T::ShowWeapon, &T::OnReplaceEquip, &T::OnAniArmorShowEnd, &T::OnAniWeaponShowEnd>();
}
