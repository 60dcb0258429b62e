// The way of a hit on a monster, from the contact to the HP bar.
#include "battle/actors/AIActor.h"
#include "battle/actors/ActorOperations.h"
#include "battle/actors/gauges/ActorHpBar.h"
#include "battle/buffs/BuffSystem.h"
#include "battle/buffs/DamageSystem.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/DamageManager.h"
#include "battle/flow/PTBattleActorMgr.h"
#include "battle/flow/drops/ItemObjectEmitter.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/objects/looks/MonsterInjuredInflation.h"
#include "battle/objects/parts/CalcHelper.h"
#include "data/config/GameBaseData.h"
#include "data/config/StaticDataUtils.h"
#include "data/design/DataManager.h"
#include "data/design/items/ItemTables.h"
#include "engine/base/system/Random.h"
#include "framework/core/EventManager.h"
#include "framework/core/events/battle/ActorEvents.h"
#include "framework/core/events/battle/DamageEvents.h"
#include "framework/core/events/battle/WeaponEvents.h"
#include "framework/game/time/TimedCallbacks.h"
#include "game/progress/chapters/ChapterEnums.h"
#include "game/progress/properties/GamePropSystem.h"

using namespace engine;

// A hit on its way. It has copies of what it needs, for its bullet may be flying for another shot before it lands.
struct AIActor::Hit {
  int SourceId = 0;
  ::AttackType Attack{};
  std::string Name;
  Ref<IDamage> Source;  // these two are none for direct damage
  Ref<SceneObject> Hitter;
  DamgeType Kind = DamgeType::Default;

  // The damage after each step.
  float Base = 0, AgainstType = 0, WithCrit = 0, WithTags = 0;
  int Reduced = 0, Raised = 0;
  int Final = 0;  // as the listeners left it

  float Tagged(float damage, DamageTagList damageTags) const {
    DamageSystem& system = DamageSystem::Instance();
    DamageSystem::BaseTags baseTags;
    system.GetDamageBaseTagByAttackType(Attack, baseTags);
    if (Kind == DamgeType::Crit) baseTags.push_back(DamageBaseTag::Crit);
    return system.RequestOneHit(damage, baseTags, BuffSystem::Instance().GetCurrentBuffDamageTag(damageTags), SourceId);
  }
};

namespace {

constexpr int EnergyBlockItem = 6;

void Record(const std::string& name, float damage) {
  if (BattleUtils::DamageMgr) BattleUtils::DamageMgr->LogDamage(name, damage);
}

}  // namespace

void AIActor::OnHit(Ref<SceneObject> other, const DamageTagList& damageTags) {
  if (bOnDead() || AllImmune > 0) return;
  const bool isBullet = other->HasTag("Bullets");
  const bool hurts = isBullet || other->HasTag("Emission") || other->HasTag("Flame");
  if (const Ref<IDamage> source = hurts ? other->GetComponent<IDamage>() : nullptr) {
    if (isBullet && !AnnounceBullet(other, source->GetAttackType())) return;
    BeInjured(other, damageTags);
  }
  onHit(damageDown_);
}

bool AIActor::AnnounceBullet(Ref<SceneObject> bullet, ::AttackType attackType) {
  if (!GameHelper::Player()) return true;
  const bool isPlain = attackType == AttackType::NormalAttack;
  EventManager::QueueEvent(BulletHitEnemyEvent(this, isPlain, bullet));
  if (attackType == AttackType::PowerAttack) EventManager::QueueEvent(OnPowerAttack());
  if (!isPlain || !isNormalAttackInvalid) return true;
  EventManager::QueueEvent(NormalAttackInvalidEvent());
  return false;
}

