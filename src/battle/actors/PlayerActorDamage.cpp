// The way of a hit on the player, from the contact to the HP bar.
#include "battle/actors/AIActor.h"
#include "battle/actors/ActorOperations.h"
#include "battle/actors/PlayerActor.h"
#include "battle/buffs/DamageSystem.h"
#include "battle/flow/BattleStatAccess.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/DamageManager.h"
#include "battle/flow/PTBattleMgr.h"
#include "engine/base/system/Random.h"
#include "engine/physics/Collider.h"
#include "framework/core/events/battle/ActorEvents.h"
#include "framework/core/events/battle/DamageEvents.h"
#include "framework/game/audio/AudioSystem.h"
#include "framework/game/config/DemoConfig.h"
#include "framework/game/effects/EffectOperations.h"
#include "framework/game/extensions/Transforms.h"
#include "framework/game/time/TimedCallbacks.h"
#include "game/progress/properties/GamePropSystem.h"

using namespace engine;

namespace {

constexpr float PushTime = 0.2f;
constexpr char HpRateKey[] = "PlayerHpRate";

float Stat(PropNameType type) { return GamePropSystem::ValueOf(type); }

void RecordTaken(const std::string& name, float damage) {
  if (BattleUtils::DamageMgr) BattleUtils::DamageMgr->LogTakeDamage(name, damage);
}

}  // namespace

void PlayerActor::OnCollisionEnter(const Collision& collision) {
  SceneObject& other = OtherBody(collision);
  if (!other.HasTag("Enemy")) return;
  OnHit(other, {});
  if (BehaviorState != PlayerBehaviorState::Run) return;
  PlayerHitCtrl(PushTime, ExtensionMethods::GetOffsetXZ(other.GetTransform(), GetTransform()));
}

void PlayerActor::OnHit(Ref<SceneObject> other, const DamageTagList& damageTags) {
  const Ref<IDamage> source = other->GetComponent<IDamage>();
  const bool isBody = other->HasTag("Enemy") || other->HasTag("Melee");
  const Ref<AIActor> monster = isBody ? other->GetComponentInParent<AIActor>() : nullptr;
  const int sourceId = monster ? monster->ID : source ? source->GetSourceId() : 0;
  if (!AdmitsHit(sourceId) || Dodges()) return;
  StartHitCooldown();

  const std::string dmgName = source ? source->GetDmgName() : "";
  if (monster) {
    BeRammed(*monster, dmgName, damageTags);
  } else if (source && (other->HasTag("Bullets") || other->HasTag("Emission"))) {
    BeInjured(CalBulletDamage(source->GetHitDamage()), sourceId, dmgName, damageTags);
  }
}

void PlayerActor::DirectDamage(float damage, const DamageTagList& damageTags, int sourceId, AttackType,
                               const std::string& dmgName) {
  if (!AdmitsHit(sourceId)) return;
  StartHitCooldown();
  BeInjured(CalBulletDamage(damage), sourceId, dmgName, damageTags);
}

bool PlayerActor::AdmitsHit(int sourceId) {
  EventManager::QueueEvent(ActorOnHitEvent(this, true, sourceId));
  if (PlayerHitCD > 0) return false;
  if (!Invincible() && AllImmune <= 0) return true;
  EventManager::QueueEvent(DamageInvincibleEvent(this));
  return false;
}

bool PlayerActor::Dodges() {
  if (Random::Value() >= Stat(PropNameType::pMissRate) * 0.01f) return false;
  EventManager::QueueEvent(DamageMissEvent(this));
  EventManager::QueueEvent(ActorAddStateEvent(this, "闪避"));
  EventManager::QueueEvent(DamageEvent(0, this, true, 0, DamgeType::Default, nullptr, nullptr));
  return true;
}

void PlayerActor::StartHitCooldown() {
  PlayerHitCD = DemoDataProperty::PlayerHitCD + Stat(PropNameType::ExtLinCibletime);
}

void PlayerActor::BeRammed(AIActor& monster, const std::string& dmgName, const DamageTagList& damageTags) {
  using enum PropNameType;
  if (monster.isNoDamageTo) return;
  const float damage =
      GamePropSystem::Instance().SetEnemyHitDamage(monster.BattleProperty.Atk(), Stat(DamageDown), Stat(pDamageDown),
                                                   Stat(ColliderDamageDown), Stat(pColliderDamageDown), 1);
  BeInjured(Truncate(damage), monster.ID, dmgName, damageTags);
}

int PlayerActor::CalBulletDamage(float damage) const {
  using enum PropNameType;
  return Truncate(GamePropSystem::Instance().SetEnemyBulletDamage(damage, Stat(DamageDown), Stat(pDamageDown),
                                                                  Stat(BulletDamageDown), Stat(pBulletDamageDown), 1));
}

