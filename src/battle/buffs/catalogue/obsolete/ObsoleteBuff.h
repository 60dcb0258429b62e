/*
 * Holds the default numbers of these buffs, one struct for each, gathered in ObsoleteBuff. An
 * effect class names its member as a template argument and reads it through Tuning(). Unlike the
 * beam's settings, each struct also carries a display text in name. The factors are mostly shares,
 * where 0.3 stands for 30 percent, while counts and angles are added as they are.
 */
#pragma once
// The tuning of an older generation of buffs, which is no longer offered.
#include <string>

#include "engine/base/Ref.h"
#include "engine/base/types/Described.h"

namespace engine {
// A declaration is enough here, as the type is only named inside a Ref.
class SceneObject;
}

struct DynaminConfig {
  std::string name = "动力蛋白";
  float speedAddFactor = 0.3f;
  DESCRIBED(DynaminConfig)
};

struct DioptricConfig {
  std::string name = "屈光系统";
  int reflexAddCount = 1;
  DESCRIBED(DioptricConfig)
};

struct ConsecutiveConfig {
  std::string name = "连发";
  float damageRemoveFactor = 0.25f;
  // Added to AtkRate in spite of its name, as a whole number: an AtkRate of 10 gains 2, since 2.5
  // is cut off.
  float atkRateRemoveFactor = 0.25f;
  int consecutiveAddCount = 1;
  DESCRIBED(ConsecutiveConfig)
};

struct FixConfig {
  std::string name = "修复";
  // A share of the maximum HP, not of what is left: at a maximum of 200 it gives 80.
  float hpAddFactor = 0.4f;
  DESCRIBED(FixConfig)
};

struct FormalJusticeConfig {
  std::string name = "形式正义";
  // Added to one before it scales the gun's base size, so 0.5 makes a bullet one and a half times
  // as large.
  float bulletSizeAddFactor = 0.5f;
  float attackAddFactor = 0.1f;
  DESCRIBED(FormalJusticeConfig)
};

struct MitosisConfig {
  std::string name = "有丝分裂";
  // Subtracted as damage points; the effect puts the minus sign in front, so the value here stays
  // positive.
  float weaponDamageDown = 0.15f;
  float addScatteringAngle = 30;
  int addBulletCount = 2;
  DESCRIBED(MitosisConfig)
};

struct GammaRayConfig {
  std::string name = "伽马射线";
  float damageRemoveFactor = 0.3f;
  int maxThroughCount = 3;
  DESCRIBED(GammaRayConfig)
};

struct TrackingConfig {
  std::string name = "追踪弹";
  float addAngelSpeed = 30;
  DESCRIBED(TrackingConfig)
};

struct BulletSpeedConfig {
  std::string name = "子弹速度";
  float initSpeedAddFactor = 0.5f;
  float accelerationAddFactor = 0.5f;
  DESCRIBED(BulletSpeedConfig)
};

struct ViolenceConfig {
  std::string name = "暴力";
  float attackAddFactor = 0.3f;
  DESCRIBED(ViolenceConfig)
};

struct FastQuickConfig {
  std::string name = "迅捷";
  float shootDurRemoveFactor = 0.25f;
  DESCRIBED(FastQuickConfig)
};

struct RobustConfig {
  std::string name = "健壮";
  // Applied to the maximum and to the current HP alike, which keeps their ratio when the buff is
  // added.
  float maxHpAddFactor = 0.35f;
  DESCRIBED(RobustConfig)
};

struct KnockbackConfig {
  std::string name = "自闭";
  float addKnockbackDistance = 0.5f;
  DESCRIBED(KnockbackConfig)
};

struct StressResponseConfig {
  std::string name = "应激反应";
  // Multiplied by what WoundBuff reports as missing: 0.4 missing gives 0.2 attack.
  float minHpAddWeaponDamageFactor = 0.5f;
  DESCRIBED(StressResponseConfig)
};

struct SympatheticExcitementConfig {
  std::string name = "交感兴奋";
  float minHpAddMissFactor = 0.25f;
  DESCRIBED(SympatheticExcitementConfig)
};

struct ReuptakeConfig {
  std::string name = "再摄取";
  float hitEnemyAddHpFactor = 0.01f;
  // Seconds after a healing hit in which other hits do not heal.
  float limitTime = 3;
  DESCRIBED(ReuptakeConfig)
};

