#include "game/progress/properties/GamePropSystem.h"

#include <set>

#include "data/design/DataManager.h"
#include "data/design/properties/PropertyTables.h"
#include "engine/base/Log.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Application.h"
#include "framework/game/values/TypeLookups.h"

using namespace engine;

namespace {

template <class... Values>
float Logged(std::string_view working, float result, Values... values) {
  if (GamePropSystem::LogFormulas) Log::Info(working, result, values...);
  return result;
}

float Reduced(float baseAtk, float damageDown, float pDamageDown, float kindDown, float pKindDown, float correct) {
  return (baseAtk - damageDown - kindDown) * (1 - (pDamageDown + pKindDown) * 0.01f) * correct;
}

float AtLeastATenth(float damage, float baseAtk) { return std::max(damage, baseAtk * 10 * 0.01f); }

}  // namespace

Dictionary<PropNameType, Shared<GameProp>> GamePropSystem::MapPropTypeToData;
Dictionary<PropNameType, PropNameType> GamePropSystem::MapPrcentPropToValueProp;
std::vector<PropNameType> GamePropSystem::PlayerInitProps;
std::vector<PropNameType> GamePropSystem::SpecialProps;
std::vector<PropNameType> GamePropSystem::DamageDownProps;
decltype(GamePropSystem::byNumber_) GamePropSystem::byNumber_;

AT_STAGE(LoadPlayerProperties, Stage::BeforeFirstScene) { GamePropSystem::LoadPropData(); }
AT_STAGE(StopLoggingFormulas, Stage::Shutdown) { GamePropSystem::LogFormulas = false; }

void GamePropSystem::LoadPropData() {
  using enum PropNameType;
  MapPropTypeToData.Clear();
  MapPrcentPropToValueProp.Clear();
  DamageDownProps.clear();
  for (size_t number = 1; number < byNumber_.size(); ++number) {
    const Shared<GameProp>& prop = byNumber_[number] = Share(GameProp{static_cast<PropNameType>(number)});
    MapPropTypeToData.Add(prop->nameType, prop);
    if (prop->IsDamageDown()) DamageDownProps.push_back(prop->nameType);
  }
  PlayerInitProps = {MaxHp, Attack, BulletDamageDown, ColliderDamageDown, pCritRate, pCritDamage, MoveSpeed, pMissRate};
  SpecialProps = {pBulletDamageDown, pColliderDamageDown, pDamageDown, pDamageUp,
                  pItemHPCure,       pLevelUpHpCure,      pKillHpCure, pPassLevelHpCure};
}

void GamePropSystem::InitPropFriendType() {
  std::set<std::string> seen;
  for (const auto& row : *Vantrel::Data::LocalData().PropTypeConfig) {
    const auto key = GameHelper::GetEnumPos<PropNameType>(row->EnumID);
    GameProp& prop = Prop(key);
    prop.unitType = Text::Contains(row->Name, "%") ? PropUnitType::PercentageOnly : PropUnitType::ValueOnly;
    prop.lable = row->Name;
    prop.upperlimit = row->Upperlimit;
    const bool hasTwin = !seen.insert(Text::Replace(row->Name, "%", "")).second;
    if (hasTwin && std::ranges::count(SpecialProps, key) == 0) MapPrcentPropToValueProp.Set(key, key);
  }
}

float GamePropSystem::AddOutsideProp(PropNameType type, float addValue, float addPercent) {
  GameProp& prop = Prop(type);
  prop.outsideTempValue = (1 + addPercent * 0.01f) * (prop.outsideTempValue + addValue);
  return prop.OutsideValue();
}

float GamePropSystem::SetOutsideEquipProp(PropNameType type, float value, float percent, bool isIncludeBaseValue,
                                          float addSuitValue, float addSuitPercent) {
  GameProp& prop = Prop(type);
  if (isIncludeBaseValue) value += prop.baseValue;
  const float share = (1 + (percent + addSuitPercent) * 0.01f) * (value + addSuitValue);
  prop.outsideTempValue = prop.outsideTempValue - prop.equipValue + share;
  prop.equipValue = share;
  return prop.OutsideValue();
}

float GamePropSystem::SetpDamageDownProp(PropNameType type, PropCalType calType, const std::vector<float>& percents) {
  if (std::ranges::count(DamageDownProps, type) > 0 && !percents.empty()) {
    GameProp& prop = Prop(type);
    const float percent = percents.front(), inside = prop.insideTempValue();
    switch (calType) {
      case PropCalType::PlayerSelf:
        prop.baseValue = CalDamageDown(percent, prop.baseValue);
        return prop.OutsideValue();
      case PropCalType::Equip:
        prop.equipValue = CalDamageDown(percent, prop.equipValue);
        prop.outsideTempValue = CalDamageDown(percent, prop.outsideTempValue);
        return prop.OutsideValue();
      case PropCalType::Battle:
        prop.InsideTempCalculator.AddValue(FloatType::value, CalDamageDown(percent, inside) - inside);
        return prop.Value();
    }
  }
  throw std::invalid_argument("传递的属性类型不符合减伤算法！请检查！");
}

