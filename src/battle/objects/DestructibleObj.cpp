/*
 * Turns hits into HP loss and runs the breaking that follows. OnHit works out a loss from the
 * hitter's tag, DirectDamage takes its figure as it is, and both end in SetHp, which calls Break
 * at zero and then updates the look. Break destroys the object at once or sets bDestroying and
 * lets timed callbacks finish: Explode after a warning, or Crumble straight away, and Vanish last.
 */
#include "battle/objects/DestructibleObj.h"

#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleMgr.h"
#include "battle/flow/queries/BattleDamage.h"
#include "battle/objects/parts/MatReplace.h"
#include "battle/weapons/bullets/BulletHit.h"
#include "battle/weapons/special/BeamParts.h"
#include "battle/weapons/special/FlameSpraySystem.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/animation/animator/Animator.h"
#include "engine/base/system/Random.h"
#include "engine/base/types/Describe.h"
#include "engine/effects/ParticleSystem.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "framework/core/EventManager.h"
#include "framework/core/events/battle/ControlEvents.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "framework/game/effects/EffectOperations.h"
#include "framework/game/extensions/Tags.h"
#include "framework/game/time/TimedCallbacks.h"
#include "game/progress/chapters/ChapterSystem.h"

using namespace engine;

namespace {

// Beams and flames hit so often that only a share of their damage counts.
constexpr float BeamShare = 0.2f, FlameShare = 0.5f;

}  // namespace

void DestructibleObj::OnWake() {
  clips_ = GetComponent<ClipPlayer>();
  if (clips_) clips_->Play("Electricity_box");
  animator_ = GetComponent<Animator>();
  if (clips_ && animator_) Log::Error("错误! {0} 同时挂载了Animation 和 Animator 组件", Owner().Name());

  const MonsterResData& row = ChapterSystem::MapMonsterIdToData.At(monsterID);
  const auto room = ChapterSystem::Instance().GetCurrentChapterLevelOrderData(BattleUtils::BattleMgr->CurRoundNum);
  // Floored after the percentage: 55 HP at 150 percent gives 82.
  MaxHp = std::floor(row.hp * static_cast<float>(room.monsterHpPercent) * 0.01f);
  // Comes after MaxHp and the component lookups, since SetHp ends in ShowHp, which uses them.
  SetHp(MaxHp);
  // Floored before the percentage, unlike HP: 10.8 at 125 percent gives 12.5. Anything above zero
  // makes Break choose the explosion.
  explodeDamage = std::floor(row.atk) * static_cast<float>(room.monsterAtkPercent) * 0.01f;
}

void DestructibleObj::OnDestroy() { EventManager::QueueEvent(DestructibleObjDestoryEvent(Id())); }

std::string DestructibleObj::Id() {
  // Made on the first request and then kept, so a listener can ask for it early and still
  // recognise the event sent on destruction.
  if (id_.empty()) id_ = Random::NewGuid();
  return id_;
}

void DestructibleObj::OnHit(Ref<SceneObject> other, const DamageTagList&) {
  if (const std::optional<float> loss = LossBy(*other)) SetHp(hp_ - *loss);
}

std::optional<float> DestructibleObj::LossBy(SceneObject& hitter) const {
  // A hitter's side shows in what it spares, or in what it aims at.
  const auto rate = [this](const std::vector<ObjectType>& kinds, ObjectType signOfMonsters) {
    // A bullet that ignores Enemy, or a beam or flame that aims at Player, comes from the
    // monsters. At the default rates a monster's bullet of 50 costs 5 HP, and a player's beam of
    // 50 costs 10 after BeamShare.
    return std::ranges::count(kinds, signOfMonsters) > 0 ? enemyDemageRate : playerDemageRate;
  };
  const auto damageOf = [](const IDamage& source) { return static_cast<float>(source.GetHitDamage()); };
  const ObjectType kind = ExtensionMethods::GetTagType(hitter);
  if (kind == ObjectType::Bullet) {
    const Ref<IDamage> bullet = hitter.GetComponent<IDamage>();
    const Ref<BulletHit> hit = hitter.GetComponent<BulletHit>();
    // Without a BulletHit there is no list to judge by, and the bullet counts as the player's.
    if (bullet) return (hit ? rate(hit->IgnoreTypes, ObjectType::Enemy) : playerDemageRate) * damageOf(*bullet);
  } else if (kind == ObjectType::Emission) {
    const Ref<EmissionRay> beam = hitter.GetComponent<EmissionRay>();
    if (beam) return BeamShare * rate(beam->TargetDamageType, ObjectType::Player) * damageOf(*beam);
  } else if (kind == ObjectType::Flame) {
    const Ref<FlameSpraySystem> flame = hitter.GetComponent<FlameSpraySystem>();
    if (flame) return FlameShare * rate(flame->TargetDamageType, ObjectType::Player) * damageOf(*flame);
  }
  // Also reached when the tag fits but the component is absent; OnHit then leaves the HP alone.
  return std::nullopt;
}

void DestructibleObj::DirectDamage(float damage, const DamageTagList&, int, AttackType, const std::string&) {
  // Neither the side's rate nor the beam and flame shares apply on this path.
  SetHp(hp_ - damage);
}