struct FlashChargeConfig {
  std::string name = "闪充";
  // Seconds until an unused charge is lost.
  float time = 2;
  float bulletSizeAddFactor = 0.5f;
  int throughAddCount = 1;
  // The share of the gun's present fan that is taken away: a fan of 40 shrinks to 20.
  float angleRangeDownFactor = 0.5f;
  DESCRIBED(FlashChargeConfig)
};

struct EmergencyAvoidanceConfig {
  std::string name = "紧急避险";
  // Seconds counted from the latest roll, so a new roll within them prolongs the state.
  float time = 1;
  float moveSpeedAddFactor = 0.8f;
  float missAddFactor = 0.2f;
  // Optional and empty by default; without it the buff works and shows nothing.
  engine::Ref<engine::SceneObject> effect;
  DESCRIBED(EmergencyAvoidanceConfig)
};

struct SaturationShotConfig {
  std::string name = "饱和射击";
  // Seconds counted from the latest time that the power ring was filled.
  float time = 3;
  int bulletAddCount = 12;
  // Passed as the angle of the fan, next to the number of bullets, despite the word count in its
  // name.
  float angleRangeAddCount = 30;
  DESCRIBED(SaturationShotConfig)
};

struct TargetedAttackConfig {
  std::string name = "靶向攻击";
  float time = 2;
  float bulletSpeedAddFactor = 1;
  float bulletAccelerationAddFactor = 1;
  float bulletPalstanceAddCount = 45;
  DESCRIBED(TargetedAttackConfig)
};

struct AutomationConfig {
  std::string name = "自动化";
  float consecutiveWeightAddFactor = 0.3f;
  DESCRIBED(AutomationConfig)
};

struct GeometryConfig {
  std::string name = "几何学";
  // A share of the weight at the moment the buff is added, cut to a whole number: a weight of 15
  // rises by 4.
  float dioptricWeightAddFactor = 0.3f;
  DESCRIBED(GeometryConfig)
};

struct CalcinosisCutisConfig {
  std::string name = "表皮钙化";
  float damageDownFactor = 0.1f;
  DESCRIBED(CalcinosisCutisConfig)
};

struct GlassCannonConfig {
  std::string name = "玻璃大炮";
  float hpDownFactor = 0.5f;
  float shootDurAddFactor = 0.5f;
  float consecutiveDurAddFactor = 0.5f;
  float damageAddFactor = 1.5f;
  DESCRIBED(GlassCannonConfig)
};

struct DefragmentationConfig {
  std::string name = "碎片整理";
  float hpAddFactor = 0.05f;
  DESCRIBED(DefragmentationConfig)
};

struct OverflowConfig {
  std::string name = "溢出";
  float probability = 0.3f;
  int expAdd = 1;
  DESCRIBED(OverflowConfig)
};

struct WallBreakerConfig {
  std::string name = "破壁人";
  float critRateAddFactor = 0.3f;
  float moveSpeedAddFactor = 0.3f;
  float time = 3;
  DESCRIBED(WallBreakerConfig)
};

struct RetrievalConfig {
  std::string name = "检索";
  int missileCount = 3;
  float damageFactor = 1;
  DESCRIBED(RetrievalConfig)
};

struct ObsoleteBuff {
  DynaminConfig dynamin;
  DioptricConfig dioptric;
  ConsecutiveConfig consecutive;
  FixConfig fix;
  FormalJusticeConfig formalJustice;
  MitosisConfig mitosis;
  GammaRayConfig gammaRay;
  TrackingConfig tracking;
  BulletSpeedConfig bulletSpeed;
  ViolenceConfig violence;
  FastQuickConfig fastQuick;
  RobustConfig robust;
  KnockbackConfig knockback;
  StressResponseConfig stressResponse;
  SympatheticExcitementConfig sympatheticExcitement;
  ReuptakeConfig reuptake;
  FlashChargeConfig flashCharge;
  EmergencyAvoidanceConfig emergencyAvoidance;
  SaturationShotConfig saturationShot;
  TargetedAttackConfig targetedAttack;
  AutomationConfig automation;
  GeometryConfig geometry;
  CalcinosisCutisConfig calcinosisCutis;
  GlassCannonConfig glassCannon;
  DefragmentationConfig defragmentation;
  OverflowConfig overflow;
  WallBreakerConfig wallBreaker;
  RetrievalConfig retrieval;

  DESCRIBED(ObsoleteBuff)
};