void PlayerActor::BeInjured(int damage, int sourceId, const std::string& dmgName, DamageTagList damageTags) {
  if (BehaviorState == PlayerBehaviorState::Roll) return;
  if (dmgName == "陷阱伤害") damageTags.push_back("机关");
  damage = DamageSystem::Instance().OnHitFromEnemy(damage, damageTags);
  damage = ExtensionMethods::DamageUp(this, damage);
  RecordTaken(dmgName, damage);
  Deliver(damage, sourceId);
}

void PlayerActor::Deliver(int damage, int sourceId) {
  const Shared<int> settled = Share(damage);
  const auto replace = [settled](float other) { *settled = Truncate(other); };
  EventManager::QueueEvent(
      FixDamageEvent(damage, this, true, sourceId, DamgeType::Default, replace, nullptr, AttackType::NormalAttack));
  GameHelper::WaitForDelivery({this, [this, settled, sourceId] { ApplyHit(*settled, sourceId); }});
}

void PlayerActor::ApplyHit(int damage, int sourceId) {
  SetHP(HP() - damage);
  ShowHpOnBar();
  EventManager::QueueEvent(DamageEvent(damage, this, true, sourceId, DamgeType::Default, nullptr, nullptr));
}

void PlayerActor::SetHP(float value) {
  if (!forceHpSetFlag && !AcceptsHp(value)) return;
  if (value > HP()) {
    if (!isBeingRestored) PlayCureEffect();
  } else if (IsSpared()) {
    return;
  }
  const bool isShielded = value < HP() && ShieldValue() > 0;
  ReportTaken(isShielded ? LoseThroughShield(HP() - value) : ChangeHp(value));
  EventManager::QueueEvent(PlayerHPChangeEvent(HP(), MaxHp()));
  EventManager::QueueEvent(ActorUpdateDamage(this));
  ShowHpOnBar();
  EndBattleWhenDead();
}

bool PlayerActor::AcceptsHp(float value) {
  if (minvincible) return false;
  if (!Invincible()) return value != HP();
  EventManager::QueueEvent(DamageInvincibleEvent(this));
  return value > HP();
}

void PlayerActor::PlayCureEffect() {
  const Ref<AudioSystem> audio = AudioSystem::Instance();
  if (const AudioSEData* sound = audio->MapSENodeToData().Find(SENode::玩家回血); sound && !sound->clipNames.empty()) {
    audio->PlaySE(AudioType::Bonus, sound->clipNames.front(), GetTransform().Position(), nullptr,
                  sound->maxPlayingCount);
  }
  if (hpCureEffect) ExtensionMethods::StartAllEffect(hpCureEffect);
}

Actor::Taken PlayerActor::ChangeHp(float value) {
  const float before = HP();
  const float change = (value - before) * CureRate();
  BattleProperty.HP = std::min(MaxHp(), before + change);
  if (!isBeingRestored) EventManager::QueueEvent(ActorHpChangeOriginEvent(before + change, before, this, true));
  return {.ByHp = std::max(0, Truncate(-change))};
}

void PlayerActor::ReportTaken(Taken taken) {
  if (taken.ByShield > 0) RecordTaken(DamageManager::TakenByShield, taken.ByShield);
  if (taken.ByHp > 0) RecordTaken(DamageManager::TakenByHp, taken.ByHp);
  Announce(taken, DamgeType::Default);
}

void PlayerActor::EndBattleWhenDead() {
  const bool wasDead = std::exchange(hasEndedBattle_, HP() <= 0);
  if (HP() <= 0 && !wasDead && BattleUtils::BattleMgr)
    BattleUtils::BattleMgr->BattleFSMEvent(PTBattleMgr::FSM_EVENT_END);
}

void PlayerActor::ForceChangeHp(float value) {
  forceHpSetFlag = true;
  SetHP(value);
  forceHpSetFlag = false;
}

void PlayerActor::SetMaxHp(float value) {
  if (std::exchange(Property.MaxHP, value) == value) return;
  EventManager::QueueEvent(PlayerHPChangeEvent(HP(), value));
  ShowHpOnBar();
}

void PlayerActor::RecordPlayerHpRate() {
  if (MaxHp() <= 0 || HP() < 0 || !BattleUtils::BattleMgr) return;
  const float rate = HP() / MaxHp();
  GameHelper::SetFloatFromBattleStat(BattleUtils::BattleMgr->CurrentBattleStatus, HpRateKey, rate);
  Log::Info("[RecordPlayerHpRate]  HPRate:{0}", rate);
}

void PlayerActor::SetPlayerHpRate() {
  if (!BattleUtils::BattleMgr) return;
  const float rate = GameHelper::GetFloatFromBattleStat(BattleUtils::BattleMgr->CurrentBattleStatus, HpRateKey);
  if (rate <= 0) return;
  // Neither cure rate nor shield may change what is only given back.
  BattleProperty.HP = std::min(1.0f, rate) * MaxHp();
  EventManager::QueueEvent(PlayerHPChangeEvent(HP(), MaxHp()));
  ShowHpOnBar();
}
