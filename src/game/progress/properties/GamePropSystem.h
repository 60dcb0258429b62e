#pragma once
#include <array>

#include "engine/base/Nullable.h"
#include "framework/core/Singleton.h"
#include "game/progress/properties/GameProp.h"

DESCRIBED_ENUM(PropCalType, PlayerSelf, Equip, Battle);

using PropValues = engine::Dictionary<PropNameType, float>;

// The player's properties, and the damage formulas. The properties are made anew before the first scene.
//
//   const float critRate = GamePropSystem::ValueOf(PropNameType::pCritRate);
//   GamePropSystem::Prop(PropNameType::pDamageUp).InsideTempCalculator.AddValue(FloatType::value, 20);
class GamePropSystem : public Singleton<GamePropSystem> {
 public:
  // For walking; Prop finds one faster.
  static engine::Dictionary<PropNameType, engine::Shared<GameProp>> MapPropTypeToData;
  // The later one of two properties whose names differ only by "%", to itself; never one of SpecialProps.
  static engine::Dictionary<PropNameType, PropNameType> MapPrcentPropToValueProp;
  static std::vector<PropNameType> PlayerInitProps;  // those that the level table gives
  static std::vector<PropNameType> SpecialProps;
  static std::vector<PropNameType> DamageDownProps;

  // Whether each formula writes its working into the log: a line for every hit.
  static inline bool LogFormulas = false;

  // An array access. Both throw for a number that is no property.
  static GameProp& Prop(PropNameType type) { return *byNumber_.at(static_cast<size_t>(type)); }
  static float ValueOf(PropNameType type) { return Prop(type).Value(); }

  // Makes all properties anew, without values.
  static void LoadPropData();
  // Takes units, names, limits and the pairing from the table.
  void InitPropFriendType();
  // Forgets only the pairing: the layers belong to their writers.
  void ClearData() { MapPrcentPropToValueProp.Clear(); }
  void DebugGameProps() {}

  // Each gives the property's outside value after the change.
  float AddOutsideProp(PropNameType type, float addValue, float addPercent);
  float SetOutsideEquipProp(PropNameType type, float value, float percent, bool isIncludeBaseValue, float addSuitValue,
                            float addSuitPercent);
  // Combines the first of `percents` with one layer, for good; for Battle it gives the full value. Throws for a
  // property that is none of DamageDownProps.
  float SetpDamageDownProp(PropNameType type, PropCalType calType, const std::vector<float>& percents);

  float SetPlayerBulletDamage(float baseAtk, float damageUp, float pDamageUp, float pDamageCorrect, float weaponAtk,
                              float ordinaryAtk, float coefficient, float otherDu) const;
  float SetPlayerSkillDamage(float baseAtk, float damageUp, float pDamageUp, float skillFactor, float skillAtk) const;
  // What the player takes: a tenth of `baseAtk` at least.
  float SetEnemyBulletDamage(float baseAtk, float damageDown, float pDamageDown, float bulletDamageDown,
                             float pBulletDamageDown, float pBulletCorrect) const;
  float SetEnemyHitDamage(float baseAtk, float damageDown, float pDamageDown, float hitDamageDown, float pHitDamageDown,
                          float pKillCorrect) const;

  // The seconds of fire that one bullet or one ray stands for.
  float CalBulletDamageCorrect(int ConsecutiveCount, float ConsecutiveDur, float shootDur, int singleBulletCount) const;
  float CalRayDamageCorrect(float ConsecutiveDur, int rayCount) const;
  float SetEnemyHp(float baseHp, int levelIdx, float x) const;
  float GetScore(float vhp, float vatk, float vbd, float vcd) const { return vhp + vatk + vbd + vcd; }
  // Energy gain and charging speed are 1 at least.
  float EquipValueMin(PropNameType type, float value) const;
  // Two percent reductions as one.
  float CalDamageDown(float x0, float x1) const;

 private:
  static std::array<engine::Shared<GameProp>, static_cast<size_t>(PropNameType::pPassRecLostlife) + 1> byNumber_;

  DESCRIBED(GamePropSystem)
};