void AIActor::BeInjured(Ref<SceneObject> other, const DamageTagList& damageTags) {
  const Ref<IDamage> source = other->GetComponent<IDamage>();
  Hit hit{source->GetSourceId(), source->GetAttackType(), source->GetDmgName(), source, other};
  EventManager::QueueEvent(ReadyDamageEvent(source, this, other));

  hit.Base = source->GetHitDamage();
  hit.AgainstType = SetDamageFormEnemyType(Rewritten(hit), type);
  hit.WithCrit = WithCrit(hit.AgainstType, source->GetCritRate());
  if (hit.WithCrit > hit.AgainstType) hit.Kind = DamgeType::Crit;
  hit.WithTags = hit.Tagged(hit.WithCrit, damageTags);
  hit.Reduced = RoundHalfEven(Reduced(hit.WithTags));
  hit.Raised = ExtensionMethods::DamageUp(this, WithDamageAdd(hit.Reduced));
  Deliver(std::move(hit), &AIActor::ApplyHit);
}

void AIActor::DirectDamage(float damage, const DamageTagList& damageTags, int sourceId, ::AttackType attackType,
                           const std::string& dmgName) {
  if (AllImmune > 0) return;
  Hit hit{sourceId, attackType, dmgName, nullptr, nullptr};
  hit.Base = damage;
  hit.WithTags = hit.Tagged(damage, damageTags);
  hit.Raised = ExtensionMethods::DamageUp(this, RoundHalfEven(hit.WithTags));
  Deliver(std::move(hit), &AIActor::ApplyDirectHit);
}

float AIActor::Rewritten(const Hit& hit) {
  const Ref<IDamageAction> action = hit.Hitter->GetComponent<IDamageAction>();
  return action && action->DamageFunc ? action->DamageFunc(hit.Base, hit.Hitter, Owner()) : hit.Base;
}

float AIActor::WithCrit(float damage, float sourceCritRate) const {
  const float chance = sourceCritRate + CriteAdd;
  if (chance > 0 && Random::Value() < chance)
    return damage * 0.01f * GamePropSystem::ValueOf(PropNameType::pCritDamage);
  return GetCriAtk(Truncate(damage));
}

float AIActor::GetCriAtk(int damage) const {
  return CalcHelper::CalcCritAtk(damage, GamePropSystem::ValueOf(PropNameType::pCritDamage),
                                 GamePropSystem::ValueOf(PropNameType::pCritRate));
}

int AIActor::WithDamageAdd(int damage) const {
  return Truncate(static_cast<double>(damage) + Truncate(DamageAdd * damage));
}

void AIActor::Deliver(Hit computed, void (AIActor::*apply)(const Hit&)) {
  const Shared<Hit> hit = Share(std::move(computed));
  hit->Final = hit->Raised;
  const auto replace = [hit](float damage) { hit->Final = Truncate(damage); };
  EventManager::QueueEvent(
      FixDamageEvent(hit->Final, this, false, hit->SourceId, hit->Kind, replace, hit->Hitter, hit->Attack));
  GameHelper::WaitForDelivery({this, [this, hit, apply] { (this->*apply)(*hit); }});
}

void AIActor::ApplyHit(const Hit& hit) {
  DmgNameEvent(hit.Name, hit.Final);
  Record(hit.Name, hit.Final);
  lastDamage_ = hit.Source;
  lastAttackerId_ = hit.SourceId;
  if (BattleUtils::LogHits) {
    Log::Info(
        "【装备副属性】怪物最终伤害来源: [基础伤害]{0} -> [怪物固定值增伤后伤害]{1} -> [暴击计算后伤害]{2} -> "
        "[伤害标签计算后伤害]{3} -> [怪物减伤计算后伤害]{4} -> [其他伤害加成计算后最终伤害]{5} ",
        hit.Base, hit.AgainstType, hit.WithCrit, hit.WithTags, hit.Reduced, hit.Final);
  }
  Land(hit, BattleProperty.HP - hit.Final);
}

void AIActor::ApplyDirectHit(const Hit& hit) {
  const float loss = Reduced(hit.Final);
  const float hp = BattleProperty.HP - loss;
  DmgNameEvent(hit.Name, hp);
  Record(hit.Name, loss);
  if (BattleUtils::LogHits) {
    Log::Info(
        "【装备副属性】怪物直接伤害来源: [基础伤害]{0} -> [伤害标签增伤后伤害]{1} -> [怪物自身增伤后伤害]{2} -> "
        "[其他增伤后伤害]{3} -> [自身减伤计算后最终伤害]{4}",
        hit.Base, hit.WithTags, hit.Raised, hit.Final, hp);
  }
  Land(hit, hp);
}

