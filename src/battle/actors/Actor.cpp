#include "battle/actors/Actor.h"

#include "battle/actors/MoveComponent.h"
#include "battle/actors/PlayerActor.h"
#include "battle/actors/Shields.h"
#include "battle/actors/gauges/ActorHpBar.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleActorMgr.h"
#include "battle/flow/PTBattleMgr.h"
#include "battle/flow/rooms/LocalNavMeshBuilder.h"
#include "battle/flow/rooms/PTRoomCtrl.h"
#include "engine/base/types/Describe.h"
#include "engine/physics/RigidBody.h"
#include "engine/physics/colliders/CapsuleCollider.h"
#include "engine/render/renderers/MeshRenderer.h"
#include "engine/render/renderers/SkinnedMeshRenderer.h"
#include "engine/tween/Tweens.h"
#include "framework/core/EventManager.h"
#include "framework/core/events/battle/ActorEvents.h"
#include "framework/core/events/battle/DamageEvents.h"
#include "framework/game/looks/ModelLooks.h"
#include "framework/game/time/CoroutineSystem.h"
#include "game/progress/properties/FloatCalculator.h"

using namespace engine;

namespace {

void ShowModel(const Actor& actor, bool shown) {
  if (const Ref<Renderer> skin = actor.GetComponentInChildren<SkinnedMeshRenderer>()) return skin->SetEnabled(shown);
  for (const Ref<MeshRenderer>& piece : actor.GetComponentsInChildren<MeshRenderer>()) piece->SetEnabled(shown);
}

}  // namespace

void Actor::Setup(float, float, bool) {}
void Actor::InitHpBar() {}
void Actor::OnHit(Ref<SceneObject>, const DamageTagList&) {}
void Actor::OnHitReAction(Vector3, float) {}
void Actor::DirectDamage(float, const DamageTagList&, int, AttackType, const std::string&) {}
void Actor::DelayLive(float, Callback<>) {}

void Actor::Dead() {
  for (const Ref<IDead>& part : GetComponentsInChildren<IDead>()) {
    if (part) Guard([&] { part->OnDead(); });
  }
  Clear();
}

void Actor::Clear() { KillWaits(); }

void Actor::SetInvincible(bool value) { invincible = value; }

void Actor::SetCloaking(bool value) {
  cloaking_ = minvincible = value;
  ShowModel(*this, !value);
  if (const Ref<Collider> collider = GetComponentInChildren<Collider>()) collider->SetEnabled(!value);
  if (HpBar) HpBar->Owner().SetActive(!value);
  if (const Ref<Transform> shadow = GetTransform().Find("Shadow")) shadow->Owner().SetActive(!value);
}

void Actor::SetIsSelfStatic(bool value) {
  if (std::exchange(selfStatic_, value) == value) return;
  if (value) {
    Log::Info("【定身】{0} 暂停了{1}个动画", name, Tweens::Pause(GetTransform()));
  } else {
    Log::Info("【定身】{0} 恢复了{1}个动画", name, Tweens::Resume(GetTransform()));
  }
}

void Actor::SetCureRate(float rate) { cureRate_ = std::max(0.0f, rate); }

bool Actor::HasBuff(ActorBuffType type) const { return std::ranges::find(BuffList, type) != BuffList.end(); }

FloatCalculator& Actor::DamagUpValue() { return damageUpValue_.Ensure(); }

FloatCalculator& Actor::DamagUpFactor() { return damageUpFactor_.Ensure(); }

Ref<ActorShield> Actor::Shield() { return Owner().GetOrAddComponent<ActorShield>(); }

Ref<ActorInvincibleShield> Actor::InvincibleShield() { return Owner().GetOrAddComponent<ActorInvincibleShield>(); }

Ref<MoveComponent> Actor::Mover() {
  if (!mover_) mover_ = Owner().GetOrAddComponent<MoveComponent>();
  return mover_;
}

float Actor::Radius() {
  if (radius_ > 0) return radius_;
  const Ref<CapsuleCollider> capsule = GetComponentInChildren<CapsuleCollider>();
  if (!capsule) throw std::runtime_error("该单位未找到胶囊碰撞体 ：" + Owner().Name());
  return radius_ = capsule->Radius();
}

float Actor::ShieldValue() const {
  const Ref<ActorShield> shield = GetComponent<ActorShield>();
  return shield ? shield->Value() : 0;
}

