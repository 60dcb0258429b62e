#include "battle/ai/player/PlayerAttackAction.h"

#include "battle/actors/AIActor.h"
#include "battle/actors/ActorOperations.h"
#include "battle/actors/PlayerActor.h"
#include "battle/actors/avatar/AnimationHelpers.h"
#include "battle/actors/gauges/UIPowerBarCtrl.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleActorMgr.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/weapons/FireBase.h"
#include "battle/weapons/Weapon.h"
#include "battle/weapons/skills/SkillConfig.h"
#include "battle/weapons/skills/SkillSystem.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/loop/Rhythm.h"
#include "framework/core/events/battle/ActorEvents.h"
#include "framework/core/events/battle/WeaponEvents.h"
#include "framework/game/extensions/Transforms.h"

using namespace engine;
using enum TaskStatus;

namespace {

constexpr float ReleaseDelay = 1.0f / 30;
constexpr float LeastLivingHp = 0.01f;

}  // namespace

void PlayerAttackAction::BeginWithClip() {
  sinceVolley_ = 0;
  if (!Mecha()->MainWeapon()) return Fail();
  if (!*isForce) {
    enemy_ = *attackTarget ? (*attackTarget)->GetComponent<AIActor>() : nullptr;
    if (!enemy_) return Fail();
  }
  EventManager::QueueEvent(PlayerAttackLockEvent(*attackTarget));
  TakeWeapon();
  if (*IsContinueAttack) return;
  OpenFire();
  EventManager::QueueEvent(PlayerChangeBehaviorEvent(PlayerBehaviorState::Shoot));
  ThisRun.Listen<UpdateAttackPropEvent>([this](const auto&) { ReadRhythm(); });
}

TaskStatus PlayerAttackAction::Step() {
  if (Mecha()->NegativeState == PlayerNegativeState::Silence) {
    weapon_->FireShut();
    return Success;
  }
  if (Mecha()->BehaviorState == PlayerBehaviorState::Skill) return Success;
  if (*isForce && BattleUtils::ActorMgr->GetCurrentActiveEnemy().empty()) isForce.Set(false);
  if (!*isForce) {
    if (!*attackTarget || !enemy_) return Failure;
    if (IsTargetLost()) return Success;
  }
  if (aim_) (this->*aim_)();
  sinceVolley_ += Time::Delta();
  if (sinceVolley_ > volleyPeriod_ && !weapon_->Shooter->IsStream()) {
    FireShot();
    sinceVolley_ = Rhythm::Overrun(sinceVolley_, volleyPeriod_);
  }
  return Running;
}

// A charge that was not yet released is called off; one that was keeps the weapon quiet in the next run too.
void PlayerAttackAction::End() { isReleaseDue_ = false; }

void PlayerAttackAction::TakeWeapon() {
  weapon_ = Mecha()->MainWeapon();
  turnRate_ = weapon_->Property.palstance;
  weapon_->Shooter->SetTarget(*attackTarget);
  ReadRhythm();
}

void PlayerAttackAction::ReadRhythm() {
  Mecha()->UpDateWeaponDamage();
  const ShooterProp rhythm = weapon_->GetShooterProp();
  resultConsecutiveCount.Set(rhythm.consecutiveCount);
  resultConsecutiveDur.Set(rhythm.consecutiveDur);
  resultFireInterval.Set(rhythm.fireInterval);
  volleyPeriod_ = rhythm.consecutiveDur * (rhythm.consecutiveCount - 1) + rhythm.fireInterval;
}

void PlayerAttackAction::OpenFire() {
  if (weapon_->Shooter->IsStream()) {
    aim_ = &PlayerAttackAction::AimStream;
    AimStream();
    FireStream();
  } else {
    aim_ = &PlayerAttackAction::AimShot;
    AimShot();
    FireShot();
  }
}

bool PlayerAttackAction::IsTargetLost() const {
  return enemy_->Cloaking() || enemy_->BattleProperty.HP < LeastLivingHp || !ExtensionMethods::IsOnPlayerRange(enemy_);
}