void AIActor::Land(const Hit& hit, float hp) {
  SetHp(hp, false, hit.Kind);
  ShowHpOnBar();
  EventManager::QueueEvent(DamageEvent(hit.Final, this, false, hit.SourceId, hit.Kind, hit.Source, hit.Hitter));
}

void AIActor::SetHp(float v, bool isForce, DamgeType damgeType) {
  if (Invincible() && !isForce) {
    EventManager::QueueEvent(DamageInvincibleEvent(this));
    return;
  }
  if (BattleUtils::LogHits) Log::Info("设置怪物血量{0}：{1}", name, v);
  if (v <= 0) return TakeFatalHit(v, isForce, damgeType);
  if (v > BattleProperty.HP) return Heal(v, isForce);
  const bool isLoss = v < BattleProperty.HP;
  if (isLoss && (AllImmune > 0 || DmgImmune > 0)) return;

  const Taken taken = isLoss ? Lose(v) : Taken();
  if (HpBar) {
    HpBar->UpdateHp(v, Property.MaxHP);
  } else if (isBoss) {
    EventManager::QueueEvent(UpdateBossHpBarEvent(v, Property.MaxHP, this));
  }
  if (inflation_) inflation_->Check();
  Announce(taken, damgeType);
}

void AIActor::TakeFatalHit(float v, bool isForce, DamgeType damgeType) {
  if (type == MonsterType::Boss && IsInBossDungeon()) {
    SetInvincible(true);
    EventManager::QueueEvent(BossReliveEvent(ID, -v));
    return;
  }
  const Taken taken{.ByHp = Truncate(BattleProperty.HP - v)};
  if (isBoss && !isForce) EventManager::QueueEvent(UpdateBossHpBarEvent(0, Property.MaxHP, this));
  // A late hit must not bring back one whose dying action is over.
  BattleProperty.HP = hasDeadAction && !isForce && BattleProperty.HP > 0 ? DyingHp : 0;
  Announce(taken, damgeType);
}

void AIActor::Heal(float v, bool isForce) {
  const float hp = std::min(Property.MaxHP, v);
  if (IsSetUp && !isForce) EventManager::QueueEvent(ActorHpChangeOriginEvent(hp, BattleProperty.HP, this, false));
  BattleProperty.HP = hp;
}

Actor::Taken AIActor::Lose(float v) {
  CheckBossHpDownDrop(v);
  const float loss = BattleProperty.HP - v;
  if (ShieldValue() > 0) return LoseThroughShield(loss);
  BattleProperty.HP = v;
  return {.ByHp = Truncate(loss)};
}

void AIActor::CheckBossHpDownDrop(float v) {
  if (!isBoss || v >= BattleProperty.HP || !BattleUtils::ActorMgr) return;
  const BattleConfig& config = StaticDataUtils::Instance()->GameBaseData->BattleConfig;
  const auto stepOf = [&](float hp) { return FloorToInt(hp / Property.MaxHP / config.bossDropHpFoctor); };
  if (stepOf(BattleProperty.HP) <= stepOf(v) || config.bossDropProFoctor < Random::Value()) return;
  Log::Info("掉落能量块 - Boss !!");
  const auto block = Vantrel::Data::LocalData().ItemConfig->GetInfo(EnergyBlockItem);
  BattleUtils::ActorMgr->dropEmitter->Emitter(block, GetTransform().Position(), 1, true);
}

void AIActor::SetDamageDownPercent(float share) { damageDown_ = Clamp01(share); }

void AIActor::SetLastIDamage(Ref<IDamage> source) {
  lastDamage_ = source;
  lastAttackerId_ = source ? std::optional(source->GetSourceId()) : std::nullopt;
}
