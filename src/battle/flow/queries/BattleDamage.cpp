#include "battle/flow/queries/BattleDamage.h"

#include "battle/actors/PlayerActor.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/flow/queries/Probes.h"
#include "battle/objects/DestructibleObj.h"
#include "data/config/GameBaseData.h"
#include "data/config/StaticDataUtils.h"
#include "engine/base/types/Describe.h"
#include "engine/physics/colliders/CapsuleCollider.h"
#include "framework/game/extensions/Tags.h"
#include "framework/game/looks/ModelLooks.h"
#include "game/progress/properties/FloatCalculator.h"
#include "game/progress/properties/GamePropSystem.h"

using namespace engine;

namespace GameHelper {
namespace {

constexpr float LineAttackHeight = 0.6f;

float PlayerAtk() {
  const Ref<PlayerActor> player = Player();
  return player ? player->BattleProperty.Atk() : 0;
}

float FlatBonusOf(SkillType type) {
  if (type == SkillType::PowerSkill) return GamePropSystem::ValueOf(PropNameType::AccumulateDamAtt);
  if (type == SkillType::ActiveSkill) return GamePropSystem::ValueOf(PropNameType::ActiveskillDamAtt);
  return 0;
}

bool IsWithin(const Component& target, Vector3 point, float range) {
  return (target.GetTransform().Position().XZ() - point.XZ()).SqrMagnitude() <= range * range;
}

template <class Target>
void HurtAndFlash(Ref<Target> target, float damage, const DamageTagList& damageTags, int sid, AttackType attackType,
                  const std::string& dmgName) {
  target->DirectDamage(damage, damageTags, sid, attackType, dmgName);
  if (target) ShowSolidColor(target->Owner());
}

}  // namespace

float GetSkillDamage(float factor) { return GetSkillDamage(factor, SkillType::PassiveSkill); }

float GetSkillDamage(float factor, SkillType type) {
  return GamePropSystem::Instance().SetPlayerSkillDamage(PlayerAtk(), GamePropSystem::ValueOf(PropNameType::DamageUp),
                                                         GamePropSystem::ValueOf(PropNameType::pDamageUp), factor,
                                                         FlatBonusOf(type));
}

float GetInsideBaseDamage(float factor) {
  const float atk = PlayerAtk();
  const float flat = GamePropSystem::ValueOf(PropNameType::DamageUp);
  const float percent = GamePropSystem::ValueOf(PropNameType::pDamageUp);
  const float weaponPercent = Player() ? Player()->AtkDmgUp().Value() : 0;
  const float damage = (atk + flat) * (1 + percent * 0.01f + weaponPercent * 0.01f) * factor;
  if (BattleUtils::LogHits) {
    Log::Info(
        "【属性】玩家攻击力基础伤害公式:[结果]{0} =（[玩家攻击力]{1} + [固定值增伤]{2}）* （1 + [百分比增伤%]{3}）* "
        "[伤害系数]{4})",
        damage, atk, flat, percent, factor);
  }
  return damage;
}

float GetReflexDampingDamage(float damage, int refindex) {
  if (refindex <= 0) return damage;
  const BattleConfig& config = StaticDataUtils::Instance()->GameBaseData->BattleConfig;
  const float kept =
      std::max(1 - config.reflexMaxForctor, std::pow(1 - config.reflexForctor, static_cast<float>(refindex)));
  const float damped = damage * kept;
  if (BattleUtils::LogHits)
    Log::Info("折射伤害衰减：{0} = 初始伤害{1} * 伤害系数{2},折射次数{3}", damped, damage, kept, refindex);
  return damped;
}

void RangeDamage(const std::vector<ObjectType>& targets, float damageRange, float damage, Vector3 point, int sid,
                 const DamageTagList& damageTags, AttackType attackType, const std::string& dmgName) {
  const auto hurts = [&](ObjectType kind) { return std::ranges::count(targets, kind) > 0; };
  if (hurts(ObjectType::Collider)) RangeDamageCollider(damageRange, damage, point, sid, damageTags, attackType);
  if (hurts(ObjectType::Player)) RangeDamgeActor(damageRange, damage, Player(), point, sid, damageTags, attackType, "");
  if (!hurts(ObjectType::Enemy)) return;
  for (const Ref<Actor>& enemy : ActiveEnemies())
    RangeDamgeActor(damageRange, damage, enemy, point, sid, damageTags, attackType, dmgName);
}

void RangeDamgeActor(float damageRange, float damage, Ref<Actor> actor, Vector3 point, int sid,
                     const DamageTagList& damageTags, AttackType attackType, const std::string& dmgName) {
  if (!actor) return;
  const auto capsule = actor->GetComponentInChildren<CapsuleCollider>();
  if (!capsule) return Log::Error("该单位未找到胶囊碰撞体 ：{0}", actor->Owner().Name());
  if (IsWithin(*actor, point, capsule->Radius() + damageRange))
    HurtAndFlash(actor, damage, damageTags, sid, attackType, dmgName);
}

void RangeDamgeActor(float damageRange, float damage, Vector3 point, int sid, const DamageTagList& damageTags,
                     AttackType attackType, const std::string& dmgName) {
  for (const Ref<Actor>& actor : Scenes::FindAll<Actor>())
    RangeDamgeActor(damageRange, damage, actor, point, sid, damageTags, attackType, dmgName);
}

void RangeDamageCollider(float damageRange, float damage, Vector3 point, int sid, const DamageTagList& damageTags,
                         AttackType attackType) {
  for (const Ref<DestructibleObj>& object : Scenes::FindAll<DestructibleObj>()) {
    if (object && IsWithin(*object, point, damageRange)) HurtAndFlash(object, damage, damageTags, sid, attackType, "");
  }
}

void PlayerLineAttck(float distance, float damage, const std::vector<std::string>& damageTypes,
                     const DamageTagList& damageTags, const std::string& dmgName) {
  const Ref<PlayerActor> player = Player();
  const int sourceId = player->ID;
  const Ray line{player->GetTransform().Position().WithY(LineAttackHeight), player->GetTransform().Forward()};
  std::vector<ObjectType> kinds;
  for (const std::string& tag : damageTypes) kinds.push_back(ExtensionMethods::GetTagType(tag));

  for (const RaycastHit& hit : Physics::RaycastAll(line, distance, LayersOf(kinds))) {
    if (!hit.Collider || hit.Distance >= distance || std::ranges::count(damageTypes, hit.Owner().Tag()) == 0) continue;
    if (const auto receiver = hit.Owner().GetComponentInParent<IDirectDamage>())
      receiver->DirectDamage(damage, damageTags, sourceId, AttackType::UniqueAttack, dmgName);
  }
}

DESCRIBE_NAMESPACE(GameHelper) {
  using Tags = const DamageTagList&;
  using Name = const std::string&;
  type.Methods<Overload<float(float)>(&GetSkillDamage), Overload<float(float, SkillType)>(&GetSkillDamage),
               &GetInsideBaseDamage, &GetReflexDampingDamage, &RangeDamage,
               Overload<void(float, float, Ref<Actor>, Vector3, int, Tags, AttackType, Name)>(&RangeDamgeActor),
               Overload<void(float, float, Vector3, int, Tags, AttackType, Name)>(&RangeDamgeActor),
               &RangeDamageCollider, &PlayerLineAttck>();
}

}  // namespace GameHelper