void PlayerAttackAction::AimStream() {
  Transform& body = GetTransform();
  const Vector3 to = FlatDirectionTo(*attackTarget ? (*attackTarget)->GetTransform().Position() : *attackTargetPos);
  const float mostDegrees = turnRate_ * Time::Delta();
  if (Angle(body.Forward(), to) > mostDegrees) {
    body.SetRotation(RotateTowards(body.Rotation(), Quaternion::LookRotation(to), mostDegrees));
  } else {
    body.SetForward(to);
  }
  weapon_->GetTransform().SetForward(body.Forward());
}

void PlayerAttackAction::AimShot() {
  if (!*attackTarget) return;
  Transform& target = (*attackTarget)->GetTransform();
  ExtensionMethods::LookAtXZ(GetTransform(), target);
  Transform& emitter = weapon_->Shooter->GetTransform();
  if (weapon_->FireEffectPoint) emitter.SetForward(weapon_->FireEffectPoint->Forward());
  emitter.SetForward(FlatDirectionTo(target.Position()));
}

void PlayerAttackAction::FireStream() {
  UsePowerSkill();
  weapon_->FireBegin(true, AttackType::NormalAttack);
}

void PlayerAttackAction::FireShot() {
  UsePowerSkill();
  if (IsCharging()) return;
  AnimateVolley();
  weapon_->FireBegin(true, AttackType::NormalAttack);
}

// The weapon fires a burst's shots itself.
void PlayerAttackAction::AnimateVolley() {
  if (*resultConsecutiveCount <= 1) return ReplayClipWithin(*resultFireInterval);
  // A clip that does not loop shows the whole burst.
  const Ref<WeaponAnimation> own = weapon_->GetComponent<WeaponAnimation>();
  if (own && !own->bLoop) return ReplayClipWithin(INFINITY);
  for (int shot = 0; shot < *resultConsecutiveCount; ++shot) {
    After(*resultConsecutiveDur * shot, [this] { ReplayClipWithin(*resultConsecutiveDur); });
  }
}

void PlayerAttackAction::ReplayClipWithin(float seconds) {
  if (!Clips) return;
  Clips->Stop();
  Clip->SetSpeed(seconds > 0 ? std::max(Clip->Length() / seconds, 1.0f) : 1);
  Clips->Play(*animationName, PlayMode::StopAll);
}

void PlayerAttackAction::UsePowerSkill() {
  const Ref<UIPowerBarCtrl> ring = Mecha()->UIPowerBarCtrl;
  if (!ring || !ring->bFilled || IsCharging()) return;
  const bool hasOwnTiming = static_cast<bool>(GameHelper::GetCurSkillTIme(SkillType::PowerSkill));
  const Ref<AnimationClip> clip = hasOwnTiming ? nullptr : Mecha()->GetPowerSkillAnimationClip();
  clip ? Charge(clip) : SkillSystem::Instance().ReleasePowerSkill();
}

void PlayerAttackAction::Charge(Ref<AnimationClip> clip) {
  if (!Clips->GetClip(clip->Name)) Clips->AddClip(clip);
  Clips->State(clip->Name)->SetSpeed(*powerSkillAnimationSpeedRate);
  Clips->Play(clip->Name, PlayMode::StopAll);
  const float seconds = clip->Length() / *powerSkillAnimationSpeedRate;
  Log::Info("技能-蓄力 时长{0}", seconds);
  isReleaseDue_ = true;
  After(ReleaseDelay, [this, seconds] {
    isReleaseDue_ = false;
    chargedUntil_ = Time::Now() + seconds;
    SkillSystem::Instance().ReleasePowerSkill();
  });
}

DESCRIBE(PlayerAttackAction) {
  using T = PlayerAttackAction;
  type.Inherits<ClipTask>()
      .Fields<&T::attackTarget, &T::attackTargetPos, &T::resultConsecutiveCount, &T::resultConsecutiveDur,
              &T::resultFireInterval, &T::isForce, &T::IsContinueAttack, &T::powerSkillAnimationSpeedRate>();
}