void DestructibleObj::SetHp(float hp) {
  hp_ = hp;
  // While it is breaking, HP is still stored, but no second Break can start and the look stays as
  // it is.
  if (bDestroying) return;
  if (hp <= 0) Break();
  ShowHp();
}

void DestructibleObj::ShowHp() {
  // A MaxHp of zero reads as 0 percent, which avoids a division by zero.
  const float percent = MaxHp > 0 ? hp_ * 100 / MaxHp : 0;
  if (animator_) animator_->SetFloat("Hp", percent);
  if (!clips_ || percent >= 75) return;
  if (percent >= 0.1f) {
    // From 75 percent up the current clip stays, from 42 to 75 it is L, and below that H: 60 of
    // 200 HP is 30 percent, so H.
    clips_->Play(percent < 42 ? "Electricity_box_H" : "Electricity_box_L");
  } else if (!isDestroy) {
    // After Crumble isDestroy is already set, so the effects do not start twice. Ahead of an
    // explosion it is still unset, and they start here, during the warning.
    StartBreakEffects();
    clips_->CrossFadeQueued("Electricity_box_Dead");
  }
}

void DestructibleObj::Break() {
  if (const Ref<RigidBody> body = GetComponent<RigidBody>()) body->Destroy();
  // This way out skips OnDestroyingStart too, so a subclass's breaking animation needs a delay.
  if (delayDestroy <= 0) return Owner().Destroy();
  // Set before the hook and the effects, so that damage arriving from here on cannot break it
  // again.
  bDestroying = true;
  OnDestroyingStart();
  const bool explodes = explodeDamage > 0;
  if (explodes) {
    Warn();
    GameHelper::Wait(explodeWarnTime, On<&DestructibleObj::Explode>(this));
  } else {
    Crumble();
  }
  // Counted from now, not from the explosion: a delay of 2 and a warning of 1 explode at 1 second
  // and vanish at 3.
  GameHelper::Wait(delayDestroy + (explodes ? explodeWarnTime : 0), On<&DestructibleObj::Vanish>(this));
}

void DestructibleObj::Warn() {
  if (onDestroyedWarnEffect) {
    for (const auto& particles : onDestroyedWarnEffect->GetComponentsInChildren<ParticleSystem>(Inactive::Include)) {
      // Set before the effect starts, so that its first particles already last as long as the
      // warning.
      particles->StartLifetime = explodeWarnTime;
    }
    PlayOverRange(onDestroyedWarnEffect);
  }
  ReplaceMat();
}

void DestructibleObj::Explode() {
  // Vanish still comes, because Break has scheduled it separately.
  if (!onDestroyedBreakEffect) return;
  const DamageTagList tags{"爆炸"};
  const Vector3 center = GetTransform().Position();
  GameHelper::RangeDamgeActor(explodeDamageRange, explodeDamage, center, 0, tags, AttackType::Constructor, "机关伤害");
  GameHelper::RangeDamageCollider(explodeDamageRange, explodeDamage, center, 0, tags, AttackType::Constructor);
  PlayOverRange(onDestroyedBreakEffect);
  ShowBroken();
}

void DestructibleObj::Crumble() {
  StartBreakEffects();
  ShowBroken();
  // What is left during the delay no longer blocks or takes hits. An exploding object keeps its
  // colliders until it vanishes.
  for (const Ref<Collider>& collider : GetComponents<Collider>()) collider->SetEnabled(false);
}

void DestructibleObj::Vanish() {
  // The shake comes with the removal, delayDestroy seconds after the explosion.
  if (explodeDamage > 0 && onDestroyedShake > 0) EventManager::QueueEvent(CameraShakeEvent(onDestroyedShake));
  Owner().Destroy();
}

void DestructibleObj::ShowBroken() {
  if (clips_) isDestroy = true;
  if (animator_) animator_->SetBool("Destory", true);
}

void DestructibleObj::StartBreakEffects() {
  for (const Ref<SceneObject>& effect : onDestroyedEffect) ExtensionMethods::StartAllEffect(effect);
}

void DestructibleObj::PlayOverRange(Ref<SceneObject> effect) const {
  effect->GetTransform().SetLocalScale(Vector3::One * explodeDamageRange);
  ExtensionMethods::StartAllEffect(effect);
}

void DestructibleObj::ReplaceMat() {
  if (const Ref<MatReplace> swap = GetComponentInChildren<MatReplace>()) swap->Replace();
}

DESCRIBE(DestructibleObj) {
  using T = DestructibleObj;
  type.Inherits<Component>()
      .Implements<IHit, IDirectDamage>()
      .Fields<&T::monsterID, &T::delayDestroy, &T::onDestroyedEffect, &T::playerDemageRate, &T::enemyDemageRate,
              &T::explodeDamageRange, &T::explodeWarnTime, &T::onDestroyedWarnEffect, &T::onDestroyedBreakEffect,
              &T::onDestroyedShake>()
      .State<&T::MaxHp, &T::bDestroying, &T::explodeDamage, &T::isDestroy>()
      .Property<&T::Hp, &T::SetHp>()
      .Properties<&T::Id>()
      .Methods<&T::ReplaceMat>();
}