float GamePropSystem::SetPlayerBulletDamage(float baseAtk, float damageUp, float pDamageUp, float pDamageCorrect,
                                            float weaponAtk, float ordinaryAtk, float coefficient,
                                            float otherDu) const {
  const float damage = (baseAtk + weaponAtk + damageUp + ordinaryAtk) * (1 + (pDamageUp + otherDu) * 0.01f) *
                       pDamageCorrect * coefficient * 0.01f;
  return Logged(
      "【装备副属性】武器普通攻击伤害公式:[结果]{0} =（[玩家攻击力]{1} + [武器攻击固定值加成]{2} + [固定值增伤]{3} + "
      "[普通攻击固定值加成]{4}）* （1 + ([百分比增伤%]{5} + [其他百分比增伤]{6} * 0.01）* [子弹伤害修正系数]{7} * "
      "([武器伤害修正系数]{8} * 0.01)",
      damage, baseAtk, weaponAtk, damageUp, ordinaryAtk, pDamageUp, otherDu, pDamageCorrect, coefficient);
}

float GamePropSystem::SetPlayerSkillDamage(float baseAtk, float damageUp, float pDamageUp, float skillFactor,
                                           float skillAtk) const {
  const float damage = (baseAtk + damageUp + skillAtk) * (1 + pDamageUp * 0.01f) * skillFactor;
  return Logged(
      "【装备副属性】武器技能伤害公式:[结果]{0} =（[玩家攻击力]{1} + [固定值增伤]{2} + [技能固定值加成]{3}）* （1 + "
      "[百分比增伤%]{4} * 0.01）* [技能伤害系数系数]{5})",
      damage, baseAtk, damageUp, skillAtk, pDamageUp, skillFactor);
}

float GamePropSystem::SetEnemyBulletDamage(float baseAtk, float damageDown, float pDamageDown, float bulletDamageDown,
                                           float pBulletDamageDown, float pBulletCorrect) const {
  const float damage = Logged(
      "【装备副属性】玩家子弹减伤公式:[结果]{0} = ([基础伤害]{1} - [减伤]{2} - [子弹减伤]{3}) * (1 - ([减伤%]{4} + "
      "[子弹减伤%]{5}) * 0.01)",
      Reduced(baseAtk, damageDown, pDamageDown, bulletDamageDown, pBulletDamageDown, pBulletCorrect), baseAtk,
      damageDown, bulletDamageDown, pDamageDown, pBulletDamageDown);
  return AtLeastATenth(damage, baseAtk);
}

float GamePropSystem::SetEnemyHitDamage(float baseAtk, float damageDown, float pDamageDown, float hitDamageDown,
                                        float pHitDamageDown, float pKillCorrect) const {
  const float damage = Logged(
      "【装备副属性】玩家碰撞伤害公式:[结果]{0} =（[怪物攻击力]{1} - [固定值减伤]{2} - [固定值碰撞减伤]{3}) * (1 - "
      "([减伤百分比%{4} + 碰撞减伤百分比%{5}]) * 0.01) * [技能修正]{6}",
      Reduced(baseAtk, damageDown, pDamageDown, hitDamageDown, pHitDamageDown, pKillCorrect), baseAtk, damageDown,
      hitDamageDown, pDamageDown, pHitDamageDown, pKillCorrect);
  return AtLeastATenth(damage, baseAtk);
}

float GamePropSystem::CalBulletDamageCorrect(int ConsecutiveCount, float ConsecutiveDur, float shootDur,
                                             int singleBulletCount) const {
  return (static_cast<float>(ConsecutiveCount - 1) * ConsecutiveDur + shootDur) /
         static_cast<float>(ConsecutiveCount * singleBulletCount);
}

float GamePropSystem::CalRayDamageCorrect(float ConsecutiveDur, int rayCount) const {
  return ConsecutiveDur / static_cast<float>(rayCount);
}

float GamePropSystem::SetEnemyHp(float baseHp, int levelIdx, float x) const {
  return (static_cast<float>(levelIdx) * x + 1) * baseHp;
}

float GamePropSystem::EquipValueMin(PropNameType type, float value) const {
  const bool hasFloor = type == PropNameType::pEnAcquiEff || type == PropNameType::pAccumulationSpeed;
  return hasFloor && value < 1 ? 1 : value;
}

float GamePropSystem::CalDamageDown(float x0, float x1) const {
  return 100 * (1 - GameProp::Passing(x0) * GameProp::Passing(x1));
}

DESCRIBE(GamePropSystem) {
  using T = GamePropSystem;
  type.State<&T::MapPropTypeToData, &T::MapPrcentPropToValueProp, &T::PlayerInitProps, &T::SpecialProps,
             &T::DamageDownProps, &T::LogFormulas>()
      .Methods<&T::LoadPropData, &T::InitPropFriendType, &T::ClearData, &T::DebugGameProps, &T::AddOutsideProp,
               &T::SetOutsideEquipProp, &T::SetpDamageDownProp, &T::SetPlayerBulletDamage, &T::SetPlayerSkillDamage,
               &T::SetEnemyBulletDamage, &T::SetEnemyHitDamage, &T::CalBulletDamageCorrect, &T::CalRayDamageCorrect,
               &T::SetEnemyHp, &T::GetScore, &T::EquipValueMin, &T::CalDamageDown>();
}