void Actor::UpdateShield(float shield) {
  if (shield != hpShield_) EventManager::QueueEvent(HpShieldChangeEvent(shield, hpShield_, this));
  hpShield_ = std::max(0.0f, shield);
  if (shield >= 0 && HpBar && dynamic_cast<PlayerActor*>(this)) HpBar->UpdateShield(shield);
}

void Actor::RemoveShield(float shield) { hpShield_ = std::max(0.0f, hpShield_ - shield); }

Actor::Taken Actor::LoseThroughShield(float loss) {
  const float shield = ShieldValue();
  if (BattleUtils::LogHits) Log::Info("目前存在血量护盾且值为{0}，优先扣除护盾值!", shield);
  if (shield >= loss) {
    Shield()->Deduct(loss);
    return {.ByShield = Truncate(loss)};
  }
  BattleProperty.HP -= loss - shield;
  Shield()->Clear();
  return {Truncate(shield), Truncate(loss - shield)};
}

void Actor::Announce(Taken taken, DamgeType damgeType) {
  if (taken.ByShield <= 0 && taken.ByHp <= 0) return;
  GameHelper::ShowSolidColor(Owner());
  EventManager::QueueEvent(ShieldDamageEvent(this, taken.ByShield, taken.ByHp, damgeType));
}

void Actor::ShowHpOnBar() {
  if (HpBar) HpBar->UpdateHp(BattleProperty.HP, Property.MaxHP);
}

void Actor::AddWait(RoutineHandle wait) {
  if (std::ranges::find(waits_, wait) != waits_.end()) return;
  std::erase_if(waits_, [](const RoutineHandle& kept) { return !kept.IsRunning(); });
  waits_.push_back(wait);
}

void Actor::KillWaits() {
  if (!waits_.empty()) CoroutineSystem::Instance()->KillList(std::exchange(waits_, {}));
}

void Actor::OnStart() { Mover(); }

void Actor::OnLateFrame() {
  if (LocalNavMeshBuilder::isUpdateNavMeshRunning) return;
  if (BattleUtils::ActorMgr && BattleUtils::ActorMgr->isLevelPassed) return;
  if (BattleUtils::BattleMgr && BattleUtils::BattleMgr->CurRoomCtrl) KeepOnMap(*BattleUtils::BattleMgr->CurRoomCtrl);
}

SceneObject& Actor::OtherBody(const Collision& collision) {
  const Ref<RigidBody> body = collision.Other->AttachedBody();
  return body ? body->Owner() : collision.OtherObject();
}

void Actor::OnCollisionEnter(const Collision& collision) {
  SceneObject& other = OtherBody(collision);
  OnHitReAction((GetTransform().Position() - other.GetTransform().Position()).WithY(0).Normalized(), 0);
  OnHit(other, {});
  onCollider(collision);
}

DESCRIBE(Actor) {
  using T = Actor;
  type.Inherits<Component>()
      .Implements<IHit, IDelayLive, IDirectDamage>()
      .Fields<&T::bDebug, &T::isBoss, &T::name, &T::invincible, &T::shieldHintTime, &T::isFreezeForward, &T::ResId,
              &T::Property, &T::BattleProperty>()
      .State<&T::minvincible, &T::ID, &T::HpBar, &T::DropItem, &T::isActiveBattle, &T::BuffList, &T::DmgImmune,
             &T::AllImmune, &T::onCollider, &T::DmgNameEvent>()
      .Property<&T::Invincible, &T::SetInvincible>()
      .Property<&T::Cloaking, &T::SetCloaking>()
      .Property<&T::Cloaking, &T::SetCloaking>("cloaking")
      .Property<&T::IsSelfStatic, &T::SetIsSelfStatic>()
      .Property<&T::CureRate, &T::SetCureRate>()
      .Property<&T::CureRate, &T::SetCureRate>("pCureRate")
      .Properties<&T::DamagUpValue, &T::DamagUpFactor, &T::Shield, &T::InvincibleShield, &T::Mover, &T::Radius>()
      .Methods<&T::Setup, &T::InitHpBar, &T::OnHit, &T::OnHitReAction, &T::DirectDamage, &T::DelayLive, &T::Dead,
               &T::Clear, &T::SetInvincible, &T::UpdateShield, &T::RemoveShield, &T::AddWait, &T::KillWaits>();
}
